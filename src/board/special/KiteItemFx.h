// A kite on its way: it flies an arc to a cell, and asks its owner at half time and at the end whether to turn.
#pragma once
#include "engine/base/Curve.h"
#include "engine/scene/Component.h"

class AreaInfo;

class KiteItemFx : public Component {
public:
    using Check = Delegate<AreaInfo*()>; // The cell to turn to, with a whole flight before it; null: it flies on.
    Curve moveCurve = Curve::Linear();
    float flightTime = 5; // Seconds, also of each flight after a turn.

    void FlyTo(const AreaInfo& target, Check check, Action arrived);
    void OnHidden() override; // After this, no callbacks run.

private:
    void Fly(const AreaInfo& target);
    Sequence CheckAtHalfTime();
    bool Turn();
    void OnFlightEnd();

    Check check_;
    Action arrived_;
    SequenceRef halfTime_;
    DESCRIBE(KiteItemFx, Component, moveCurve)
};
