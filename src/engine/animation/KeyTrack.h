// Values over time, as people write them: [seconds, value …, easing]. The easing of a key shapes the way to that key.
#pragma once
#include "engine/base/Json.h"
#include <array>

enum class KeyEasing { Soft, Line, In, Out, Back, Hold }; // Soft unless one is named; Back overshoots; Hold jumps.
float EaseKey(KeyEasing easing, float progress);

class NumberTrack {
public:
    static constexpr int MaxCount = 4;

    NumberTrack() = default;
    // A key with fewer values repeats its last one.
    NumberTrack(const Json& keys, int count, KeyEasing easing = KeyEasing::Soft);
    bool IsEmpty() const { return keys_.empty(); }
    float Length() const { return keys_.empty() ? 0 : keys_.back().time; }
    std::array<float, MaxCount> At(float time) const; // Constant before the first and after the last key.

private:
    struct Key {
        float time;
        std::array<float, MaxCount> values;
        KeyEasing easing;
    };
    std::vector<Key> keys_;
    int count_ = 0;
};

class TextTrack { // The last key reached holds; flags are "true" or empty.
public:
    TextTrack() = default;
    explicit TextTrack(const Json& keys);
    bool IsEmpty() const { return keys_.empty(); }
    float Length() const { return keys_.empty() ? 0 : keys_.back().time; }
    const std::string* At(float time) const; // Null before the first key.

private:
    struct Key {
        float time;
        std::string text;
    };
    std::vector<Key> keys_;
};
