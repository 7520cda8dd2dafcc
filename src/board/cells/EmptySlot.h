// A place without a slot, inside the board or just outside it. It draws the frame of the slots beside it: a line
// towards each, corners where two lines meet, and round ends towards slots that only touch it at a corner.
#pragma once
#include "board/cells/AreaInfoManager.h"
#include "engine/scene/Component.h"

class SpriteWidget;

class EmptySlot : public Component {
public:
    static constexpr std::string_view Template = "EmptySlot";

    void Init(int x, int y);
    Point2 GetPoint() const { return point_; }
    void SetMark(Direction direction, BorderMark mark); // Of a side, or of a corner.
    void BuildBorder(const AreaInfo* cell);             // Null for one outside the grid.

    void PrepareAppear();
    void PlayAppear();
    void SetActive(bool active) { GetObject()->SetActive(active); }

private:
    using Pieces = std::vector<Ref<SpriteWidget>>;
    bool IsMarked(Direction direction) const { return HasDirection(marked_, direction); }
    Pieces sideLines;           // Left, right, top, bottom.
    Pieces cornerIn, cornerOut; // Upper left, upper right, lower left, lower right.
    Pieces spray, sprayOut;     // Sprays of flowers, in the same order.
    Point2 point_{-1, -1};
    Direction marked_ = Direction::Invalid;
    DESCRIBE(EmptySlot, Component, sideLines, cornerIn, cornerOut, spray, sprayOut)
};
