// The server event of a kind that applies now, the pass included.
#pragma once
#include "userdata/Records.h"
#include "util/GameIds.h"

namespace Table {
struct tb_Item;
}

struct EventRewardEntry {
    ServerEventKind Kind = ServerEventKind::All;
    const Table::tb_Item* Item = nullptr;
    int Count = 0;
};

namespace ServerEventManager {
inline std::vector<EventRewardEntry> ListEventReward; // gathered until they are shown

std::optional<ServerEventDB> GetServerEventByKind(ServerEventKind kind);
bool HasEventRewards();
void ClearEventRewards();
}
