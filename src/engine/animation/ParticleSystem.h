// Plays an effect: begins when it is shown, and clears when it is hidden. The template "Fx/NAME" plays the effect NAME,
// and "Fx/NAME#ff8a30" gives it a tint, unless there is a template of that name.
#pragma once
#include "engine/animation/Effect.h"
#include "engine/render/Renderer.h"

class ParticleSystem : public Renderer {
public:
    // For players who want fewer flashes: how strong all light is, and whether parts that are too lively stay away,
    // which holds from the next play on.
    inline static float GlowStrength = 1;
    inline static bool IsGentle = false;
    AssetRef<Effect> effect;
    Color tint = Color::White;
    float startSize = 1; // Multiplies the whole.
    float speed = 1;
    std::vector<AssetRef<Sprite>> given; // Sprites for parts that show what their caller hands over.
    int seed = 0;                        // 0: every play looks a little different.

    // Parts that are drawn behind the object with the effect.
    SortingLayer backLayer = SortingLayer::UIFigure;
    int backOrder = -1;

    // Lengths follow the object's own scale alone, not that of its parents. A scale of (3, 1) does not draw out the
    // particles: it moves them apart, and only the parts made for it grow longer.
    void Play();         // Restarts, unless it is emitting.
    void StopEmitting(); // Living particles finish; systems below this object stop too.
    void Clear();
    bool IsPlaying(); // True as long as particles are alive.
    float Duration() const { return effect ? effect->Duration : 0; }
    bool Loops() const { return effect && effect->Loops; }

    void OnShown() override;
    void OnHidden() override;
    void Draw(DrawList& list) override;

    DESCRIBE(ParticleSystem, Renderer, effect, tint, startSize, speed, given, seed, backLayer, backOrder, Play,
             StopEmitting)

private:
    friend struct ParticleAccess;
    struct Place {
        Vector2 at; // World units.
        float turn = 0;
    };
    struct Particle {
        const EffectPart* part;
        const Sprite* sprite;
        int rank; // The part's place in the order of drawing.
        float born, life;
        Vector2 start, velocity;
        float size, turn, spin, flip, phase;
        Color color;
        Place birthplace;
    };
    struct Frame; // Values that all particles of a moment share.
    struct Canvas;

    void Emit(float cycle);
    void EmitPart(const EffectPart& part, int rank, float cycle);
    Color TintOf(const EffectPart& part) const;
    const Sprite* SpriteFor(const EffectPart& part);
    void Advance(float seconds);
    void BringUpToDate();
    void RememberWay();
    Place PlaceNow() const;
    Place PlaceAt(float time) const;
    void AddParticle(const Particle& particle, const Frame& frame, Canvas& canvas) const;
    void AddRibbon(const EffectPart& part, const Frame& frame, Canvas& canvas) const;

    AssetRef<Effect> played_; // Stays while its particles live.
    std::vector<AssetRef<Sprite>> playedGiven_;
    std::vector<Particle> particles_;
    std::vector<std::pair<float, Place>> way_; // Earlier places with their times, the newest last.
    EffectRandom random_{1};
    float time_ = 0, seenTime_ = 0, nextCycle_ = 0;
    int startFrame_ = -1, plays_ = 0;
    bool isPlaying_ = false, isEmitting_ = false;
};
