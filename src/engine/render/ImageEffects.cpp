#include "engine/render/ImageEffects.h"
#include "engine/render/Camera.h"

namespace {
template <class Effect> std::vector<const Effect*>& Active() {
    static auto& effects = *new std::vector<const Effect*>;
    return effects;
}
}

float CameraBlur::RadiusFor(const Camera& camera) {
    float widest = 0;
    for (const CameraBlur* blur : Active<CameraBlur>())
        if (blur->GetObject()->GetAbove<Camera>() == &camera) widest = std::max(widest, blur->radius);
    return widest;
}

void CameraBlur::OnShown() {
    Active<CameraBlur>().push_back(this);
}

void CameraBlur::OnHidden() {
    std::erase(Active<CameraBlur>(), this);
}

ColorBlindMode ColorBlindFilter::PresentMode() {
    const auto& filters = Active<ColorBlindFilter>();
    return filters.empty() ? ColorBlindMode::Normal : filters.back()->mode;
}

void ColorBlindFilter::OnShown() {
    Active<ColorBlindFilter>().push_back(this);
}

void ColorBlindFilter::OnHidden() {
    std::erase(Active<ColorBlindFilter>(), this);
}
