/*
 * Checks databases and rebuilds a damaged one from whatever can still be read. A sound copy is
 * taken whole; otherwise the rows of the damaged file and of the copy are each rescued into a new
 * database, and the one with more rows wins. Tables are read in order of rowid, jumping over
 * stretches that SQLite reports as damaged. The result is finished under another name before it
 * takes the place of the old file, which is kept under a ".damaged" name.
 */
#include "engine/records/Rescue.h"
#include "engine/records/SqlConnection.h"
#include <fmt/format.h>
#include <limits>
#include <sqlite3.h>
#include <vector>

namespace fs = std::filesystem;

namespace {
constexpr int64_t BeforeAll = std::numeric_limits<int64_t>::min();

fs::path With(const fs::path& file, std::string_view ending) {
    return file.string() + std::string(ending);
}

// An empty file counts as missing, because SQLite would open it as a valid database without
// tables.
bool IsMissing(const fs::path& file) {
    return !fs::exists(file) || fs::file_size(file) == 0;
}

void Remove(const fs::path& database) {
    for (const auto* ending : {"", "-wal", "-shm"}) fs::remove(With(database, ending));
}

class TableRescue {
public:
    TableRescue(SqlConnection& from, SqlConnection& to, std::string_view name)
        : from_(from), to_(to), name_(SqlConnection::Quote(name)) {}

    // Each skip moves last_ forward, so the loop ends: at the end of the table or where SkipDamage
    // gives up.
    int Run() {
        while (!CopyUntilDamage())
            if (!SkipDamage()) break;
        return rows_;
    }

private:
    // True: at the end of the table.
    bool CopyUntilDamage() {
        try {
            auto row = from_.Prepare(fmt::format("SELECT rowid, * FROM {} WHERE rowid > ?1 ORDER BY rowid", name_));
            row.Bind(1, last_);
            while (row.Next()) {
                Copy(row);
                // Moved on only after the row was copied, so a new query starts right behind the
                // last row that was saved.
                last_ = row.Int(0);
            }
            return true;
        } catch (const SqlError& error) {
            if (!error.IsDamaged()) throw;
            return false;
        }
    }

    // Column 0 is the rowid, so the table's own columns start at 1 and their numbers match the
    // parameters. Three columns make a row of four and the values "?1, ?2, ?3". A row that breaks
    // a unique key is left out and not counted.
    void Copy(const SqlConnection::Statement& row) {
        std::string values = "?1";
        for (int column = 2; column < row.ColumnCount(); ++column) values += fmt::format(", ?{}", column);
        auto insert = to_.Prepare(fmt::format("INSERT OR IGNORE INTO {} VALUES ({})", name_, values));
        for (int column = 1; column < row.ColumnCount(); ++column) insert.BindColumn(column, row, column);
        rows_ += insert.Run();
    }

    // A damaged page holds neighbouring keys. Growing steps skip them, and halving steps then find their end.
    bool SkipDamage() {
        // Say last_ is 100 and reading works again only after key 150. The steps fail at 101, 103,
        // 107, 115 and 131 and succeed at 163; halving between 131 and 163 then finds 150, where
        // copying goes on.
        int64_t unreadable = std::max<int64_t>(last_, -1); // A first page: no key of ours is negative.
        int64_t step = 1;
        for (; !CanReadAfter(unreadable + step); step *= 2) {
            unreadable += step;
            // Ends the search long before the sum could overflow; the rest of the table is given
            // up.
            if (unreadable > std::numeric_limits<int64_t>::max() / 4) return false;
        }
        int64_t readable = unreadable + step;
        // Reading after readable works and after unreadable fails, throughout the loop.
        while (readable - unreadable > 1) {
            const int64_t middle = unreadable + (readable - unreadable) / 2;
            (CanReadAfter(middle) ? readable : unreadable) = middle;
        }
        last_ = readable;
        return true;
    }

    // Finding no row counts as readable too, so damage at the end of a table is passed and the
    // copying ends normally.
    bool CanReadAfter(int64_t key) {
        try {
            auto row = from_.Prepare(fmt::format("SELECT * FROM {} WHERE rowid > ?1 ORDER BY rowid LIMIT 1", name_));
            row.Bind(1, key);
            row.Next();
            return true;
        } catch (const SqlError& error) {
            if (!error.IsDamaged()) throw;
            return false;
        }
    }

