/*
 * Runs all reading and writing of the player's file over one connection that is opened when it is
 * needed. Outside a transaction, work goes through TryThrice, which takes a new connection after
 * each error; reads that still find damage go on to Rescue and one more try. Inside a transaction
 * nothing is repeated, since a new connection would lose the writes before it. changes_ counts
 * attempted changes, including those that fail.
 */
#include "userdata/LocalDatabase.h"
#include "engine/base/Log.h"
#include "engine/records/Rescue.h"
#include "userdata/DeviceFaults.h"
#include "userdata/Records.h"
#include "userdata/RowCache.h"
#include <fmt/format.h>

namespace {
// Must stay the same at every start, or the player's file can't be read. It is put together when it is needed, so that
// the program does not hold it as one readable text. A build may bring its own.
std::string DatabaseKey() {
#ifdef DATABASE_KEY
    return DATABASE_KEY;
#else
    constexpr std::string_view pieces[] = {"lantern", "moss", "4417", "petal", "rain"};
    return fmt::format("{}", fmt::join(std::rbegin(pieces), std::rend(pieces), "~"));
#endif
}

// The cast gives null for exceptions that are not an SqlError, so those are never taken for a full
// device.
void TellIfFull(const std::exception& error) {
    const auto* sql = dynamic_cast<const SqlError*>(&error);
    if (sql && sql->IsDeviceFull()) UserData::OnDeviceFull();
}
}

void LocalDatabase::Open(const std::filesystem::path& file) {
    Close();
    path_ = file;
    std::filesystem::create_directories(file.parent_path());
    const bool isLost = !std::filesystem::exists(file) || std::filesystem::file_size(file) == 0;
    // A missing or empty file counts as lost only if there is a copy. Without one, as at the first
    // start, the code below opens a new file.
    if (isLost && std::filesystem::exists(CopyPath())) return Rescue();
    try {
        TryThrice([](SqlConnection& connection) {
            connection.CheckPages();
            connection.Execute("BEGIN IMMEDIATE; ROLLBACK"); // Fails if the file can't be written.
            return 0;
        });
    } catch (const SqlError& error) {
        // Only damage justifies replacing the file. Other errors, such as a lock held by another
        // process, say nothing against its contents and go to the caller.
        if (!error.IsDamaged()) throw;
        Rescue();
    }
}

// For a file "a.db" the new copy is first written as "a.db.copy.new" and renamed to "a.db.copy"
// only after it passed the check. Until then the earlier copy stays untouched, so a failure at any
// step still leaves that one.
void LocalDatabase::KeepCopy() {
    const std::filesystem::path fresh = CopyPath().string() + ".new";
    try {
        // Only the main file is copied below, so changes that were still in the log would be
        // missing from the copy.
        GetConnection().Execute("PRAGMA wal_checkpoint(TRUNCATE)"); // Moves the log into the file itself.
        std::filesystem::copy_file(path_, fresh, std::filesystem::copy_options::overwrite_existing);
        if (!IsSoundDatabase(fresh, DatabaseKey())) throw std::runtime_error("the file is damaged");
        std::filesystem::rename(fresh, CopyPath());
    } catch (const std::exception& error) {
        Log::Error("no copy of the player's file: {}", error.what());
        std::error_code ignored;
        std::filesystem::remove(fresh, ignored); // On a full device the player's file needs the room.
    }
}

// Other methods may close the connection at any time outside a transaction; the next call here
// opens it again. Don't keep the reference across such a call.
SqlConnection& LocalDatabase::GetConnection() {
    if (!connection_) {
        connection_ = std::make_unique<SqlConnection>(path_, DatabaseKey());
        connection_->KeepLog();
        Log::Debug("database open: {}", path_.string());
    }
    return *connection_;
}

bool LocalDatabase::Reopen() {
    try {
        // Open assigns its argument to path_, so it gets a copy and not a reference to path_
        // itself.
        Open(std::filesystem::path(path_));
        return true;
    } catch (const std::exception& error) {
        Log::Error("{}", error.what());
        return false;
    }
}

void LocalDatabase::Close() {
    connection_.reset();
}

bool LocalDatabase::Transaction(const std::function<void()>& action) {
    // An inner call only runs the action. An exception leaves it uncaught and reaches the
    // outermost call, which undoes everything.
    if (InTransaction()) {
        connection_->Transaction(action);
        return true;
    }
    try {
        GetConnection().Transaction(action);
        return true;
    } catch (const std::exception& error) {
        ++changes_; // What was shown in the meantime has to go again.
        Log::Error("all undone: {}", error.what());
        TellIfFull(error);
        Reopen();
        return false;
    }
}

void LocalDatabase::CreateTable(const TypeInfo& type) {
    Log::Debug("the table {} is created or completed", type.name);
    Try(type, [&](SqlConnection& connection) {
        Records::CreateTable(connection, type);
        return 0;
    });
}

