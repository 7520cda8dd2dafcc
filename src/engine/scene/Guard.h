// The border between the layer and game code: an error ends the hook, handler or sequence that raised it, is logged
// with the object's path, and the frame continues.
#pragma once
#include <string_view>

class Object;

void LogCaughtError(const Object* raisedBy, std::string_view operation); // Inside a catch block.

template <class F> void Guarded(const Object* target, std::string_view operation, F&& call) {
    try {
        call();
    } catch (...) {
        LogCaughtError(target, operation);
    }
}
