// How far each pixel of a shape lies from its edge.
#pragma once
#include <cstdint>
#include <vector>

struct DistanceField {
    int width = 0, height = 0;
    std::vector<uint8_t> values; // 128 on the edge, more inside; 0 and 255 are `spread` pixels away

    // From the coverage of a shape, with `spread` pixels of room added on each side.
    DistanceField(const uint8_t* coverage, int width, int height, int rowBytes, int spread);
};
