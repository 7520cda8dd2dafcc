/*
 * Moves chips along gravity, first straight on and then diagonally, until nothing more can move.
 * Work arrives as cell keys in a drop queue and a slide queue, and each fall or slide queues the
 * column it left, so one move leads to the next. RunGravityUntilStable alternates RunDrops and
 * RunSlides, while FallInColumn and SlideFromColumn handle one column each and record the result
 * in a Pass. RunDrops also queues the columns beside those it handled, as their chips may now
 * slide. BuildDropPaths sets the entries, by which FallInColumn and GenerateChipAt tell where new
 * chips come in.
 */
#include "board/moves/GravityManager.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/moves/GenerateChipManager.h"
#include "engine/base/Log.h"
#include "tables/IngameObject.h"

using enum Direction;
using Directions::GetDistanceAlong;

namespace {
// Tolerance for a chip's distance from its cell centre. TestSlide takes a chip that is further off
// to be still moving.
constexpr float AtRest = 1e-5f; // Board units.

// Follows the cell's own gravity, as Up follows its own entry side, so a column may bend from cell
// to cell. Callers must expect null where the column ends.
AreaInfo* Down(const AreaInfo& cell) {
    return cell.GetSideArea(cell.gravityDirection);
}
AreaInfo* Up(const AreaInfo& cell) {
    return cell.GetSideArea(cell.entryDirection);
}
bool IsWall(const AreaInfo& cell) {
    return cell.isWall || cell.isWall2;
}
// A cell with a curtain does not count as empty, so neither a fall nor a slide picks it as the
// cell to fill.
bool IsEmptySlot(const AreaInfo& cell) {
    return cell.hasSlot && !cell.chip && !cell.curtain;
}
bool IsBigBlock(const Chip& chip) {
    return chip.record->Type == IngameObjectType::BigBlock;
}
bool IsSwapping(const Chip& chip) {
    return Board::GetSwapPair().Contains(chip.GetCell());
}
// Callers hold back for a busy chip instead of looking past it: GetUpstreamState reports Waits,
// and SlideFromColumn leaves the rest of the column alone.
bool IsBusy(const Chip& chip) {
    return chip.life == 0 || chip.damageTargeted || !chip.GetActionController().IsFreeToMove() || IsSwapping(chip);
}
const BarrierHandler& Barriers() {
    return GimmickManager::GetBarrierHandler();
}

// True if a chip from above may come into the cell, and out of it again if it is a hole.
bool CanPassThrough(const AreaInfo& cell) {
    if (IsWall(cell) || !Barriers().CanPass(&cell, cell.entryDirection)) return false;
    // A chip can't stop in a hole, so a barrier on the hole's lower side closes it just as one on
    // its upper side does.
    return cell.hasSlot || Barriers().GetWallKind(cell.GetX(), cell.GetY(), cell.gravityDirection) == BarrierKind::None;
}

// The highest slot from which chips could come to the cell.
AreaInfo* FindGravityStart(AreaInfo* cell, bool resetMotion) {
    // If no slot lies above before a wall, the result is the cell itself, even if that is a hole.
    // Only chips above the cell have their motion reset, not the cell's own.
    AreaInfo* start = cell;
    for (AreaInfo* next = cell ? Up(*cell) : nullptr; next && !IsWall(*next); next = Up(*next)) {
        if (resetMotion && next->chip) next->chip->fallMotion.Reset();
        if (next->hasSlot) start = next;
    }
    return start;
}

// A queued start may be a hole, a wall or a cell outside the board, so falls begin at the first
// usable slot below it. Null if the column has none.
AreaInfo* FindFirstOpenCell(AreaInfo* cell) {
    while (cell && (!cell->hasSlot || IsWall(*cell) || !Board::IsInBoard(cell->point))) cell = Down(*cell);
    return cell;
}

// The result may be a hole. FallInColumn passes over it because it is no empty slot.
AreaInfo* FindSegmentEnd(AreaInfo* cell) {
    for (AreaInfo* next = Down(*cell); next; next = Down(*next)) {
        if (IsWall(*next)) break;
        cell = next;
    }
    return cell;
}

// Looks past holes, walls and barriers, and starts below the given cell, so that cell's own chip
// is never the result.
AreaInfo* FindNextChipCell(const AreaInfo& cell) {
    AreaInfo* next = Down(cell);
    while (next && !(next->hasSlot && next->chip)) next = Down(*next);
    return next;
}

// The last slot on the way to the target that a falling chip reaches.
AreaInfo* FindLanding(AreaInfo& from, const AreaInfo& target) {
    // Holes are crossed but not landed on: with slot, hole, slot, chip below the start, the chip
    // lands in the second slot. If the first step is blocked the result is the starting cell,
    // which FallInColumn takes as no move.
    AreaInfo* landing = &from;
    for (AreaInfo* next = Down(from); next && !next->chip && CanPassThrough(*next); next = Down(*next)) {
        if (next->hasSlot) landing = next;
        if (next == &target) break;
    }
    return landing;
}

void MoveChip(Chip& chip, AreaInfo& from, AreaInfo& to) {
    // A chip that is still outside the board stays behind the previous one.
    const AreaInfo* ahead = FindNextChipCell(from);
    // Counted in cells along gravity: if the next chip is at 3 and this one at 3 or more, this one
    // is put back to 2. Without that, the two would overlap or come in in the wrong order.
    if (ahead && !Board::IsInBoard(chip.movePoint)) {
        const Vector3 next = ahead->chip->GetLocalPosition();
        if (GetDistanceAlong(chip.GetLocalPosition(), from.gravityDirection) >=
            GetDistanceAlong(next, from.gravityDirection))
            chip.SetLocalPosition(next - Directions::ToVector(from.gravityDirection) * BoardSpace::CellSize);
    }
    Board& board = *Board::GetInstance();
    // Cleared before the chip is entered at its new cell, so that the column never shows it twice.
    from.chip = nullptr;
    chip.dropWaypoints.empty() ? board.PlaceChip(to.GetX(), to.GetY(), &chip)
                               : board.SetChipCell(to.GetX(), to.GetY(), &chip);
    // A move that touches the board at either end is animated. One that stays outside is finished
    // at once, as there is nothing to see.
    if (Board::IsInBoard(from.point) || Board::IsInBoard(to.point)) return chip.DropTo(to.centre);
    to.SnapChipToCell();
    Board::GetChipEventQueue().FinishMove(&chip);
}

// How many cells all leading cells of a block can advance.
int CountFreeSteps(const std::vector<AreaInfo*>& cells, Direction gravity) {
    // Only the cells furthest along gravity can be stopped by others; the rest follow. For a block
    // two cells wide with 3 free slots below its left half and 1 below its right, the second round
    // fails on the right and the result is 1. The list must not be empty, since only a blocked
    // leading cell ends the loop.
    float front = -INFINITY;
    for (const AreaInfo* cell : cells) front = std::max(front, GetDistanceAlong(cell->centre, gravity));
    std::vector<AreaInfo*> leading;
    for (AreaInfo* cell : cells)
        if (GetDistanceAlong(cell->centre, gravity) == front) leading.push_back(cell);
    for (int steps = 0;; ++steps)
        for (AreaInfo*& cell : leading) {
            cell = cell->GetSideArea(gravity);
            if (!cell || !cell->hasSlot || cell->chip) return steps;
        }
}

enum class Above { Nothing, Waits, Falls, BigBlock };

// Returns what is about to come down to the cell.
Above GetUpstreamState(AreaInfo* cell) {
    // Climbs through empty cells to the first chip. A curtain or an impassable cell on the way
    // means that nothing can arrive from above.
    for (; cell && !cell->chip; cell = Up(*cell))
        if (cell->curtain || !CanPassThrough(*cell)) return Above::Nothing;
    if (!cell) return Above::Nothing;
    const Chip& chip = *cell->chip;
    // These chips stay where they are, so the cell below must be filled from the side. A busy chip
    // may still come, hence the separate answer Waits.
    if (!chip.record->IsGravity || chip.IsBound() || cell->curtain) return Above::Nothing;
    if (IsBusy(chip)) return Above::Waits;
    const AreaInfo* next = Down(*cell);
    if (next && !CanPassThrough(*next)) return Above::Nothing;
    // A big block is told apart because TestSlide lets a chip slide in below one, but not below a
    // single chip that is about to fall.
    return IsBigBlock(chip) ? Above::BigBlock : Above::Falls;
}

// True if a chip of the column is still on its way past the slider.
bool IsChipIncoming(const AreaInfo& cell, const Chip& slider) {
    for (const AreaInfo* next = &cell; next; next = Down(*next)) {
        const Chip* chip = next->chip;
        // A chip is registered at its goal before it gets there, so differing points mean that it
        // is on its way. If it is at distance 2, bound for 6, and the slider is at 3, then 2 <= 3
        // and it has yet to come past; at 4 it would be ahead already.
        if (!chip || chip->movePoint == chip->cellPoint) continue;
        const float way = GetDistanceAlong(BoardSpace::CellToPosition(chip->movePoint), cell.gravityDirection);
        if (way <= GetDistanceAlong(BoardSpace::CellToPosition(slider.movePoint), cell.gravityDirection)) return true;
    }
    return false;
}

// Chips that fail here are passed over and the search goes on below them, whereas a busy one ends
// the search in SlideFromColumn.
bool CanSlideFrom(const AreaInfo& cell) {
    const Chip* chip = cell.chip;
    if (!chip || chip->life < 1 || !chip->record->IsGravity || IsBigBlock(*chip)) return false;
    const AreaInfo* registered = chip->GetCell();
    return !chip->IsBound() && !chip->isCombinePlay && !(registered && registered->curtain);
}

// Keeps the order of first arrival. As a key enters only once, a queue that grows while it is
// being worked through still comes to an end.
void AddOnce(std::vector<int64_t>& keys, int64_t key) {
    if (!std::ranges::count(keys, key)) keys.push_back(key);
}
}

