// The server event of a kind that applies now, the pass included.
#pragma once
#include "userdata/Records.h"
#include "util/ServerEventKind.h"

namespace Table {
struct tb_Item;
}

struct EventRewardEntry {
    ServerEventKind kind = ServerEventKind::All;
    const Table::tb_Item* item = nullptr;
    int count = 0;
};

namespace ServerEventManager {
inline std::vector<EventRewardEntry> ListEventReward; // Gathered until they are shown.

std::optional<ServerEventDB> GetServerEventByKind(ServerEventKind kind);
bool HasEventRewards();
void ClearEventRewards();
}
