/*
 * Turns the time of a fall into a speed: elapsed gives the progress, and the action's curve at
 * that progress blends the start speed into the end speed.
 */
#include "board/FallMotionSettings.h"
#include "board/ActionNames.h"
#include "board/ObjectActionList.h"

FallMotionSettings::FallMotionSettings() {
    const auto* group = ObjectActionList::GetGroup(ActionName::Fall);
    if (!group) return;
    if (const auto* action = group->GetAction(ActionName::CellTime)) cellDuration = action->Duration;
    if (const auto* action = group->GetAction(ActionName::BreakDelay)) breakDelay = action->Duration;
    speedAction = group->GetAction(ActionName::FallSpeed);
    Reset();
}

void FallMotionSettings::Reset() {
    progress = elapsed = 0;
    Recompute();
}

void FallMotionSettings::SetElapsed(float seconds) {
    elapsed = seconds;
    // A quarter of the action's duration gives 0.25. Without an action or a duration, progress is
    // complete at once.
    progress = speedAction && speedAction->Duration > 0 ? std::clamp(elapsed / speedAction->Duration, 0.f, 1.f) : 1;
    Recompute();
}

void FallMotionSettings::SlowDown() {
    progress *= 0.75f;
    // Shrinks too, because the next Advance derives progress from it anew.
    elapsed *= 0.75f;
    Recompute();
}

void FallMotionSettings::Recompute() {
    if (!speedAction) return;
    const float start = speedAction->GetOptionFloat(0), end = speedAction->GetOptionFloat(1);
    speed = start + (end - start) * std::clamp(speedAction->AnimCurve.Evaluate(progress), 0.f, 1.f);
}
