// Blocks for reading what isn't stored yet: they are kept in memory until their first change.
#pragma once
#include "userdata/SavedBlock.h"

namespace UserData {
SavedBlock& KeepBlankBlock(std::unique_ptr<SavedBlock> block);

// The block of this id, or a blank one made of the arguments.
template <class T, class... Args> T& FindOrBlank(int id, Args&&... args) {
    if (T* block = FindBlock<T>(id)) return *block;
    return static_cast<T&>(KeepBlankBlock(std::make_unique<T>(std::forward<Args>(args)...)));
}
}
