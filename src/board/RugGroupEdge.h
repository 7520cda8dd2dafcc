// The rug of one cell. Neighbouring ones join into one: each chooses its pieces by which of the eight cells around it
// have a rug too. A joint is drawn by the left or the upper one of a pair.
#pragma once
#include "board/DimColors.h"
#include "board/Directions.h"
#include "engine/scene/Component.h"

class SpriteRenderer;

class RugGroupEdge : public Component {
public:
    void Clear(); // no neighbours
    void AddConnected(Direction direction) { connected_ = connected_ | direction; }
    Direction GetConnected() const { return connected_; }
    void RefreshEdges();
    void SetDimmed(bool dim);

private:
    Ref<SpriteRenderer> m_center, m_sideLeft, m_sideRight, m_sideUp, m_sideDown;
    Ref<SpriteRenderer> m_cornerLeftUp, m_cornerLeftDown, m_cornerRightUp, m_cornerRightDown;
    Direction connected_ = Direction::Invalid;
    DimColors colors_;
    DESCRIBE(RugGroupEdge, Component, m_center, m_sideLeft, m_sideRight, m_sideUp, m_sideDown, m_cornerLeftUp,
             m_cornerLeftDown, m_cornerRightUp, m_cornerRightDown)
};
