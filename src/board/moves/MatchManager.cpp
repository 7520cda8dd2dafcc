/*
 * Finds matches round a cell, turns them into groups with the chip they make, shows and scores
 * them, and lists the moves a player could make. FindShape is the core: it measures the runs on
 * both axes and, failing a better pattern, looks for a square. FindMatchAt, IsSwapMatch and
 * TryMove read its result, which lives in the shared shape_ and lasts until the next call. The
 * moves go through BuildHints to hints_, which StartHints shows and StopHints clears.
 */
#include "board/moves/MatchManager.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTweener.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/ScoreManager.h"
#include "board/views/BoardFx.h"
#include "board/views/FloatingDisplays.h"
#include "board/views/ObjectActionList.h"
#include "core/SoundManager.h"
#include "rules/stages/StageMap.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

// ---- Shapes ----

bool MatchManager::IsMatchAble(const AreaInfo& base, const AreaInfo& side, bool checkDamage) {
    // The two sides are not tested alike: a cover layer counts only on base, the board's own check
    // and a pending damage event only on side. Swapping the arguments can change the answer.
    const Chip *first = base.chip, *second = side.chip;
    return first && second && first->record->Element == second->record->Element &&
           first->record->Type == second->record->Type && Board::GetInstance()->IsMatchAble(&side, true) &&
           !base.HasCoverLayer() &&
           !(checkDamage &&
             Board::GetChipEventQueue().ContainsChipEvent(ChipEventState::All, ChipEventType::Damage, second));
}

template <class Function> void MatchManager::Shape::ForEachCell(AreaInfo& cell, Function use) const {
    for (AreaInfo* member : square) use(member);
    for (const auto* run : {&row, &column}) {
        // A run of one is no match by itself. With both runs long enough the cell is passed twice,
        // and a square can share cells with a run, so use must bear repeats.
        if (run->size() < 2) continue;
        use(&cell);
        for (AreaInfo* member : *run) use(member);
    }
}

const MatchManager::Shape& MatchManager::FindShape(AreaInfo& cell, bool checkDamageInSquare) {
    // Both directions fill one run without the cell, so a size of 2 means three in a row, also
    // with the cell in the middle.
    const auto collect = [&](std::vector<AreaInfo*>& run, std::initializer_list<Direction> directions) {
        run.clear();
        for (const Direction direction : directions) {
            AreaInfo* side = cell.GetSideArea(direction);
            for (; side && Board::IsInBoard(side->point) && IsMatchAble(cell, *side, true);
                 side = side->GetSideArea(direction))
                run.push_back(side);
        }
    };
    collect(shape_.row, {Direction::Left, Direction::Right});
    collect(shape_.column, {Direction::Top, Direction::Bottom});
    shape_.square.clear();
    const size_t h = shape_.row.size(), v = shape_.column.size();
    // The order decides between shapes: a row of 3 and a column of 2 round the cell give BigBomb,
    // though the row alone would give Horizontal; a row of 4 gives Prism whatever the column
    // holds.
    shape_.pattern = h > 3 || v > 3     ? ChipElement::Prism
                     : h >= 2 && v >= 2 ? ChipElement::BigBomb
                     : v > 2            ? ChipElement::Vertical
                     : h > 2            ? ChipElement::Horizontal
                                        : ChipElement::Invalid;
    // A square needs a neighbour on both axes, so without one the search is spared. A run of 2
    // doesn't prevent it: its pattern is still Invalid, and a square makes more of the match.
    if (shape_.pattern == ChipElement::Invalid && h > 0 && v > 0) FindSquare(cell, checkDamageInSquare);
    return shape_;
}

void MatchManager::FindSquare(AreaInfo& cell, bool checkDamage) {
    const auto matches = [&](const AreaInfo* side) { return side && IsMatchAble(cell, *side, checkDamage); };
    // The first diagonal that fits wins, so with two possible squares the order of this list
    // decides.
    for (const Direction diagonal :
         {Direction::TopRight, Direction::TopLeft, Direction::BottomRight, Direction::BottomLeft}) {
        const auto [vertical, horizontal] = Directions::SplitDiagonal(diagonal);
        AreaInfo *corner = cell.GetSideArea(diagonal), *above = cell.GetSideArea(vertical),
                 *beside = cell.GetSideArea(horizontal);
        if (!matches(corner) || !matches(above) || !matches(beside)) continue;
        shape_.square = {corner, &cell, above, beside};
        shape_.pattern = ChipElement::SmallBomb;
        return;
    }
}

