// The choice on the developers' keyboard for the board.
#pragma once
#include "tables/IngameObject.h"

enum class CheatChipType { None, Normal, Special, ChipDamage }; // How the object is put on the board.

struct CheatKeyboardData {
    std::string SelectId; // The object's name in its table.
    CheatChipType ChipType = CheatChipType::None;
    ChipElement Element = ChipElement::Invalid;

    void Set(std::string_view id, CheatChipType type) {
        const auto* row = Table::IngameObject.TryGetIngameObjectByNameId(id);
        *this = {std::string(id), type, row ? row->Element : ChipElement::Invalid};
    }
    void Clear() { // The element stays.
        SelectId.clear();
        ChipType = CheatChipType::None;
    }
};
