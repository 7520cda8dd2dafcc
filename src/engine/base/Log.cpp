/*
 * Sends each line to the copy, if a file is open for it, and then to the sink, or without a sink
 * to stderr, which gets no Info lines. Sink and copy are shared by the whole program.
 */
#include "engine/base/Log.h"
#include <cstdio>
#include <memory>

namespace Log {
namespace {
Sink sink;
std::unique_ptr<std::FILE, int (*)(std::FILE*)> copy{nullptr, &std::fclose};

void Print(std::FILE* file, Level level, std::string_view text) {
    constexpr const char* names[] = {"", "warning: ", "error: "};
    // A string_view need not end in a zero, so its length is passed along. The names follow the
    // order of Level.
    std::fprintf(file, "%s%.*s\n", names[int(level)], int(text.size()), text.data());
}
}

void Write(Level level, std::string_view text) {
    if (copy) Print(copy.get(), level, text);
    if (sink) return sink(level, text);
    if (level != Level::Info) Print(stderr, level, text);
}

Sink Redirect(Sink next) {
    // The caller can put the returned sink back later.
    return std::exchange(sink, std::move(next));
}

void CopyTo(const std::filesystem::path& file) {
    std::error_code ignored;
    std::filesystem::remove(file, ignored); // A pipe in its place would wait for a reader.
    copy.reset(std::fopen(file.c_str(), "w"));
    if (copy)
        std::setvbuf(copy.get(), nullptr, _IOLBF, 0); // Whole lines outlive a crash.
    else
        Warning("{}: expected a file for the log that can be written", file.string());
}
}