// ---- Matches ----

std::optional<MatchGroupInfo> MatchManager::FindMatchAt(AreaInfo& cell) {
    const Shape& shape = FindShape(cell, false);
    if (!shape.IsMatch()) return std::nullopt;
    MatchGroupInfo group;
    shape.ForEachCell(cell, [&](AreaInfo* member) { group.AddChip(member->chip); });
    group.pattern = shape.pattern;
    // Four in a row make a chip that clears the column, and the other way round.
    group.resultElement = shape.pattern == ChipElement::Vertical     ? ChipElement::Horizontal
                          : shape.pattern == ChipElement::Horizontal ? ChipElement::Vertical
                                                                     : shape.pattern;
    // The checked cell's chip is not null here, since IsMatchAble refuses a null base. If it is
    // bound and a special chip is to come, the first unbound chip with life 1 takes over as host;
    // if there is none, the bound chip stays host.
    group.hostChip = cell.chip;
    if (group.pattern != ChipElement::Invalid && cell.chip->IsBound()) {
        const auto free =
            std::ranges::find_if(group.chips, [](Chip* chip) { return !chip->IsBound() && chip->life == 1; });
        if (free != group.chips.end()) group.hostChip = *free;
    }
    group.BuildKey();
    return group;
}

bool MatchManager::IsSwapMatch(AreaInfo& cell) {
    return FindShape(cell, true).IsMatch();
}

namespace {
// A streak of light runs from the chip to the one that becomes special.
Sequence SpecialGatherFx(UseRef<Chip> chip, float angle, float delay) {
    co_await IngameClock::Wait(delay);
    // The chip may be gone after the wait, so its reference is tested before use.
    if (!chip) co_return;
    FxManager::PlayFx(FxNameDefine::Block_Special_Match_Block, {.parent = chip->GetObject()->Parent(),
                                                                .target = chip->GetObject(),
                                                                .angle = angle,
                                                                .layer = SortingLayer::IngameChipFx});
}

float AngleFrom(Point2 host, Point2 chip) { // One of eight angles.
    // Only the signs of the distances count. From host (3,3), chip (1,4) gives dx = -1 and dy = 1,
    // so angles[0][2], which is -135. The host's own cell gives 0.
    const int dx = (chip.x > host.x) - (chip.x < host.x), dy = (chip.y > host.y) - (chip.y < host.y);
    constexpr float angles[3][3] = {{135, 180, -135}, {90, 0, -90}, {45, 0, -45}};
    return angles[dx + 1][dy + 1];
}

void PlaySpecialMatchFx(Chip& host) {
    const auto& row = *host.replacementRecord;
    SoundManager::PlaySound(row.SpecialMatchSfx);
    if (row.SpecialMatchFx.empty()) return;
    Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::SpecialMatch, &host);
    host.SetSpecialMatchFx(FxManager::PlayFx(
        row.SpecialMatchFx,
        {.parent = host.GetObject()->Parent(), .target = host.GetObject(), .layer = SortingLayer::IngameChipFx}));
}
}

void MatchManager::PlaySpecialMatchGather(const MatchGroupInfo& group) {
    Chip* host = group.hostChip;
    // ApplySpecialRecord fills replacementRecord, so it has to run first; without a record nothing
    // is shown.
    if (group.resultElement == ChipElement::Invalid || !host || !host->replacementRecord) return;
    PlaySpecialMatchFx(*host);

    std::vector<std::pair<Chip*, int>> chips; // With their distance to the host.
    std::set<int> distances;
    for (Chip* chip : group.chips) {
        if (chip->IsBound()) continue;
        // The longer axis counts, so a diagonal neighbour is one step away.
        const int distance =
            std::max(std::abs(chip->GetCellX() - host->GetCellX()), std::abs(chip->GetCellY() - host->GetCellY()));
        chips.emplace_back(chip, distance);
        distances.insert(distance);
        chip->suppressDamageFxOnce = true;
        const Vector3 way = host->GetLocalPosition() - chip->GetLocalPosition();
        if (way != Vector3())
            chip->PlayTween(TweenChannel::Position, 0, ObjectActionList::fxTimeCombine, false, {}, way,
                            ObjectActionList::inQuint);
        chip->PlayAnimationSequence(ObjectAnimDefine::OB_combine, {}, {});
    }
    for (const auto& [chip, distance] : chips) { // The farthest begin.
        // For a row of four with the host at its end, the distances are 0 to 3: the farthest chip
        // starts at 0 s, the host's own at 0.3 s. A bound host adds no distance 0, so the farthest
        // would get -0.1 s; the clamp makes that 0.
        const float delay = std::clamp(float(int(distances.size()) - 1 - distance) * 0.1f, 0.f, 10.f);
        IngameClock::StartRoutine(SpecialGatherFx(chip, AngleFrom(host->cellPoint, chip->cellPoint), delay));
    }
}

