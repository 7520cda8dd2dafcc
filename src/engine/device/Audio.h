// What is heard. How long a sound plays and where it stands is counted in frames, not asked of the sound device: a run
// without one goes the same way.
#pragma once
#include "engine/device/AudioClip.h"
#include <span>

struct SoundState {
    float gain = 1;
    bool isPaused = false;
    bool isLooping = false;

    bool operator==(const SoundState&) const = default;
};

// One sound that plays, as the game sees it. It stops with this object.
class Voice {
public:
    Voice() = default; // plays nothing
    Voice(const AudioClip& clip, float time, const SoundState& state);
    Voice(Voice&& other) noexcept { *this = std::move(other); }
    Voice& operator=(Voice&& other) noexcept;
    ~Voice() { Stop(); }

    void Set(const SoundState& state);
    void Stop();
    bool IsOver() const;
    float Time() const; // seconds into the clip

private:
    int id_ = 0;
    SoundState state_;
    double length_ = 0, loopStart_ = 0;
    double time_ = 0, since_ = 0; // time_ is the place in the clip at the moment since_
};

namespace Audio {
enum class Output {
    None,
    Device,
    Caller // nothing sounds; Mix answers what would
};
void Start(Output output); // a device that can't be opened: logged, and silence
void Stop();
void SetPaused(bool isPaused);
void SetListening(bool isListening); // nobody listens: silence, in which all goes on
void Mix(std::span<float> pairs);    // left and right by turns, 48,000 pairs a second
}