// Null is allowed and gives false, so callers can pass a cell's chip unchecked. A chip without a
// registered cell can pass, which is why FallInColumn tests for the cell as well.
bool GravityManager::CanChipFall(const Chip* chip) {
    if (!chip || chip->life < 1 || chip->damageTargeted || !chip->record->IsGravity || chip->IsBound() ||
        chip->isCombinePlay || !chip->GetActionController().IsFreeToMove())
        return false;
    const AreaInfo* cell = chip->GetCell();
    return !(cell && cell->curtain) && !IsSwapping(*chip);
}

// ---- Queues ----

void GravityManager::EnqueueGravityStart(AreaInfo* cell, GravityMoveType flags, bool resetMotion, bool requireIdle) {
    // The search comes before the idle test, so with resetMotion the chips above are reset even if
    // the start is then not queued.
    const AreaInfo* start = FindGravityStart(cell, resetMotion);
    if (!start) return;
    if (requireIdle && (!start->chip || start->chip->GetActionController().IsPlaying())) return;
    if (int(flags) & int(GravityMoveType::Drop)) AddOnce(Board::GetGravityManager().dropQueue_, start->key);
    if (int(flags) & int(GravityMoveType::Slide)) AddOnce(Board::GetGravityManager().slideQueue_, start->key);
}

