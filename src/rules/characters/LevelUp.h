// The next level of a friend: what it takes, and taking it.
#pragma once
#include <optional>

namespace Table {
struct tb_CharacterLevel;
}

struct LevelUpState {
    int level = 1, maxLevel = 1, parts = 0;
    const Table::tb_CharacterLevel* next = nullptr; // Null at the top level.
    bool HasEnoughParts() const;
};

namespace Characters {
LevelUpState GetLevelUpState(int baseCharacterId); // Works for friends who are still to come too.
// Pays gold and charms. At the top level the charms that are left become gold, whose amount is returned. Empty if
// it isn't possible: then nothing has changed.
std::optional<int> LevelUp(int baseCharacterId);
}
