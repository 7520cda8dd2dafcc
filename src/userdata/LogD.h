// One record of the client log. Each kind of log fills the slots in its own way.
#pragma once
#include "engine/base/Reflect.h"

// Holds one log entry as a flat set of numbers and strings, with prefixes that group the slots:
// old_, use_ and new_ for one set, then data_ and target_. Every slot starts at zero or empty, so
// a slot that a log kind leaves alone has a defined value.
struct LogD {
    int64_t seq = 0;
    int log_id = 0;
    std::string log_name;
    int log_detail_code = 0;
    int actor_code = 0;
    int client_time = 0;
    std::string actor_str2;
    int entity_code = 0;
    int64_t entity_id = 0;
    std::string entity_dbid;
    int64_t entity_grade = 0, entity_lv = 0, entity_num1 = 0;
    int64_t old_num1 = 0, old_num2 = 0;
    std::string old_str3;
    int64_t use_num1 = 0, use_num2 = 0;
    int64_t new_num1 = 0, new_num2 = 0;
    std::string new_str3;
    int64_t data_num1 = 0, data_num2 = 0, data_num3 = 0, data_num4 = 0, data_num5 = 0, data_num6 = 0, data_num7 = 0;
    std::string data_str1, data_str2, data_str3, data_str4;
    int target_code = 0;
    std::string target_account_id, target_name;
    int64_t target_num1 = 0, target_num2 = 0;
    std::string target_str1;

    // Names every member above in the order of declaration. A new slot has to be added here as
    // well, or code that goes by the description will not see it.
    DESCRIBE_RECORD(LogD, void, seq, log_id, log_name, log_detail_code, actor_code, client_time, actor_str2,
                    entity_code, entity_id, entity_dbid, entity_grade, entity_lv, entity_num1, old_num1, old_num2,
                    old_str3, use_num1, use_num2, new_num1, new_num2, new_str3, data_num1, data_num2, data_num3,
                    data_num4, data_num5, data_num6, data_num7, data_str1, data_str2, data_str3, data_str4, target_code,
                    target_account_id, target_name, target_num1, target_num2, target_str1)
};
