// The heap's size as the address sanitizer knows it, which replaces the system's heap.
#pragma once
#include <cstddef>

extern "C" size_t __sanitizer_get_current_allocated_bytes();

inline size_t UsedMemory() {
    return __sanitizer_get_current_allocated_bytes();
}
