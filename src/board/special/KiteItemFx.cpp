/*
 * Flies an object along a random curve and asks check_ halfway and on arrival: a cell starts a
 * whole new flight, null lets it land and run arrived_.
 */
#include "board/special/KiteItemFx.h"
#include "board/cells/AreaInfo.h"
#include "engine/animation/Movers.h"

DESCRIBED(KiteItemFx)

void KiteItemFx::FlyTo(const AreaInfo& target, Check check, Action arrived) {
    check_ = std::move(check);
    arrived_ = std::move(arrived);
    Fly(target);
}

void KiteItemFx::Fly(const AreaInfo& target) {
    BezierQuadratic::BeginRandom(GetObject(), flightTime, target.centre, moveCurve, {},
                                 {this, &KiteItemFx::OnFlightEnd});
    // Otherwise the timer of the last flight would ask too early in this one.
    StopSequence(halfTime_);
    StartSequence(halfTime_, CheckAtHalfTime());
}

void KiteItemFx::OnHidden() {
    check_ = nullptr;
    arrived_ = nullptr;
}

Sequence KiteItemFx::CheckAtHalfTime() {
    co_await Seconds(flightTime / 2);
    Turn();
}

bool KiteItemFx::Turn() {
    const AreaInfo* next = check_();
    if (next) Fly(*next);
    return next;
}

void KiteItemFx::OnFlightEnd() {
    // Emptied before it runs, so it can't run twice.
    if (!Turn()) std::exchange(arrived_, nullptr)();
}
