// The board of the chosen stage is built, behind the loading screen.
#include "scenes/stage/StageScene.h"
#include "board/AreaInfoManager.h"
#include "board/BoardSequences.h"
#include "board/BoardShuffler.h"
#include "board/ChipEventQueue.h"
#include "board/GenerateChipManager.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/GravityManager.h"
#include "board/IngameClock.h"
#include "board/MatchManager.h"
#include "board/SharedRandom.h"
#include "board/Slot.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageBuilder.h"
#include "board/StageMainBoard.h"
#include "board/StageMissionManager.h"
#include "engine/device/AudioClip.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/StageMap.h"
#include "rules/stages/StageRules.h"
#include "scenes/stage/IngameTouchInput.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/FX.h"
#include "tables/GuildBattle.h"
#include "tables/IngameObject.h"
#include "tables/IngameStage.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"
#include "util/AssetManager.h"
#include "util/PoolManager.h"

namespace {
constexpr int CheckPasses = 4; // Attempts to take ready matches out of a new board.
constexpr int FirstMoveAttempts = 100;

// The map leaves the cell to chance.
bool IsRandomCell(const AreaInfo& cell) {
    const CellSetup* setup = StageBuilder::GetCellSetup(cell.GetX(), cell.GetY());
    return !setup || setup->IsRandomCell();
}
}

Sequence StageScene::Preload() {
    Init();
    IngameClock::GetInstance().Init();
    IngameClock::GetInstance().StopAllSequences();
    isBoardBuilt_ = StageBuilder::Build();
    if (!isBoardBuilt_) co_return; // A stage that can't be played costs nothing.
    GetObject()->GetOrAdd<IngameTouchInput>()->LoadDragThreshold();
    SetBoardInputEnabled(false);
    SetUpStageStart();
    ResetPlayState();
    AnalyticsEvents::RaiseStageScreen();
    SeedRandomSources();
    Board::GetGenerateChipManager().ResetForStage();
    co_await BuildBoard();
    RegisterMissions();
    Board::GetBoardIntroSequence().HideBoard();
    GimmickManager::HideBeforeIntro();
    FinishSetUp();
    if (!std::exchange(areEffectsWarm_, true)) WarmEffects();
}

// Reading sounds and effects amid a move would hold up its frame.
void StageScene::WarmEffects() {
    AssetManager::LoadAllResources<AudioClip>(AssetCategory::SoundSfx);
    PoolManager::Despawn(PoolManager::SpawnAsset(AssetCategory::Fx, "ScoreDisplay", nullptr));
    for (const auto& [name, row] : Table::FX.GetRows()) FxManager::StopFx(FxManager::PlayFx(name, {}));
}

// ---- The play begins ----

void StageScene::SetUpStageStart() {
    board->gravityDirection = IngameState::GetStartGravityType();
    pendingGravityDirection_ = Direction::Invalid;
    SetTurns(GetStageTurnCount());
    help_.Reset();
    recorder_.RecordStart();
    board->boardWidth = IngameState::StageMap->SetupData.MapWidth;
    board->boardHeight = IngameState::StageMap->SetupData.MapHeight;
}

int StageScene::GetStageTurnCount() const {
    const int turns = IngameState::GetTurnCount();
    if (IngameState::CurrentType == IngameType::League)
        return turns - Stages::GetLeagueMinusTurns(turns, PlayState::LeagueNumber);
    const auto* foothold = IngameState::OccupyRecord;
    return IngameState::CurrentType == IngameType::Occupy && foothold ? foothold->ChangeTurn : turns;
}

void StageScene::SetTurns(int turns) {
    remainTurns = shownTurns = turns;
    usedTurns = continueCount_ = 0;
}

void StageScene::ResetPlayState() {
    Board::GetChipEventQueue().Clear();
    board->onGravityChanged = nullptr;
    GimmickManager::GetInstance().Init();
    GravityManager::GetInstance().Init();
    bonus.Reset();
    Board::GetBoardShuffler().ResetShuffleCount();
    isFirstMovePending_ = true;
    isStart = isTurnLoopStarted = isBoosterUsed_ = false;
    board->ForgetPlay();
    isLost_ = isClosing_ = skipsTurnOffer_ = false;
}

void StageScene::SeedRandomSources() {
    SharedRandom::BoardSource.Reseed();
    board->chipRandomKey = SharedRandom::BoardSource.GetStateText();
}

// ---- The board ----

// Spread over several frames, so that the loading screen never freezes.
Sequence StageScene::BuildBoard() {
    if (auto* hud = StageSceneUI::GetInstance()) hud->ResetHudTweens();
    StageMainBoard::SetLayoutSize(StageMainBoard::UsualLayoutSize);
    board->MakeCells();

    for (const auto& cell : AreaInfoManager::AllCells()) {
        const CellSetup* setup = StageBuilder::GetCellSetup(cell->GetX(), cell->GetY());
        if (setup) {
            if (setup->recommend != SideMask::Invalid)
                board->firstMatchRecommendDirections[cell->key] = setup->recommend;
            cell->isWall = setup->isWall;
            cell->isWall2 = setup->isWall2;
        }
        !setup || setup->IsOpenCell() ? AreaInfoManager::CreateSlotView(*cell)
                                      : AreaInfoManager::CreateEmptySlotView(cell->GetX(), cell->GetY());
    }
    AreaInfoManager::ApplyGravityDirection();
    co_await NextFrame();
    const auto forEachSetup = [](void (CellSetup::*apply)() const) {
        for (const auto& cell : AreaInfoManager::AllCells())
            if (const CellSetup* setup = StageBuilder::GetCellSetup(cell->GetX(), cell->GetY())) (setup->*apply)();
    };
    forEachSetup(&CellSetup::Apply);
    forEachSetup(&CellSetup::ApplyCovers);
    GimmickManager::OnBoardBuilt();
    co_await NextFrame();
    FillBoardWithoutMatches();
    co_await NextFrame();
    ApplyBindLayers();
    CreateBorderOutlines();
    board->UpdateBoardRect({0, 0}, Direction::Invalid, true);
    co_await NextFrame();
}

