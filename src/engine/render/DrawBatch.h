// The batches that a draw list hands to the graphics card, for the sources of this folder.
#pragma once
#include "engine/render/DrawList.h"
#include <algorithm>
#include <array>

// A part of the screen, which reaches from -1 to 1.
struct ScreenBox {
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};

    void Include(Vector2 p) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    void Include(const ScreenBox& box) { Include(box.low), Include(box.high); }
    bool Contains(const ScreenBox& box) const {
        return low.x <= box.low.x && low.y <= box.low.y && high.x >= box.high.x && high.y >= box.high.y;
    }
    bool IsInView() const { return low.x < 1 && low.y < 1 && high.x > -1 && high.y > -1; }
    float Area() const { // Within the screen, of which it is a part.
        const float width = std::min(high.x, 1.0f) - std::max(low.x, -1.0f);
        const float height = std::min(high.y, 1.0f) - std::max(low.y, -1.0f);
        return width * height / 4;
    }
};

// From the space of a thing to the screen: the flat part of a matrix.
struct FlatMap {
    float xx, xy, yx, yy, x, y;

    Vector2 operator()(Vector2 p) const { return {xx * p.x + xy * p.y + x, yx * p.x + yy * p.y + y}; }
};

// How a camera looks at the world.
struct CameraView {
    Vector3 eye;
    Matrix fromEye;

    FlatMap MapFrom(const Matrix& toWorld) const {
        // The eye is taken off first: far from the origin, single precision would have no digits left for a difference.
        const Vector3 origin = fromEye.Point(toWorld.Column(3) - eye);
        const Vector3 right = fromEye.Direction(toWorld.Column(0)), up = fromEye.Direction(toWorld.Column(1));
        return {right.x, up.x, right.y, up.y, origin.x, origin.y};
    }
};

// Triangles that are drawn in one call.
struct DrawBatch {
    static constexpr int MostTextures = 4;

    DrawState state; // Holds the first texture.
    std::array<const Texture*, MostTextures> textures{};
    int textureCount = 0;
    bool hasText = false, isLarge = false;
    uint32_t firstIndex, indexCount = 0;
    ScreenBox box;

    int SlotOf(const Texture* texture) const { // One beyond the last: it has no slot yet.
        return int(std::find(textures.begin(), textures.begin() + textureCount, texture) - textures.begin());
    }
    bool CanTake(const DrawState& other, bool isLargeArea) const {
        if (state.look != other.look || state.clip != other.clip || state.mask != other.mask) return false;
        if (textureCount == 1 && textures[0] == other.texture) return true;
        if (isLarge || isLargeArea) return false;
        return SlotOf(other.texture) < textureCount || textureCount < MostTextures;
    }
    bool IsRich() const { return state.look || state.clip || state.mask != MaskMode::None; }
    bool IsOutlined() const { return state.look && state.look->outlineWidth > 0; }
};
