// The lawn on one cell. Neighbouring pieces join: each chooses its edges by which of the eight cells around it have
// lawn too. The left or upper one of a pair draws the joint.
#pragma once
#include "board/Directions.h"
#include "board/views/DimColors.h"
#include "engine/scene/Component.h"

class SpriteRenderer;

class RugGroupEdge : public Component {
public:
    void Clear(); // Forgets all neighbours.
    void AddConnected(Direction direction) { connected_ = connected_ | direction; }
    void RefreshEdges();
    void SetDimmed(bool dim) { colors_.SetDimmed(*GetObject(), dim); }

private:
    Ref<SpriteRenderer> center, sideLeft, sideRight, sideUp, sideDown;
    Ref<SpriteRenderer> cornerLeftUp, cornerLeftDown, cornerRightUp, cornerRightDown;
    Direction connected_ = Direction::Invalid;
    DimColors colors_;
    DESCRIBE(RugGroupEdge, Component, center, sideLeft, sideRight, sideUp, sideDown, cornerLeftUp, cornerLeftDown,
             cornerRightUp, cornerRightDown)
};
