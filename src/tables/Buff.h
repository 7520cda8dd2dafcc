// Timed buffs: one unit adds this many minutes.
#pragma once
#include "tables/Table.h"

namespace Table {
struct tb_Buff {
    int Id = 0;     // The kind × 10,000,000 + a value.
    int ItemId = 0; // The kind: the item that it makes unlimited.
    int Minute = 0;
    COLUMNS(tb_Buff, Id, ItemId, Minute)
};

struct BuffTable : TableOf<&tb_Buff::Id> {
    const tb_Buff* TryGetBuffById(int id) const { return Find(id); }
};
extern BuffTable Buff;
}
