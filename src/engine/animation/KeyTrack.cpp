/*
 * Reads keys from JSON and gives the value of a track at any time. Number tracks ease from one key
 * to the next, while text tracks hold the last key reached. Keys are not sorted, so they must be
 * written in order of time.
 */
#include "engine/animation/KeyTrack.h"

namespace {
constexpr float Tolerance = 1e-5f; // A key is reached although the steps of time don't add up exactly.

KeyEasing ReadEasing(std::string_view name) {
    // The order must be that of KeyEasing, since the index is cast to it.
    static constexpr std::string_view names[] = {"soft", "line", "in", "out", "back", "hold"};
    const auto found = std::ranges::find(names, name);
    if (found == std::end(names)) throw JsonError(fmt::format("unknown easing {}", name));
    return KeyEasing(found - names);
}
}

float EaseKey(KeyEasing easing, float u) {
    switch (easing) {
    case KeyEasing::Soft: return u * u * (3 - 2 * u);
    case KeyEasing::Line: return u;
    case KeyEasing::In: return u * u;
    case KeyEasing::Out: return u * (2 - u);
    // Starts at 0 and ends at 1, but passes 1 on the way: halfway it is 1.0875.
    case KeyEasing::Back: {
        const float back = u - 1;
        return 1 + 2.7f * back * back * back + 1.7f * back * back;
    }
    // Stays at the old value; the jump comes when At finds the key reached.
    case KeyEasing::Hold: return 0;
    }
    return u;
}

NumberTrack::NumberTrack(const Json& keys, int count, KeyEasing easing) : count_(count) {
    for (const Json& entry : keys.Items()) {
        auto parts = entry.Items();
        Key key{entry[0].AsFloat(), {}, easing};
        if (parts.size() > 1 && parts.back().IsText()) {
            key.easing = ReadEasing(parts.back().AsText());
            parts.pop_back();
        }
        if (parts.size() < 2 || !parts[1].IsNumber()) throw JsonError("a key without a number");
        // With a count of 2, [0.5, 3] gives 3 for both values. The count must not exceed MaxCount.
        for (int i = 0; i < count; ++i) key.values[i] = parts[std::min<size_t>(i + 1, parts.size() - 1)].AsFloat();
        keys_.push_back(key);
    }
}

std::array<float, NumberTrack::MaxCount> NumberTrack::At(float time) const {
    if (keys_.empty()) return {};
    const auto next = std::ranges::find_if(keys_, [&](const Key& key) { return key.time > time + Tolerance; });
    if (next == keys_.begin()) return next->values;
    if (next == keys_.end()) return keys_.back().values;
    const Key& from = *(next - 1);
    // `from` may be later than `time` by up to the tolerance, hence the maximum. From 0 to 10 in
    // one second, Soft gives 1.5625 at 0.25.
    const float way = EaseKey(next->easing, std::max(0.0f, time - from.time) / (next->time - from.time));
    auto values = from.values;
    for (int i = 0; i < count_; ++i) values[i] += (next->values[i] - from.values[i]) * way;
    return values;
}

TextTrack::TextTrack(const Json& keys) {
    for (const Json& key : keys.Items())
        keys_.push_back({key[0].AsFloat(), std::string(key[1].AsText(key[1].AsBool() ? "true" : ""))});
}

// The pointer leads into the track itself. Null means that no key is reached yet, which differs
// from an empty text.
const std::string* TextTrack::At(float time) const {
    const std::string* text = nullptr;
    for (const Key& key : keys_) {
        if (key.time > time + Tolerance) break;
        text = &key.text;
    }
    return text;
}
