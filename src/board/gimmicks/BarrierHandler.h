// Walls between cells: wood, which any hit breaks, and iron, which only magic does. They stop swaps and falls, not
// matches.
#pragma once
#include "board/Directions.h"
#include "board/gimmicks/GimmickHandlerBase.h"
#include "engine/scene/Sequence.h"
#include <compare>
#include <map>

class AreaInfo;
class Barrier;
class SceneObject;
struct LineSegment;

class BarrierHandler : public GimmickHandlerBase {
public:
    void AddWall(int x, int y, Direction side, BarrierKind kind, SceneObject* parent);
    void SetDim(bool dim);

    BarrierKind GetWallKind(int x, int y, Direction side) const; // A wall is found from both of its cells.
    bool HasWall(int x, int y, Direction side) const;            // For a diagonal, both of its sides must have a wall.
    bool IsWallBetween(Point2 a, Point2 b) const;                // For neighbours in a row or column.
    bool CanPass(const AreaInfo* cell, Direction direction) const;
    bool IsFeedSideOpen(int x, int y, Direction fall) const; // True if chips may come in from outside the board.
    bool CanSlideDiagonally(const AreaInfo* from, const AreaInfo* to) const;

    // A wall breaks after this many times the delay.
    void Damage(int x, int y, Direction side, DamageType cause, float delay = 0, int times = 1);
    void DamageAround(const AreaInfo* cell, DamageType cause);
    void DamageAroundCell(Point2 cell, float delay);
    void DamageLines(float delay, const std::vector<std::vector<LineSegment>>& lines);
    void DamageArea(Point2 centre, int range, float delay); // Breaks the walls inside the area of a bomb.
    void DamagePath(float delay, Point2 from, Direction direction, int count);
    void BreakAllWalls(float delay); // Spares walls behind curtains. Without a delay it does nothing.

private:
    struct Key { // A wall is kept under both of its cells.
        int x, y;
        Direction side;
        auto operator<=>(const Key&) const = default;
        Key Mirrored() const;
    };
    static Barrier* CreateWallView(BarrierKind kind, Direction side, SceneObject* parent);
    void BreakNow(Key key);
    Sequence BreakAfter(Key key, float delay);
    Sequence BreakAllAfter(float delay);

    std::map<Key, Ref<Barrier>> walls_;
};
