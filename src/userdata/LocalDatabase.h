// The one connection to the player's encrypted file. Errors end here: writes are tried up to three times over a new
// connection, and what fails is logged and answered.
#pragma once
#include "engine/base/Reflect.h"
#include <filesystem>
#include <functional>
#include <memory>

class SqlConnection;

class LocalDatabase {
public:
    LocalDatabase();
    ~LocalDatabase();

    void Open(const std::filesystem::path& file);
    SqlConnection& GetConnection(); // opens one when there is none
    bool Reopen();
    void Close();

    template <class R> void CreateTable() { CreateTable(R::StaticType()); }
    template <class R> bool InsertRow(const R& record) { return Insert(R::StaticType(), &record); }
    template <class R> bool UpdateRow(const R& record) { return Update(R::StaticType(), &record); }
    template <class R> bool Delete(const R& record) { return Delete(R::StaticType(), {&record}); }
    template <class R> bool DeleteList(const std::vector<R>& records) { // all of them or none
        std::vector<const void*> list;
        for (const R& record : records) list.push_back(&record);
        return Delete(R::StaticType(), list);
    }
    template <class R> bool DeleteAll() { return DeleteAll(R::StaticType()); }

    // A table that can't be read is no empty table: this throws after the last try.
    template <class R> std::vector<R> QueryTable() {
        std::vector<R> rows;
        Read(R::StaticType(), &rows,
             [](void* list) -> void* { return &static_cast<std::vector<R>*>(list)->emplace_back(); });
        return rows;
    }
    template <class R> int CountRows() { return Count(R::StaticType()); }

    // All writes of the action or, when one fails or the action throws, none of them. Transactions nest: nothing is
    // tried again inside one, and only the outermost undoes and answers false.
    bool Transaction(const std::function<void()>& action);

private:
    void CreateTable(const TypeInfo& type);
    bool Insert(const TypeInfo& type, const void* record);
    bool Update(const TypeInfo& type, const void* record);
    bool Delete(const TypeInfo& type, const std::vector<const void*>& records);
    bool DeleteAll(const TypeInfo& type);
    void Read(const TypeInfo& type, void* list, void* (*add)(void* list));
    int Count(const TypeInfo& type);

    std::filesystem::path path_;
    std::unique_ptr<SqlConnection> connection_;
};
