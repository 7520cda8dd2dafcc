#include "util/MaterialChange.h"
#include "engine/render/Material.h"
#include "util/LocalPrefs.h"

DESCRIBED(MaterialChange)

void MaterialChange::ApplyLightEffect() const {
    if (!Renderer || !Renderer->material) return;
    Renderer->material->SetColor(colorValue, {DefaultR, DefaultG, DefaultB, DefaultA * GetStrength()});
}

float MaterialChange::GetStrength() {
    return LocalPrefs::IsLightEffectReduced() ? 0.2f : 1;
}
