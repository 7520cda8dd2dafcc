// Data tables: rows of plain columns, read from CSV, in the order of their file and found by their key.
//
//     namespace Table {
//     struct tb_Grade {
//         int Id = 0;
//         std::string Locale;
//         COLUMNS(tb_Grade, Id, Locale)
//     };
//     struct GradeTable : TableOf<&tb_Grade::Id> {
//         const tb_Grade* TryGetGradeById(int id) const { return Find(id); }
//     };
//     extern GradeTable Grade; // defined in its source, or in AllTables.cpp
//     }
#pragma once
#include "engine/base/OrderedMap.h"
#include "engine/base/Reflect.h"

// Describes the columns and gives each its getter: GetId, GetLocale.
#define COLUMN_GETTER(Class, column)                                                                                   \
    const auto& Get##column() const {                                                                                  \
        return column;                                                                                                 \
    }
#define COLUMNS(Class, ...)                                                                                            \
    FOR_EACH(COLUMN_GETTER, Class, __VA_ARGS__)                                                                        \
    DESCRIBE_RECORD(Class, void, __VA_ARGS__)

namespace Table {
// Fills a list of described rows. The first line names the columns; a column that the rows don't have is logged, and
// one that is missing keeps its default. Lists are written in one field: "1,2,3". A column of an enumeration holds the
// name of a member, as the code or the service writes it.
void ReadRows(std::string_view csv, const ValueInfo& listInfo, void* rows);
inline int Faults = 0; // Found by ReadRows since TableManager began to load all tables.

class AnyTable {
public:
    virtual ~AnyTable() = default;
    // Replaces the rows; an empty text removes them. The first row with a key wins. The rows of the last two texts stay
    // in memory, and the same text gives the same rows again: pointers to rows survive a return to the title.
    virtual void Load(std::string_view csv) = 0;
    // Builds the look-ups, once all tables are loaded. Runs again after each loading.
    virtual void PostLoad() {}
    virtual bool IsEmpty() const { return false; }
};

template <auto KeyColumn> class TableOf;

template <class Row, class Key, Key Row::*KeyColumn> class TableOf<KeyColumn> : public AnyTable {
public:
    using RowList = std::vector<const Row*>;

    void Load(std::string_view csv) override {
        const size_t textHash = std::hash<std::string_view>()(csv);
        if (textHash != textHash_) std::swap(rows_, otherRows_), std::swap(textHash_, otherTextHash_);
        if (textHash == textHash_) return;
        textHash_ = textHash;
        rows_.Clear();
        std::vector<Row> rows;
        const int faultsBefore = Faults;
        ReadRows(csv, ValueInfoOf<std::vector<Row>>(), &rows);
        if (Faults != faultsBefore) textHash_ = 0; // The same text is read again, and its faults are found again.
        for (Row& row : rows) {
            const Key key = row.*KeyColumn;
            rows_.Insert(key, std::move(row));
        }
    }
    const OrderedMap<Key, Row>& GetRows() const { return rows_; }
    bool IsEmpty() const override { return rows_.begin() == rows_.end(); }

protected:
    template <class Wanted> const Row* Find(const Wanted& key) const {
        if constexpr (std::is_same_v<Key, std::string>)
            if (std::string_view(key).empty()) return nullptr;
        return rows_.Find(key);
    }
    OrderedMap<Key, Row>& Rows() { return rows_; } // PostLoad may change them.
    // The rows that share a value, both values and rows in the order of the table.
    template <class Value> OrderedMap<Value, RowList> GroupBy(Value Row::*column) const {
        OrderedMap<Value, RowList> groups;
        for (const auto& [key, row] : rows_) groups[row.*column].push_back(&row);
        return groups;
    }

private:
    OrderedMap<Key, Row> rows_, otherRows_;
    size_t textHash_ = 0, otherTextHash_ = 0;
};
}