    SqlConnection &from_, &to_;
    const std::string name_;
    int64_t last_ = BeforeAll;
    int rows_ = 0;
};

int CopyTables(SqlConnection& from, SqlConnection& to) {
    std::vector<std::pair<std::string, std::string>> tables;
    auto table = from.Prepare("SELECT name, sql FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'");
    while (table.Next()) tables.emplace_back(table.Text(0), table.Text(1));

    int rows = 0;
    to.Transaction([&] {
        for (const auto& [name, sql] : tables) {
            // The original statement keeps the order of the columns, on which the INSERT without
            // column names relies.
            to.Execute(sql);
            const int copied = TableRescue(from, to, name).Run();
            // Log rows don't count for the question which file holds more.
            if (!name.starts_with("Log")) rows += copied;
        }
    });
    return rows;
}

// Nothing if not even the list of tables can be read.
std::optional<int> CopyReadableRows(const fs::path& damaged, const fs::path& fresh, std::string_view password) {
    SqlConnection to(fresh, password);
    if (IsMissing(damaged)) return {}; // To open it would make it, and the next start would take it for sound.
    try {
        SqlConnection from(damaged, password);
        return CopyTables(from, to);
    } catch (const SqlError& error) {
        if (!error.IsDamaged()) throw;
        return {};
    }
}

int CopyMoreRows(const fs::path& damaged, const fs::path& copy, const fs::path& fresh, std::string_view password) {
    const fs::path older = With(damaged, ".older");
    Remove(older);
    const auto rows = CopyReadableRows(damaged, fresh, password);
    const auto rowsOfCopy = CopyReadableRows(copy, older, password);
    // An empty optional is less than any number, so a readable copy wins over an unreadable file
    // even with 0 rows. On a tie the damaged file's rows stay.
    if (rowsOfCopy > rows) fs::rename(older, fresh);
    Remove(older);
    // Tests whether anything could be read, not whether there were rows: 0 is a valid result.
    if (const auto most = std::max(rows, rowsOfCopy)) return *most;
    throw SqlError(SQLITE_NOTADB, fmt::format("{}: nothing of it can be read", damaged.string()));
}

fs::path FreeName(const fs::path& file) {
    for (int number = 1;; ++number)
        if (auto name = With(file, fmt::format(".damaged{}", number)); !fs::exists(name)) return name;
}

// A second name needs no room, which a full device lacks. Some file systems have no such names.
void KeepAs(const fs::path& name, const fs::path& file) {
    std::error_code noLink;
    fs::create_hard_link(file, name, noLink);
    if (!noLink) return;
    try {
        fs::copy_file(file, name);
    } catch (const fs::filesystem_error&) {
        fs::remove(name, noLink); // Half of it is there.
        throw;
    }
}
}

bool IsSoundDatabase(const fs::path& file, std::string_view password) {
    if (IsMissing(file)) return false;
    try {
        SqlConnection(file, password).CheckPages();
        return true;
    } catch (const SqlError& error) {
        if (!error.IsDamaged()) throw;
        return false;
    }
}

RescuedDatabase RescueDatabase(const fs::path& file, std::string_view password, const fs::path& copy) {
    // Up to the renaming of the log, the old file and its log keep their names, so a failure while
    // rows are copied leaves them in place.
    const fs::path fresh = With(file, ".rescued");
    Remove(fresh);
    RescuedDatabase rescued{.isWholeCopy = IsSoundDatabase(copy, password)};
    if (rescued.isWholeCopy)
        fs::copy_file(copy, fresh);
    else
        rescued.rows = CopyMoreRows(file, copy, fresh, password);

    rescued.damaged = FreeName(file);
    if (fs::exists(file)) KeepAs(rescued.damaged, file);
    // A log of the old file beside the new one would be played into it.
    if (fs::exists(With(file, "-wal"))) fs::rename(With(file, "-wal"), With(rescued.damaged, "-wal"));
    fs::remove(With(file, "-shm"));
    // Replaces the old name in one step. The old contents live on under the name that KeepAs made.
    fs::rename(fresh, file);
    return rescued;
}
