/*
 * Holds the cells of the stage's map and answers what lies on them, through static methods that
 * fetch the one manager from the board. CreateGrid comes first, since each lookup by place needs
 * the size and the cells it sets. Chips are tracked in two ways: by the cell's own reference and
 * by a list for each place, which RemoveDuplicateChips compares. Other registers keep borders,
 * groups, cells filled at random, waving cells and glowing cells. They point into the grid without
 * owning its cells.
 */
#include "board/cells/AreaInfoManager.h"
#include "board/Board.h"
#include "board/cells/EmptySlot.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/SharedRandom.h"
#include "board/views/ActionNames.h"
#include "board/views/BoardSequences.h"
#include "board/views/ObjectActionList.h"
#include "board/views/StageMainBoard.h"
#include "engine/base/Log.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"
#include "util/PoolManager.h"

using enum Direction;

namespace {
// Accepts null, so callers can pass a cell's chip unchecked and call the chip's own methods after
// this test.
bool IsNormal(const Chip* chip) {
    return chip && chip->record->Type == IngameObjectType::Normal;
}

// Both ends of the rect are included, and places outside the grid are skipped, so the rect may
// reach past the map.
void ForEachCellIn(const Point4& rect, const auto& visit) { // Visits column by column.
    for (int x = rect.xMin; x <= rect.xMax; ++x)
        for (int y = rect.yMin; y <= rect.yMax; ++y)
            if (AreaInfo* cell = AreaInfoManager::GetArea(x, y)) visit(*cell);
}
}

// ---- Cells ----

int AreaInfoManager::Width() {
    return Board::GetAreaInfoManager().width_;
}
int AreaInfoManager::Height() {
    return Board::GetAreaInfoManager().height_;
}
std::span<const std::unique_ptr<AreaInfo>> AreaInfoManager::AllCells() {
    return Board::GetAreaInfoManager().grid_;
}

// Both coordinates need their own test, because a bad y can still give a valid index: with height
// 8, (1, -1) gives 1 * 8 - 1 = 7, which is cell (0, 7).
AreaInfo* AreaInfoManager::GetArea(int x, int y) {
    const AreaInfoManager& manager = Board::GetAreaInfoManager();
    const bool isInside = x >= 0 && x < manager.width_ && y >= 0 && y < manager.height_;
    return isInside ? manager.grid_[size_t(x * manager.height_ + y)].get() : nullptr;
}

Chip* AreaInfoManager::GetChipAt(int x, int y) {
    const AreaInfo* cell = GetArea(x, y);
    return cell ? cell->chip.Get() : nullptr;
}

// Changes the cell's reference and nothing else; the list that MoveChipRegistration keeps and the
// chip's cellPoint stay as they were.
void AreaInfoManager::SetChipAt(int x, int y, Chip* chip) {
    if (AreaInfo* cell = GetArea(x, y)) cell->chip = chip;
}

// Searches the whole grid instead of stopping at the first match, because several cells can refer
// to one chip. The registration by cell is not touched.
void AreaInfoManager::ForgetChip(const Chip* chip) {
    for (const auto& cell : AllCells())
        if (cell->chip == chip) cell->chip = nullptr;
}

Slot* AreaInfoManager::GetSlotAt(int x, int y) {
    const AreaInfo* cell = GetArea(x, y);
    return cell ? cell->slot.Get() : nullptr;
}

// Asks the flag, not the view, so the answer also holds where no slot view was spawned.
bool AreaInfoManager::HasSlotAt(int x, int y) {
    const AreaInfo* cell = GetArea(x, y);
    return cell && cell->hasSlot;
}

// Halfway between the first and the last cell. The - 1 matters: with 9 columns the last is 8 and
// the middle is column 4, while 9 would shift it by half a cell.
Vector3 AreaInfoManager::GetGridCentre() {
    return (BoardSpace::CellToPosition(0, 0) + BoardSpace::CellToPosition(Width() - 1, Height() - 1)) / 2;
}

// A side beyond the grid counts as open too, so a corner cell whose two neighbours hold chips
// still gives 2.
int AreaInfoManager::CountOpenSides(const AreaInfo& cell) {
    return int(std::ranges::count_if(FourSides, [&](Direction side) {
        const AreaInfo* next = cell.GetSideArea(side);
        return !next || !next->chip;
    }));
}

