#include "engine/base/Log.h"
#include <cstdio>

namespace Log {
namespace {
Sink sink;
const char* const names[] = {"", "warning: ", "error: "};
}

void Write(Level level, std::string_view text) {
    if (sink) return sink(level, text);
    std::fprintf(stderr, "%s%.*s\n", names[int(level)], int(text.size()), text.data());
}

Sink Redirect(Sink next) {
    return std::exchange(sink, std::move(next));
}
}