void GravityManager::EnqueueGravityStartAt(int x, int y, GravityMoveType flags) {
    EnqueueGravityStart(AreaInfoManager::GetArea(x, y), flags);
}

// Starts with an idle chip come first.
void GravityManager::EnqueueSideSlideStarts(AreaInfo* a, AreaInfo* b) {
    // The second loop adds only what the first left out, because AddOnce ignores known keys. A
    // start that was queued earlier keeps its old place.
    const AreaInfo* starts[] = {FindGravityStart(a, false), FindGravityStart(b, false)};
    for (const AreaInfo* start : starts)
        if (start && start->chip && !start->chip->GetActionController().IsPlaying()) AddOnce(slideQueue_, start->key);
    for (const AreaInfo* start : starts)
        if (start) AddOnce(slideQueue_, start->key);
}

void GravityManager::EnqueueAllGravityStarts() {
    GravityManager& manager = Board::GetGravityManager();
    for (Keys* queue : {&manager.dropQueue_, &manager.slideQueue_}) {
        // The entries alone would miss the columns below a "Wall2", whose chips can fall although
        // no new ones come in.
        for (const DropPath& path : manager.dropPaths_) AddOnce(*queue, CellKey::MakeKey(path.Entry()));
        for (const int64_t key : manager.extraStarts_[Board::GetGravityDirection()]) AddOnce(*queue, key);
    }
}

void GravityManager::ClearQueues() {
    GravityManager& manager = Board::GetGravityManager();
    manager.dropQueue_.clear();
    manager.slideQueue_.clear();
}

