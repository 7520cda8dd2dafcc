// Memory for what comes and goes all the time, such as callbacks and sequences: a freed block waits for the next of its
// size, so that a game that has run for a while never asks the heap.
#pragma once
#include <cstddef>

namespace Recycled {
void* Take(size_t size);
void Give(void* block, size_t size) noexcept; // The size that it was taken with.

template <class T> struct Allocator { // For std::allocate_shared.
    using value_type = T;
    Allocator() = default;
    template <class U> Allocator(const Allocator<U>&) {}
    T* allocate(size_t count) { return static_cast<T*>(Take(count * sizeof(T))); }
    void deallocate(T* block, size_t count) noexcept { Give(block, count * sizeof(T)); }
    friend bool operator==(const Allocator&, const Allocator&) { return true; }
};
}
