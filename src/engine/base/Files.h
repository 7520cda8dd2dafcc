// Whole files at once. Failures are thrown as std::system_error that names the file and what was expected.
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

// Replaces the file atomically: nobody ever reads half of it, and after a failure the old one is still intact. If
// flushed, it also survives a power cut, which costs some milliseconds.
void Replace(const std::filesystem::path& file, std::string_view bytes, bool flush = false);

// Locks the file until the process ends, however it ends. False if another process has locked it.
bool HoldAlone(const std::filesystem::path& file);
}
