/*
 * Splits constants into lists at commas, and lets code override a value until the next Load. The
 * first override of a name saves the value of the file, and Load puts all saved values back before
 * it reads the new text.
 */
#include "tables/Const.h"
#include "engine/base/Log.h"
#include "util/Parsing.h"

Table::ConstTable Table::Const;

namespace Table {
std::optional<std::vector<std::string>> ConstTable::GetStringArray(std::string_view name) const {
    const tb_Const* row = Find(name);
    if (!row) Log::Debug("no constant {}: there is no list", name);
    return row && !row->Value.empty() ? std::optional(Parsing::SplitOnChar(row->Value, ',')) : std::nullopt;
}

void ConstTable::SetValue(std::string_view name, std::string_view value) {
    tb_Const* row = Rows().Find(name);
    if (!row) return;
    // try_emplace keeps an existing entry, so a second override of the same name can't replace the
    // saved value of the file with the first override.
    changed_.try_emplace(row->ID, row->Value);
    row->Value = value;
}

void ConstTable::Load(std::string_view csv) {
    for (const auto& [name, value] : std::exchange(changed_, {})) Rows().Find(name)->Value = value;
    TableOf::Load(csv);
}
}