void GravityManager::RunGravityUntilStable() {
    GravityManager& manager = Board::GetGravityManager();
    // Falls go first, so a chip slides only into what they leave open; a slide then queues further
    // falls. Columns waiting for a retry stay in the slide queue without counting as a move, so
    // they don't keep the loop going and are tried again on the next call.
    while (!GimmickManager::IsMergeOrMagnetRunning()) {
        const bool dropped = !manager.dropQueue_.empty() && RunDrops() > 0;
        const bool slid = !manager.slideQueue_.empty() && RunSlides();
        if (!dropped && !slid) return;
    }
}

// ---- Falls ----

// Fills the lowest empty cell first: with the nearest chip above it, or with a new one if all cells up to the entry are
// free. A chip that can't fall holds up everything above it.
void GravityManager::FallInColumn(AreaInfo& start, Pass& pass) {
    // Example with rows 1 to 4, the start in row 1 and chips in rows 1 and 2: row 4 takes the chip
    // from row 2, row 3 the one from row 1, and then rows 2 and 1 get new chips if the entry is
    // open. Working upwards means that each chip moves straight to its final slot.
    for (AreaInfo* cursor = FindSegmentEnd(&start); cursor; cursor = cursor == &start ? nullptr : Up(*cursor)) {
        if (!IsEmptySlot(*cursor)) continue;
        // Set when the search has gone past the start. If the chip found up there can't fall,
        // nothing can reach the cells left in this column.
        bool isAboveStart = cursor == &start;
        AreaInfo* from = Up(*cursor);
        for (; from && !from->chip && !from->isWall; from = Up(*from)) {
            if (from->isWall2 || from->curtain) {
                // Below a "Wall2" or a curtain, only a start that is an entry goes on with its
                // higher cells; for others the column is done.
                if (!FindDropPathAt(start)) return;
                break;
            }
            if (!Barriers().CanPass(from, from->gravityDirection)) break;
            isAboveStart |= from == &start;
        }
        if (!from || from->isWall) {
            // Reached if there is no chip up to the end of the column or a wall, so only a new
            // chip can fill the cell. If the feed side is shut or no chip can be made, the cells
            // above would fail likewise.
            if (!Barriers().IsFeedSideOpen(start.GetX(), start.GetY(), start.gravityDirection)) return;
            pass.wouldMove = true;
            if (pass.isTrial || !GenerateChipAt(start, *cursor)) return;
            continue;
        }
        Chip* chip = from->chip;
        if (!chip) continue;
        const bool isBlock = IsBigBlock(*chip);
        if (!CanChipFall(chip) || !chip->GetCell() || (isBlock && !AreaInfoManager::GetGroupCells(chip->cellGroupId))) {
            if (isAboveStart) return;
            // Continues above the stuck chip, since the empty cells between it and the old cursor
            // can't be filled by a fall.
            cursor = from;
        } else if (isBlock) {
            MoveBigBlock(*chip, pass);
        } else if (AreaInfo* landing = FindLanding(*from, *cursor); landing != from) {
            pass.wouldMove = true;
            if (pass.isTrial) return;
            MoveChip(*chip, *from, *landing);
            EnqueueGravityStart(from, GravityMoveType::All);
            ++pass.moves;
        }
        if (pass.isTrial && pass.wouldMove) return;
    }
}

int GravityManager::RunDrops() {
    GravityManager& manager = Board::GetGravityManager();
    Pass pass;
    do {
        // A block spans several columns and may free cells in some that were already handled, so
        // the whole queue runs again after a block has moved.
        pass.hasBlockMoved = false;
        // Moves add keys to this queue while it is read. The index stays valid when the vector
        // grows, and the new columns are handled in the same round.
        for (size_t i = 0; i < manager.dropQueue_.size(); ++i)
            if (AreaInfo* start = FindFirstOpenCell(AreaInfoManager::GetArea(CellKey::Unpack(manager.dropQueue_[i]))))
                manager.FallInColumn(*start, pass);
    } while (pass.hasBlockMoved);

    for (const int64_t key : manager.dropQueue_) {
        AreaInfo* cell = AreaInfoManager::GetArea(CellKey::Unpack(key));
        // From here on only the slide queue grows, so the drop queue can be read by a range loop
        // and cleared afterwards.
        EnqueueGravityStart(cell, GravityMoveType::Slide, true, true);
        while (cell && !cell->hasSlot) cell = Down(*cell);
        if (!cell) continue;
        // Chips in the two neighbouring columns may now slide into this one, so these are queued
        // too, even if nothing fell here.
        const auto [one, other] = Directions::GetPerpendicular(cell->gravityDirection);
        manager.EnqueueSideSlideStarts(cell->GetSideArea(one), cell->GetSideArea(other));
    }
    manager.dropQueue_.clear();
    return pass.moves;
}

