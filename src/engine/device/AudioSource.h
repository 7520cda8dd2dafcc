// Plays sounds. Sources have no place in space, and any number of them plays at once.
#pragma once
#include "engine/device/Audio.h"
#include "engine/scene/Component.h"

class AudioSource : public Component {
public:
    bool playOnCreation = true; // Starts each time the source becomes enabled.

    const AssetRef<AudioClip>& Clip() const { return clip_; }
    void SetClip(AssetRef<AudioClip> clip); // Stops the previous one.

    void Play();                                    // The own clip from Time; one that plays starts again.
    void PlayOnce(const AssetRef<AudioClip>& clip); // Mixes with what this source plays already.
    void Stop();
    void Pause(); // Twice needs one Resume.
    void Resume();
    bool IsPlaying() const; // Counts PlayOnce, but not a paused source.

    float Time() const; // Seconds into the own clip.
    void SetTime(float seconds);
    float Volume() const { return volume_; }
    void SetVolume(float volume);
    bool IsMuted() const { return mute_; }
    void SetMuted(bool mute);
    bool IsLooping() const { return loop_; }
    void SetLooping(bool loop);

    void OnShown() override;
    void OnHidden() override;

private:
    SoundState State(bool isLooping) const { return {mute_ ? 0 : volume_, isPaused_, isLooping}; }
    void ApplyState();

    AssetRef<AudioClip> clip_;
    float volume_ = 1;
    bool mute_ = false, loop_ = false;

    bool isPaused_ = false;
    float start_ = 0; // Seconds into the clip at which the next Play begins.
    Voice own_;
    std::vector<Voice> once_;

    DESCRIBE(AudioSource, Component, clip_, volume_, mute_, loop_, playOnCreation)
};

// Without a listener nothing is heard. Several do no harm.
class AudioListener : public Component {
public:
    void OnShown() override;
    void OnHidden() override;

    DESCRIBE(AudioListener, Component)
};
