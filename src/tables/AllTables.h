// Every table with its file's name, in the order in which they are loaded and build their look-ups.
#pragma once
#include "tables/Table.h"
#include <span>

namespace Table {
struct TableFile {
    std::string_view name;
    AnyTable& table;
    bool staysWhenCleared = false; // The next load replaces it.
};
std::span<const TableFile> AllTables(); // The texts come by language and aren't listed.
}
