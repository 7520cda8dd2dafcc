// Sprites that were packed together.
#pragma once
#include "engine/render/Sprite.h"
#include <unordered_map>

// A sprite keeps its atlas alive, so that no page is ever loaded twice.
class Atlas : public Asset, public std::enable_shared_from_this<Atlas> {
public:
    explicit Atlas(std::vector<AssetRef<Sprite>> sprites);

    AssetRef<Sprite> Find(std::string_view name) const; // Empty, without a line in the log, for an unknown name.
    const std::vector<AssetRef<Sprite>>& Sprites() const { return sprites_; }

private:
    std::vector<AssetRef<Sprite>> sprites_;
    std::unordered_map<std::string_view, size_t> byName_;

    DESCRIBE(Atlas, Asset)
};

// "Atlas/Sprite", since some names are in several atlases. Empty, without a log line, for an unknown one.
AssetRef<Sprite> FindSprite(std::string_view name);