// True means that at least one row was written. An update that matches no row returns false
// without any error being logged.
bool LocalDatabase::Write(WriteRecord write, const TypeInfo& type, const void* record) {
    const Action action = [&](SqlConnection& connection) { return write(connection, type, record); };
    ++changes_;
    // Tried just once, and errors pass on to the outermost Transaction.
    if (InTransaction()) return action(*connection_) >= 1;
    try {
        return TryThrice(action) >= 1;
    } catch (const SqlError& error) {
        Log::Error("{}", error.what());
        if (error.IsDamaged()) Reopen(); // The record is of a later time than the copy: it is not written again.
        UserData::RowCache::ReadAllAnewSoon();
        return false;
    }
}

bool LocalDatabase::Delete(const TypeInfo& type, const std::vector<const void*>& records) {
    // Nothing to delete is a success and doesn't count as a change.
    if (records.empty()) return true;
    ++changes_;
    return Transaction([&] {
        for (const void* record : records) Records::Delete(*connection_, type, record);
    });
}

bool LocalDatabase::DeleteAll(const TypeInfo& type) {
    ++changes_;
    if (!Transaction([&] { Records::DeleteAll(*connection_, type); })) return false;
    // Closing inside an outer transaction would throw away its writes.
    if (!InTransaction()) Close();
    return true;
}

std::vector<std::string> LocalDatabase::ListTables() {
    std::vector<std::string> names;
    try {
        const auto rows = Records::Query<Datatbl_name>(
            GetConnection(), "SELECT tbl_name FROM sqlite_master WHERE type = 'table' ORDER BY tbl_name");
        for (const Datatbl_name& row : rows) names.push_back(row.tbl_name);
        if (!InTransaction()) Close();
    } catch (const SqlError& error) {
        Log::Error("{}", error.what());
        if (!InTransaction()) Reopen();
    }
    return names;
}

bool LocalDatabase::ContainsName(const std::vector<std::string>& names, std::string_view name) {
    return std::ranges::find(names, name) != names.end();
}

bool LocalDatabase::RenameTable(std::string_view name, std::string_view newName) {
    try {
        // Doesn't use GetConnection, which would open a file instead of failing.
        if (!connection_) throw std::runtime_error("no file is open");
        connection_->Execute(
            fmt::format("ALTER TABLE {} RENAME TO {}", SqlConnection::Quote(name), SqlConnection::Quote(newName)));
        return true;
    } catch (const std::exception& error) {
        Log::Error("table {} keeps its name: {}", name, error.what());
        return false;
    }
}

// A result of 0 can mean an empty table or a failed read; the failure shows only in the log and in
// the callbacks.
int LocalDatabase::Count(const TypeInfo& type) {
    try {
        return Try(type, [&](SqlConnection& connection) { return Records::Count(connection, type); });
    } catch (const std::exception& error) {
        Log::Error("{}", error.what());
        return 0;
    }
}

int LocalDatabase::Try(const TypeInfo& type, const Action& action) {
    if (InTransaction()) return action(*connection_);
    try {
        return TryOrRescue(type, action);
    } catch (const SqlError& error) {
        // A full device has its own callback, which TryThrice runs, and doesn't mean that the
        // state is unreadable.
        if (!error.IsDeviceFull()) UserData::OnUnreadable();
        throw;
    }
}

int LocalDatabase::TryOrRescue(const TypeInfo& type, const Action& action) {
    try {
        return TryThrice(action);
    } catch (const SqlError& error) {
        if (!error.IsDamaged()) throw;
    }
    Rescue();
    Records::CreateTable(GetConnection(), type); // The table may be lost.
    // One try only: an error now goes up to Try, and the file is not rescued a second time.
    return action(GetConnection());
}

// The action may run up to three times, so it must be repeatable: QueryTable, for example, assigns
// its rows instead of appending them. The first error leaves 2 tries, the second 1, and the third
// is thrown. Exceptions other than SqlError pass through at once.
int LocalDatabase::TryThrice(const Action& action) {
    for (int triesLeft = 3;;) {
        try {
            return action(GetConnection());
        } catch (const SqlError& error) {
            Close();
            if (--triesLeft > 0) continue;
            TellIfFull(error);
            throw;
        }
    }
}

void LocalDatabase::Rescue() {
    // The file must not be in use while it is replaced. The next GetConnection then opens the
    // rescued one.
    Close();
    const RescuedDatabase rescued = RescueDatabase(path_, DatabaseKey(), CopyPath());
    Log::Error("{} is damaged. What was left of it is kept as {}, and {}", path_.string(), rescued.damaged.string(),
               rescued.isWholeCopy ? "the last copy took its place" : fmt::format("{} rows were saved", rescued.rows));
    UserData::RowCache::ForgetAll(); // Rows read before may be of a later time.
}
