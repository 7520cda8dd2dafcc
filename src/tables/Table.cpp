/*
 * Turns CSV text into rows of described structs. The header picks a field for each column, and
 * every further line that isn't empty becomes a row whose cells are converted by the kind of their
 * field. Faults in the text are logged and counted while reading goes on; TableOf::Load compares
 * the count before and after to decide whether the same text must be read again.
 */
#include "tables/Table.h"
#include "engine/base/Csv.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "util/Parsing.h"

namespace Table {
namespace {
template <class... Args> void TellFault(fmt::format_string<Args...> format, Args&&... args) {
    ++Faults;
    Log::Error(format, std::forward<Args>(args)...);
}

// A cell whose text doesn't suit its column reads as 0, and is logged.
class Cell {
public:
    Cell(std::string_view table, std::string_view row, std::string_view column)
        : table_(table), row_(row), column_(column) {}

    void Read(std::string_view text, const ValueInfo& info, void* value) const {
        // Copies as many bytes as its argument has, so each kind must hand in the exact type of
        // its column. Member returns an int, thus an enumeration column has to be at least that
        // wide.
        const auto set = [value](auto read) { std::memcpy(value, &read, sizeof read); };
        switch (info.kind) {
        case ValueKind::Int32: return set(Number(text, Text::ParseInt(text)));
        case ValueKind::Int64: return set(Number(text, Text::ParseLong(text)));
        case ValueKind::Float: return set(Number(text, Text::ParseFloat(text)));
        case ValueKind::Bool: return set(text == "1" || Parsing::ParseBool(text));
        case ValueKind::Enum:
            if (!text.empty()) set(Member(text, *info.names)); // Else the default holds.
            return;
        case ValueKind::Text: *static_cast<std::string*>(value) = text; return;
        case ValueKind::List: return ReadList(text, info, value);
        default: throw std::logic_error("a column may be a number, a flag, a text, an enumeration or a list of these");
        }
    }

private:
    void Tell(std::string_view expected, std::string_view found) const {
        TellFault("{}: row {}, {}: expected {}, found \"{}\"", table_, row_, column_, expected, found);
    }
    template <class T> T Number(std::string_view text, std::optional<T> number) const {
        // An empty cell is a plain 0 and no fault.
        if (!number && !text.empty()) Tell("a number", text);
        return number.value_or(0);
    }
    // Names of members, or those that the service's schema gives them: "itemType_PASS_COIN".
    int Member(std::string_view text, const EnumTable& names) const {
        if (const auto value = names.FindIgnoringCase(text)) return *value;
        if (const auto value = names.FindIgnoringCase(Parsing::ToEnumMemberName(text))) return *value;
        Tell(fmt::format("a member of {}", names.Name()), text);
        return 0;
    }
    // "1,3~6" is short for all numbers between; other lists have their entries between commas.
    void ReadList(std::string_view text, const ValueInfo& info, void* list) const {
        const auto entries = Parsing::SplitCommaList(text);
        // The range "3~6" is one entry but four numbers, so the list can't be sized by its
        // entries. This loop only reports bad single numbers; ParseIntArray makes the values.
        if (info.element->kind == ValueKind::Int32) {
            for (const std::string& entry : entries)
                if (entry.find('~') == std::string::npos) Number(entry, Text::ParseInt(entry));
            *static_cast<std::vector<int>*>(list) = Parsing::ParseIntArray(text);
            return;
        }
        info.listResize(list, entries.size());
        for (size_t i = 0; i < entries.size(); ++i) Read(entries[i], *info.element, info.listAt(list, i));
    }

    std::string_view table_, row_, column_;
};

std::vector<const FieldInfo*> ReadHeader(std::string_view& csv, const TypeInfo& row) {
    std::vector<const FieldInfo*> columns;
    for (const std::string& name : TakeCsvRow(csv)) {
        // An unknown column leaves a null here, which keeps the later columns at their index;
        // ReadRows skips it.
        columns.push_back(row.FindField(name));
        if (!columns.back()) TellFault("{} doesn't list the column {} of its table", row.name, name);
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
        if (fields.size() == 1 && fields[0].empty()) continue; // An empty line.
        if (fields.size() != columns.size())
            TellFault("{}: expected {} fields, found {}: {}", type.name, columns.size(), fields.size(), fields[0]);
        listInfo.listResize(rows, ++count);
        // Fetched anew for each row, since growing the list may move the rows before it.
        void* row = listInfo.listAt(rows, count - 1);
        // With 5 columns and 3 fields, the last two columns keep their defaults; surplus fields
        // are dropped.
        for (size_t i = 0; i < std::min(fields.size(), columns.size()); ++i)
            if (columns[i])
                Cell(type.name, fields[0], columns[i]->name).Read(fields[i], *columns[i]->value, columns[i]->In(row));
    }
}
}