// ---- The grid of a stage ----

void AreaInfoManager::CreateGrid(int width, int height) {
    AreaInfoManager& manager = Board::GetAreaInfoManager();
    // The size must be set before the cells are linked, as GetArea checks against it.
    manager.width_ = width, manager.height_ = height;
    for (int x = 0; x < width; ++x)
        for (int y = 0; y < height; ++y) manager.grid_.push_back(std::make_unique<AreaInfo>(x, y));
    // Needs a second pass, since a cell's neighbours to the right and below don't exist yet while
    // the grid is being filled. At the rim GetArea gives null, which marks the missing neighbour.
    for (const auto& cell : manager.grid_)
        for (const Direction direction : {Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, BottomLeft})
            cell->SetSideArea(direction, GetArea(Directions::Offset(cell->point, direction)));
}

void AreaInfoManager::ApplyGravityDirection() {
    const Direction gravity = Board::GetGravityDirection();
    for (const auto& cell : AllCells()) {
        SetAreaGravity(*cell, gravity);
        cell->genDisplaySlot = nullptr;
        Chip* chip = cell->chip;
        // A chip that covers several cells is told once, at the cell it names as its own. Cells
        // later in the order still have their old direction at that moment.
        if (chip && chip->cellPoint == cell->point) chip->OnGravityChanged(gravity);
    }
}

void AreaInfoManager::SetAreaGravity(AreaInfo& cell, Direction gravity) {
    cell.gravityDirection = gravity;
    cell.entryDirection = Directions::GetOpposite(gravity);
}

void AreaInfoManager::CreateSlotView(AreaInfo& cell) {
    // Set before the view is spawned and kept if that fails, so the rules of the board don't
    // depend on the view.
    cell.hasSlot = true;
    SceneObject* layer = StageMainBoard::GetLayerTransform(BoardLayer::Slot);
    SceneObject* view = PoolManager::SpawnAsset(AssetCategory::Slot, Slot::Template, layer);
    cell.slot = view ? view->Get<Slot>() : nullptr;
    if (cell.slot)
        cell.slot->Init(&cell, layer);
    else if (view)
        PoolManager::Despawn(view);
}

void AreaInfoManager::CreateEmptySlotView(int x, int y) {
    SceneObject* layer = StageMainBoard::GetLayerTransform(BoardLayer::Slot);
    SceneObject* object = PoolManager::SpawnAsset(AssetCategory::Slot, EmptySlot::Template, layer);
    auto* view = object ? object->Get<EmptySlot>() : nullptr;
    // Without the component there is nothing to register, so the object goes back before any map
    // or cell refers to it.
    if (!view) return PoolManager::Despawn(object);
    view->Init(x, y);
    // Keyed by place and not stored in the cell alone, because borders round the grid, such as at
    // (-1, 3), have no cell.
    Board::GetAreaInfoManager().emptySlots_[CellKey::MakeKey(x, y)] = view;
    if (AreaInfo* cell = GetArea(x, y)) cell->emptySlot = view;
    Board::GetBoardIntroSequence().RegisterBorderSlot(view);
}

// ---- Borders ----

void AreaInfoManager::RefreshAllEmptySlots() {
    for (const auto& [key, view] : Board::GetAreaInfoManager().emptySlots_)
        if (view) RefreshEmptySlot(*view);
}

void AreaInfoManager::RefreshEmptySlot(EmptySlot& view) {
    const Point2 place = view.GetPoint();
    // All eight marks have to be in place before BuildBorder runs. The cell passed to it is null
    // for a border outside the grid.
    for (const Direction side : FourSides) view.SetMark(side, ComputeSideEdge(place, side));
    for (const Direction corner : {CornerTopRight, CornerTopLeft, CornerBottomRight, CornerBottomLeft})
        view.SetMark(corner, ComputeCornerEdge(place, corner));
    view.BuildBorder(GetArea(place));
}

