/*
 * Works out which cells and chips a line blow hits and after how many seconds, and shows the blow.
 * The two Build methods cast rays both ways from a cell and gather targets, chips and segments in
 * a LineHits. PlaySequence is then given the chips and segments of such a result and only plays
 * effects and pushes chips about. Rows and columns share the code, which knows its line just by
 * ahead_, back_ and side_.
 */
#include "board/special/LineEffect.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/moves/GravityManager.h"
#include "board/special/PushActions.h"
#include "board/special/TargetRules.h"
#include "board/views/BoardFx.h"
#include "board/views/ObjectActionList.h"
#include "board/views/StageMainBoard.h"
#include "rules/stages/IngameState.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

constinit const LineEffect VerticalLineEffect(ChipElement::Vertical, Direction::Bottom, Direction::Top,
                                              Direction::Right, FxNameDefine::Block_Special_Vertical_Fly);
constinit const LineEffect HorizontalLineEffect(ChipElement::Horizontal, Direction::Right, Direction::Left,
                                                Direction::Top, FxNameDefine::Block_Special_Horizontal_Fly);

namespace {
constexpr int BoosterRange = 11;

template <class Chips> bool Contains(const Chips& chips, const Chip* chip) {
    return std::find(chips.begin(), chips.end(), chip) != chips.end();
}

Sequence PlayDelayedFx(std::string_view name, Vector3 position, float delay) {
    // The glow appears at the position passed in, even if the chip has moved on or gone by then.
    co_await Seconds(delay);
    FxManager::PlayFx(name, FxOnBoard(position));
}
}

// ---- What is hit, and when ----

// Only the edge of the board ends a line. Returns the number of its cells.
int LineEffect::CastRay(LineHits& hits, Point2 cell, Direction direction, int length, const Blow& blow) {
    // A ray whose first cell has no area hits nothing. Later gaps without an area don't stop it,
    // for the loop ends only at its length or where HitCell finds the edge.
    if (!AreaInfoManager::GetArea(cell)) return 0;
    bool carriesPaint = blow.paint;
    int count = 0;
    for (; count < length; ++count) {
        const AreaInfo* area = AreaInfoManager::GetArea(cell);
        const bool isCovered = area && (area->HasCoverLayer() || area->GetCurtain());
        if (area && !isCovered && area->IsPainted()) carriesPaint = true; // The line takes paint along from here.
        // A covered cell gets no paint, but carriesPaint stays set, so the open cells behind it
        // do. The delay grows by cell: with a stepDelay of 0.05 the fourth cell is hit after 3 *
        // 0.05 = 0.15 seconds.
        if (!HitCell(hits, cell, float(count) * blow.stepDelay, carriesPaint && !isCovered, blow)) break;
        cell = Directions::Offset(cell, direction);
    }
    return count;
}

// Falling chips are hit where they are seen.
bool LineEffect::HitCell(LineHits& hits, Point2 cell, float delay, bool paint, const Blow& blow) {
    if (!Board::IsInBoard(cell)) return false;
    const ChipList* passing = Board::GetInstance()->GetDisplayChips(cell);
    const bool isPassed = passing && !passing->empty();
    if (isPassed)
        for (Chip* chip : *passing) AddTarget(hits, chip, cell, delay, paint, blow);
    // The chip that belongs to the cell may be seen elsewhere at the moment. Without such a chip
    // the cell gets a target of its own, also beside those of chips that fall past, so that the
    // cell itself is hit. A chip on several cells is added here unless it was among the passing
    // ones.
    Chip* resting = AreaInfoManager::GetChipAt(cell.x, cell.y);
    if (!resting || (!isPassed && Targets::HasNewRules()))
        AddTarget(hits, nullptr, cell, delay, paint, blow);
    else if (GimmickManager::CoversSeveralCells(*resting) && !(isPassed && Contains(*passing, resting)))
        AddTarget(hits, resting, cell, delay, paint, blow);
    return true;
}

