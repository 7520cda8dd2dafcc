#include "engine/base/Recycled.h"
#include <array>
#include <new>

namespace {
struct Block {
    Block* next;
};
constexpr size_t Step = 32, Largest = 1024;
#ifdef __SANITIZE_ADDRESS__
constexpr bool IsReused = false; // Sanitizers find the use of freed memory only if it isn't reused.
#else
constexpr bool IsReused = true;
#endif

Block** FreeBlocks(size_t size) { // One list for each size, rounded up; null if blocks of this size aren't kept.
    static thread_local std::array<Block*, Largest / Step + 1> free{};
    return IsReused && size <= Largest ? &free[(size + Step - 1) / Step] : nullptr;
}
}

void* Recycled::Take(size_t size) {
    Block** free = FreeBlocks(size);
    if (!free) return ::operator new(size);
    if (!*free) return ::operator new((size + Step - 1) / Step * Step);
    Block* taken = *free;
    *free = taken->next;
    return taken;
}

void Recycled::Give(void* block, size_t size) noexcept {
    Block** free = FreeBlocks(size);
    if (!free) return ::operator delete(block);
    *free = new (block) Block{*free};
}