// Chips fall through a gap between slots unless a wall closes it.
BorderMark AreaInfoManager::ComputeSideEdge(Point2 p, Direction side) {
    const Point2 next = Directions::Offset(p, side);
    // An edge is drawn just where a slot adjoins it; the rest decides between its two kinds.
    if (!HasSlotAt(next.x, next.y)) return BorderMark::Invalid;
    const Direction away = Directions::GetOpposite(side);
    bool hasSlot = false;
    const Point4 grid{-1, Width(), -1, Height()};
    // Looks from the far side of the place back along the line. For (2, 3) and its bottom side,
    // the slot is at (2, 4) and the walk visits (2, 2), (2, 1) and (2, 0). A slot found there
    // gives Pass; with none, nothing can come through and the result is Stop.
    for (Point2 at = Directions::Offset(p, away); grid.Contains(at); at = Directions::Offset(at, away)) {
        const AreaInfo* cell = GetArea(at);
        if (!cell) continue;
        if (cell->isWall) return BorderMark::Stop;
        hasSlot |= cell->hasSlot;
    }
    return hasSlot ? BorderMark::Pass : BorderMark::Stop;
}

// A corner shows where slots touch the place diagonally but not along the two sides next to it.
// For the top left of (2, 3), (1, 2) must have a slot while (2, 2) and (1, 3) have none; otherwise
// the side edges already cover it.
BorderMark AreaInfoManager::ComputeCornerEdge(Point2 p, Direction corner) {
    const bool isTop = corner == CornerTopLeft || corner == CornerTopRight;
    const bool isLeft = corner == CornerTopLeft || corner == CornerBottomLeft;
    const int x = p.x + (isLeft ? -1 : 1), y = p.y + (isTop ? -1 : 1);
    const bool isCorner = HasSlotAt(x, y) && !HasSlotAt(p.x, y) && !HasSlotAt(x, p.y);
    return isCorner ? BorderMark::Stop : BorderMark::Invalid;
}

void AreaInfoManager::RefreshEmptySlotVisibility(const Point4& rect) {
    for (const auto& [key, view] : Board::GetAreaInfoManager().emptySlots_) {
        if (!view) continue;
        const Point2 place = view->GetPoint();
        // A border at -1 is judged as if it were at 0, so it shows together with the first column
        // or row: (-1, 4) is tested as (0, 4).
        view->SetActive(rect.Contains(place.x == -1 ? 0 : place.x, place.y == -1 ? 0 : place.y));
    }
}

void AreaInfoManager::SetAllEmptySlotsVisible(bool visible) {
    for (const auto& [key, view] : Board::GetAreaInfoManager().emptySlots_)
        if (view) view->SetActive(visible);
}

// ---- Groups ----

std::vector<AreaInfo*>* AreaInfoManager::GetGroupCells(int groupId) {
    // The pointer stays good while other groups are added, but not after RemoveGroup for this id.
    auto& groups = Board::GetAreaInfoManager().groupCells_;
    const auto found = groups.find(groupId);
    return found == groups.end() ? nullptr : &found->second;
}

// Creates the group if the id is new, unlike AddGroupCell and SetGroupCells, which ignore unknown
// ids.
void AreaInfoManager::RegisterGroupCell(int groupId, AreaInfo* cell) {
    Board::GetAreaInfoManager().groupCells_[groupId].push_back(cell);
}

AreaInfo* AreaInfoManager::AddGroupCell(int groupId, int x, int y, Chip* chip) {
    auto* cells = GetGroupCells(groupId);
    AreaInfo* cell = GetArea(x, y);
    if (!cells || !cell) return nullptr;
    // The cell takes the chip only after both checks, so an unknown group or a place off the grid
    // leaves everything unchanged.
    cell->chip = chip;
    cells->push_back(cell);
    return cell;
}

void AreaInfoManager::SetGroupCells(int groupId, std::vector<AreaInfo*> cells) {
    if (auto* known = GetGroupCells(groupId)) *known = std::move(cells);
}

void AreaInfoManager::RemoveGroup(int groupId) {
    Board::GetAreaInfoManager().groupCells_.erase(groupId);
}

// ---- Chips by cell ----