void LineEffect::AddTarget(LineHits& hits, Chip* chip, Point2 cell, float delay, bool paint, const Blow& blow) {
    if (chip) {
        // A chip may be seen in more than one cell of the line, but only the first counts. One
        // that covers several cells gets a target for each of them.
        if (Contains(hits.chips, chip) && !GimmickManager::CoversSeveralCells(*chip)) return;
        hits.chips.emplace_back(chip);
    }
    hits.targets.emplace_back(chip, delay, paint, blow.hitId, cell);
}

// The cell and the one behind it are hit at the same moment. Returns the longer way, in cells.
int LineEffect::CastLine(LineHits& hits, Point2 start, int length, const Blow& blow) const {
    const int ahead = CastRay(hits, start, ahead_, length, blow);
    // The ray back starts one cell behind, or the start would be hit twice. From the fourth cell
    // of a row of nine, with length to spare, the rays cover 6 and 3 cells, and 6 is returned.
    const int back = CastRay(hits, Directions::Offset(start, back_), back_, length, blow);
    hits.segments.push_back({start, ahead_, ahead});
    hits.segments.push_back({start, back_, back});
    return std::max(ahead, back);
}

LineHits LineEffect::BuildDamageTargets(const Chip& chip, const Row& row, int hitId) const {
    LineHits hits;
    if (row.Line < 1) return hits;
    const Point2 center = chip.cellPoint;
    AreaInfo* area = AreaInfoManager::GetArea(center);
    const Blow blow{row.DelayDamage, chip.carriesPaint || (area && area->IsPainted()), hitId};
    GravityManager::EnqueueGravityStart(area, GravityMoveType::All);
    const int longest = CastLine(hits, center, row.Range, blow);
    // Lines are added in pairs, one on each side: a Line of 3 gives (3 - 1) / 2 = 1 pair, a Line
    // of 1 none. An even number counts like the odd one below it.
    for (int n = 1; n <= (row.Line - 1) / 2; ++n) {
        CastLine(hits, Directions::Offset(center, side_, n), row.Range, blow);
        CastLine(hits, Directions::Offset(center, side_, -n), row.Range, blow);
    }
    // Only the middle line sets the delay, so 6 cells at 0.05 seconds make it 0.3.
    DelayBreaks(hits, row.DelayDamage * float(longest));
    return hits;
}

LineHits LineEffect::BuildBoosterTargets(const AreaInfo& cell, int hitId) const {
    LineHits hits;
    const Row* row = GetBoosterRow();
    // Without a row the step is 0, and the whole cross line is hit at once.
    const Blow blow{row ? row->DelayDamage : 0, cell.IsPainted(), hitId};
    GravityManager::EnqueueGravityStartAt(cell.GetX(), cell.GetY(), GravityMoveType::All);
    const int longest = CastLine(hits, cell.point, BoosterRange, blow);
    DelayBreaks(hits, blow.stepDelay * float(longest));
    return hits;
}

const LineEffect::Row* LineEffect::GetBoosterRow() const {
    return Table::IngameSpecialChipMatch.TryGetIngameSpecialChipMatchByElements(element_, ChipElement::Invalid);
}

// Chips that fall along the line wait until the blow has passed.
void LineEffect::DelayBreaks(const LineHits& hits, float seconds) const {
    const Direction gravity = Board::GetGravityDirection();
    if (gravity != ahead_ && gravity != back_) return;
    for (Chip* chip : hits.chips) chip->SetBreakDelay(seconds);
}

// ---- What is seen ----

