// Play the clips of boxes and stamps, and particles.
#pragma once
#include "engine/scene/Component.h"

class ClipPlayer;
class SpriteWidget;

enum class BoxAnimState { Open, OpenIdle, Close, CloseIdle, Max };

class UIBoxOpenAnimation : public Component { // A box with a reward.
public:
    void SetBoxSprites(std::string_view icon); // Of the closed box; the atlas Grand has it large.
    // Continues with the idle of that state, unless onDone starts something else. A hidden box skips the clip.
    void Play(BoxAnimState state, const Action& onDone = {});
    bool IsCloseIdle() const { return state_ == BoxAnimState::CloseIdle; }
    bool IsIdle() const { return state_ != BoxAnimState::Open && state_ != BoxAnimState::Close; }
    void OnHidden() override { state_ = IdleAfter(state_); }
    void OnShake(); // Called by its clip.

private:
    static BoxAnimState IdleAfter(BoxAnimState state);
    Sequence PlayClip(BoxAnimState state, Action onDone);
    Ref<ClipPlayer> aniBox; // Its clips have the names of the states.
    Ref<SpriteWidget> spriteOpen, spriteClose;
    std::vector<Ref<SceneObject>> objElement; // Parts that the clips show.
    BoxAnimState state_ = BoxAnimState::Max;
    int plays_ = 0;
    DESCRIBE(UIBoxOpenAnimation, Component, aniBox, spriteOpen, spriteClose, objElement, OnShake)
};

enum class EventBoxType { Normal, LastBonus, Custom, Max };
enum class EventBoxState { Idle, Open, Max };

class UIEventBoxAnimation : public Component { // A box of one of several kinds; it vanishes when it opens.
public:
    void SetBoxType(EventBoxType type);
    void SetCustomBox(std::string_view atlas, std::string_view sprite);
    void Play(EventBoxState state, const Action& onDone = {});
    bool IsIdle() const { return state_ != EventBoxState::Open; }
    void OnShake(); // Called by its clip.

private:
    void ShowBox(EventBoxType shown); // Max: none.
    Sequence PlayIdle(Action onDone);
    Ref<ClipPlayer> aniBox;
    std::vector<Ref<SpriteWidget>> spriteBox; // One for each type.
    std::vector<Ref<SceneObject>> objElement;
    EventBoxType type_ = EventBoxType::Normal;
    EventBoxState state_ = EventBoxState::Max;
    DESCRIBE(UIEventBoxAnimation, Component, aniBox, spriteBox, objElement, OnShake)
};

class UIStampAnimation : public Component { // Marks what is done. It shows finished, unless it is played.
public:
    void Play(const Action& onDone = {});
    bool IsPlaying() const { return isPlaying_; }
    void OnShown() override;
    void OnHidden() override;

private:
    Sequence PlayStamp(Action onDone);
    Ref<ClipPlayer> clipPlayer;
    bool isPlaying_ = false;
    DESCRIBE(UIStampAnimation, Component, clipPlayer)
};

class UIParticlePlayer : public Component { // Plays all particles below it.
public:
    void Play();
    void Stop(); // Living particles finish first.
    void OnShown() override;
    void OnHidden() override { Stop(); }

private:
    bool isAutoPlay = false;
    DESCRIBE(UIParticlePlayer, Component, isAutoPlay)
};
