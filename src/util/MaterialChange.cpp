#include "util/MaterialChange.h"
#include "engine/render/Material.h"
#include "util/LocalPrefs.h"

DESCRIBED(MaterialChange)

void MaterialChange::ApplyLightEffect() const {
    if (!Renderer || !Renderer->material) return;
    const float alpha = DefalutA * (LocalPrefs::IsLightEffectReduced() ? 0.2f : 1);
    Renderer->material->SetColor(colorValue, {DefalutR, DefalutG, DefalutB, alpha});
}
