#include "engine/records/SqlConnection.h"
#include <fmt/format.h>
#include <openssl/sha.h>
#include <sqlite3.h>

namespace {
constexpr int BusyMilliseconds = 200; // The game stops while this waits.

// The 256-bit key itself, since to derive one from a password would take a tenth of a second.
std::string KeyPragma(std::string_view password) {
    unsigned char key[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(password.data()), password.size(), key);
    return fmt::format("PRAGMA key = \"x'{:02x}'\"", fmt::join(key, ""));
}
}

bool SqlError::IsDamaged() const {
    const int kind = code_ & 0xff;
    return kind == SQLITE_NOTADB || kind == SQLITE_CORRUPT || code_ == SQLITE_IOERR_SHORT_READ;
}

bool SqlError::IsDeviceFull() const {
    return (code_ & 0xff) == SQLITE_FULL;
}

bool SqlError::IsLocked() const {
    const int kind = code_ & 0xff;
    return kind == SQLITE_BUSY || kind == SQLITE_LOCKED;
}

bool SqlError::IsDuplicate() const {
    return code_ == SQLITE_CONSTRAINT_PRIMARYKEY || code_ == SQLITE_CONSTRAINT_UNIQUE ||
           code_ == SQLITE_CONSTRAINT_ROWID;
}

