/*
 * Builds on the load templates of the header and adds the asynchronous path. Each load under way
 * is counted and remembers the generation in which it began. Clear starts a new generation, so a
 * load that ends later reports nothing and leaves the count alone.
 */
#include "util/AssetManager.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/render/Atlas.h"
#include "engine/render/Font.h"
#include "engine/scene/Template.h"
#include "util/LocalPrefs.h"
#include "util/MaterialChange.h"

namespace {
int generation = 0; // Clear ends a generation of loads.
}

namespace AssetManager {
void LoadAssetAsync(const TypeInfo& type, const std::string& address, LoadHandle::Callback completed) {
    if (address.empty()) return completed(LoadHandle());
    ++ContentLoadingCount;
    // The generation is copied now and compared when the load ends, which may be after a Clear.
    Content::LoadAsync(type, address, [completed, begun = generation](const LoadHandle& load) {
        // Clear has already set the count to 0, so a late load must return before the decrement,
        // or the count would fall to -1.
        if (begun != generation) return completed(LoadHandle());
        --ContentLoadingCount;
        completed(load);
    });
}

AssetRef<Font> LoadFont(std::string_view name) {
    return LoadAsset<Font>(AssetCategory::Font, name);
}
AssetRef<Atlas> LoadAtlas(std::string_view name) {
    return LoadAsset<Atlas>(AssetCategory::Atlas, name);
}
AssetRef<TextAsset> LoadStageMap(int stageId) {
    return LoadResource<TextAsset>(AssetPathUtil::GetStageMapPath(stageId));
}

void ApplyMaterialChanges() {
    // Both settings are static and so hold for every particle system, while the loop below changes
    // the shared materials one by one.
    ParticleSystem::GlowStrength = MaterialChange::GetStrength();
    ParticleSystem::IsGentle = LocalPrefs::IsLightEffectReduced();
    for (const auto& changed : LoadAllResources<Template>(AssetCategory::MaterialChange))
        if (const auto* change = changed->Root()->GetBelow<MaterialChange>(true)) change->ApplyLightEffect();
}

void Clear(bool releaseContent) {
    ++generation;
    ContentLoadingCount = 0;
    if (releaseContent) Content::UnloadUnused();
}
}
