// The builder's description of an atlas or a single picture. Read with the JSON reader. The pixels are in a file next
// to it, and are read when they are first needed.
#pragma once
#include "engine/base/Image.h"
#include "engine/base/Math.h"
#include "engine/base/Reflect.h"
#include <filesystem>

// <address>.pixels
struct PictureFile {
    int width = 0, height = 0; // Pixels.

    DESCRIBE_RECORD(PictureFile, void, width, height)
};

// Lengths are units of the sprite, in which its places are given too, x to the right and y down from its upper left
// corner; fineness is the number of pixels for each.
struct SpriteFile {
    std::string name;
    int page = 0;
    Rect pixels;    // x, y of the upper left one on the page; transparent margins are cut off.
    Vector2 size;   // Includes the margins.
    Vector2 offset; // The place of the first pixel within the margins.
    Vector2 pivot;  // Distance from the middle, y down.
    float fineness = 2;
    Vector4 border; // Left, top, right, bottom of a nine-slice; all 0: the picture is stretched as a whole.
    Vector4 pad;    // Room for outline and shadow around the visible shape.

    DESCRIBE_RECORD(SpriteFile, void, name, page, pixels, size, offset, pivot, fineness, border, pad)
};

// Every sprite is surrounded by 4 repetitions of its edge, so that it can be drawn down to a quarter of its size.
struct AtlasFile {
    std::vector<PictureFile> pages; // <address>_<number from 0>.pixels.
    std::vector<SpriteFile> sprites;

    DESCRIBE_RECORD(AtlasFile, void, pages, sprites)
};

Image ReadPixels(const std::filesystem::path& file); // Throws std::runtime_error, which says what was expected.
void WritePixels(const std::filesystem::path& file, const Image& image);
