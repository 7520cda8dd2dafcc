// The one connection to the player's encrypted file. Errors end here: everything is tried up to three times over a new
// connection, a damaged file is replaced by what can be read of it, and what fails for good is logged and returned.
#pragma once
#include "engine/records/Records.h"
#include <filesystem>
#include <functional>
#include <memory>

class LocalDatabase {
public:
    void Open(const std::filesystem::path& file); // Throws when that is impossible, as while another process holds it.
    SqlConnection& GetConnection();               // Opens one when there is none.
    bool Reopen();
    void Close();
    void KeepCopy(); // Needs a sound file; the copy helps when that gets damaged.

    template <class R> void CreateTable() { CreateTable(R::StaticType()); }
    template <class R> bool InsertRow(const R& record) { return Write(Records::Insert, R::StaticType(), &record); }
    template <class R> bool UpdateRow(const R& record) { return Write(Records::Update, R::StaticType(), &record); }
    template <class R> bool SaveRow(const R& record) { return Write(Records::Replace, R::StaticType(), &record); }
    template <class R> bool Delete(const R& record) { return Delete(R::StaticType(), {&record}); }
    template <class R> bool DeleteList(const std::vector<R>& records) { // Deletes all of them or none.
        std::vector<const void*> list;
        for (const R& record : records) list.push_back(&record);
        return Delete(R::StaticType(), list);
    }
    template <class R> bool DeleteAll() { return DeleteAll(R::StaticType()); }

    // Throws after the last try: an unreadable table must not look like an empty one.
    template <class R> std::vector<R> QueryTable() {
        std::vector<R> rows;
        Try(R::StaticType(), [&](SqlConnection& connection) {
            rows = Records::ReadAll<R>(connection);
            return 0;
        });
        return rows;
    }
    template <class R> int CountRows() { return Count(R::StaticType()); }

    // For files of older versions, whose tables have other names.
    std::vector<std::string> ListTables();
    static bool ContainsName(const std::vector<std::string>& names, std::string_view name);
    bool RenameTable(std::string_view name, std::string_view newName); // Only while the file is open.

    // All writes of the action or, when one fails or the action throws, none of them. Transactions nest: nothing is
    // tried again inside one, errors pass through, and only the outermost undoes and returns false.
    bool Transaction(const std::function<void()>& action);
    bool InTransaction() const { return connection_ && connection_->InTransaction(); }
    int CountChanges() const { return changes_; } // Since the program began.

private:
    using Action = std::function<int(SqlConnection&)>; // Returns a number of rows.
    using WriteRecord = int (*)(SqlConnection& connection, const TypeInfo& type, const void* record);

    void CreateTable(const TypeInfo& type);
    bool Write(WriteRecord write, const TypeInfo& type, const void* record);
    bool Delete(const TypeInfo& type, const std::vector<const void*>& records);
    bool DeleteAll(const TypeInfo& type);
    int Count(const TypeInfo& type);

    int Try(const TypeInfo& type, const Action& action);
    int TryOrRescue(const TypeInfo& type, const Action& action);
    int TryThrice(const Action& action);
    void Rescue();
    std::filesystem::path CopyPath() const { return path_.string() + ".copy"; }

    std::filesystem::path path_;
    std::unique_ptr<SqlConnection> connection_;
    int changes_ = 0;
};
