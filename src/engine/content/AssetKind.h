// How a class of assets is read. Each layer registers its own kinds at program start:
//
//     static const AssetKind atlases(Atlas::StaticType(), ".atlas", [](const AssetFile& file) { … });
//
// A reader throws std::runtime_error when it finds other bytes than it expected; the log then names the file too.
#pragma once
#include "engine/base/Files.h"
#include "engine/base/Reflect.h"
#include <functional>

struct AssetFile {
    std::string address; // Without extension.
    std::filesystem::path path;
    Bytes bytes;
};

namespace Content {
// Where a file lies, by its address with extension. Readers ask for each file that belongs to an asset, since a patch
// holds only those that changed.
std::filesystem::path FileOf(const std::string& name);
}

struct AssetKind {
    using Reader = std::function<std::shared_ptr<Asset>(const AssetFile&)>;
    using Finder = std::function<std::shared_ptr<Asset>(const std::string& address)>;

    // `prepare` runs on the thread that reads, where a file is loaded without waiting for it.
    AssetKind(const TypeInfo& type, std::string extension, Reader read, void (*prepare)() = nullptr);
    // For what is no file of its own, like a sprite of an atlas, or is better not read as a whole, like a video.
    // Returns null if there is no such thing.
    AssetKind(const TypeInfo& type, Finder find);
    static const std::vector<const AssetKind*>& All();

    const TypeInfo* type;
    std::string extension; // Empty: has a finder.
    Reader read;
    Finder find;
    void (*prepare)() = nullptr;
};
