// A button that moves: when it appears, at one chosen touch, and in between.
#pragma once
#include "engine/scene/Component.h"

class AnimationClip;
class ClipPlayer;

enum class AnimatedButtonTrigger { OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, Custom, OnShown, OnHidden };
DESCRIBE_ENUM(AnimatedButtonTrigger, OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease, Custom, OnShown, OnHidden)

class AnimatedButton : public Component {
public:
    AnimatedButtonTrigger trigger = AnimatedButtonTrigger::OnClick; // Which event plays the trigger clip.

    void EnsureClip(std::string_view name);
    virtual bool IsInteractable() const;
    void PlayIdleAfter(std::string_view clip);

    void OnCreated() override;
    void OnShown() override;
    void OnHidden() override;
    void OnClick() override;
    void OnPress(bool isPressed) override;
    void OnHover(bool isOver) override;

protected:
    std::string enableAni, idleAni, triggerAni; // Clips of content/UI called Button…; each may be empty.
    MaybeRef<ClipPlayer> clipPlayer;

private:
    using Trigger = AnimatedButtonTrigger;
    void StartIdleAfter(const AssetRef<AnimationClip>& clip);
    Sequence WaitThenPlayIdle(AssetRef<AnimationClip> clip);
    void ReactTo(bool isOn, Trigger on, Trigger off);
    void PlayTrigger();

    bool wasOn_ = false; // Whether it was pressed or hovered when last told.
    SequenceRef idle_;
    DESCRIBE(AnimatedButton, Component, enableAni, idleAni, triggerAni, clipPlayer, trigger)
};

class UIEventAniController : public AnimatedButton { // Plays any clips, beside a button.
public:
    AssetRef<AnimationClip> startClip, idleClip, triggerClip;
    bool IsInteractable() const override;
    void OnCreated() override;
    DESCRIBE(UIEventAniController, AnimatedButton, startClip, idleClip, triggerClip)
};