void AreaInfoManager::MoveChipRegistration(Chip* chip, int x, int y) {
    auto& chips = Board::GetAreaInfoManager().chipsByCell_;
    // The old list is found through the chip's cellPoint, so call this before that changes;
    // otherwise the chip stays listed at its former place. Moving to the same place just puts it
    // at the end of the list.
    const auto before = chips.find(CellKey::MakeKey(chip->cellPoint));
    if (before != chips.end()) std::erase(before->second, chip);
    if (x >= 0 && y >= 0) chips[CellKey::MakeKey(x, y)].push_back(chip);
}

bool AreaInfoManager::RemoveDuplicateChips() {
    bool hadSome = false;
    for (auto& [key, chips] : Board::GetAreaInfoManager().chipsByCell_) {
        // Null entries must go first, or they would count as chips in the size test below.
        std::erase(chips, nullptr);
        while (chips.size() > 1) {
            hadSome = true;
            Log::Error("cell {} {} holds {} chips", CellKey::GetX(key), CellKey::GetY(key), chips.size());
            // The chip that the cell itself knows stays.
            const bool isKnown = chips.front() == GetChipAt(CellKey::GetX(key), CellKey::GetY(key));
            // The loop relies on ReleaseChip to take the chip off this list, as nothing else here
            // shortens it. If the cell knows B and the list is A, B, C, then A goes first, then C.
            // If it knows none of them, the last in the list remains.
            Board::ReleaseChip(chips[isKnown ? 1 : 0]);
        }
    }
    return hadSome;
}

// ---- Cells filled at random ----

bool AreaInfoManager::HasRandomFillCells() {
    return !Board::GetAreaInfoManager().randomFillCells_.empty();
}

void AreaInfoManager::AddRandomFillCell(AreaInfo* cell) {
    auto& cells = Board::GetAreaInfoManager().randomFillCells_;
    if (!cell->HasCoverLayer() && !cell->curtain && !std::ranges::count(cells, cell)) cells.push_back(cell);
}

void AreaInfoManager::RemoveRandomFillCell(const AreaInfo* cell) {
    std::erase(Board::GetAreaInfoManager().randomFillCells_, cell);
}

// Adds to the list without clearing it; AddRandomFillCell drops duplicates and covered cells.
void AreaInfoManager::RefillRandomFillCells() {
    ForEachCellIn(Board::GetBoardRect(), [](AreaInfo& cell) {
        if (IsNormal(cell.chip) && !cell.chip->HasBind()) AddRandomFillCell(&cell);
    });
}

std::vector<AreaInfo*> AreaInfoManager::CollectWeightedFillCells(int minimum) {
    // The minimum is compared with the list before filtering, so the result can still be shorter.
    if (int(Board::GetAreaInfoManager().randomFillCells_.size()) < minimum) RefillRandomFillCells();
    std::vector<AreaInfo*> found;
    for (AreaInfo* cell : Board::GetAreaInfoManager().randomFillCells_) {
        const bool isFree = !cell->coverLayer && !cell->curtain && Board::IsInBoard(cell->point);
        if (!isFree || !IsNormal(cell->chip) || cell->chip->IsBound()) continue;
        // The more chips around a cell, the higher its priority: 15 with chips on all sides, 13
        // with two sides open. This overwrites whatever priority the cell had.
        cell->priority = 15 - CountOpenSides(*cell);
        found.push_back(cell);
    }
    return found;
}

// Appends to both lists without clearing them, so cells the caller already put there are kept and
// shuffled along.
void AreaInfoManager::CollectEmptyAndNormalCells(std::vector<AreaInfo*>& normal, std::vector<AreaInfo*>& empty) {
    ForEachCellIn(Board::GetBoardRect(), [&](AreaInfo& cell) {
        if (!cell.hasSlot || cell.coverLayer || cell.curtain) return;
        if (!cell.chip)
            empty.push_back(&cell);
        else if (IsNormal(cell.chip) && !cell.chip->IsBound())
            normal.push_back(&cell);
    });
    normal = SharedRandom::ShuffleList(normal);
    empty = SharedRandom::ShuffleList(empty);
}

