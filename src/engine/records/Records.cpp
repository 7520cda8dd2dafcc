/*
 * Maps described types to SQLite tables and moves records between memory and rows. The first use
 * of a type builds its quoted names and SQL texts, which are then kept and shared by all
 * operations. Writing binds fields to numbered parameters, and reading fetches result columns back
 * into fields, both through the storage chosen for each column. The order of the fields ties it
 * together: it sets the parameter numbers, the order of the columns read, and the key, which is
 * the first.
 */
#include "engine/records/Records.h"
#include <algorithm>
#include <fmt/format.h>
#include <memory>
#include <strings.h>

namespace Records {
namespace {
using Statement = SqlConnection::Statement;
using OptionalText = std::optional<std::string>;

enum class Storage { Bool, Int32, UInt32, Int64, Text, OptionalText };

Storage StorageOf(const TypeInfo& type, const FieldInfo& field) {
    // Compared by the address of its description, before the switch over kinds, which has no case
    // for optional text.
    if (field.value == &ValueInfoOf<OptionalText>()) return Storage::OptionalText;
    switch (field.value->kind) {
    case ValueKind::Bool: return Storage::Bool;
    // Enumerations are read and written through an int32_t pointer, so they must be four bytes
    // wide.
    case ValueKind::Enum:
    case ValueKind::Int32: return Storage::Int32;
    case ValueKind::UInt32: return Storage::UInt32;
    case ValueKind::Int64: return Storage::Int64;
    case ValueKind::Text: return Storage::Text;
    default: throw std::logic_error(fmt::format("{}.{}: its type can't be a column", type.name, field.name));
    }
}

struct Column {
    FieldInfo field;
    Storage storage;
    std::string name; // Quoted.

    bool IsText() const { return storage == Storage::Text || storage == Storage::OptionalText; }
    // Shared by new tables and added columns. It has no NOT NULL, so a column can be added to a
    // table that already has rows.
    std::string Declaration() const { return name + (IsText() ? " TEXT" : " INTEGER"); }
};

// A type's columns and statements, made once.
struct Table {
    explicit Table(const TypeInfo& type);

