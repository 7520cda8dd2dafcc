/*
 * Turns the time a chip has been falling into a speed along a curve. The constructor reads the
 * values from the Fall actions; after that, progress must be up to date before Recompute derives
 * the speed.
 */
#include "board/chips/FallMotionSettings.h"
#include "board/views/ActionNames.h"
#include "board/views/ObjectActionList.h"

FallMotionSettings::FallMotionSettings() {
    const auto* group = ObjectActionList::GetGroup(ActionName::Fall);
    if (!group) return;
    if (const auto* action = group->GetAction(ActionName::CellTime)) cellDuration = action->Duration;
    if (const auto* action = group->GetAction(ActionName::BreakDelay)) breakDelay = action->Duration;
    speedAction = group->GetAction(ActionName::FallSpeed);
    if (speedAction) startSpeed = speedAction->GetOptionFloat(0), endSpeed = speedAction->GetOptionFloat(1);
    Reset();
}

void FallMotionSettings::Reset() {
    progress = elapsed = 0;
    speed = startSpeed;
}

void FallMotionSettings::SetElapsed(float seconds) {
    elapsed = seconds;
    // Without a duration the progress is 1 at once, since there is nothing to divide by.
    progress = speedAction && speedAction->Duration > 0 ? std::clamp(elapsed / speedAction->Duration, 0.f, 1.f) : 1;
    Recompute();
}

void FallMotionSettings::SlowDown() {
    // With 1 of 2 seconds elapsed, progress drops from 0.5 to 0.375 and elapsed to 0.75, so the
    // next Advance goes on from there.
    progress *= 0.75f;
    elapsed *= 0.75f;
    Recompute();
}

void FallMotionSettings::Recompute() {
    if (!speedAction) return;
    speed = Maths::Lerp(startSpeed, endSpeed, Maths::Clamp01(speedAction->AnimCurve.Evaluate(progress)));
}
