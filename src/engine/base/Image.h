// A picture in memory: rows from the top, red, green, blue, alpha, with the colours already multiplied by alpha.
#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <vector>

struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels; // 4 × width × height.

    Image() = default;
    Image(int width, int height) : width(width), height(height), pixels(size_t(4) * width * height) {}
    uint8_t* At(int x, int y) { return pixels.data() + 4 * (size_t(y) * width + x); }
    const uint8_t* At(int x, int y) const { return pixels.data() + 4 * (size_t(y) * width + x); }
};

std::optional<Image> DecodePng(std::span<const uint8_t> bytes); // Empty for a damaged file.
std::vector<uint8_t> EncodePng(const Image& image);

// Failures are logged with the file's name.
std::optional<Image> ReadPng(const std::filesystem::path& file);
bool WritePng(const Image& image, const std::filesystem::path& file);
