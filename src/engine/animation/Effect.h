// An effect of particles, as content/art/effects/README.md describes it. Seconds, lengths of the 1280 × 720 layout,
// y down, degrees clockwise.
#pragma once
#include "engine/base/Json.h"
#include "engine/base/Math.h"
#include "engine/render/Sprite.h"
#include <optional>

// One seed gives the same picture on every device.
class EffectRandom {
public:
    explicit EffectRandom(uint32_t seed) : state_(seed) {}
    float Next(); // 0 to below 1.

private:
    uint32_t state_;
};

struct EffectRange { // One number, or any between two, drawn for each particle.
    float low = 0, high = 0;
    bool isDrawn = false;

    EffectRange() = default;
    explicit EffectRange(const Json& json, float otherwise = 0);
    float Pick(EffectRandom& random) const { return isDrawn ? low + (high - low) * random.Next() : low; }
};

class EffectCurve { // Over the life of a particle, from 0 to 1.
public:
    EffectCurve() = default;
    explicit EffectCurve(const Json& json, float otherwise);
    float At(float time) const;

private:
    struct Key {
        float time, value, bend; // 2 or 3 arrives softly, -2 or -3 leaves softly.
    };
    std::vector<Key> keys_;
};

struct EffectPart {
    // The values that it takes over from the parts that use it.
    struct Base {
        float start = 0, size = 1, turn = 0;
        Vector2 at;
        int order = 0;
        Color color;
        int tints = 1; // How often the caller's tint is applied.
        bool isLively = false, isGentle = false;
    };
    Base base;

    std::vector<AssetRef<Sprite>> sprites; // A particle shows any of them; empty: the one that the caller hands over.
    int given = -1;
    std::vector<Color> colors;
    std::optional<Color> colorAtEnd;
    bool isGlowing = false; // Adds light to whatever is below it.
    bool isLight = false;   // Players may want it softer.

    float count = 1, time = 0, wave = 0; // Born at once, over a time, or by their distance from the middle.
    bool isMany = false, isSteady = false, isEven = false;
    std::optional<EffectRange> life;
    float lifeToEnd = 0;

    Vector2 box, sway;
    float angle = 0, spread = 360, drag = 0, gravity = 0;
    EffectRange ring, speed, size, turn, spin, flip;
    EffectCurve scale, scaleX, scaleY, x, y, roll, alpha;
    bool aims = false, stretches = false, staysBehind = false;
    float ribbon = 0, width = 0; // Lies along the way of the last seconds.

    int Count(bool isGentleRun) const;
};

class Effect : public Asset {
public:
    float Duration = 1;
    bool Loops = false;
    bool IsOfBoard = false; // Drawn for cells of 64 units.
    std::vector<EffectPart> Parts;
    std::vector<int> Ranks;  // A part's place in the order of drawing.
    bool FollowsWay = false; // Some of it depends on where it was before.

    explicit Effect(const Json& json); // Loads the effects that it uses.

private:
    void AddParts(const Json& effect, const EffectPart::Base& base, int depth);
    DESCRIBE(Effect, Asset)
};
