// The values that the game's rules are tuned by, by name. TableManager reads them as numbers and lists.
#pragma once
#include "tables/Table.h"

namespace Table {
struct tb_Const {
    std::string ID, Value;
    std::string Type; // The game doesn't read it.
    COLUMNS(tb_Const, ID, Value, Type)
};

struct ConstTable : TableOf<&tb_Const::ID> {
    const tb_Const* TryGetConstById(std::string_view name) const { return Find(name); }
    std::optional<std::vector<std::string>> GetStringArray(std::string_view name) const; // Nothing if missing or empty.
    void SetValue(std::string_view name, std::string_view value);                        // Until the next Load.
    void Load(std::string_view csv) override;

private:
    std::map<std::string, std::string> changed_; // By name, with the value of the file.
};
extern ConstTable Const;
}
