// Loads what the content builder made, by address: Load<Atlas>("Atlas/Ui"), Load<AudioClip>("SoundBgm/stage.ogg"). The
// extension plays no part. Main thread only.
//
// An asset lives as long as it is used. Unused ones also stay loaded until they are released or UnloadUnused is called,
// so that a scene reads each of its assets only once.
#pragma once
#include "engine/base/Reflect.h"
#include "engine/content/LoadHandle.h"
#include <filesystem>

namespace Content {
// Null, after a line in the log, if it is missing, damaged or of another type.
AssetRef<Asset> Load(const TypeInfo& type, std::string_view address);
std::vector<AssetRef<Asset>> LoadAll(const TypeInfo& type, std::string_view folder); // Sorted by name.
bool Exists(const TypeInfo& type, std::string_view address);
// Reads on another thread and completes early in a later frame. Completions come in the order of the requests.
LoadHandle LoadAsync(const TypeInfo& type, std::string_view address, LoadHandle::Callback completed = {});

template <class T> AssetRef<T> Load(std::string_view address) {
    return AssetRef<T>::FromAny(Load(T::StaticType(), address).Any());
}
template <class T> std::vector<AssetRef<T>> LoadAll(std::string_view folder) {
    std::vector<AssetRef<T>> found;
    for (const auto& asset : LoadAll(T::StaticType(), folder)) found.push_back(AssetRef<T>::FromAny(asset.Any()));
    return found;
}
template <class T> bool Exists(std::string_view address) {
    return Exists(T::StaticType(), address);
}
template <class T> LoadHandle LoadAsync(std::string_view address, LoadHandle::Callback completed = {}) {
    return LoadAsync(T::StaticType(), address, std::move(completed));
}

void Release(const Asset& asset); // Frees the asset once it is unused.
void UnloadUnused();

// Each frame waits for the loads that were asked for before it, so that one seed gives one game. A game in a window
// sets it to false: then they come as they are ready.
inline bool CompletesAtOnce = true;

// The folder that holds the packs. When it is not set, it is looked for beside the program.
void SetFolder(std::filesystem::path folder);
const std::filesystem::path& Folder();
// Files in the patch's folder replace those of the same address. Empty if there is no patch.
void SetPatchFolder(std::filesystem::path folder);
}
