// How far each pixel of a shape is from its edge.
#pragma once
#include <cstdint>
#include <vector>

// Letters are kept as such distances, made at one size. Drawn from them they are crisp at every size, and their
// outlines and shadows cost nothing more.
namespace LetterDistances {
inline constexpr int LetterSize = 64; // Texels of the font size.
inline constexpr int Spread = 12;     // Texels to either side of the edge.
inline constexpr int PageSide = 2048; // Texels of the textures that hold them.
}

struct DistanceField {
    int width = 0, height = 0;
    std::vector<uint8_t> values; // 128 on the edge, more inside; 0 and 255 are `spread` pixels away.

    // From the coverage of a shape, with `spread` pixels of room added on each side.
    DistanceField(const uint8_t* coverage, int width, int height, int rowBytes, int spread);
};
