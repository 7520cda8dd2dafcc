/*
 * Builds the playing board from the stage's map, registers its missions and looks for a possible
 * first move. Build makes the cells and slots, applies the map's chips and covers, and only then
 * fills the random cells, so that the fill sees what the map has placed. The cells filled at
 * random are recorded in AreaInfoManager, and FindFirstMove later replaces chips from that record.
 * It therefore has to run after Build.
 */
#include "board/map/BoardSetUp.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/map/StageBuilder.h"
#include "board/moves/GenerateChipManager.h"
#include "board/moves/MatchManager.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "board/views/StageMainBoard.h"
#include "tables/IngameObject.h"

namespace {
constexpr int CheckPasses = 4; // Attempts to take ready matches out of a new board.
// Limits the replacements: hints are built up to 101 times, with at most 100 rounds of new chips
// between them.
constexpr int FirstMoveAttempts = 100;

// The map leaves the cell to chance.
bool IsRandomCell(const AreaInfo& cell) {
    const CellSetup* setup = StageBuilder::GetCellSetup(cell.GetX(), cell.GetY());
    return !setup || setup->IsRandomCell();
}

// Chips that the map names are never replaced, even where they match.
void FillBoardWithoutMatches() {
    Board& board = *Board::GetInstance();
    ChipEventQueue& events = Board::GetChipEventQueue();
    const auto queueCheck = [&](Chip* chip) {
        events.AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, chip);
    };
    for (const auto& cell : AreaInfoManager::AllCells()) {
        if (cell->hasSlot && !cell->chip && IsRandomCell(*cell)) {
            Board::GetGenerateChipManager().CreateStartChip(*cell);
            AreaInfoManager::AddRandomFillCell(cell.get());
        }
        // Chips from the map are queued too, since a random chip may match with them.
        if (cell->chip && cell->chip->record->Type == IngameObjectType::Normal) queueCheck(cell->chip);
    }
    // Stops as soon as a pass finds no match. After four passes a remaining match is accepted, so
    // a crowded map can't loop forever.
    for (int pass = 0; pass < CheckPasses && board.ProcessMatches(MatchScanMode::CheckOnly); ++pass) {
        // The cells are gathered first because releasing chips while walking the found groups
        // would change what the groups refer to.
        std::vector<AreaInfo*> cells;
        for (const MatchGroupInfo& group : Board::GetMatchManager().GetFoundGroups())
            for (const auto& chip : group.chips)
                if (AreaInfo* cell = chip ? chip->GetCell() : nullptr; cell && IsRandomCell(*cell))
                    cells.push_back(cell);
        for (AreaInfo* cell : cells) {
            Board::ReleaseChip(cell->chip);
            queueCheck(Board::GetGenerateChipManager().CreateReplacementChip(*cell));
        }
    }
}

void ApplyBindLayers() {
    for (const auto& cell : AreaInfoManager::AllCells()) {
        const CellSetup* setup = StageBuilder::GetCellSetup(cell->GetX(), cell->GetY());
        const auto bind = setup ? setup->GetLayerOfType<BindLayerInfo>() : nullptr;
        if (!bind || bind->element == ChipElement::Invalid || !cell->chip) continue;
        // A level of 0 or less in the map still binds with level 1.
        cell->chip->SetBind(bind->element, std::max(1, bind->level));
        // A bound chip must stay, so its cell leaves the record from which FindFirstMove takes
        // chips to replace.
        AreaInfoManager::RemoveRandomFillCell(cell.get());
    }
}

void CreateBorderOutlines() {
    const Board& board = *Board::GetInstance();
    // These rows include the corners, so the columns below leave them out. For a board 9 wide, x
    // runs from -1 to 9.
    for (int x = -1; x <= board.boardWidth; ++x)
        for (const int y : {-1, board.boardHeight}) AreaInfoManager::CreateEmptySlotView(x, y);
    for (int y = 0; y < board.boardHeight; ++y)
        for (const int x : {-1, board.boardWidth}) AreaInfoManager::CreateEmptySlotView(x, y);
    AreaInfoManager::RefreshAllEmptySlots();
}
}

