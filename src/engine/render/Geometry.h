// All drawn shapes, as corners of quads and their textures.
#pragma once
#include "engine/base/Math.h"
#include <cstdint>
#include <vector>

class Texture;

// One corner of what is drawn. Positions are local to the matrix that it is drawn with.
struct Vertex {
    Vector2 position;
    Vector2 uv;                  // (0, 0) is the upper left corner of the texture.
    uint32_t color = 0xffffffff; // Made by Premultiplied() or Glowing().
    uint8_t slot = 0;            // Written by the draw list.
    uint8_t edge = 0;            // Where the shape ends in a texture of distances; its own edge is at 128.
    uint8_t blur = 0;            // How far the edge fades to either side.
    uint8_t unused = 0;

    static uint32_t Premultiplied(Color color);
    static uint32_t Glowing(Color color); // Adds its light to what is below.
};

// Quads in the order in which they are drawn.
struct Geometry {
    struct Piece {
        const Texture* texture; // Null for a plain colour.
        std::vector<Vertex> corners;
    };
    std::vector<Piece> pieces;

    // Keeps the room of the first piece, since most things are filled again with as much.
    void Clear() {
        if (pieces.size() > 1) pieces.erase(pieces.begin() + 1, pieces.end());
        if (!pieces.empty()) pieces.front().corners.clear();
    }

    Rect Box() const; // Round all corners.

    // Where to add quads, four corners each, on top of all others.
    std::vector<Vertex>& With(const Texture* texture) {
        if (!pieces.empty() && pieces.back().corners.empty()) pieces.back().texture = texture;
        if (pieces.empty() || pieces.back().texture != texture) pieces.push_back({texture, {}});
        return pieces.back().corners;
    }
};
