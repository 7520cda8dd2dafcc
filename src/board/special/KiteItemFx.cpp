#include "board/special/KiteItemFx.h"
#include "engine/animation/Movers.h"

DESCRIBED(KiteItemFx)

void KiteItemFx::FlyTo(Place place, Check check, Action arrived) {
    place_ = std::move(place);
    check_ = std::move(check);
    arrived_ = std::move(arrived);
    Fly();
}

void KiteItemFx::Fly() {
    BezierQuadratic::BeginRandom(GetObject(), flightTime, place_(), moveCurve, {this, &KiteItemFx::Follow},
                                 {this, &KiteItemFx::OnFlightEnd});
    StopSequence(halfTime_);
    StartSequence(halfTime_, CheckAtHalfTime());
}

void KiteItemFx::Follow() {
    Get<BezierQuadratic>()->SetEndPosition(place_());
}

void KiteItemFx::OnHidden() {
    place_ = nullptr;
    check_ = nullptr;
    arrived_ = nullptr;
}

Sequence KiteItemFx::CheckAtHalfTime() {
    co_await Seconds(flightTime / 2);
    Turn();
}

bool KiteItemFx::Turn() {
    const bool turns = check_();
    if (turns) Fly();
    return turns;
}

void KiteItemFx::OnFlightEnd() {
    if (!Turn()) std::exchange(arrived_, nullptr)();
}
