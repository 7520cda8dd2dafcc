// Lines that only a developer reads: written in development, silent in a release.
#pragma once
#include <string_view>

namespace DebugLog {
inline bool IsRelease = false; // Known once the build's data are read; warnings and errors are kept in a release too.
void Log(std::string_view text, bool isFile = true);
void LogError(std::string_view text, bool isFile = true);
void LogWarning(std::string_view text, bool isFile = true);
}