Sequence LineEffect::PlaySequence(UseRef<Chip> chip, const Row* row, std::vector<UseRef<Chip>> hitChips,
                                  std::vector<LineSegment> segments) const {
    if (row->Line < 1) co_return;
    // Read before the first wait, since the chip may move or go later. The effects and pushes
    // below all start from this copy.
    const Point2 center = chip->cellPoint;
    SceneObject* const layer = StageMainBoard::GetLayerTransform(BoardLayer::FX);
    if (!row->StartFx.empty()) {
        chip->SetOverlayAlpha(0);
        FxManager::PlayFx(row->StartFx, {.parent = layer, .position = BoardSpace::CellToPosition(center)});
        co_await Seconds(row->StartFxDelay);
    }
    // CastLine leaves two segments for each line. Only the one ahead starts the effect, or it
    // would play twice.
    for (const LineSegment& segment : segments)
        if (segment.direction == ahead_)
            FxManager::PlayFx(fx_, {.parent = layer, .position = BoardSpace::CellToPosition(segment.cell)});

    // These are distances from the middle line. A Line of 3 with splash ranges 5 and 7 gives 1, 2
    // and 3, so the inner ring is the lines at distance 2 and the outer those at 3. Both are
    // gathered before the waits, so they hold the chips seen when the blow begins.
    const int width = (row->Line - 1) / 2, first = (row->SplashRange1 - 1) / 2, second = (row->SplashRange2 - 1) / 2;
    const auto inner = CollectRing(center, width + 1, first, row->Range);
    const auto outer = CollectRing(center, first + 1, second, row->Range);
    PushChips(row->BreakActionBundle, hitChips, center, row->DelayDamage, true);
    co_await Seconds(row->DelaySplashTime1);
    PushChips(row->SplashActionBundle, inner, center, row->DelayDamage, false);
    co_await Seconds(row->DelaySplashTime2);
    PushChips(row->SplashActionBundle, outer, center, row->DelayDamage, false);
    Board::GetInstance()->OnSpecialEffectFinished(AreaInfoManager::GetArea(center));
}

// The chips that are seen in the lines beside it, from the first to the last distance.
std::vector<UseRef<Chip>> LineEffect::CollectRing(Point2 center, int first, int last, int range) const {
    std::vector<UseRef<Chip>> chips;
    for (int n = first; n <= last; ++n)
        for (const int offset : {n, -n})
            for (const Direction direction : {ahead_, back_}) {
                Point2 cell = Directions::Offset(center, side_, offset);
                // Both directions begin at the same cell, and a falling chip may be seen in two,
                // so Contains keeps each chip to one entry.
                for (int step = 0; step <= range && Board::IsInBoard(cell); ++step) {
                    if (const ChipList* seen = Board::GetInstance()->GetDisplayChips(cell))
                        for (const auto& chip : *seen)
                            if (!Contains(chips, chip.Get())) chips.push_back(chip);
                    cell = Directions::Offset(cell, direction);
                }
            }
    return chips;
}

// Chips that are hit fly along the line, the others give way to the sides.
void LineEffect::PushChips(std::string_view bundle, const std::vector<UseRef<Chip>>& chips, Point2 center,
                           float stepDelay, bool areHit) const {
    const ObjectActionGroup* group = ObjectActionList::GetGroup(bundle);
    if (!group) return;
    const Vector3 along = Directions::ToVector(ahead_), across = Directions::ToVector(side_);
    for (Chip* chip : chips) {
        // The rings are pushed after waits, in which their chips may have gone.
        if (!chip || !CanBePushed(*chip)) continue;
        if (!areHit && IsSpecial(chip)) continue;
        const Vector3 way = BoardSpace::CellToPosition(chip->cellPoint) - BoardSpace::CellToPosition(center);
        // The blow reaches a chip by its distance along the line: 3 cells away means three steps,
        // however far it is to the side. This uses the chip's own cell, while the push below uses
        // where it is seen.
        const float delay = stepDelay * std::round(std::abs(Dot(way, along)) / BoardSpace::CellSize);
        const Vector3 axis = areHit ? along : across;
        const Vector3 push =
            (axis * Dot(chip->GetLocalPosition() - BoardSpace::CellToPosition(center), axis)).Normalized();
        // The push lies along a single axis, so x + y is its sign: 1 one way, -1 the other.
        PlayPushActions(*group, *chip, {push, delay, !areHit, areHit ? push.x + push.y : 1});
        if (areHit)
            IngameClock::StartRoutine(
                PlayDelayedFx(FxNameDefine::Block_Special_Line_Block_Base_Glow, chip->GetLocalPosition(), delay));
    }
}
