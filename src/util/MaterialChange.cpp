/*
 * Writes a colour to a material, with its alpha cut to a fifth when light effects are reduced.
 */
#include "util/MaterialChange.h"
#include "engine/render/Material.h"
#include "util/LocalPrefs.h"

DESCRIBED(MaterialChange)

void MaterialChange::ApplyLightEffect() const {
    if (!renderer || !renderer->material) return;
    // Starts from the default alpha each time, so repeated calls don't dim it further.
    renderer->material->SetColor(colorValue, {defaultR, defaultG, defaultB, defaultA * GetStrength()});
}

float MaterialChange::GetStrength() {
    return LocalPrefs::IsLightEffectReduced() ? 0.2f : 1;
}
