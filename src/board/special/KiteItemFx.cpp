#include "board/special/KiteItemFx.h"
#include "board/AreaInfo.h"
#include "engine/animation/Movers.h"

DESCRIBED(KiteItemFx)

void KiteItemFx::FlyTo(const AreaInfo& cell, Check check, Action arrived) {
    check_ = std::move(check);
    arrived_ = std::move(arrived);
    BezierQuadratic::BeginRandom(GetObject(), flightTime, cell.centre, MoveCurve, {}, {this, &KiteItemFx::OnFlightEnd});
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
    if (next) FlyTo(*next, check_, arrived_);
    return next;
}

void KiteItemFx::OnFlightEnd() {
    if (!Turn()) std::exchange(arrived_, nullptr)();
}