// Chips that the map names are never replaced, even where they match.
void StageScene::FillBoardWithoutMatches() {
    ChipEventQueue& events = Board::GetChipEventQueue();
    const auto queueCheck = [&](Chip* chip) {
        events.AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, chip);
    };
    for (const auto& cell : AreaInfoManager::AllCells()) {
        if (cell->hasSlot && !cell->chip && IsRandomCell(*cell)) {
            Board::GetGenerateChipManager().CreateStartChip(*cell);
            AreaInfoManager::AddRandomFillCell(cell.get());
        }
        if (cell->chip && cell->chip->record->Type == IngameObjectType::Normal) queueCheck(cell->chip);
    }
    for (int pass = 0; pass < CheckPasses && board->ProcessMatches(MatchScanMode::CheckOnly); ++pass) {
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

void StageScene::ApplyBindLayers() {
    for (const auto& cell : AreaInfoManager::AllCells()) {
        const CellSetup* setup = StageBuilder::GetCellSetup(cell->GetX(), cell->GetY());
        const auto bind = setup ? setup->GetLayerOfType<BindLayerInfo>() : nullptr;
        if (!bind || bind->element == ChipElement::Invalid || !cell->chip) continue;
        cell->chip->SetBind(bind->element, std::max(1, bind->level));
        AreaInfoManager::RemoveRandomFillCell(cell.get());
    }
}

void StageScene::CreateBorderOutlines() {
    for (int x = -1; x <= board->boardWidth; ++x)
        for (const int y : {-1, board->boardHeight}) AreaInfoManager::CreateEmptySlotView(x, y);
    for (int y = 0; y < board->boardHeight; ++y)
        for (const int x : {-1, board->boardWidth}) AreaInfoManager::CreateEmptySlotView(x, y);
    AreaInfoManager::RefreshAllEmptySlots();
}

void StageScene::RegisterMissions() {
    StageMissionManager& missions = Board::GetStageMissionManager();
    StageMissionManager::GetMissions().clear();
    // Sprinklers have painted around them by now, and what is painted can't be counted again.
    const auto isPaintedAlready = [](const auto& cell) {
        const CellSetup* setup = StageBuilder::GetCellSetup(cell->GetX(), cell->GetY());
        return cell->slot && cell->slot->IsPainted() && !(setup && setup->isPainted);
    };
    const int painted = int(std::ranges::count_if(AreaInfoManager::AllCells(), isPaintedAlready));
    for (const MissionTarget& target : StageBuilder::GetMissionTargets())
        missions.AddMission(target.slot, target.element,
                            target.count - (target.element == ChipElement::BlockBrush ? painted : 0));
    // Stones create flower beds, so the beds aren't done before the last stone is gone.
    const auto find = [](ChipElement element) {
        auto& all = StageMissionManager::GetMissions();
        const auto found = std::ranges::find(all, element, &MissionInfo::element);
        return found == all.end() ? nullptr : &*found;
    };
    if (MissionInfo* stones = find(ChipElement::Stone), *beds = find(ChipElement::CoverBlock); stones && beds)
        beds->prerequisite = stones;
    Board::GetSpecialChipManager().RebuildTargets();
    if (auto* hud = StageSceneUI::GetInstance()) hud->BuildHud();
}

void StageScene::FinishSetUp() {
    initialScanFlags_ = BoardScanFlags(int(BoardScanFlags::MatchCheck) | int(BoardScanFlags::MatchRecommendUpdate));
    board->UpdateBoardRect(board->boardOrigin, Direction::Invalid, false);
    board->UpdateBoardRect(board->boardOrigin, board->gravityDirection, true);
    for (int attempt = 0; attempt <= FirstMoveAttempts; ++attempt) {
        Board::GetMatchManager().ClearHints();
        Board::GetMatchManager().BuildHints();
        if (Board::GetMatchManager().GetHintCount() > 0 || !RegenerateRandomCells()) return;
    }
}

bool StageScene::RegenerateRandomCells() {
    const std::vector<AreaInfo*> cells = AreaInfoManager::ReleaseRandomFillChipsInRect(board->boardRect);
    for (AreaInfo* cell : cells)
        if (Chip* chip = Board::GetGenerateChipManager().CreateReplacementChip(*cell)) chip->SetVisible(false);
    return !cells.empty();
}

void StageScene::RefreshBoardChipViews() {
    for (const auto& cell : AreaInfoManager::AllCells())
        if (cell->chip && board->boardRect.Contains(cell->point)) cell->chip->SyncPoints();
}
