/*
 * Finds the active effects by going through the components anew at each call, so that switching
 * one on or off needs no notice.
 */
#include "engine/render/ImageEffects.h"
#include "engine/render/Camera.h"

DESCRIBED(CameraBlur)
DESCRIBED(ColorBlindFilter)

float CameraBlur::RadiusFor(const Camera& camera) {
    float widest = 0;
    for (Component* found : FindComponents(StaticType())) {
        const auto& blur = static_cast<const CameraBlur&>(*found);
        if (blur.IsEnabled() && blur.GetObject()->GetAbove<Camera>() == &camera) widest = std::max(widest, blur.radius);
    }
    return widest;
}

// If several are active, the last one found decides.
ColorBlindMode ColorBlindFilter::PresentMode() {
    ColorBlindMode mode = ColorBlindMode::Normal;
    for (Component* found : FindComponents(StaticType()))
        if (found->IsEnabled()) mode = static_cast<const ColorBlindFilter&>(*found).mode;
    return mode;
}
