/*
 * Plays clips on an object: one when it appears, one at the chosen trigger, and an idle clip after
 * either. OnCreated gives the player its clips, and later events play them by name. The derived
 * class takes clips as assets and writes their names into the same three fields, so that the rest
 * works unchanged.
 */
#include "ui/AnimatedButton.h"
#include "engine/animation/Clip.h"
#include "engine/widgets/Controls.h"
#include "util/AssetManager.h"

DESCRIBED(AnimatedButton)
DESCRIBED(UIEventAniController)

void AnimatedButton::OnCreated() {
    if (!clipPlayer) clipPlayer = GetObject()->GetOrAdd<ClipPlayer>();
    for (const std::string& name : {triggerAni, enableAni, idleAni}) EnsureClip(name);
}

void AnimatedButton::EnsureClip(std::string_view name) {
    if (name.empty() || clipPlayer->Find(name)) return;
    // The prefix is only part of the path: a name "Press" loads UI/ButtonPress but is added as
    // "Press", by which it is played.
    if (auto clip = AssetManager::LoadResource<AnimationClip>(fmt::format("UI/Button{}", name)))
        clipPlayer->AddClip(clip, std::string(name));
}

bool AnimatedButton::IsInteractable() const {
    if (!IsEnabled()) return false;
    const Button* button = Get<Button>();
    return !button || button->IsEnabled();
}

void AnimatedButton::PlayIdleAfter(std::string_view clip) {
    if (clip.empty() || idleAni.empty() || !GetObject()->IsActive()) return;
    const ClipState* state = clipPlayer->Find(clip);
    // A clip that the player does not know gives null, and idle then starts after one frame.
    StartIdleAfter(state ? state->clip : nullptr);
}

void AnimatedButton::StartIdleAfter(const AssetRef<AnimationClip>& clip) {
    StopSequence(idle_); // The idle clip would cut this one short.
    StartSequence(idle_, WaitThenPlayIdle(clip));
}

// The clip is taken by value, because the sequence outlives the call and a reference could dangle
// after the first wait.
Sequence AnimatedButton::WaitThenPlayIdle(AssetRef<AnimationClip> clip) {
    if (idleAni.empty()) co_return;
    if (clip)
        co_await Seconds(clip->Length);
    else
        co_await NextFrame();
    clipPlayer->Play(idleAni);
}

void AnimatedButton::OnShown() {
    if (enableAni.empty()) return StartIdleAfter(nullptr);
    clipPlayer->Play(enableAni);
    PlayIdleAfter(enableAni);
}

void AnimatedButton::OnHidden() {
    StopAllSequences();
    // Stop comes first, or it would end the trigger clip too. That clip is played directly, since
    // PlayTrigger could queue an idle clip after it.
    clipPlayer->Stop();
    if (trigger == Trigger::OnHidden && !triggerAni.empty()) clipPlayer->Play(triggerAni);
}

// ---- Touches ----

void AnimatedButton::OnClick() {
    if (trigger == Trigger::OnClick) PlayTrigger();
}
void AnimatedButton::OnPress(bool isPressed) {
    ReactTo(isPressed, Trigger::OnPress, Trigger::OnRelease);
}
void AnimatedButton::OnHover(bool isOver) {
    ReactTo(isOver, Trigger::OnMouseOver, Trigger::OnMouseOut);
}

void AnimatedButton::ReactTo(bool isOn, Trigger on, Trigger off) {
    if (triggerAni.empty()) return;
    // For OnPress, the reports true, true, false, true play the clip at the first and the last.
    // Only the "on" triggers keep this memory; OnRelease and OnMouseOut react to each false.
    if (trigger == on && std::exchange(wasOn_, isOn) == isOn) return; // Reported twice.
    if (trigger == (isOn ? on : off)) PlayTrigger();
}

void AnimatedButton::PlayTrigger() {
    if (triggerAni.empty() || !IsInteractable()) return;
    clipPlayer->Play(triggerAni);
    PlayIdleAfter(triggerAni);
}

// ---- Other clips ----

bool UIEventAniController::IsInteractable() const {
    // Needs a Button on the same object, while the base also does without one.
    return Get<Button>() && AnimatedButton::IsInteractable();
}

void UIEventAniController::OnCreated() {
    clipPlayer = GetObject()->GetOrAdd<ClipPlayer>();
    const auto take = [&](std::string& name, const AssetRef<AnimationClip>& clip) {
        // Without an asset the name stays as it was.
        if (!clip) return;
        name = clip->Name;
        // A clip that the player already has under this name is kept.
        if (!clipPlayer->Find(name)) clipPlayer->AddClip(clip, name);
    };
    take(enableAni, startClip);
    take(idleAni, idleClip);
    take(triggerAni, triggerClip);
}