void MatchManager::PlayMatchSound(const MatchGroupInfo& group) {
    SoundManager::PlaySound(group.chips.size() == 3 ? "match-3" : "match-4");
}

// A gleam over a row of three, four or five. Other shapes have effects of their own.
static void ShowRow(const MatchGroupInfo& group) {
    const size_t count = group.chips.size();
    const Point2 first = group.chips.front()->cellPoint;
    const auto isOneLine = [&](int Point2::*side) {
        return std::ranges::all_of(group.chips, [&](const Chip* chip) { return chip->cellPoint.*side == first.*side; });
    };
    const bool isUpright = isOneLine(&Point2::x);
    if (count > 5 || (!isUpright && !isOneLine(&Point2::y))) return;
    Vector3 middle;
    for (const Chip* chip : group.chips) middle += chip->GetLocalPosition() / float(count);
    FxPlace place = FxOnBoard(middle);
    place.angle = isUpright ? 90.0f : 0.0f;
    FxManager::PlayFx(fmt::format("Match_{}", count), place);
}

void MatchManager::AddMatchScore(const MatchGroupInfo& group) {
    // The chips of a match share type and element, so the first one speaks for the group. The
    // group must not be empty.
    const Chip& first = *group.chips.front();
    if (first.record->Type != IngameObjectType::Normal) return;
    const int points = Board::GetScoreManager().AddNormalBlocks(int(group.chips.size()));
    std::vector<SceneObject*> chips;
    for (const auto& chip : group.chips)
        if (chip) chips.push_back(chip->GetObject());
    ScoreDisplayInfo::ShowOver(chips, first.record->Element, points);
    ShowRow(group);
}

// ---- Possible moves ----

void MatchManager::BuildHints() {
    // This is the board's own map, held by reference: clearing it makes later calls go straight to
    // FindMoves, and StartHints then selects the other timings.
    auto& recommended = Board::GetInstance()->firstMatchRecommendDirections;
    if (!recommended.empty()) {
        hints_.SetHints(FindRecommendedMoves());
        if (hints_.GetCount() > 0) return;
        recommended.clear(); // These moves make no match any more.
    }
    hints_.SetHints(FindMoves());
}

std::vector<HintInfo> MatchManager::FindRecommendedMoves() {
    std::vector<HintInfo> moves;
    const Board& board = *Board::GetInstance();
    for (const auto& [key, sides] : board.firstMatchRecommendDirections) {
        // Recommended cells that are missing or can't be matched now are passed over. Each set bit
        // of sides is tried as one move; Self means a tap.
        AreaInfo* cell = AreaInfoManager::GetArea(CellKey::Unpack(key));
        if (!cell || !board.IsMatchAble(cell, true)) continue;
        constexpr std::pair<SideMask, Direction> ways[] = {{SideMask::Self, Direction::Invalid},
                                                           {SideMask::Top, Direction::Top},
                                                           {SideMask::Bottom, Direction::Bottom},
                                                           {SideMask::Left, Direction::Left},
                                                           {SideMask::Right, Direction::Right}};
        for (const auto& [side, direction] : ways)
            if (int(sides) & int(side)) TryMove(*cell, direction, HintKind::Fixed, moves);
    }
    return moves;
}

std::vector<HintInfo> MatchManager::FindMoves() {
    std::vector<HintInfo> moves;
    const Board& board = *Board::GetInstance();
    const Point4& rect = Board::GetBoardRect();
    for (int x = rect.xMin; x <= rect.xMax; ++x)
        for (int y = rect.yMin; y <= rect.yMax; ++y) {
            AreaInfo* cell = AreaInfoManager::GetArea(x, y);
            if (!cell || !board.IsMatchAble(cell, true)) continue;
            // A swap is tried from both of its cells, because TryMove looks only for a match of
            // the chip that it moves. What the other chip makes is found when the loops reach that
            // chip's cell.
            for (const Direction direction :
                 {Direction::Invalid, Direction::Left, Direction::Right, Direction::Top, Direction::Bottom})
                TryMove(*cell, direction, HintKind::InGame, moves);
        }
    return moves;
}

