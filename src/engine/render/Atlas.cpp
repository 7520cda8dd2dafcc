/*
 * Makes atlases, single textures and sprites from asset files, and finds sprites by their path.
 * Each kind of asset is registered with the function that makes it; a sprite has no file of its
 * own and is looked up in its atlas. Textures get their size from the description, while their
 * pixels come from a separate file, through a function that the texture is given. Sprites on the
 * same page share its texture.
 */
#include "engine/render/Atlas.h"
#include "engine/base/JsonRecord.h"
#include "engine/content/AssetKind.h"
#include "engine/content/AtlasFile.h"
#include "engine/content/Content.h"
#include "engine/render/Texture.h"

DESCRIBED(Atlas)

namespace {
Sprite::Sides SidesOf(Vector4 v) {
    return {v.x, v.y, v.z, v.w};
}

// The path is moved into the function, which may run long after this call has ended.
AssetRef<Texture> ReadPage(const PictureFile& picture, std::filesystem::path pixels) {
    return std::make_shared<Texture>(picture.width, picture.height,
                                     [pixels = std::move(pixels)] { return Texture::MakeLevels(ReadPixels(pixels)); });
}

AssetRef<Sprite> ReadSprite(const SpriteFile& file, AssetRef<Texture> page) {
    auto sprite = std::make_shared<Sprite>();
    // Taken before the page is moved into the sprite, after which it couldn't be asked.
    const float width = float(page->Width()), height = float(page->Height());
    sprite->Name = file.name;
    sprite->texture = std::move(page);
    // As shares of the page: a left edge at pixel 256 of 1024 becomes 0.25.
    sprite->uv = {file.pixels.x / width, file.pixels.y / height, file.pixels.width / width,
                  file.pixels.height / height};
    sprite->size = file.size;
    // Pixels become layout units here: 100 pixels with a fineness of 2 fill 50. The offset is
    // taken as it stands.
    sprite->filled = {file.offset.x, file.offset.y, file.pixels.width / file.fineness,
                      file.pixels.height / file.fineness};
    sprite->pivot = {file.pivot.x, -file.pivot.y};
    sprite->border = SidesOf(file.border);
    sprite->pad = SidesOf(file.pad);
    return sprite;
}

const AssetKind atlases(Atlas::StaticType(), ".atlas", [](const AssetFile& file) {
    const auto atlas = FromJson<AtlasFile>(file.bytes.Text());
    std::vector<AssetRef<Texture>> pages;
    // The number of pages so far is the number in the file's name, so the first ends in
    // "_0.pixels". The order in the description must match the files.
    for (const PictureFile& page : atlas.pages)
        pages.push_back(ReadPage(page, Content::FileOf(fmt::format("{}_{}.pixels", file.address, pages.size()))));
    std::vector<AssetRef<Sprite>> sprites;
    for (const SpriteFile& sprite : atlas.sprites) {
        // A negative page turns into a huge number, so this one comparison refuses it too.
        if (size_t(sprite.page) >= pages.size())
            throw std::runtime_error(
                fmt::format("expected {} on one of {} pages, found page {}", sprite.name, pages.size(), sprite.page));
        sprites.push_back(ReadSprite(sprite, pages[size_t(sprite.page)]));
        // The same form that FindSprite takes apart.
        sprites.back()->Address = file.address + "/" + sprite.name;
    }
    return std::make_shared<Atlas>(std::move(sprites));
});

const AssetKind textures(Texture::StaticType(), ".texture", [](const AssetFile& file) {
    return ReadPage(FromJson<PictureFile>(file.bytes.Text()), Content::FileOf(file.address + ".pixels")).Any();
});

const AssetKind sprites(Sprite::StaticType(), [](const std::string& address) { return FindSprite(address).Any(); });
}

Atlas::Atlas(std::vector<AssetRef<Sprite>> sprites) : sprites_(std::move(sprites)) {
    // The keys are views of the sprites' own names, which must not change while the atlas lives.
    // Of two sprites with the same name, the first is found.
    for (size_t i = 0; i < sprites_.size(); ++i) byName_.emplace(sprites_[i]->Name, i);
}

AssetRef<Sprite> Atlas::Find(std::string_view name) const {
    const auto found = byName_.find(name);
    if (found == byName_.end()) return nullptr;
    if (!Content::CompletesAtOnce) sprites_[found->second]->texture->ReadAhead(); // Frames must not wait for it.
    // Points to the sprite but counts as an owner of the atlas. The atlas must itself be held by a
    // shared pointer, or shared_from_this throws.
    return std::shared_ptr<Sprite>(shared_from_this(), sprites_[found->second].Get());
}

AssetRef<Sprite> FindSprite(std::string_view name) {
    // Split at the last slash: "Menu/Star" looks for Star in "Atlas/Menu", while "Shop/Menu/Star"
    // looks in "Shop/Menu" as written.
    const size_t slash = name.rfind('/');
    if (slash == std::string_view::npos) return nullptr;
    const std::string_view atlas = name.substr(0, slash);
    const std::string address =
        atlas.find('/') == std::string_view::npos ? fmt::format("Atlas/{}", atlas) : std::string(atlas);
    if (!Content::Exists<Atlas>(address)) return nullptr;
    const AssetRef<Atlas> found = Content::Load<Atlas>(address);
    return found ? found->Find(name.substr(slash + 1)) : nullptr;
}