SqlConnection::SqlConnection(const std::filesystem::path& file, std::string_view password) : file_(file) {
    const int code = sqlite3_open_v2(file_.c_str(), &database_, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    try {
        Check(code, "open");
        Configure(password);
    } catch (...) {
        sqlite3_close(database_);
        throw;
    }
}

SqlConnection::~SqlConnection() {
    for (auto& [sql, statement] : idle_) sqlite3_finalize(statement);
    sqlite3_close(database_);
}

void SqlConnection::Configure(std::string_view password) {
    sqlite3_extended_result_codes(database_, true);
    sqlite3_busy_timeout(database_, BusyMilliseconds);
    Check(sqlite3_exec(database_, KeyPragma(password).c_str(), nullptr, nullptr, nullptr), "PRAGMA key");
    Execute("PRAGMA cipher_compatibility = 3"); // Newer libraries would take the files of older ones for damaged.
    // A commit is then one write to the log file: it survives the end of the process, and waits for no disk. Only when
    // the log is moved into the database does the game stop for some milliseconds: once in 4,000 pages.
    // Held by one alone, the log needs no file beside it that other processes could read: a full device has no room for
    // that, and the database couldn't even be read.
    Execute("PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;"
            "PRAGMA wal_autocheckpoint = 4000");
    Execute("SELECT count(*) FROM sqlite_master"); // A wrong key shows at the first read.
}

SqlConnection::Statement SqlConnection::Prepare(const std::string& sql) {
    CheckNotUndone(sql);
    if (auto found = idle_.find(sql); found != idle_.end()) return {*this, idle_.extract(found)};

    sqlite3_stmt* compiled = nullptr;
    Check(sqlite3_prepare_v2(database_, sql.c_str(), int(sql.size()), &compiled, nullptr), sql);
    Statements one;
    one.emplace(sql, compiled);
    return {*this, one.extract(one.begin())};
}

void SqlConnection::Execute(const std::string& sql) {
    CheckNotUndone(sql);
    Check(sqlite3_exec(database_, sql.c_str(), nullptr, nullptr, nullptr), sql);
}

void SqlConnection::KeepLog() {
    int isKept = true;
    sqlite3_file_control(database_, nullptr, SQLITE_FCNTL_PERSIST_WAL, &isKept);
    Execute("PRAGMA journal_size_limit = 0"); // Or what it holds might be played into another file of the same name.
}

void SqlConnection::CheckPages() {
    auto check = Prepare("PRAGMA quick_check(1)");
    if (check.Next() && check.Text(0) == "ok") return;
    // To this check, a page that the device fails to read is just another fault.
    throw SqlError(HasDeviceFailed() ? SQLITE_IOERR_READ : SQLITE_CORRUPT, fmt::format("{}: {}", file_, check.Text(0)));
}

bool SqlConnection::HasDeviceFailed() const {
    for (const int which : {SQLITE_FCNTL_FILE_POINTER, SQLITE_FCNTL_JOURNAL_POINTER}) {
        sqlite3_file* file = nullptr;
        int reason = 0;
        sqlite3_file_control(database_, nullptr, which, &file);
        if (file && file->pMethods) file->pMethods->xFileControl(file, SQLITE_FCNTL_LAST_ERRNO, &reason);
        if (reason != 0) return true;
    }
    return false;
}

void SqlConnection::Transaction(const std::function<void()>& action) {
    Begin();
    try {
        action();
        Commit();
    } catch (...) {
        Undo();
        throw;
    }
}

void SqlConnection::Begin() {
    // Immediate: a transaction that reads first and then fails to get the write lock couldn't continue.
    Execute(depth_ == 0 ? "BEGIN IMMEDIATE" : fmt::format("SAVEPOINT s{}", depth_));
    ++depth_;
}

void SqlConnection::Commit() {
    Execute(depth_ == 1 ? "COMMIT" : fmt::format("RELEASE s{}", depth_ - 1));
    --depth_;
}

void SqlConnection::Undo() noexcept {
    --depth_;
    if (sqlite3_get_autocommit(database_)) return; // Undone as a whole already.
    const auto sql = depth_ == 0 ? std::string("ROLLBACK") : fmt::format("ROLLBACK TO s{0}; RELEASE s{0}", depth_);
    sqlite3_exec(database_, sql.c_str(), nullptr, nullptr, nullptr);
}

std::string SqlConnection::Quote(std::string_view name) {
    std::string quoted = "\"";
    for (const char letter : name) quoted.append(letter == '"' ? 2 : 1, letter);
    return quoted + '"';
}

// A full disk undoes a whole transaction by itself. What came after it would be committed alone.
void SqlConnection::CheckNotUndone(std::string_view sql) const {
    if (depth_ > 0 && sqlite3_get_autocommit(database_))
        throw SqlError(SQLITE_ABORT, fmt::format("{}: the transaction was undone before: {}", file_, sql));
}

void SqlConnection::Check(int code, std::string_view sql) const {
    if (code != SQLITE_OK) Fail(code, sql);
}

void SqlConnection::Fail(int code, std::string_view sql) const {
    const int kind = code & 0xff;
    const int fault = kind == SQLITE_IOERR || kind == SQLITE_CANTOPEN ? sqlite3_system_errno(database_) : 0;
    if (fault == ENOSPC || fault == EDQUOT) code = SQLITE_FULL; // Also where only the player's share is used up.
    const int exact = database_ ? sqlite3_extended_errcode(database_) : code;
    const std::string_view reason = database_ ? sqlite3_errmsg(database_) : sqlite3_errstr(code);
    // The library takes a damaged description of a table for a mistake in the query.
    if (kind == SQLITE_ERROR && reason.starts_with("malformed database schema")) code = SQLITE_CORRUPT;
    throw SqlError((exact & 0xff) == (code & 0xff) ? exact : code,
                   fmt::format("{}: {} (code {}) in: {}", file_, reason, exact, sql.substr(0, 200)));
}

SqlConnection::Statement::Statement(SqlConnection& connection, Statements::node_type compiled)
    : connection_(connection), compiled_(std::move(compiled)) {}

SqlConnection::Statement::~Statement() {
    if (compiled_.empty()) return;
    sqlite3_reset(Compiled());
    sqlite3_clear_bindings(Compiled());
    auto given = connection_.idle_.insert(std::move(compiled_));
    if (!given.inserted) sqlite3_finalize(given.node.mapped()); // Two of the same text ran at once.
}

void SqlConnection::Statement::Bind(int index, int64_t value) {
    connection_.Check(sqlite3_bind_int64(Compiled(), index, value), compiled_.key());
}

void SqlConnection::Statement::Bind(int index, std::string_view text) {
    const char* data = text.data() ? text.data() : ""; // A null pointer would bind NULL.
    connection_.Check(sqlite3_bind_text(Compiled(), index, data, int(text.size()), SQLITE_STATIC), compiled_.key());
}

void SqlConnection::Statement::BindNull(int index) {
    connection_.Check(sqlite3_bind_null(Compiled(), index), compiled_.key());
}

void SqlConnection::Statement::BindColumn(int index, const Statement& row, int column) {
    connection_.Check(sqlite3_bind_value(Compiled(), index, sqlite3_column_value(row.Compiled(), column)),
                      compiled_.key());
}

bool SqlConnection::Statement::Next() {
    const int code = sqlite3_step(Compiled());
    if (code != SQLITE_ROW && code != SQLITE_DONE) connection_.Fail(code, compiled_.key());
    return code == SQLITE_ROW;
}

int SqlConnection::Statement::Run() {
    while (Next()) {}
    return sqlite3_changes(connection_.database_);
}

int SqlConnection::Statement::ColumnCount() const {
    return sqlite3_column_count(Compiled());
}

std::string_view SqlConnection::Statement::ColumnName(int column) const {
    return sqlite3_column_name(Compiled(), column);
}

bool SqlConnection::Statement::IsNull(int column) const {
    return sqlite3_column_type(Compiled(), column) == SQLITE_NULL;
}

int64_t SqlConnection::Statement::Int(int column) const {
    return sqlite3_column_int64(Compiled(), column);
}

std::string_view SqlConnection::Statement::Text(int column) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(Compiled(), column));
    return {text ? text : "", size_t(sqlite3_column_bytes(Compiled(), column))};
}
