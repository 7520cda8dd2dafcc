#include "util/MaterialChange.h"
#include "engine/render/Material.h"
#include "util/LocalPrefs.h"

DESCRIBED(MaterialChange)

void MaterialChange::ApplyLightEffect() const {
    if (!Renderer || !Renderer->material) return;
    Renderer->material->SetColor(colorValue, {DefalutR, DefalutG, DefalutB, DefalutA * GetStrength()});
}

float MaterialChange::GetStrength() {
    return LocalPrefs::IsLightEffectReduced() ? 0.2f : 1;
}
