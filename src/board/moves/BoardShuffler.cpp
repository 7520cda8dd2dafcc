#include "board/moves/BoardShuffler.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/moves/GenerateChipManager.h"
#include "board/moves/MatchManager.h"
#include "board/views/ActionNames.h"
#include "board/views/ObjectActionList.h"
#include "board/views/StageMainBoard.h"
#include "core/SoundManager.h"
#include "engine/animation/Movers.h"
#include "engine/render/Renderer.h"
#include "tables/IngameObject.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"
#include "util/Values.h"

namespace {
using Cells = std::vector<AreaInfo*>;
using Chips = std::vector<Chip*>;

// Three cells that one swap turns into a row: the first is any cell, the other two are offsets from it.
constexpr std::array<std::array<Point2, 2>, 5> Patterns = {
    {{{{1, 0}, {2, -1}}}, {{{1, 0}, {2, 1}}}, {{{1, 0}, {3, 0}}}, {{{2, 0}, {1, -1}}}, {{{2, 0}, {1, 1}}}}};
// The offset of the cell into which that swap moves a chip.
constexpr std::array<Point2, 5> SwapCells = {{{2, 0}, {2, 0}, {2, 0}, {1, 0}, {1, 0}}};

constexpr Point2 Turn(Point2 offset, int quarters) {
    for (; quarters > 0; --quarters) offset = {-offset.y, offset.x};
    return offset;
}

bool Takes(Cells& cells, const Cells& wanted) { // False if one is missing.
    for (const AreaInfo* cell : wanted)
        if (std::ranges::find(cells, cell) == cells.end()) return false;
    for (const AreaInfo* cell : wanted) std::erase(cells, cell);
    return true;
}

// Tries out an arrangement on the real cells, so that the usual rules for matches and moves apply. The destructor
// always restores the chips.
class Arrangement {
public:
    Arrangement(const Cells& full, const Cells& empty) : cells_(full) {
        cells_.insert(cells_.end(), empty.begin(), empty.end());
        for (AreaInfo* cell : cells_) {
            before_.push_back(cell->chip);
            cell->chip = nullptr;
        }
    }
    ~Arrangement() {
        for (size_t i = 0; i < cells_.size(); ++i) cells_[i]->chip = before_[i];
    }

    // False if a chip would match wherever it is put, or if there is no move.
    bool Fill(const Cells& pattern, const Chips& matching, const Cells& others, Chips rest) {
        MatchManager& matches = Board::GetMatchManager();
        for (size_t i = 0; i < pattern.size(); ++i) pattern[i]->chip = matching[i];
        for (AreaInfo* cell : pattern)
            if (matches.IsSwapMatch(*cell)) return false;
        for (AreaInfo* cell : others) {
            const auto fitting = std::ranges::find_if(rest, [&](Chip* chip) {
                cell->chip = chip;
                return !matches.IsSwapMatch(*cell);
            });
            if (fitting == rest.end()) {
                cell->chip = nullptr;
                break;
            }
            rest.erase(fitting);
        }
        return rest.empty() && !matches.FindMoves().empty();
    }
    std::vector<std::pair<Chip*, Point2>> Result() const {
        std::vector<std::pair<Chip*, Point2>> result;
        for (const AreaInfo* cell : cells_)
            if (cell->chip) result.emplace_back(cell->chip, cell->point);
        return result;
    }

private:
    Cells cells_;
    Chips before_;
};

struct FreeCells {
    Cells full, empty; // Full cells give their chips, empty ones could take a chip.
    Chips chips;

    FreeCells() {
        const Point4& rect = Board::GetBoardRect();
        for (int x = rect.xMin; x <= rect.xMax; ++x)
            for (int y = rect.yMin; y <= rect.yMax; ++y) {
                AreaInfo* cell = AreaInfoManager::GetArea(x, y);
                if (!cell || !cell->hasSlot || cell->HasCoverLayer() || cell->GetCurtain()) continue;
                Chip* chip = cell->chip;
                if (!chip)
                    empty.push_back(cell);
                else if (!chip->IsBound() && chip->record->IsMoveAble &&
                         chip->record->Type == IngameObjectType::Normal) {
                    full.push_back(cell);
                    chips.push_back(chip);
                }
            }
    }

    // Takes three cells of one pattern out of the free ones. Empty if no pattern fits.
    static Cells TakePattern(Cells& free) {
        Cells starts = free;
        Values::ShuffleList(starts);
        for (const AreaInfo* start : starts)
            for (int quarters : {0, 2, 1, 3})
                for (size_t i = 0; i < Patterns.size(); ++i) {
                    const auto at = [&](Point2 offset) {
                        offset = Turn(offset, quarters);
                        return AreaInfoManager::GetArea(start->GetX() + offset.x, start->GetY() + offset.y);
                    };
                    const Cells pattern = {at({0, 0}), at(Patterns[i][0]), at(Patterns[i][1])};
                    AreaInfo* swap = at(SwapCells[i]);
                    if (swap && std::ranges::find(free, swap) != free.end() && Takes(free, pattern)) return pattern;
                }
        return {};
    }

