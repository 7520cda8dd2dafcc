// What a character's ability is worth in a kind of stage.
#pragma once
#include "engine/scene/Component.h"
#include "protocol/Enums.h"

namespace Table {
struct tb_Character;
}

class UICharacterAbilityStat : public Component {
public:
    void SetCharacter(const Table::tb_Character& character, IngameType type);
    DESCRIBE(UICharacterAbilityStat, Component)
};
