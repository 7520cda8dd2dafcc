// Loads content for the game, and counts the loads under way, so that a change of the screen can wait for them. What
// was loaded stays loaded until Clear.
#pragma once
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"
#include "util/AssetPaths.h"

class Atlas;
class Font;

namespace AssetManager {
inline int ContentLoadingCount = 0; // Asynchronous loads under way.

// Null, with a log line, if it is missing, damaged or of another type. An empty name gives null without a log line.
template <class T> AssetRef<T> LoadResource(std::string_view address) {
    return address.empty() ? nullptr : Content::Load<T>(address);
}
template <class T> AssetRef<T> LoadAsset(AssetCategory category, std::string_view name) {
    if (name.empty() || category >= AssetCategory::Max) return nullptr;
    fmt::memory_buffer address; // Spares the heap: effects and sounds are played by the dozen.
    fmt::format_to(std::back_inserter(address), "{}/{}", AssetPathUtil::GetFolder(category), name);
    return LoadResource<T>({address.data(), address.size()});
}
template <class T> std::vector<AssetRef<T>> LoadAllResources(AssetCategory category) {
    return Content::LoadAll<T>(AssetPathUtil::GetFolder(category));
}

// Calls back exactly once: with the asset, or with none when it can't be loaded or when Clear came first.
void LoadAssetAsync(const TypeInfo& type, const std::string& address, LoadHandle::Callback completed);
template <class T>
void LoadAssetAsync(AssetCategory category, std::string_view name, Delegate<void(AssetRef<T>)> callback = {}) {
    LoadAssetAsync(T::StaticType(), AssetPathUtil::GetAddress(category, name),
                   [callback](const LoadHandle& load) { callback(load.Result<T>()); });
}

AssetRef<Font> LoadFont(std::string_view name);
AssetRef<Atlas> LoadAtlas(std::string_view name);
AssetRef<TextAsset> LoadStageMap(int stageId);

// Tones the light effects of all shared materials down, or up again, as the player has set it.
void ApplyMaterialChanges();

// Forgets the loads under way; on the way back to the title, also what is loaded and not in use.
void Clear(bool releaseContent);
}
