/*
 * Moves the panel and the pivot inside it with position tweens. Both kinds of move share one
 * helper and take their times, speed and curve from the ClipPanelMove group, but they turn
 * distance into time in different ways.
 */
#include "board/views/ClipPanel.h"
#include "board/views/ActionNames.h"
#include "board/views/ObjectActionList.h"
#include "engine/animation/Tween.h"

DESCRIBED(ClipPanel)

namespace {
// Even an instant move runs as a very short tween, so its end is reported in the same way as that
// of a slow one.
constexpr float Instant = 0.01f; // Seconds.

float DurationOf(std::string_view action) {
    return ObjectActionList::GetDuration(ActionName::ClipPanelMove, action);
}
TweenPosition* Move(SceneObject* object, Vector3 to, float seconds) {
    TweenPosition* tween = TweenPosition::Begin(object, seconds, to);
    if (const auto* action = ObjectActionList::GetAction(ActionName::ClipPanelMove, ActionName::MoveCurve))
        tween->curve = action->AnimCurve;
    return tween;
}
}

void ClipPanel::MovePanel(Vector3 to, bool instant, float duration) {
    const float least = DurationOf(ActionName::LeastTime), most = DurationOf(ActionName::MostTime);
    const float way = Distance(GetObject()->LocalPosition(), to) / std::max(1.0f, DurationOf(ActionName::Speed));
    // The distance divided by the speed gives a share from 0 to 1 between the least and the most
    // time. With a speed of 1000, a way of 500 takes the time halfway between them, and anything
    // from 1000 up takes the most.
    if (duration <= 0) duration = instant ? Instant : Maths::Lerp(least, most, Maths::Clamp01(way));
    Move(GetObject(), to, duration);
}

bool ClipPanel::MovePivot(Vector3 to, bool instant, const Delegate<void(bool)>& finished) {
    // Nothing is left to animate here, so the callback runs before this method returns.
    if (Distance(objPivot->LocalPosition(), to) < 1e-5f) {
        finished(false);
        return false;
    }
    Move(objPivot, to, instant ? Instant : GetPivotMoveDuration(to))->onFinished.Add({this, [finished] {
                                                                                          finished(true);
                                                                                      }});
    return true;
}

bool ClipPanel::IsPivotMoving() const {
    const auto* tween = objPivot->Get<TweenPosition>();
    // A tween that is present but disabled counts as at rest.
    return tween && tween->IsEnabled();
}

float ClipPanel::GetPivotMoveDuration(Vector3 to) const {
    const float speed = DurationOf(ActionName::Speed);
    // With a speed of 500 and a least time of 0.2, a way of 300 takes 0.6 seconds and a way of 50
    // takes 0.2.
    return speed > 0 ? std::max(DurationOf(ActionName::LeastTime), Distance(objPivot->LocalPosition(), to) / speed) : 0;
}
