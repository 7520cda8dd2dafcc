// Plays named animation clips on its object and all below.
#pragma once
#include "engine/scene/Component.h"

class AnimationClip;

struct ClipEvent { // Calls all methods of this name on the player's object.
    float time = 0;
    std::string function, text;
    DESCRIBE_RECORD(ClipEvent, void, time, function, text)
};

// One clip of one player, as it plays now.
class ClipState {
public:
    std::string name;
    AssetRef<AnimationClip> clip;
    bool enabled = false; // Off: paused.
    float speed = 1, time = 0;
    std::vector<ClipEvent> events; // A copy: can be stripped and added to.

    float Length() const; // Does not change with the speed; a missing clip has 0.
    bool Loops() const;
    float NormalizedTime() const;
    void SetNormalizedTime(float time);
};

class ClipPlayer : public Component {
public:
    // In a fixed order that code may read.
    std::span<const std::shared_ptr<ClipState>> Clips() const { return States(); }
    ClipState* Find(std::string_view name) const { return FindState(name).get(); }
    void AddClip(AssetRef<AnimationClip> clip, std::string name);
    void RemoveClip(std::string_view name);

    AssetRef<AnimationClip> clip; // The default one.
    bool playAutomatically = true;

    // From the beginning, at speed 1, in place of the running one; the first pose shows at once. An unknown name plays
    // nothing.
    bool Play(std::string_view name);
    bool Play();                         // The default clip.
    void SetAnimationSpeed(float speed); // Of all clips, until each is played anew.
    void Stop();
    void Rewind(); // Time 0.
    void Sample(); // The pose is visible at once.
    bool IsPlaying() const;
    bool IsPlaying(std::string_view name) const;

    void OnShown() override;
    void OnHidden() override; // The clip stops and the pose stays.

private:
    friend struct ClipAccess;
    std::vector<AssetRef<AnimationClip>> clips;
    std::vector<std::shared_ptr<ClipState>>& States() const;
    std::shared_ptr<ClipState> FindState(std::string_view name) const;

    mutable std::vector<std::shared_ptr<ClipState>> states_;
    mutable bool statesMade_ = false;
    std::shared_ptr<ClipState> current_;    // The one that plays or is paused.
    std::shared_ptr<ClipState> last_;       // The clip that stopped or ended: samples still show it.
    AssetRef<AnimationClip> posed_;         // The clip whose pose is shown.
    std::vector<Ref<SceneObject>> objects_; // The targets of the tracks, as last found.
    int plays_ = 0;                         // Raised by every start and stop.
    int startFrame_ = -1;
    float raisedUpTo_ = -1; // Below 0: events at time 0 are still to be raised.
    DESCRIBE(ClipPlayer, Component, clips, clip, playAutomatically)
};