    // Takes three chips of one colour out of the free ones. If no colour has as many, new ones come into empty cells,
    // or some chips change.
    Chips TakeColor(Chips& free) {
        std::vector<ChipElement> colors = Board::GetGenerateChipManager().GetStageColors();
        Values::ShuffleList(colors);
        Chips best;
        ChipElement color = colors.front();
        for (const ChipElement candidate : colors) {
            Chips alike;
            std::ranges::copy_if(free, std::back_inserter(alike),
                                 [&](const Chip* chip) { return chip->record->Element == candidate; });
            if (alike.size() <= best.size()) continue;
            best = std::move(alike);
            color = candidate;
            if (best.size() >= 3) break;
        }
        best.resize(std::min(best.size(), size_t(3)));
        for (const Chip* chip : best) std::erase(free, chip);
        const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(color);
        const bool hasRoom = empty.size() >= 3 - best.size();
        while (best.size() < 3 && (hasRoom || !free.empty())) {
            if (hasRoom) {
                AreaInfo* cell = empty.front();
                best.push_back(Board::GetGenerateChipManager().CreateChip(cell->GetX(), cell->GetY(), row, true));
                best.back()->SetVisible(false); // It comes out of the middle, with the others.
                full.push_back(cell);
                empty.erase(empty.begin());
            } else {
                Board::GetInstance()->ChangeChipObject(free.front(), row);
                best.push_back(free.front());
                free.erase(free.begin());
            }
        }
        return best;
    }
};

void SetSortingLayer(const Chip& chip, SortingLayer layer) {
    for (Renderer* renderer : chip.GetObject()->GetAllBelow<Renderer>(true)) renderer->sortingLayer = layer;
}
}

bool BoardShuffler::IsLimitReached() const {
    return shuffleCount_ >= TableManager::GetConstInt(ConstKey::ShuffleLimit);
}

void BoardShuffler::Shuffle(const Action& completed) {
    ++shuffleCount_;
    Board& board = *Board::GetInstance();
    board.CountShuffle();
    SoundManager::PlaySound("shuffle");
    std::vector<Placement> placements;
    for (const Way way : {Way::Pattern, Way::AnyOrder, Way::EmptyCellsToo})
        for (int attempt = 0; attempt < 100 && placements.empty(); ++attempt) placements = Plan(way);
    if (placements.empty()) {
        for (Chip* chip : FreeCells().chips) chip->SetVisible(true); // New chips were created, but didn't help.
        return completed();
    }

    for (const Placement& placement : placements)
        AreaInfoManager::SetChipAt(placement.chip->GetCellX(), placement.chip->GetCellY(), nullptr);
    for (const Placement& placement : placements) board.PlaceChip(placement.cell.x, placement.cell.y, placement.chip);
    board.StartSequence(ShuffleAnimation(std::move(placements), completed));
}

// Moving chips into empty cells empties others, which then fill at random. So that is the last resort.
std::vector<BoardShuffler::Placement> BoardShuffler::Plan(Way way) {
    FreeCells cells;
    const auto takeAll = [&] {
        Cells all = cells.full;
        if (way == Way::EmptyCellsToo) all.insert(all.end(), cells.empty.begin(), cells.empty.end());
        return all;
    };
    Chips rest = cells.chips, matching;
    if (way != Way::Pattern) Values::ShuffleList(rest); // At first, chips stay as near as they can.
    Cells pattern;
    if (way != Way::AnyOrder) {
        Cells free = takeAll();
        pattern = FreeCells::TakePattern(free);
        if (pattern.empty()) return {};
        matching = cells.TakeColor(rest);
        if (matching.size() < pattern.size()) return {};
    }
    Cells others = takeAll(); // Cells that have just got a new chip are full now.
    for (const AreaInfo* cell : pattern) std::erase(others, cell);
    Arrangement arrangement(cells.full, cells.empty);
    if (!arrangement.Fill(pattern, matching, others, rest)) return {};
    std::vector<Placement> placements;
    for (const auto& [chip, cell] : arrangement.Result()) placements.push_back({chip, cell});
    return placements;
}

// All chips fly together to the middle of the board, and out again to their new places.
Sequence BoardShuffler::ShuffleAnimation(std::vector<Placement> placements, Action completed) {
    const Vector3 middle = Board::GetCentre();
    const auto fly = [](Chip& chip, float seconds, Vector3 to, std::string_view name) {
        const auto* action = ObjectActionList::GetAction(ActionName::Shuffle, name);
        BezierQuadratic::BeginWithControlPoint(chip.GetObject(), seconds, to, to, action ? action->AnimCurve : Curve());
    };
    FxManager::PlayFx(FxNameDefine::Ingame_Shuffle, {.parent = StageMainBoard::GetLayerTransform(BoardLayer::FX),
                                                     .position = middle,
                                                     .layer = SortingLayer::IngameChipFx});
    co_await Seconds(1.085);
    for (size_t group = 0; group < 3; ++group) {
        for (size_t i = group; i < placements.size(); i += 3) {
            Chip* chip = placements[i].chip;
            if (!chip) continue;
            SetSortingLayer(*chip, SortingLayer::IngameChipFx);
            chip->GetObject()->IsActiveSelf() ? fly(*chip, 0.3f, middle, ActionName::Gather)
                                              : chip->SetLocalPosition(middle);
        }
        co_await Seconds(group < 2 ? 0.015 : 0.3);
    }
    for (const Placement& placement : placements)
        if (placement.chip) placement.chip->SetVisible(false);
    co_await Seconds(0.015);
    for (size_t i = 0; i < placements.size(); ++i) {
        Chip* chip = placements[i].chip;
        if (!chip) continue;
        chip->SetVisible(true);
        fly(*chip, 0.4f + 0.015f * float(i % 3), BoardSpace::CellToPosition(placements[i].cell), ActionName::Spread);
    }
    co_await Seconds(0.415);
    for (const Placement& placement : placements) {
        if (!placement.chip) continue;
        SetSortingLayer(*placement.chip, SortingLayer::IngameChip);
        placement.chip->SnapToPosition(BoardSpace::CellToPosition(placement.cell));
    }
    completed();
}
