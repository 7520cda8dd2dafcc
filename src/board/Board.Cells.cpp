// Cells and chips as the stage places them, and which chips are seen where.
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/moves/GenerateChipManager.h"
#include "board/special/SpecialChipManager.h"
#include "engine/base/Log.h"
#include "tables/IngameObject.h"
#include "util/PoolManager.h"

// Outside the board nothing is changed but the log. Inside, the cell is set first and then the
// chip is told of its place, so both sides agree. A null chip empties the cell.
void Board::SetChipCell(int x, int y, Chip* chip) {
    if (x < 0 || x >= boardWidth || y < 0 || y >= boardHeight)
        return Log::Error("no chip can be placed at {} {}: the board ends before", x, y);
    AreaInfoManager::SetChipAt(x, y, chip);
    if (chip) chip->RegisterAtCell(x, y);
}

// Old waypoints are dropped before the chip gets its new cell. With snap, the chip is also moved
// onto that cell, if there is one.
void Board::PlaceChip(int x, int y, Chip* chip, bool snap) {
    if (chip) chip->ClearWaypoints();
    SetChipCell(x, y, chip);
    if (AreaInfo* cell = snap ? AreaInfoManager::GetArea(x, y) : nullptr) cell->SnapChipToCell();
}

void Board::PlaceChipOnArea(AreaInfo* cell, Chip* chip, bool snap) {
    if (cell) PlaceChip(cell->GetX(), cell->GetY(), chip, snap);
}

void Board::ChangeChipObject(Chip* chip, ObjectRow row) {
    if (!chip || !row) return;
    GenerateChipManager& generator = GetGenerateChipManager();
    ChipEventQueue& events = GetChipEventQueue();
    // Asked before ForgetChip, which would lose the answer. The Move entry is then put back below,
    // so that a chip changed in mid-fall is still listed as falling.
    const bool isFalling = events.ContainsChipEvent(ChipEventState::Playing, ChipEventType::Move, chip);
    events.ForgetChip(chip);
    if (isFalling) events.AddChipEvent(ChipEventState::Playing, ChipEventType::Move, chip); // It still falls.
    // This reads the element from the old record, so it must come before SetRecord. CountGenerated
    // below then adds the new element.
    generator.UncountGenerated(chip->record->Element, false);
    chip->SetRecord(row, true);
    chip->record = row;
    chip->previousRecord = nullptr; // A prism may have broken its ice alone.
    chip->RefreshRecord();
    chip->PlayChangeAnimation();
    generator.CountGenerated(row->Element);
    GetSpecialChipManager().RemoveChipFromTargets(chip);
    GetSpecialChipManager().CollectTargetsForChip(chip);
}

void Board::ReleaseChip(Chip* chip) {
    if (!chip) return;
    chip->Release();
    PoolManager::Despawn(chip->GetObject());
}

// A chip held by something needs the consent of two records, its own and that of the binding. One
// whose action is still playing can't match yet. With onlyInView, chips outside boardRect are
// refused as well.
bool Board::IsMatchAble(const AreaInfo* cell, bool onlyInView) const {
    const Chip* chip = cell ? cell->chip.Get() : nullptr;
    if (!chip || (onlyInView && !boardRect.Contains(chip->cellPoint))) return false;
    if (cell->HasCoverLayer() || cell->curtain || chip->life <= 0 || !chip->record->IsMatchAble) return false;
    return !chip->GetActionController().IsPlaying() && (!chip->IsBound() || chip->bindRecord->IsMatchAble);
}

bool Board::IsChipInBoard(const Chip* chip) {
    return chip && IsInBoard(chip->cellPoint);
}

// ---- Chips, and where they are seen ----

void Board::AddChip(Chip* chip) {
    if (std::find(chips_.begin(), chips_.end(), chip) == chips_.end()) chips_.push_back(chip);
}

// The place of the chip stays empty until the frame ends, so that the others are still stepped in order.
void Board::RemoveChip(Chip* chip) {
    std::ranges::replace(chips_, Ref<Chip>(chip), Ref<Chip>());
}

// The lists lie column by column: with a boardHeight of 9, the point (2, 3) has place 21. The
// result is null off the board, and also while displayChips_ is too short.
const ChipList* Board::GetDisplayChips(Point2 p) const {
    const bool isOnBoard = p.x >= 0 && p.x < boardWidth && p.y >= 0 && p.y < boardHeight;
    const size_t place = size_t(p.x * boardHeight + p.y);
    return isOnBoard && place < displayChips_.size() ? &displayChips_[place] : nullptr;
}

int Board::GetDisplayChipCount(Point2 p) const {
    const ChipList* chips = GetDisplayChips(p);
    return chips ? int(chips->size()) : 0;
}

// The caller's point is both where the chip was listed and, afterwards, where it is listed now, so
// the next call finds the right list. If the new point is off the board, the chip is in no list,
// but the point is still updated.
void Board::MoveDisplayChip(Point2& point, Point2 to, Chip* chip) {
    if (auto* before = const_cast<ChipList*>(GetDisplayChips(point))) std::erase(*before, chip);
    auto* after = const_cast<ChipList*>(GetDisplayChips(to));
    if (after && std::find(after->begin(), after->end(), chip) == after->end()) after->push_back(chip);
    point = to;
}
