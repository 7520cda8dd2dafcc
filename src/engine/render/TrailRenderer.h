// A ribbon along the way that its object came, for as long as `time`.
#pragma once
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"
#include <deque>

class TrailRenderer : public Renderer {
public:
    float time = 0.3f; // Seconds after which a place is forgotten.
    float startWidth = 20, endWidth = 0;
    Color startColor = Color::White, endColor = Color::White.WithAlpha(0);
    AssetRef<Sprite> sprite; // Stretched along it, its right side ahead; empty: plain colour.

    void Clear(); // Forgets earlier places, so that a jump leaves no streak.

    void OnShown() override;
    void OnLateFrame() override;
    void Draw(DrawList& list) override;

    DESCRIBE(TrailRenderer, Renderer, time, startWidth, endWidth, startColor, endColor, sprite)

private:
    struct Place {
        Vector3 position;
        double since;
    };
    std::deque<Place> places_; // The newest last.
};
