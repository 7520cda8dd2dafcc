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
Sink Redirect(Sink sink);                       // Answers the one before; an empty one leads to standard error.
void CopyTo(const std::filesystem::path& file); // Copies all later lines.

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
