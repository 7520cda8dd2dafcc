/*
 * Has a shape write the corners of a padded sprite for a given box, and compares the bounds of
 * those corners with numbers worked out by hand. The sprite tests look at vertices alone, so
 * nothing has to be drawn on a screen. The last test writes an atlas to a temporary folder, points
 * the content there and looks sprites up by path. That folder setting outlives the test, so it is
 * put back at the end.
 */
#include "engine/render/Sprite.h"
#include "engine/base/Files.h"
#include "engine/base/JsonRecord.h"
#include "engine/content/AtlasFile.h"
#include "engine/content/Content.h"
#include "engine/render/Atlas.h"
#include "engine/render/Texture.h"
#include <gtest/gtest.h>

namespace {
// 40 × 20 units with a pad of 2 all round, on a texture of one texel a unit.
std::shared_ptr<Sprite> MakeSprite() {
    auto sprite = Sprite::Cut(std::make_shared<Texture>(Image(40, 20)), {0, 0, 40, 20}, {0.5f, 0.5f}, 1);
    // Leaves 36 × 16 units visible, which is the size that a box is compared with.
    sprite->pad = {2, 2, 2, 2};
    return sprite;
}

// Bounds of the positions and texture coordinates. It keeps no view of the corners, so it can be
// built from a temporary vector. Without corners the inverted start values remain, which is why an
// empty result is checked by itself.
struct Extent {
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    Vector2 lowUv{1e9f, 1e9f}, highUv{-1e9f, -1e9f};

    explicit Extent(std::span<const Vertex> corners) {
        for (const Vertex& corner : corners) {
            low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
            high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
            lowUv = {std::min(lowUv.x, corner.uv.x), std::min(lowUv.y, corner.uv.y)};
            highUv = {std::max(highUv.x, corner.uv.x), std::max(highUv.y, corner.uv.y)};
        }
    }
};

std::vector<Vertex> Draw(const Sprite& sprite, const SpriteShape& shape, Rect box) {
    std::vector<Vertex> corners;
    shape.AddTo(corners, sprite, box, 0xffffffff);
    return corners;
}
}

TEST(Sprite, FillsABoxWithItsVisibleShape) {
    const auto sprite = MakeSprite();
    // A scale of 2 turns the pad of 2 into 4, so x runs from 100 - 4 = 96 to 172 + 4 = 176.
    const Extent whole(Draw(*sprite, {}, {100, 50, 72, 32})); // Twice its visible size.
    EXPECT_EQ(whole.low, Vector2(96, 46));
    EXPECT_EQ(whole.high, Vector2(176, 86));

    sprite->border = {10, 8, 10, 8};
    const std::vector<Vertex> slices = Draw(*sprite, {.fill = SpriteFill::Sliced}, {100, 50, 72, 32});
    const Extent sliced(slices);
    // Nine slices with four corners each.
    EXPECT_EQ(slices.size(), 36u);
    EXPECT_EQ(sliced.low, Vector2(98, 48)); // Borders and pads keep their size.
    EXPECT_EQ(sliced.high, Vector2(174, 84));

    const Extent tiny(Draw(*sprite, {.fill = SpriteFill::Sliced}, {0, 0, 6, 2}));
    EXPECT_EQ(tiny.low, Vector2(-2, -2)) << "borders that do not fit shrink";
    EXPECT_EQ(tiny.high, Vector2(8, 4));
}

TEST(Sprite, ShowsAPartOfItself) {
    const auto sprite = MakeSprite();
    const Rect box{0, 0, 36, 16};
    // The amount is a share of the box without its pads, and the pad on the side where the fill
    // begins comes on top. A quarter of 16 is 4, so the vertical case runs from -2 to 4; these 6
    // of 20 units take the v range from 0.7 to 1. An amount above 1 counts as 1.
    const struct {
        SpriteShape shape;
        Vector2 low, high, lowUv, highUv;
    } cases[] = {
        {{.fill = SpriteFill::Filled, .amount = 0.5f}, {-2, -2}, {18, 18}, {0, 0}, {0.5f, 1}},
        {{.fill = SpriteFill::Filled, .amount = 0.5f, .isInverted = true}, {18, -2}, {38, 18}, {0.5f, 0}, {1, 1}},
        {{.fill = SpriteFill::Filled, .amount = 0.25f, .direction = FillDirection::Vertical},
         {-2, -2},
         {38, 4},
         {0, 0.7f},
         {1, 1}},
        {{.fill = SpriteFill::Filled, .amount = 7}, {-2, -2}, {38, 18}, {0, 0}, {1, 1}},
    };
    for (const auto& [shape, low, high, lowUv, highUv] : cases) {
        SCOPED_TRACE(fmt::format("amount {}", shape.amount));
        const Extent extent(Draw(*sprite, shape, box));
        EXPECT_EQ(extent.low, low);
        EXPECT_EQ(extent.high, high);
        EXPECT_EQ(extent.lowUv, lowUv);
        EXPECT_EQ(extent.highUv, highUv);
    }
    // At 0 not even the pad is drawn.
    EXPECT_TRUE(Draw(*sprite, {.fill = SpriteFill::Filled, .amount = 0}, box).empty());
}

TEST(Sprite, LeavesOutTheMarginsThatItsTextureDoes) {
    const auto sprite = MakeSprite();
    // The whole sprite would start at -2, so its filled part runs from -2 + 10 = 8 to 28 across
    // and from -2 + 5 = 3 to 13 upwards.
    sprite->filled = {10, 5, 20, 10};
    const Extent plain(Draw(*sprite, {}, {0, 0, 36, 16}));
    EXPECT_EQ(plain.low, Vector2(8, 3));
    EXPECT_EQ(plain.high, Vector2(28, 13));
    const Extent flipped(Draw(*sprite, {.flipX = true}, {0, 0, 36, 16}));
    EXPECT_EQ(flipped.low.x, 8);
    EXPECT_EQ(flipped.highUv, Vector2(1, 1));

    // Two tiles of 36 fit. The second starts at 36 and its filled part ends 28 further on, at 64.
    const Extent tiles(Draw(*sprite, {.fill = SpriteFill::Tiled}, {0, 0, 72, 16}));
    EXPECT_EQ(tiles.high.x, 64);
}

TEST(Atlas, IsReadOnceWhileOneOfItsSpritesIsInUse) {
    const std::filesystem::path before = Content::Folder();
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "atlas-test";
    AtlasFile file;
    file.pages = {{64, 64}};
    file.sprites.resize(2);
    file.sprites[0].name = "Leaf", file.sprites[1].name = "Rose";
    Files::Replace(folder / "Atlas" / "Plants.atlas", ToJson(file));
    Content::SetFolder(folder);

    const AssetRef<Sprite> leaf = FindSprite("Plants/Leaf");
    ASSERT_TRUE(leaf);
    // The reference in leaf has to keep the atlas loaded, so that the next lookup gives the same
    // sprite.
    Content::UnloadUnused();
    EXPECT_EQ(FindSprite("Plants/Leaf"), leaf);
    EXPECT_EQ(FindSprite("Plants/Rose")->texture, leaf->texture);
    EXPECT_FALSE(FindSprite("Plants/Stone"));

    Content::SetFolder(before);
    std::filesystem::remove_all(folder);
}
