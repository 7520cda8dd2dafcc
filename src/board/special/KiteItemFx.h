// A kite on its way: it flies an arc to its owner's target, and asks at half time and at the end whether that has
// changed.
#pragma once
#include "engine/base/Curve.h"
#include "engine/scene/Component.h"

class KiteItemFx : public Component {
public:
    using Place = Delegate<Vector3()>; // The place of the target, which may move.
    using Check = Delegate<bool()>;    // True if the target is another one now: then a whole flight begins.
    Curve moveCurve = Curve::Linear();
    float flightTime = 5; // Seconds, also of each flight after a turn.

    void FlyTo(Place place, Check check, Action arrived);
    void OnHidden() override; // After this, no callbacks run.

private:
    void Fly();
    void Follow();
    Sequence CheckAtHalfTime();
    bool Turn();
    void OnFlightEnd();

    Place place_;
    Check check_;
    Action arrived_;
    SequenceRef halfTime_;
    DESCRIBE(KiteItemFx, Component, moveCurve)
};