bool GravityManager::HasPendingDrop() {
    GravityManager& manager = Board::GetGravityManager();
    // A trial returns before anything is moved, created or queued, so asking leaves the board and
    // both queues as they were.
    Pass trial{.isTrial = true};
    for (const int64_t key : manager.dropQueue_) {
        if (AreaInfo* start = FindFirstOpenCell(AreaInfoManager::GetArea(CellKey::Unpack(key))))
            manager.FallInColumn(*start, trial);
        if (trial.wouldMove) return true;
    }
    return false;
}

void GravityManager::MoveBigBlock(Chip& block, Pass& pass) {
    // A copy, because the group gets a new list below while the old cells are still needed at the
    // end. The caller has checked that the group exists.
    const std::vector<AreaInfo*> cells = *AreaInfoManager::GetGroupCells(block.cellGroupId);
    const Direction gravity = Board::GetGravityDirection();
    const int steps = CountFreeSteps(cells, gravity);
    if (steps == 0) return;
    pass.wouldMove = true;
    if (pass.isTrial) return;

    const AreaInfo* below = Down(*block.GetCell());
    while (below && !below->hasSlot) below = Down(*below);
    // Zero if there is no slot further down or no chip in it. It is used only for a block that
    // starts to drop within the board; one that is dropping already keeps its delay.
    const float delay = below && below->chip ? below->chip->dropDelay : 0;

    bool wasInBoard = false, isInBoard = false;
    // All old cells are cleared before any new one is set. A block two cells high that moves one
    // step takes its own lower cell again, and a joint loop could erase it there.
    for (AreaInfo* cell : cells) {
        cell->chip = nullptr;
        wasInBoard |= Board::IsInBoard(cell->point);
    }
    std::vector<AreaInfo*> moved;
    for (const AreaInfo* cell : cells) {
        AreaInfo* next = AreaInfoManager::GetArea(Directions::Offset(cell->point, gravity, steps));
        next->chip = &block;
        moved.push_back(next);
        isInBoard |= Board::IsInBoard(next->point);
    }
    AreaInfoManager::SetGroupCells(block.cellGroupId, std::move(moved));
    pass.hasBlockMoved = true;

    // One waypoint per cell, so 2 steps give points one and two cells from the rest position.
    // There is at least one, as zero steps returned above, and so way.back() exists.
    std::vector<Vector3> way;
    for (int step = 1; step <= steps; ++step)
        way.push_back(block.restPosition + Directions::ToVector(gravity) * (BoardSpace::CellSize * float(step)));
    const Point2 place = Directions::Offset(block.cellPoint, gravity, steps);
    if (!wasInBoard && !isInBoard) {
        block.RegisterAtCell(place.x, place.y);
        block.SnapToPosition(way.back());
        Board::GetChipEventQueue().FinishMove(&block);
    } else {
        if (wasInBoard && isInBoard && !block.IsActionRunning(ChipActionType::Drop)) block.SetDropDelay(delay);
        block.RegisterAtCell(place.x, place.y);
        block.DropAlongPath(way);
        ++pass.moves;
    }
    // Every column that the block covered may now have room for the chips above it.
    for (AreaInfo* cell : cells) EnqueueGravityStart(cell, GravityMoveType::All);
}

bool GravityManager::GenerateChipAt(AreaInfo& entry, AreaInfo& target) {
    GenerateChipManager& generator = Board::GetGenerateChipManager();
    // The supply is asked first and the balanced chip is only the fallback. False means that
    // neither gave a chip, and FallInColumn then gives up the column.
    Chip* chip = generator.CreateSupplyChip(entry, target);
    if (!chip) chip = generator.CreateBalancedChip(target);
    if (!chip) return false;
    GimmickManager::RegisterGeneratedChip(chip);
    chip->OnVisibilityChanged(false);
    chip->fromGenerator = true;
    // A target outside the board needs no way in through an entry, but it still counts as filled.
    if (!Board::IsInBoard(target.point)) return true;
    if (DropPath* path = FindDropPathAt(entry))
        path->Feed(target, FindNextChipCell(target));
    else
        Log::Error("a chip for {} {} comes in at {} {}, where there is no entry", target.GetX(), target.GetY(),
                   entry.GetX(), entry.GetY());
    // There is no cell that the chip leaves, hence the null; a slide passes its old cell here.
    Board::GetChipEventQueue().HandOverFallingChip(nullptr, &target);
    return true;
}