namespace {
bool GoesOffWhenTapped(const Chip* chip) {
    return IsSpecial(chip) && (chip->record->Element != ChipElement::Prism || Board::HasPrismTarget());
}

// Null at the edge of the board, and behind a wall.
AreaInfo* FindNeighbour(const AreaInfo& cell, Direction direction) {
    AreaInfo* next = cell.GetSideArea(direction);
    if (!next || !Board::IsInBoard(next->point)) return nullptr;
    const BarrierKind wall = GimmickManager::GetBarrierHandler().GetWallKind(cell.GetX(), cell.GetY(), direction);
    return wall == BarrierKind::None ? next : nullptr;
}

// Special chips go off with any chip that can move.
bool SetsOffSpecial(const AreaInfo& cell) {
    const Chip* chip = cell.chip;
    return chip && !chip->IsBound() && chip->record->IsMoveAble && Board::GetInstance()->IsMatchAble(&cell, false);
}

bool IsOpenForSwap(const AreaInfo& cell) {
    // An empty cell with a slot is open. A Prism is refused as target: TryMove finds its swaps
    // from the Prism's own cell, where no shape is needed.
    if (!cell.hasSlot || cell.GetCurtain()) return false;
    const Chip* chip = cell.chip;
    return !chip || (chip->record->Element != ChipElement::Prism && GetSwapBlockReason(&cell) == SwapBlockReason::None);
}

// Every matching shape has a chip of the same kind next to the cell.
bool MayMatchAt(const AreaInfo& target, const AreaInfo& from) {
    // A cheap filter before FindShape. The cell that the chip leaves is skipped, as it will hold
    // the other chip after the swap. Only the element is compared, so FindShape can still find no
    // match.
    return std::ranges::any_of(FourSides, [&](Direction side) {
        const AreaInfo* next = target.GetSideArea(side);
        return next && next != &from && next->chip && next->chip->record->Element == from.chip->record->Element;
    });
}
}

// Tries the swap with a neighbour, or a tap if the direction is Invalid.
void MatchManager::TryMove(AreaInfo& cell, Direction direction, HintKind kind, std::vector<HintInfo>& moves) {
    Chip* chip = cell.chip;
    if (!chip || GetSwapBlockReason(&cell) != SwapBlockReason::None) return;
    const auto add = [&](AreaInfo* target) -> HintInfo& {
        HintInfo& move = moves.emplace_back();
        move.kind = kind;
        move.movingChip = chip;
        move.targetCell = target;
        return move;
    };
    if (direction == Direction::Invalid) {
        if (GoesOffWhenTapped(chip)) add(nullptr).AddCell(&cell);
        return;
    }
    AreaInfo* target = FindNeighbour(cell, direction);
    if (!target) return;
    // A special chip needs no shape: a neighbour that sets it off is enough, and the hint consists
    // of these two cells.
    if (IsSpecial(chip)) {
        if (!SetsOffSpecial(*target)) return;
        HintInfo& move = add(target);
        move.AddCell(&cell);
        return move.AddCell(target);
    }
    if (!IsOpenForSwap(*target) || !MayMatchAt(*target, cell)) return;
    // FindShape has to see the board as it would be after the swap. It stores cells, not chips, so
    // its result outlasts the swap back. Nothing may return between the two swaps, or the board
    // would keep a move that nobody made.
    std::swap(cell.chip, target->chip);
    const Shape& shape = FindShape(*target, true);
    std::swap(cell.chip, target->chip);
    if (!shape.IsMatch()) return;
    HintInfo& move = add(target);
    move.cells.reserve(shape.row.size() + shape.column.size() + shape.square.size() + 1);
    shape.ForEachCell(*target, [&](AreaInfo* member) { move.AddCell(member); });
    move.createdElement = shape.pattern;
}

void MatchManager::StartHints() {
    hints_.isActive = true;
    // BuildHints may empty the recommended moves, so it has to run before this choice.
    hints_.SelectTimings(!Board::GetInstance()->firstMatchRecommendDirections.empty());
    hints_.StartShowing();
}

void MatchManager::StopHints(bool rebuild) {
    hints_.isActive = false;
    // The old hints go first, then the list is built anew from the board as it is now; isActive
    // stays false until StartHints.
    hints_.Clear();
    if (rebuild) BuildHints();
}

bool MatchManager::StopHintsForChip(const Chip* chip) {
    if (!hints_.IsChipInShownHint(chip)) return false;
    StopHints(true);
    return true;
}
