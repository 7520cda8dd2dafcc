// The log: what was expected, what was found, and where.
#pragma once
#include <filesystem>
#include <fmt/format.h>
#include <functional>
#include <string_view>

namespace Log {
enum class Level { Info, Warning, Error };
using Sink = std::function<void(Level, std::string_view)>;

void Write(Level level, std::string_view text);
Sink Redirect(Sink sink);                       // Returns the previous one; an empty one writes to stderr.
void CopyTo(const std::filesystem::path& file); // Copies all later lines.

inline bool IsRelease = false; // Set once the build's data are loaded. A release doesn't log Debug lines.
template <class... Args> void Debug(fmt::format_string<Args...> format, Args&&... args) {
    if (!IsRelease) Write(Level::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args> void Info(fmt::format_string<Args...> format, Args&&... args) {
    Write(Level::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args> void Warning(fmt::format_string<Args...> format, Args&&... args) {
    Write(Level::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args> void Error(fmt::format_string<Args...> format, Args&&... args) {
    Write(Level::Error, fmt::format(format, std::forward<Args>(args)...));
}
}