void BoardSetUp::Build() {
    Board& board = *Board::GetInstance();
    StageMainBoard::SetLayoutSize(StageMainBoard::UsualLayoutSize);
    board.MakeCells();

    for (const auto& cell : AreaInfoManager::AllCells()) {
        const CellSetup* setup = StageBuilder::GetCellSetup(cell->GetX(), cell->GetY());
        if (setup) {
            if (setup->recommend != SideMask::Invalid)
                board.firstMatchRecommendDirections[cell->key] = setup->recommend;
            cell->isWall = setup->isWall;
            cell->isWall2 = setup->isWall2;
        }
        // A cell that the map doesn't describe gets a normal slot, just like an open one.
        !setup || setup->IsOpenCell() ? AreaInfoManager::CreateSlotView(*cell)
                                      : AreaInfoManager::CreateEmptySlotView(cell->GetX(), cell->GetY());
    }
    AreaInfoManager::ApplyGravityDirection();
    const auto forEachSetup = [](void (CellSetup::*apply)() const) {
        for (const auto& cell : AreaInfoManager::AllCells())
            if (const CellSetup* setup = StageBuilder::GetCellSetup(cell->GetX(), cell->GetY())) (setup->*apply)();
    };
    forEachSetup(&CellSetup::Apply);
    // A separate pass, so covers are applied only when every cell has its own setup in place.
    forEachSetup(&CellSetup::ApplyCovers);
    GimmickManager::OnBoardBuilt();
    FillBoardWithoutMatches();
    ApplyBindLayers();
    CreateBorderOutlines();
    board.UpdateBoardRect({0, 0}, Direction::Invalid, true);
}

void BoardSetUp::RegisterMissions() {
    StageMissionManager& missions = Board::GetStageMissionManager();
    // Cleared first, so that a repeated call doesn't add the same targets twice.
    StageMissionManager::GetMissions().clear();
    for (const MissionTarget& target : StageBuilder::GetMissionTargets())
        missions.AddMission(target.slot, target.element, target.count);
    // Stones create flower beds, so the beds aren't done before the last stone is gone.
    const auto find = [](ChipElement element) {
        auto& all = StageMissionManager::GetMissions();
        const auto found = std::ranges::find(all, element, &MissionInfo::element);
        return found == all.end() ? nullptr : &*found;
    };
    // Linked only if the stage asks for both; a stage with beds alone has no prerequisite.
    if (MissionInfo* stones = find(ChipElement::Stone), *beds = find(ChipElement::CoverBlock); stones && beds)
        beds->prerequisite = stones;
    Board::GetSpecialChipManager().RebuildTargets();
}

void BoardSetUp::FindFirstMove() {
    ShowWhole();
    MatchManager& matches = Board::GetMatchManager();
    for (int attempt = 0;; ++attempt) {
        matches.ClearHints();
        matches.BuildHints();
        // Gives up after the last attempt even without a hint, so a move is not guaranteed on
        // return.
        if (matches.GetHintCount() > 0 || attempt == FirstMoveAttempts) return;
        const std::vector<AreaInfo*> cells = AreaInfoManager::ReleaseRandomFillChipsInRect(Board::GetBoardRect());
        // Without random chips nothing can be changed, and further attempts would give the same
        // board.
        if (cells.empty()) return;
        // The replacements are created hidden.
        for (AreaInfo* cell : cells)
            if (Chip* chip = Board::GetGenerateChipManager().CreateReplacementChip(*cell)) chip->SetVisible(false);
    }
}

void BoardSetUp::ShowWhole() {
    Board& board = *Board::GetInstance();
    board.UpdateBoardRect(board.boardOrigin, Direction::Invalid, false);
    board.UpdateBoardRect(board.boardOrigin, board.gravityDirection, true);
}
