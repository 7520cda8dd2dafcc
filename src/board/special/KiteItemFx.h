// A kite on its way: it flies an arc to a cell, and asks its owner at half time and at the end whether it shall turn.
#pragma once
#include "engine/base/Curve.h"
#include "engine/scene/Component.h"

class AreaInfo;

class KiteItemFx : public Component {
public:
    using Check = Delegate<AreaInfo*()>; // the cell to turn to, with a whole flight before it; none: it flies on
    Curve MoveCurve = Curve::Linear();
    float flightTime = 5; // seconds, also of each flight after a turn

    void FlyTo(const AreaInfo& cell, Check check, Action arrived);
    void OnHidden() override; // given back: nobody is called any more

private:
    Sequence CheckAtHalfTime();
    bool Turn();
    void OnFlightEnd();

    Check check_;
    Action arrived_;
    SequenceRef halfTime_;
    DESCRIBE(KiteItemFx, Component, MoveCurve)
};
