// Counts what the program allocates, in a source of its own: what allocates must not see through it.
#include "tools/bench/Allocations.h"
#include <atomic>
#include <cstdlib>
#include <new>

static std::atomic<size_t> count = 0;

size_t CountAllocations() {
    return count;
}

void* operator new(size_t size) {
    count.fetch_add(1, std::memory_order_relaxed);
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void* operator new(size_t size, const std::nothrow_t&) noexcept { // The sanitizer's own doesn't fit the delete below.
    count.fetch_add(1, std::memory_order_relaxed);
    return std::malloc(size);
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}
