// Helpers for the tests of sound and video.
#pragma once
#include "engine/base/Files.h"
#include "engine/device/Audio.h"
#include "engine/scene/Frame.h"

inline Bytes ReadSample(const char* name) {
    return Files::Read(std::filesystem::path("tests/engine/device") / name);
}

// The sound of the next seconds, left channel alone.
inline std::vector<float> Hear(double seconds) {
    std::vector<float> pairs(size_t(seconds * 48000) * 2), left;
    Audio::Mix(pairs);
    for (size_t i = 0; i < pairs.size(); i += 2) left.push_back(pairs[i]);
    return left;
}

inline float Loudest(std::span<const float> samples) {
    float loudest = 0;
    for (const float sample : samples) loudest = std::max(loudest, std::abs(sample));
    return loudest;
}

// A click is a step that the sound itself does not make.
inline float LargestStep(std::span<const float> samples) {
    float largest = 0;
    for (size_t i = 1; i < samples.size(); ++i) largest = std::max(largest, std::abs(samples[i] - samples[i - 1]));
    return largest;
}

inline void RunFrames(int count) {
    for (int i = 0; i < count; ++i) Frame::Run(false);
}
