/*
 * Converts pictures between PNG bytes and Image, in memory and on disk. PNG keeps colours apart
 * from alpha while Image holds them multiplied by it, so decoding ends with Premultiply and
 * encoding starts from the copy that Unmultiplied makes. The two functions for files wrap the two
 * for memory and log what failed; those for memory report failure by an empty result alone.
 */
#include "engine/base/Image.h"
#include "engine/base/Log.h"
#include <fstream>
#include <png.h>

namespace {
void Premultiply(Image& image) {
    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        const int alpha = image.pixels[i + 3];
        // Adding 127 rounds to the nearest: 200 at alpha 128 gives (25600 + 127) / 255 = 100.
        for (size_t c = i; c < i + 3; ++c) image.pixels[c] = uint8_t((image.pixels[c] * alpha + 127) / 255);
    }
}

std::vector<uint8_t> Unmultiplied(const Image& image) {
    std::vector<uint8_t> pixels = image.pixels;
    for (size_t i = 0; i < pixels.size(); i += 4) {
        const int alpha = pixels[i + 3];
        // Without alpha there is nothing to divide by, and the original colour is lost.
        if (!alpha) continue;
        // Not exact: the 200 stored as 100 at alpha 128 comes back as (25500 + 64) / 128 = 199.
        // The limit catches colours brighter than their alpha, which would overflow a byte.
        for (size_t c = i; c < i + 3; ++c) pixels[c] = uint8_t(std::min(255, (pixels[c] * 255 + alpha / 2) / alpha));
    }
    return pixels;
}
}

std::optional<Image> DecodePng(std::span<const uint8_t> bytes) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return {};
    constexpr png_uint_32 largestSide = 16384; // No texture is larger, but a damaged header may claim so.
    if (png.width > largestSide || png.height > largestSide) {
        // Reading the header allocated memory in png. png_image_finish_read frees it by itself, so
        // only this early return has to.
        png_image_free(&png);
        return {};
    }
    // Makes libpng convert whatever the file holds to four bytes a pixel, the size Image
    // allocates.
    png.format = PNG_FORMAT_RGBA;
    Image image(int(png.width), int(png.height));
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) return {};
    Premultiply(image);
    return image;
}

std::vector<uint8_t> EncodePng(const Image& image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(image.width);
    png.height = png_uint_32(image.height);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST; // Pictures are made to be looked at, not to be kept.
    const std::vector<uint8_t> pixels = Unmultiplied(image);
    // An upper bound for the buffer; writing replaces size with the true length, to which the
    // buffer is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::vector<uint8_t> bytes(size);
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, pixels.data(), 0, nullptr)) return {};
    bytes.resize(size);
    return bytes;
}

std::optional<Image> ReadPng(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary | std::ios::ate);
    // The file is opened at its end, so the position is its size. A file that can't be opened
    // gives no bytes, which DecodePng refuses.
    std::vector<uint8_t> bytes(in ? size_t(in.tellg()) : 0);
    in.seekg(0).read(reinterpret_cast<char*>(bytes.data()), std::streamsize(bytes.size()));
    std::optional<Image> image = DecodePng(bytes);
    if (!image) Log::Error("{}: expected a PNG picture, found {} bytes that are none", file.string(), bytes.size());
    return image;
}

bool WritePng(const Image& image, const std::filesystem::path& file) {
    const std::vector<uint8_t> bytes = EncodePng(image);
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
    // Closing flushes the buffer, so that a full disk shows in the check below.
    out.close();
    if (bytes.empty() || !out) {
        Log::Error("{}: the picture of {} × {} could not be written", file.string(), image.width, image.height);
        return false;
    }
    return true;
}
