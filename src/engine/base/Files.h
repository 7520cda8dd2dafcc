// Whole files at once. Failures are thrown as std::runtime_error that names the file and what was expected.
#pragma once
#include <filesystem>
#include <memory>
#include <string_view>

struct Bytes {
    std::shared_ptr<const char[]> data;
    size_t size = 0;

    std::string_view Text() const { return {data.get(), size}; }
    static Bytes CopyOf(std::string_view text);
};

namespace Files {
Bytes Read(const std::filesystem::path& file);

// Replaces the file as a whole: nobody ever meets half of it, and after a failure the old one still stands. Flushed, it
// also outlives a power cut, which costs some milliseconds.
void Replace(const std::filesystem::path& file, std::string_view bytes, bool flush = false);

// Holds the file until the process ends, however that comes. False: another process holds it.
bool HoldAlone(const std::filesystem::path& file);
}
