// How the writers of the client log say what they record: one line names the kind of record and what each of its
// columns holds.
//
//     Write(LogId::QuestGoal, entity_code = Entity::Quest, entity_id = questId, entity_grade = title);
#pragma once
#include "rules/log/ClientLogManager.h"

namespace ClientLogManager {
constexpr int ToLogFlag(bool flag) {
    return flag ? 1 : 2;
}
enum class Entity { Item = 20, Currency = 21, Character = 25, Skin = 26, Stage = 30, Quest = 50 };

template <class T, class V> struct ColumnValue {
    T LogD::*column;
    V value;

    void StoreIn(LogD& record) const {
        if constexpr (!std::is_same_v<T, std::string>)
            record.*column = T(value);
        else if constexpr (std::is_integral_v<V>)
            record.*column = std::to_string(value);
        else
            record.*column = value;
    }
};
template <class T> struct Column {
    T LogD::*column;
    template <class V> ColumnValue<T, V> operator=(V value) const { return {column, std::move(value)}; }
};

namespace Columns {
#define LOG_COLUMN(_, name) constexpr Column<decltype(LogD::name)> name{&LogD::name};
FOR_EACH(LOG_COLUMN, _, log_detail_code, entity_code, entity_id, entity_dbid, entity_grade, entity_lv, entity_num1,
         old_num1, old_num2, old_str3, use_num1, use_num2, new_num1, new_num2, new_str3, data_num1, data_num2,
         data_num3, data_num4, data_num5, data_num6, data_num7, data_str1, data_str2, data_str3, data_str4, target_code,
         target_account_id, target_name, target_num1, target_num2, target_str1)
#undef LOG_COLUMN
}

void Keep(LogD record); // A finished one.

template <class... Values> void Write(LogId kind, const Values&... values) {
    LogD record = NewLogRecord(kind);
    (values.StoreIn(record), ...);
    Keep(std::move(record));
}
}
