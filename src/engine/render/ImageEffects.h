// Effects that change a picture as a whole.
#pragma once
#include "engine/render/Graphics.h"
#include "engine/scene/Component.h"

class Camera;

// Below a camera: while active, blurs everything drawn up to that camera.
class CameraBlur : public Component {
public:
    float radius = 6; // Layout units of a screen 720 high.

    static float RadiusFor(const Camera& camera); // 0: no blur.
    DESCRIBE(CameraBlur, Component, radius)
};

// While active, helps to tell the colours of the finished picture apart.
class ColorBlindFilter : public Component {
public:
    ColorBlindMode mode = ColorBlindMode::Normal;

    static ColorBlindMode PresentMode();
    DESCRIBE(ColorBlindFilter, Component, mode)
};

namespace Graphics {
std::array<Vector3, 3> ColorHelp(ColorBlindMode vision); // The filter's matrix: rows of red, green and blue.
}
