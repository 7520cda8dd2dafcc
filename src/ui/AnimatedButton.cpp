#include "ui/AnimatedButton.h"
#include "engine/animation/Clip.h"
#include "engine/widgets/Controls.h"
#include "util/AssetManager.h"

DESCRIBED(AnimatedButton)

void AnimatedButton::OnCreated() {
    if (!m_animation) m_animation = GetObject()->GetOrAdd<ClipPlayer>();
    for (const std::string& name : {m_triggerAni, m_enableAni, m_idleAni}) EnsureClip(name);
}

void AnimatedButton::EnsureClip(std::string_view name) {
    if (name.empty() || m_animation->Find(name)) return;
    if (auto clip = AssetManager::LoadResource<AnimationClip>(fmt::format("UI/Button{}", name)))
        m_animation->AddClip(clip, std::string(name));
}

bool AnimatedButton::IsInteractable() const {
    if (!IsEnabled()) return false;
    const Button* button = Get<Button>();
    return !button || button->IsEnabled();
}

void AnimatedButton::PlayIdleAfter(std::string_view clip) {
    if (clip.empty() || m_idleAni.empty() || !GetObject()->IsActive()) return;
    const ClipState* state = m_animation->Find(clip);
    StartIdleAfter(state ? state->clip : nullptr);
}

void AnimatedButton::StartIdleAfter(const AssetRef<AnimationClip>& clip) {
    StopSequence(idle_); // it would cut this clip short
    StartSequence(idle_, WaitThenPlayIdle(clip));
}

Sequence AnimatedButton::WaitThenPlayIdle(AssetRef<AnimationClip> clip) {
    if (m_idleAni.empty()) co_return;
    if (clip)
        co_await Seconds(clip->Length);
    else
        co_await NextFrame();
    m_animation->Play(m_idleAni);
}

void AnimatedButton::OnShown() {
    if (m_enableAni.empty()) return StartIdleAfter(nullptr);
    m_animation->Play(m_enableAni);
    PlayIdleAfter(m_enableAni);
}

void AnimatedButton::OnHidden() {
    StopAllSequences();
    m_animation->Stop();
    if (trigger == Trigger::OnHidden && !m_triggerAni.empty()) m_animation->Play(m_triggerAni);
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
    if (m_triggerAni.empty()) return;
    if (trigger == on && std::exchange(wasOn_, isOn) == isOn) return; // told twice
    if (trigger == (isOn ? on : off)) PlayTrigger();
}

void AnimatedButton::PlayTrigger() {
    if (m_triggerAni.empty() || !IsInteractable()) return;
    m_animation->Play(m_triggerAni);
    PlayIdleAfter(m_triggerAni);
}
