#include "tables/Table.h"
#include "engine/base/Csv.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "util/Parsing.h"

namespace Table {
namespace {
// Names of members, or those that the service's schema gives them: "itemType_PASS_COIN".
int ReadEnum(std::string_view text, const EnumTable& names) {
    if (const auto value = names.FindIgnoringCase(text)) return *value;
    if (const auto value = names.FindIgnoringCase(GameUtil::ToEnumMemberName(text))) return *value;
    Log::Error("{} has no member {}", names.Name(), text);
    return 0;
}

void ReadField(std::string_view text, const ValueInfo& info, void* value);

// "1,3~6" is short for all numbers between; other lists have their entries between commas.
void ReadList(std::string_view text, const ValueInfo& info, void* list) {
    if (info.element->kind == ValueKind::Int32) {
        *static_cast<std::vector<int>*>(list) = GameUtil::ParseIntArray(text);
        return;
    }
    const auto entries = GameUtil::SplitCommaList(text);
    info.listResize(list, entries.size());
    for (size_t i = 0; i < entries.size(); ++i) ReadField(entries[i], *info.element, info.listAt(list, i));
}

void ReadField(std::string_view text, const ValueInfo& info, void* value) {
    const auto set = [value](auto read) { std::memcpy(value, &read, sizeof read); };
    switch (info.kind) {
    case ValueKind::Int32: return set(GameUtil::ParseIntOrZero(text));
    case ValueKind::Int64: return set(Text::ParseLong(text).value_or(0));
    case ValueKind::Float: return set(GameUtil::ParseFloat(text));
    case ValueKind::Bool: return set(text == "1" || GameUtil::ParseBool(text));
    case ValueKind::Enum: return text.empty() ? void() : set(ReadEnum(text, *info.names)); // the default holds
    case ValueKind::Text: *static_cast<std::string*>(value) = text; return;
    case ValueKind::List: return ReadList(text, info, value);
    default: throw std::logic_error("a column may be a number, a flag, a text, an enumeration or a list of these");
    }
}

std::vector<const FieldInfo*> ReadHeader(std::string_view& csv, const TypeInfo& row) {
    std::vector<const FieldInfo*> columns;
    for (const std::string& name : TakeCsvRow(csv)) {
        columns.push_back(row.FindField(name));
        if (!columns.back()) Log::Warning("{} has no column {}", row.name, name);
    }
    return columns;
}
}

void ReadRows(std::string_view csv, const ValueInfo& listInfo, void* rows) {
    if (csv.empty()) return;
    const TypeInfo& type = listInfo.element->record();
    const auto columns = ReadHeader(csv, type);
    for (size_t count = 0; !csv.empty();) {
        const auto fields = TakeCsvRow(csv);
        if (fields.size() == 1 && fields[0].empty()) continue; // an empty line
        if (fields.size() != columns.size())
            Log::Error("{}: expected {} fields, found {}: {}", type.name, columns.size(), fields.size(), fields[0]);
        listInfo.listResize(rows, ++count);
        void* row = listInfo.listAt(rows, count - 1);
        for (size_t i = 0; i < std::min(fields.size(), columns.size()); ++i)
            if (columns[i]) ReadField(fields[i], *columns[i]->value, columns[i]->In(row));
    }
}
}
