// The values that the game's rules are tuned by, by name. TableManager reads them as numbers and lists.
#pragma once
#include "tables/Table.h"

namespace Table {
struct tb_Const {
    std::string ID, Value;
    std::string Type; // the game doesn't read it
    COLUMNS(tb_Const, ID, Value, Type)
};

struct ConstTable : TableOf<&tb_Const::ID> {
    const tb_Const* TryGetConstById(std::string_view name) const { return Find(name); }
};
extern ConstTable Const;
}
