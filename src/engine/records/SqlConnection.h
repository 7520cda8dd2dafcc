// One open database file, encrypted as a whole. Every failure is thrown as a SqlError.
#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>

struct sqlite3;
struct sqlite3_stmt;

class SqlError : public std::runtime_error {
public:
    SqlError(int code, const std::string& what) : std::runtime_error(what), code_(code) {}

    // The content of the file is wrong: corrupt, no database, or of another key. After any other error, such as one of
    // the device, the file may be sound.
    bool IsDamaged() const;
    bool IsLocked() const; // By another process: trying again may help.
    bool IsDeviceFull() const;
    bool IsDuplicate() const; // A row with this key is there already.

private:
    int code_;
};

class SqlConnection {
public:
    class Statement;

    SqlConnection(const std::filesystem::path& file, std::string_view password); // Creates a missing file.
    ~SqlConnection();
    SqlConnection(const SqlConnection&) = delete;

    Statement Prepare(const std::string& sql); // Compiled at its first use only.
    void Execute(const std::string& sql);      // One or several statements without values.
    void KeepLog();    // Its file stays at the end: some full devices take no new one, and nothing could be read again.
    void CheckPages(); // Reads all of them, since some damage shows in no single row.

    // All or nothing. What it throws undoes it and is passed on; a transaction inside another one is undone by itself.
    void Transaction(const std::function<void()>& action);
    bool InTransaction() const { return depth_ > 0; }

    static std::string Quote(std::string_view name); // A table or column name, quoted for a statement.

private:
    using Statements = std::unordered_map<std::string, sqlite3_stmt*>;

    void Configure(std::string_view password);
    void Begin();
    void Commit();
    void Undo() noexcept;
    void CheckNotUndone(std::string_view sql) const;
    bool HasDeviceFailed() const;
    void Check(int code, std::string_view sql) const;
    [[noreturn]] void Fail(int code, std::string_view sql) const;

    std::string file_;
    sqlite3* database_ = nullptr;
    Statements idle_; // Keyed by their text.
    int depth_ = 0;
};

// A compiled statement with its values and rows, given back to its connection at the end. Values count from 1, columns
// from 0.
class SqlConnection::Statement {
public:
    Statement(SqlConnection& connection, Statements::node_type compiled);
    ~Statement();
    Statement(Statement&&) = default;

    void Bind(int index, int64_t value);
    void Bind(int index, std::string_view text); // The text must not change until the statement has run.
    void BindNull(int index);
    void BindColumn(int index, const Statement& row, int column); // Keeps the column's type.

    bool Next(); // The next row, if there is one.
    int Run();   // The number of rows that a change found.

    int ColumnCount() const;
    std::string_view ColumnName(int column) const;
    bool IsNull(int column) const;
    int64_t Int(int column) const;
    std::string_view Text(int column) const; // Valid until the next row.

private:
    sqlite3_stmt* Compiled() const { return compiled_.mapped(); }

    SqlConnection& connection_;
    Statements::node_type compiled_; // Empty once moved from.
};
