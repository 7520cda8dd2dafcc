// A sound. Short ones are decoded once, beside the game, when they are first played; long ones while they play.
#pragma once
#include "engine/base/Files.h"
#include "engine/base/Reflect.h"
#include <functional>

class SampleReader;

class AudioClip : public Asset {
public:
    AudioClip();
    ~AudioClip() override;
    // Ogg Vorbis, with LOOPSTART among its comments for where it continues after its end. A truncated file plays as far
    // as it goes. Throws std::runtime_error if it is no sound at all.
    static std::shared_ptr<AudioClip> Read(const Bytes& file);

    float Length() const;    // Seconds.
    float LoopStart() const; // Seconds.

private:
    friend class Voice;
    friend class VideoClip;
    int64_t length_ = 0, loopStart_ = 0; // Samples.
    std::function<std::unique_ptr<SampleReader>()> open_;

    DESCRIBE(AudioClip, Asset)
};
