// Records as rows: a described type is a table of its name, each field a column, and the first field the primary key.
// Fields are bool, int, unsigned, int64_t, enumerations, std::string, or std::optional<std::string> where an absent
// text differs from an empty one. Failures throw SqlError.
#pragma once
#include "engine/base/Reflect.h"
#include "engine/records/SqlConnection.h"

namespace Records {
using AddRecord = void* (*)(void* list); // Appends a new record and returns it.

void CreateTable(SqlConnection& connection, const TypeInfo& type);
int Insert(SqlConnection& connection, const TypeInfo& type, const void* record);
int Update(SqlConnection& connection, const TypeInfo& type, const void* record);
int Replace(SqlConnection& connection, const TypeInfo& type, const void* record);
int Delete(SqlConnection& connection, const TypeInfo& type, const void* record);
int DeleteAll(SqlConnection& connection, const TypeInfo& type);
int Count(SqlConnection& connection, const TypeInfo& type);
void ReadAll(SqlConnection& connection, const TypeInfo& type, void* list, AddRecord add);
void Query(SqlConnection& connection, const TypeInfo& type, const std::string& sql, void* list, AddRecord add);

template <class R> void* AddTo(void* list) {
    return &static_cast<std::vector<R>*>(list)->emplace_back();
}

// Makes the table, or adds the columns that it lacks: old rows read 0, false or no text in them.
template <class R> void CreateTable(SqlConnection& connection) {
    CreateTable(connection, R::StaticType());
}

// These return the number of rows found; inserting a used key is an error, replacing one is not.
template <class R> int Insert(SqlConnection& connection, const R& record) {
    return Insert(connection, R::StaticType(), &record);
}
template <class R> int Update(SqlConnection& connection, const R& record) {
    return Update(connection, R::StaticType(), &record);
}
template <class R> int Replace(SqlConnection& connection, const R& record) {
    return Replace(connection, R::StaticType(), &record);
}
template <class R> int Delete(SqlConnection& connection, const R& record) { // The row with this record's key.
    return Delete(connection, R::StaticType(), &record);
}
template <class R> int DeleteAll(SqlConnection& connection) {
    return DeleteAll(connection, R::StaticType());
}
template <class R> int Count(SqlConnection& connection) {
    return Count(connection, R::StaticType());
}

template <class R> std::vector<R> ReadAll(SqlConnection& connection) { // Sorted by key.
    std::vector<R> list;
    ReadAll(connection, R::StaticType(), &list, AddTo<R>);
    return list;
}
template <class R> std::vector<R> Query(SqlConnection& connection, const std::string& sql) { // Columns by their name.
    std::vector<R> list;
    Query(connection, R::StaticType(), sql, &list, AddTo<R>);
    return list;
}
}