// ---- Slides ----

GravityManager::SideResult GravityManager::TestSlide(AreaInfo& from, AreaInfo& target, Direction side,
                                                     const Pass& pass) const {
    const Chip& slider = *from.chip;
    // Another chip may still have to fall through the target. If the target is at 5 and that chip
    // is at 4.2 on its way to 7, the slide is refused; at 5.5 it has gone by.
    if (const AreaInfo* next = FindNextChipCell(target)) {
        const Vector3 place = next->chip->GetLocalPosition();
        const Direction gravity = target.gravityDirection;
        const bool isPassing = GetDistanceAlong(target.centre, gravity) > GetDistanceAlong(place, gravity);
        if (Distance(place, next->centre) > AtRest && isPassing) return SideResult::NoSlide;
    }
    // The column's own chips have precedence. One that will fall makes the slide needless, while
    // one that is only held up, still displayed there or on its way past leaves the question open,
    // so the column is tried again.
    const Above above = GetUpstreamState(Up(target));
    if (above == Above::Falls) return SideResult::NoSlide;
    if (above == Above::Waits || Board::GetInstance()->GetDisplayChipCount(target.point) ||
        IsChipIncoming(target, slider))
        return SideResult::Retry;
    const bool isOpen = CanPassThrough(target) && slider.cellPoint != target.point &&
                        !Barriers().HasWall(slider.GetCellX(), slider.GetCellY(), side);
    return isOpen && !std::ranges::count(pass.slidChips, &slider) ? SideResult::Slide : SideResult::NoSlide;
}

void GravityManager::SlideFromColumn(int64_t key, Pass& pass) {
    const Point2 start = CellKey::Unpack(key);
    for (AreaInfo* cell = AreaInfoManager::GetArea(start); cell; cell = Down(*cell)) {
        if (!CanSlideFrom(*cell)) continue;
        Chip* slider = cell->chip;
        // Ends the column for this pass, so that chips further down don't slide while one above
        // them is in action.
        if (IsBusy(*slider)) return;
        const AreaInfo* next = FindNextChipCell(*cell);
        const Direction gravity = cell->gravityDirection;
        // The chip is drawn further along than the one registered below it, so their positions are
        // not in order yet. This is tested only for columns that start within the board.
        if (next && Board::IsInBoard(start) &&
            GetDistanceAlong(slider->GetLocalPosition(), gravity) >
                GetDistanceAlong(next->chip->GetLocalPosition(), gravity))
            return;
        const auto [one, other] = Directions::GetPerpendicular(gravity);
        for (const Direction side : {one, other}) {
            // The slot one step along gravity and one to the side: with gravity to the bottom, the
            // lower left or lower right neighbour.
            AreaInfo* target = cell->GetSideArea(gravity | side);
            if (!target || !IsEmptySlot(*target) || !Barriers().CanSlideDiagonally(cell, target)) continue;
            // Queued even if the slide is then refused, since the open cell may also be filled by
            // a fall in its own column.
            if (!pass.isTrial) EnqueueGravityStart(target, GravityMoveType::All);
            const SideResult result = TestSlide(*cell, *target, side, pass);
            // The queue is replaced after the pass, so a column that has to wait must be noted
            // here. The other side is still tried.
            if (result == SideResult::Retry) AddOnce(pass.retryKeys, key);
            if (result != SideResult::Slide) continue;
            pass.wouldMove = true;
            if (pass.isTrial) return;
            pass.slidChips.push_back(slider);
            Board::GetChipEventQueue().HandOverFallingChip(cell, target);
            EnqueueGravityStart(cell, GravityMoveType::All);
            ++pass.moves;
            // The chip has left the cell, so the second side must not be tried with it.
            break;
        }
    }
}

