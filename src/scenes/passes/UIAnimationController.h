// Plays the clips of a widget by number, and reports when one ends or reaches a named point.
#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/EventList.h"

class AnimationClip;
class ClipPlayer;
class ClipState;

struct AnimationCustomKey {
    std::string key;
    float tick = 0; // Seconds from the clip's start.
    DESCRIBE_RECORD(AnimationCustomKey, void, key, tick)
};
struct AnimationData {
    AssetRef<AnimationClip> clip;
    std::vector<AnimationCustomKey> arrayAnimationCustomKey;
    DESCRIBE_RECORD(AnimationData, void, clip, arrayAnimationCustomKey)
};

class UIAnimationController : public Component { // Stands on the object of its ClipPlayer, whose clips call it.
public:
    // Plays the clip from its start. One that is missing ends at once, and one that loops never does.
    void Play(int index, const Action& onComplete = {});
    void ResetClips(); // To their first poses.
    void Finish();     // Jumps to the last pose, without the callback.
    void Pause();
    void Resume();
    void SetTime(float seconds);
    void SetSpeed(float speed);

    // These refer to the clip that Play has started, not to one that a callback has started since.
    bool IsPlaying() const;
    bool IsPaused() const;
    std::string GetCurrentClipName() const { return currentClip_; }
    float GetCurrentTime() const; // -1: no clip plays.
    float GetKeyTick(int index, std::string_view key) const;

    void OnCreated() override { InitClips(); }

private:
    void InitClips();
    void AddClip(const AnimationData& data);
    ClipState* StateOf(int index) const;
    ClipState* CurrentState() const;
    ClipState* PlayingState() const;
    void OnAnimationComplete(std::string_view clip);
    void OnAnimationCustomTrigger(std::string_view clipAndKey);

    Ref<ClipPlayer> clipPlayer;
    std::vector<AnimationData> arrayAnimationData;
    EventList triggerCallback; // The argument is the key.

    Action onComplete_;
    std::string currentClip_; // Empty: no clip plays.
    bool areClipsReady_ = false;
    DESCRIBE(UIAnimationController, Component, clipPlayer, arrayAnimationData, triggerCallback, OnAnimationComplete,
             OnAnimationCustomTrigger)
};