std::vector<AreaInfo*> AreaInfoManager::CollectFillableCells(const Point4& rect, bool chipsOnly) {
    std::vector<AreaInfo*> found;
    ForEachCellIn(rect, [&](AreaInfo& cell) {
        if (!cell.hasSlot || cell.HasCoverLayer() || cell.curtain) return;
        // An empty cell qualifies unless chipsOnly is set; a cell with a chip qualifies in both
        // modes, provided the chip is normal and not bound.
        if (cell.chip ? IsNormal(cell.chip) && !cell.chip->IsBound() : !chipsOnly) found.push_back(&cell);
    });
    return found;
}

std::vector<AreaInfo*> AreaInfoManager::ReleaseRandomFillChipsInRect(const Point4& rect) {
    std::vector<AreaInfo*> freed;
    for (AreaInfo* cell : Board::GetAreaInfoManager().randomFillCells_) {
        // Cells that are already empty are left out, so the result names just those that lost a
        // chip here.
        if (!rect.Contains(cell->point) || !cell->chip) continue;
        Board::ReleaseChip(cell->chip);
        freed.push_back(cell);
    }
    return freed;
}

// ---- Waves and glow ----

void AreaInfoManager::OnAreaWaveChanged(bool running, AreaInfo* cell) {
    auto& cells = Board::GetAreaInfoManager().wavingCells_;
    if (running)
        cells.push_back(cell);
    else
        std::erase(cells, cell);
}

bool AreaInfoManager::IsAnyAreaWaveRunning() {
    return !Board::GetAreaInfoManager().wavingCells_.empty();
}

void AreaInfoManager::StopAllAreaWaves() {
    // Takes the list away before looping, because a stopping cell reports to OnAreaWaveChanged,
    // which would otherwise erase from the vector being walked.
    for (AreaInfo* cell : std::exchange(Board::GetAreaInfoManager().wavingCells_, {})) cell->StopWave();
}

bool AreaInfoManager::AddGlowCell(AreaInfo* cell) {
    auto& cells = Board::GetAreaInfoManager().glowCells_;
    if (!cell || std::ranges::count(cells, cell)) return false;
    cells.push_back(cell);
    return true;
}

void AreaInfoManager::StartSlotGlow(const ObjectActionGroup& group) {
    AreaInfoManager& manager = Board::GetAreaInfoManager();
    const ObjectAction* batch = group.GetAction(ActionName::GlowBatch);
    const ObjectAction* wait = group.GetAction(ActionName::GlowWait);
    if (!batch || !wait) return;
    // Duration serves as a number of cells here, not as a time. The lower bound also keeps a
    // negative value from becoming a huge size_t.
    const size_t count = size_t(std::max(1, Maths::Round(batch->Duration)));
    manager.glowCells_ = SharedRandom::ShuffleList(manager.glowCells_);
    // Starts with one empty batch, so back() is valid and the sequence has a batch even without
    // glowing cells. With 3 per batch, 7 cells give 3, 3, 1 and 6 cells give 3, 3, 0.
    manager.glowBatches_.assign(1, {});
    for (AreaInfo* cell : manager.glowCells_) {
        manager.glowBatches_.back().push_back(cell);
        if (manager.glowBatches_.back().size() >= count)
            manager.glowBatches_.emplace_back(); // May stay empty: a pause.
    }
    // The running glow keeps an index into the batches just rebuilt, so it has to stop before it
    // can resume with an index that may be too large.
    Component::StopSequence(manager.glow_);
    Board::GetInstance()->StartSequence(manager.glow_, manager.SlotGlowSequence(wait->Duration));
}

Sequence AreaInfoManager::SlotGlowSequence(float wait) {
    // Runs until it is stopped. The modulo needs at least one batch, which StartSlotGlow provides.
    for (size_t batch = 0;; batch = (batch + 1) % glowBatches_.size()) {
        for (const AreaInfo* cell : glowBatches_[batch])
            if (const Slot* slot = cell->slot)
                FxManager::PlayFx(FxNameDefine::Block_Special_Line_Block_Base_Glow,
                                  {.parent = slot->GetObject()->Parent(), .target = slot->GetObject()});
        // Waits after empty batches as well, which turns them into a pause and keeps the endless
        // loop from running without a break.
        co_await Seconds(wait);
    }
}
