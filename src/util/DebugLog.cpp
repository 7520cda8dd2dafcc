/*
 * Passes each text to the engine's log at a fixed level; IsRelease silences Log alone, and the
 * bool is ignored.
 */
#include "util/DebugLog.h"
#include "engine/base/Log.h"

namespace DebugLog {
void Log(std::string_view text, bool) {
    if (!IsRelease) Log::Write(Log::Level::Info, text);
}
void LogError(std::string_view text, bool) {
    Log::Write(Log::Level::Error, text);
}
void LogWarning(std::string_view text, bool) {
    Log::Write(Log::Level::Warning, text);
}
}
