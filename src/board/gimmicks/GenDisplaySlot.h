// The marker of one supply point for one direction of gravity: on while things fall that way.
#pragma once
#include "board/Directions.h"
#include "engine/scene/Component.h"

class GenDisplaySlot : public Component {
public:
    void Init(Point2 cell, Direction direction);
    void Refresh(); // Follows the gravity.
    void Deactivate();
    void PlayHit(); // Called when something comes out of it.

private:
    void Switch(bool isActive);
    Sequence PlaySwitch();
    float PlayClip(std::string_view name);

    Point2 cell_;
    Direction direction_ = Direction::Invalid;
    SequenceRef switching_;
    std::optional<bool> isActive_; // Unknown before the first refresh.
    DESCRIBE(GenDisplaySlot, Component)
};