bool GravityManager::RunSlides() {
    GravityManager& manager = Board::GetGravityManager();
    Pass pass;
    // Slides append to this queue, hence the index. Afterwards only the columns to be retried are
    // left in it, while the falls that were queued wait for the next RunDrops.
    for (size_t i = 0; i < manager.slideQueue_.size(); ++i) manager.SlideFromColumn(manager.slideQueue_[i], pass);
    manager.slideQueue_ = std::move(pass.retryKeys);
    return pass.moves > 0;
}

bool GravityManager::HasPendingSlide() {
    GravityManager& manager = Board::GetGravityManager();
    // The retry keys go into this local pass and are dropped with it, so the real queue stays
    // unchanged.
    Pass trial{.isTrial = true};
    for (const int64_t key : manager.slideQueue_) {
        manager.SlideFromColumn(key, trial);
        if (trial.wouldMove) return true;
    }
    return false;
}

bool GravityManager::HasOpenCellBesideFallableChip() {
    const Point4& board = Board::GetBoardRect();
    const auto [one, other] = Directions::GetPerpendicular(Board::GetGravityDirection());
    // Looks at the whole board and not at the queues. Walls and barriers are not tested, so true
    // means that a slide is worth trying, not that one will happen.
    for (const auto& cell : AreaInfoManager::AllCells()) {
        if (!IsEmptySlot(*cell) || !board.Contains(cell->point)) continue;
        for (const Direction side : {one, other}) {
            const AreaInfo* above = cell->GetSideArea(cell->entryDirection | side);
            if (above && CanChipFall(above->chip)) return true;
        }
    }
    return false;
}

// ---- Entries ----

// Line by line, each from its lower end up: the last open cell is where chips come in, and so is the first one below
// each wall.
void GravityManager::BuildDropPaths() {
    GravityManager& manager = Board::GetGravityManager();
    const Direction gravity = Board::GetGravityDirection(), up = Directions::GetOpposite(gravity);
    const Point4& board = Board::GetBoardRect();
    manager.dropPaths_.clear();
    if (up == Invalid) return;

    const bool isSideways = gravity == Left || gravity == Right, isReversed = gravity == Top || gravity == Right;
    const int first = isSideways ? board.yMin : board.xMin, last = isSideways ? board.yMax : board.xMax;
    std::vector<Point2> midEntries;
    // Each line starts at the end that gravity points to: yMax for Bottom, yMin for Top, xMin for
    // Left and xMax for Right.
    for (int i = 0; i <= last - first; ++i) {
        const int line = isReversed ? last - i : first + i;
        Point2 at = isSideways ? Point2{gravity == Left ? board.xMin : board.xMax, line}
                               : Point2{line, gravity == Top ? board.yMin : board.yMax};
        const AreaInfo* entry = nullptr;
        bool hasWall = false;
        for (; board.Contains(at); at = Directions::Offset(at, up)) {
            const AreaInfo* cell = AreaInfoManager::GetArea(at);
            if (!cell) continue;
            if (cell->hasSlot) {
                // Example with gravity to the bottom, slots in rows 0 to 3 and 5 to 8 and a wall
                // in row 4: row 5 is the entry when the wall is met, and becomes a middle entry
                // once row 3 turns out to be a slot. Row 0 ends up as the line's main entry. A
                // wall with no slot above it adds nothing.
                if (entry && hasWall) midEntries.insert(midEntries.begin(), entry->point);
                entry = cell;
                hasWall = false;
            } else if (cell->isWall) {
                hasWall = true;
            } else if (const AreaInfo* below = cell->GetSideArea(gravity); cell->isWall2 && below && below->hasSlot) {
                AddOnce(manager.extraStarts_[gravity], below->key);
            }
        }
        if (entry) manager.dropPaths_.emplace_back(entry->point, gravity, false);
    }
    // Added after all main entries, the last one found first. EnqueueAllGravityStarts queues the
    // columns in this order.
    for (const Point2 entry : midEntries) manager.dropPaths_.emplace_back(entry, gravity, true);
}

void GravityManager::ResetAllDropPaths() {
    for (DropPath& path : Board::GetGravityManager().dropPaths_) path.Clear();
}

// Null for a start that is no entry, such as one below a "Wall2". The pointer leads into the
// vector, so it must not be kept across BuildDropPaths.
DropPath* GravityManager::FindDropPathAt(const AreaInfo& entry) {
    const auto found = std::ranges::find(dropPaths_, entry.point, &DropPath::Entry);
    return found == dropPaths_.end() ? nullptr : &*found;
}
