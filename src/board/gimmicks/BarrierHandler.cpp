/*
 * Keeps the walls in one map, where a wall between two cells stands under two keys that share a
 * single Barrier. AddWall fills the map and the questions read it. Hits by cell, line and area go
 * through Damage, which decides whether a wall gives way; BreakAllWalls goes past it. BreakNow
 * then takes out both keys together and starts gravity on both cells. Delayed breaks wait in
 * routines that hold keys, not walls, because another hit may come first.
 */
#include "board/gimmicks/BarrierHandler.h"
#include "board/cells/AreaInfoManager.h"
#include "board/gimmicks/Barrier.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/moves/GravityManager.h"
#include "board/special/AreaBombEffect.h"
#include "board/special/DamageTarget.h"
#include "tables/IngameObject.h"
#include "util/PoolManager.h"

BarrierHandler::Key BarrierHandler::Key::Mirrored() const {
    // The right side of (2, 3) is the left side of (3, 3).
    const Point2 neighbour = Directions::Offset({x, y}, side);
    return {neighbour.x, neighbour.y, Directions::GetOpposite(side)};
}

void BarrierHandler::AddWall(int x, int y, Direction side, BarrierKind kind, SceneObject* parent) {
    const Key key{x, y, side};
    // The first wall under a key stays, so a border named by both of its cells gets one view.
    if (walls_.contains(key)) return;
    Barrier* wall = CreateWallView(kind, side, parent);
    if (!wall) return;
    walls_[key] = wall;
    const Key mirrored = key.Mirrored();
    // At the rim there is no cell beyond, so such a wall has one key alone.
    if (AreaInfoManager::GetArea(mirrored.x, mirrored.y)) walls_[mirrored] = wall;
}

Barrier* BarrierHandler::CreateWallView(BarrierKind kind, Direction side, SceneObject* parent) {
    if (kind == BarrierKind::None) return nullptr;
    const bool isIron = kind == BarrierKind::Iron, isUpright = HasDirection(side, Direction::RightLeft);
    const ChipElement element = isUpright ? (isIron ? ChipElement::WallIronV : ChipElement::WallWoodV)
                                          : (isIron ? ChipElement::WallIronH : ChipElement::WallWoodH);
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element, 1);
    SceneObject* object = row ? PoolManager::SpawnAsset(AssetCategory::Object, row->ChipPrefab, parent) : nullptr;
    if (!object) return nullptr;
    auto* wall = object->GetOrAdd<Barrier>();
    wall->Init(kind, side, row);
    return wall;
}

void BarrierHandler::SetDim(bool dim) {
    for (const auto& [key, wall] : walls_)
        if (wall) wall->SetDim(dim);
}

// ---- Questions ----

BarrierKind BarrierHandler::GetWallKind(int x, int y, Direction side) const {
    if (walls_.empty()) return BarrierKind::None;
    auto found = walls_.find({x, y, side});
    // A wall at the rim has one key, so a question from beyond it needs the mirrored one.
    if (found == walls_.end()) found = walls_.find(Key{x, y, side}.Mirrored());
    return found == walls_.end() || !found->second ? BarrierKind::None : found->second->kind;
}

bool BarrierHandler::HasWall(int x, int y, Direction side) const {
    if (walls_.empty()) return false;
    const auto [vertical, horizontal] = Directions::SplitDiagonal(side);
    if (vertical == Direction::Invalid) return walls_.contains({x, y, side});
    return walls_.contains({x, y, vertical}) && walls_.contains({x, y, horizontal});
}

bool BarrierHandler::IsWallBetween(Point2 a, Point2 b) const {
    return !walls_.empty() && (a.x == b.x || a.y == b.y) && HasWall(a.x, a.y, Directions::FromTo(a, b));
}

bool BarrierHandler::CanPass(const AreaInfo* cell, Direction direction) const {
    if (!cell) return false;
    if (walls_.empty()) return true;
    // With no cell on that side, a wall there does not count either.
    const AreaInfo* next = cell->GetSideArea(direction);
    return !next || !IsWallBetween(next->point, cell->point);
}

bool BarrierHandler::IsFeedSideOpen(int x, int y, Direction fall) const {
    if (walls_.empty()) return true;
    // Chips that fall down come in from above. If a slot lies there, the answer is true whatever
    // wall stands between.
    const Direction side = Directions::GetOpposite(fall);
    const Point2 behind = Directions::Offset({x, y}, side);
    return AreaInfoManager::HasSlotAt(behind.x, behind.y) || GetWallKind(x, y, side) == BarrierKind::None;
}

// There are two ways: ahead and then aside, or aside and then ahead. Of the second only the first wall counts.
bool BarrierHandler::CanSlideDiagonally(const AreaInfo* from, const AreaInfo* to) const {
    if (walls_.empty()) return true;
    const Direction ahead = from->gravityDirection;
    const auto [vertical, horizontal] = Directions::SplitDiagonal(Directions::FromTo(from->point, to->point));
    // A step that does not go along gravity is not held back by walls.
    if (ahead != vertical && ahead != horizontal) return true;
    const Direction aside = ahead == vertical ? horizontal : vertical;
    const auto isWalled = [this](const AreaInfo* cell, Direction side) {
        return GetWallKind(cell->point.x, cell->point.y, side) != BarrierKind::None;
    };
    // For a fall down and to the right: the right side of from is open, or its bottom and the left
    // side of to both are.
    return !isWalled(from, aside) || (!isWalled(from, ahead) && !isWalled(to, Directions::GetOpposite(aside)));
}

