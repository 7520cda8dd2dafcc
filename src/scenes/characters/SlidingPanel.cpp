/*
 * Moves a panel between its place and a point below the screen. SlideIn and Close ignore calls
 * during a slide, and OnSlid switches the object off after the way down.
 */
#include "scenes/characters/SlidingPanel.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/WidgetRoot.h"

DESCRIBED(SlidingPanel)

void SlidingPanel::SlideIn() {
    if (!isOpen_ && !IsMoving()) Slide(true);
}
void SlidingPanel::Close() {
    if (isOpen_ && !IsMoving()) Slide(false);
}
void SlidingPanel::OnClicked_Close() {
    SoundManager::PlayButtonSound();
    Close();
}

void SlidingPanel::Slide(bool isOpen) {
    constexpr float seconds = 0.3f, belowEdge = 640; // Also its ribbon is out of sight there.
    // At an active height of 1280 the panel rests at -640 - 640 = -1280.
    const Vector3 below{0, -float(WidgetRoot::ActiveHeight()) / 2 - belowEdge, 0};
    // Changes as the slide starts, so IsOpen is already false while the panel moves out.
    isOpen_ = isOpen;
    GetObject()->SetActive(true);
    TweenPosition* slide =
        TweenPosition::Begin(GetObject(), seconds, isOpen ? below : Vector3(), isOpen ? Vector3() : below);
    slide->method = isOpen ? Easing::EaseOut : Easing::EaseIn;
    slide->onFinished.Set({this, &SlidingPanel::OnSlid});
}

void SlidingPanel::OnSlid() {
    if (!isOpen_) Hide();
}

void SlidingPanel::Hide() {
    isOpen_ = false;
    GetObject()->SetActive(false);
}

bool SlidingPanel::IsMoving() const {
    const auto* slide = Get<TweenPosition>();
    return slide && slide->IsActiveAndEnabled();
}
