// The files of the packs: bytes as an LZ4 frame with its size and checksum, or as they are where packing gains nothing
// (sounds, videos).
#pragma once
#include <filesystem>
#include <memory>
#include <span>
#include <string_view>

struct Bytes {
    std::shared_ptr<const char[]> data;
    size_t size = 0;

    std::string_view Text() const { return {data.get(), size}; }
};

// Both throw std::runtime_error, which says what was expected.
Bytes ReadPackFile(const std::filesystem::path& file);
// Replaces the file as a whole: whoever reads it, or ends this process, never leaves or meets half of it.
void WritePackFile(const std::filesystem::path& file, std::string_view bytes);