// ---- Hits ----

void BarrierHandler::Damage(int x, int y, Direction side, DamageType cause, float delay, int times) {
    const Key key{x, y, side};
    const auto found = walls_.find(key);
    if (found == walls_.end() || !found->second) return;
    const AreaInfo* cell = AreaInfoManager::GetArea(x, y);
    // The curtain counts on the cell that is hit; from the other cell, the same wall can still
    // break.
    if (cell && cell->curtain) return;
    const bool breaksIron = cause == DamageType::Magic || cause == DamageType::Merge;
    if (found->second->kind == BarrierKind::Iron && !breaksIron) return;
    // With a delay of 0.1 and times 3 the wall breaks after 0.3; without a delay it is gone when
    // this returns.
    if (delay > 0)
        IngameClock::StartRoutine(BreakAfter(key, delay * float(times)));
    else
        BreakNow(key);
}

void BarrierHandler::DamageAround(const AreaInfo* cell, DamageType cause) {
    if (walls_.empty()) return;
    for (const Direction side : FourSides) Damage(cell->point.x, cell->point.y, side, cause);
}

void BarrierHandler::DamageAroundCell(Point2 cell, float delay) {
    if (walls_.empty()) return;
    for (const Direction side : FourSides) Damage(cell.x, cell.y, side, DamageType::Magic, delay);
}

void BarrierHandler::DamageLines(float delay, const std::vector<std::vector<LineSegment>>& lines) {
    for (const auto& line : lines)
        for (const LineSegment& part : line) DamagePath(delay, part.cell, part.direction, part.count);
}

// Walls break on both sides of each cell. To the left and up, so does the wall beyond the last cell: there a line
// begins a cell earlier than to the right and down, and both halves must reach equally far.
void BarrierHandler::DamagePath(float delay, Point2 from, Direction direction, int count) {
    if (walls_.empty() || Directions::ToVector(direction) == Vector3() || count < 1) return;
    // From x = 5 to the left with a count of 2, this takes in x = 5, 4 and 3.
    if (HasDirection(direction, Direction::TopLeft)) ++count;
    for (int step = 0; step < count; ++step) {
        const Point2 at = Directions::Offset(from, direction, step);
        // Later cells wait longer, step 0 once the delay and step 1 twice. A wall between two
        // cells is hit from both, and the earlier break wins.
        Damage(at.x, at.y, direction, DamageType::Magic, delay, step + 1);
        Damage(at.x, at.y, Directions::GetOpposite(direction), DamageType::Magic, delay, step + 1);
    }
}

void BarrierHandler::DamageArea(Point2 centre, int range, float delay) {
    if (walls_.empty()) return;
    // Both cells of a wall must lie in the area, so walls on its rim stay.
    for (const Point2 p : AreaBombEffect::GetAreaPoints(centre, range))
        for (const Direction side : FourSides)
            if (AreaBombEffect::IsInArea(centre, Directions::Offset(p, side), range))
                Damage(p.x, p.y, side, DamageType::Magic, delay);
}

void BarrierHandler::BreakNow(Key key) {
    const auto found = walls_.find(key);
    if (found == walls_.end()) return; // Another hit was faster.
    if (found->second) found->second->Break();
    // Both keys go, or the other cell would still find the wall that was given back to the pool.
    const Key mirrored = key.Mirrored();
    walls_.erase(found);
    walls_.erase(mirrored);
    for (const Key& side : {key, mirrored}) // Chips may fall through now.
        if (AreaInfo* cell = AreaInfoManager::GetArea(side.x, side.y))
            GravityManager::EnqueueGravityStart(cell, GravityMoveType::All);
}

Sequence BarrierHandler::BreakAfter(Key key, float delay) {
    const Hold token = GimmickManager::AcquireBusyToken("wall");
    co_await IngameClock::Wait(delay);
    BreakNow(key);
}

void BarrierHandler::BreakAllWalls(float delay) {
    if (delay > 0 && !walls_.empty()) IngameClock::StartRoutine(BreakAllAfter(delay));
}

Sequence BarrierHandler::BreakAllAfter(float delay) {
    const Hold token = GimmickManager::AcquireBusyToken("walls");
    co_await IngameClock::Wait(delay);
    const auto isUnderCurtain = [](const Key& side) {
        const AreaInfo* cell = AreaInfoManager::GetArea(side.x, side.y);
        return cell && cell->curtain;
    };
    // Collected first, since BreakNow erases from the map this loop walks. A wall is left out only
    // if both of its cells have a curtain, looked up after the wait.
    std::vector<Key> keys;
    for (const auto& [key, wall] : walls_)
        if (!isUnderCurtain(key) || !isUnderCurtain(key.Mirrored())) keys.push_back(key);
    // Both keys of a wall may be listed; the second finds nothing left to break.
    for (const Key& key : keys) BreakNow(key);
}
