// Sound output. Playing times and positions are counted in frames, not read from the sound device, so that a run
// without one behaves the same.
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
    Voice() = default; // Plays nothing.
    Voice(const AudioClip& clip, float time, const SoundState& state);
    Voice(Voice&& other) noexcept { *this = std::move(other); }
    Voice& operator=(Voice&& other) noexcept;
    ~Voice() { Stop(); }

    void Set(const SoundState& state);
    void Stop();
    bool IsOver() const;
    float Time() const; // Seconds into the clip.

private:
    int id_ = 0;
    SoundState state_;
    double length_ = 0, loopStart_ = 0;
    double time_ = 0, since_ = 0; // time_ is the place in the clip at the moment since_.
};

namespace Audio {
enum class Output {
    None,
    Device,
    Caller // Nothing sounds; Mix returns what would.
};
void Start(Output output); // A device that can't be opened: logged, and silence until there is one.
void Stop();
void LookForDevice(); // Call it each frame: devices may come late, be unplugged, or go with their sound server.
void SetPaused(bool isPaused);
void SetListening(bool isListening); // Without a listener: silent, but everything continues.
void Mix(std::span<float> pairs);    // Left and right by turns, 48,000 pairs a second.
}
