// Looks at a part of the world. What it sees is always one widget root high, which is 2 units.
#pragma once
#include "engine/scene/Component.h"

class Camera : public Component {
public:
    float depth = 0;       // Cameras draw in ascending order, each over the earlier ones.
    unsigned layers = ~0u; // Draws objects of engine layer n if bit n is set.
    bool isMain = false;   // Marked by its template.

    static std::span<Camera* const> All(); // Active and enabled, in the order in which they draw.
    static Camera* Main();                 // The oldest one marked as main, or null.
    inline static double lastChange = -1;  // The time at which one last came or went: a screen or a popup.

    bool Draws(int layer) const { return layers >> layer & 1; }
    Vector2 ViewSize() const; // World units.

    // The view reaches from (0, 0), the lower left, to (1, 1). Points keep their distance as z.
    Vector3 WorldToViewport(Vector3 point) const;
    Vector3 ViewportToWorld(Vector3 point) const;
    Vector3 WorldToScreen(Vector3 point) const; // Pixels from the lower left.
    Vector3 ScreenToWorld(Vector3 point) const;
    bool IsInView(Vector3 point) const; // The border is outside.

    void OnShown() override;
    void OnHidden() override;

    DESCRIBE(Camera, Component, depth, layers, isMain)
};