    std::string name; // Quoted.
    std::vector<Column> columns;
    std::string create, insert, update, replace, remove, removeAll, count, read;
};

Table::Table(const TypeInfo& type) : name(SqlConnection::Quote(type.name)) {
    for (const FieldInfo& field : type.AllFields())
        columns.push_back({field, StorageOf(type, field), SqlConnection::Quote(field.name)});
    if (columns.empty()) throw std::logic_error(fmt::format("{}: a table needs a column", type.name));

    std::string declarations, names, values, changes;
    // Parameter i + 1 belongs to column i in every statement. Fields id and name give the values
    // "?1, ?2" and the changes "id = ?1, name = ?2", with the names quoted.
    for (size_t i = 0; i < columns.size(); ++i) {
        const char* comma = i == 0 ? "" : ", ";
        declarations += comma + columns[i].Declaration() + (i == 0 ? " PRIMARY KEY NOT NULL" : "");
        names += comma + columns[i].name;
        values += fmt::format("{}?{}", comma, i + 1);
        changes += fmt::format("{}{} = ?{}", comma, columns[i].name, i + 1);
    }
    const std::string& key = columns.front().name;
    create = fmt::format("CREATE TABLE {} ({})", name, declarations);
    insert = fmt::format("INSERT INTO {} ({}) VALUES ({})", name, names, values);
    replace = fmt::format("INSERT OR REPLACE INTO {} ({}) VALUES ({})", name, names, values);
    // ?1 appears twice, as the key's new value and in the condition. One binding serves both, so
    // the key itself can't be changed this way.
    update = fmt::format("UPDATE {} SET {} WHERE {} = ?1", name, changes, key);
    remove = fmt::format("DELETE FROM {} WHERE {} = ?1", name, key);
    removeAll = fmt::format("DELETE FROM {}", name);
    count = fmt::format("SELECT count(*) FROM {}", name);
    read = fmt::format("SELECT {} FROM {} ORDER BY {}", names, name, key);
}

// The reference stays valid as long as the program's statics, so callers may keep pointers to
// columns. If building a table throws, its entry stays empty and the next call tries again.
const Table& TableOf(const TypeInfo& type) {
    static std::unordered_map<const TypeInfo*, std::unique_ptr<Table>> tables;
    auto& table = tables[&type];
    if (!table) table = std::make_unique<Table>(type);
    return *table;
}

// Parameters count from 1, while the result columns in Fetch count from 0. An unsigned value is
// widened, so 4000000000 is stored as a positive number and comes back whole.
void Bind(Statement& statement, int index, const Column& column, const void* record) {
    const void* value = column.field.In(record);
    switch (column.storage) {
    case Storage::Bool: return statement.Bind(index, int64_t(*static_cast<const bool*>(value)));
    case Storage::Int32: return statement.Bind(index, int64_t(*static_cast<const int32_t*>(value)));
    case Storage::UInt32: return statement.Bind(index, int64_t(*static_cast<const uint32_t*>(value)));
    case Storage::Int64: return statement.Bind(index, *static_cast<const int64_t*>(value));
    case Storage::Text: return statement.Bind(index, *static_cast<const std::string*>(value));
    case Storage::OptionalText: {
        const auto& text = *static_cast<const OptionalText*>(value);
        return text ? statement.Bind(index, *text) : statement.BindNull(index);
    }
    }
}

void Fetch(const Statement& statement, int index, const Column& column, void* record) {
    void* value = column.field.In(record);
    switch (column.storage) {
    case Storage::Bool: *static_cast<bool*>(value) = statement.Int(index) != 0; break;
    case Storage::Int32: *static_cast<int32_t*>(value) = int32_t(statement.Int(index)); break;
    case Storage::UInt32: *static_cast<uint32_t*>(value) = uint32_t(statement.Int(index)); break;
    case Storage::Int64: *static_cast<int64_t*>(value) = statement.Int(index); break;
    case Storage::Text: *static_cast<std::string*>(value) = statement.Text(index); break;
    case Storage::OptionalText:
        *static_cast<OptionalText*>(value) =
            statement.IsNull(index) ? OptionalText() : OptionalText(statement.Text(index));
        break;
    }
}

// Binds every column in order, so it suits only statements that use all the parameters; Delete
// binds the key alone.
int Write(SqlConnection& connection, const std::string& sql, const std::vector<Column>& columns, const void* record) {
    auto statement = connection.Prepare(sql);
    for (size_t i = 0; i < columns.size(); ++i) Bind(statement, int(i) + 1, columns[i], record);
    return statement.Run();
}

// SQLite ignores the case of ASCII letters in column names. An exact comparison would add a column
// that is already there, which fails.
bool SameName(std::string_view a, std::string_view b) {
    return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

std::vector<std::string> ExistingColumns(SqlConnection& connection, const Table& table) {
    std::vector<std::string> names;
    auto statement = connection.Prepare(fmt::format("PRAGMA table_info({})", table.name));
    while (statement.Next()) names.emplace_back(statement.Text(1));
    return names;
}
}

void CreateTable(SqlConnection& connection, const TypeInfo& type) {
    const Table& table = TableOf(type);
    const auto existing = ExistingColumns(connection, table);
    if (existing.empty()) return connection.Execute(table.create);
    // Only adds: columns without a field stay, and existing ones keep their type. If a record
    // gains a field "note", the table gets one ALTER and its old rows hold NULL there.
    for (const Column& column : table.columns)
        if (std::ranges::none_of(existing, [&](const auto& name) { return SameName(name, column.field.name); }))
            connection.Execute(fmt::format("ALTER TABLE {} ADD COLUMN {}", table.name, column.Declaration()));
}

int Insert(SqlConnection& connection, const TypeInfo& type, const void* record) {
    return Write(connection, TableOf(type).insert, TableOf(type).columns, record);
}

int Update(SqlConnection& connection, const TypeInfo& type, const void* record) {
    return Write(connection, TableOf(type).update, TableOf(type).columns, record);
}

int Replace(SqlConnection& connection, const TypeInfo& type, const void* record) {
    return Write(connection, TableOf(type).replace, TableOf(type).columns, record);
}

int Delete(SqlConnection& connection, const TypeInfo& type, const void* record) {
    auto statement = connection.Prepare(TableOf(type).remove);
    Bind(statement, 1, TableOf(type).columns.front(), record);
    return statement.Run();
}

int DeleteAll(SqlConnection& connection, const TypeInfo& type) {
    return connection.Prepare(TableOf(type).removeAll).Run();
}

int Count(SqlConnection& connection, const TypeInfo& type) {
    auto statement = connection.Prepare(TableOf(type).count);
    // An aggregate without GROUP BY returns exactly one row, even for an empty table, so the
    // result needs no check.
    statement.Next();
    return int(statement.Int(0));
}

void ReadAll(SqlConnection& connection, const TypeInfo& type, void* list, AddRecord add) {
    const Table& table = TableOf(type);
    auto statement = connection.Prepare(table.read);
    while (statement.Next()) {
        // Filled before the next add, which may move the records when the list grows. The pointer
        // must not be kept longer.
        void* record = add(list);
        for (size_t i = 0; i < table.columns.size(); ++i) Fetch(statement, int(i), table.columns[i], record);
    }
}

// Matches the columns once, before the rows are read. Result columns without a field are passed
// over, and fields without a result column keep what the new record holds.
void Query(SqlConnection& connection, const TypeInfo& type, const std::string& sql, void* list, AddRecord add) {
    auto statement = connection.Prepare(sql);
    std::vector<std::pair<int, const Column*>> found;
    for (int i = 0; i < statement.ColumnCount(); ++i)
        for (const Column& column : TableOf(type).columns)
            if (SameName(statement.ColumnName(i), column.field.name)) found.emplace_back(i, &column);
    while (statement.Next()) {
        void* record = add(list);
        for (const auto& [index, column] : found) Fetch(statement, index, *column, record);
    }
}
}
