/*
 * Shows a text that grows in, stays for the given seconds and then hides its label and releases
 * the toast. A new text stops the pending hide first, so its time starts afresh.
 */
#include "ui/UIBaseToastMessage.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Label.h"
#include "ui/PopupScene.h"

DESCRIBED(UIBaseToastMessage)

namespace {
constexpr float GrowSeconds = 0.3f;
}

void UIBaseToastMessage::Show(std::string_view text, float seconds) {
    StopSequence(hide_);
    labelToastMsg->SetText(text);
    StartSequence(hide_, HideRoutine(seconds));
}

Sequence UIBaseToastMessage::HideRoutine(float seconds) {
    SceneObject* label = labelToastMsg->GetObject();
    label->SetActive(true);
    TweenScale::Begin(label, GrowSeconds, {}, {1, 1, 1})->method = Easing::BounceIn;
    // The growing is added on top: 2 seconds make 2.3.
    co_await Seconds(seconds + GrowSeconds);
    labelToastMsg->GetObject()->SetActive(false);
    PopupScene::ReleaseToast();
}

void UIBaseToastMessage::OnHidden() {
    StopSequence(hide_);
}
