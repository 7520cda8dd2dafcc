/*
 * Pops a notice up from nothing and hides it after the wait, unless it's gone.
 */
#include "ui/Parts.h"
#include "engine/animation/Tween.h"

Sequence ShowNotice(Ref<SceneObject> notice, float seconds) {
    notice->SetActive(true);
    TweenScale::Begin(notice, 0.3f, Vector3(), Vector3::One)->method = Easing::BounceIn;
    co_await Seconds(seconds);
    SetShown(notice.Get(), false);
}
