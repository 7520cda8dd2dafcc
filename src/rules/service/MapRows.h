// What the service puts on the map: friends beside stages, and the guests and fields of zones.
#pragma once
#include "userdata/Records.h"
#include <map>

namespace UserData {
const std::map<int, FriendDB>& GetFriendRows();
const FriendDB* GetFriendRow(int stageId);
const ZoneNpcDB* GetZoneNpcRow(int64_t id);
const ZoneFieldUserDB* GetZoneFieldRow(int64_t id);
void SetZoneFieldInfo(int64_t id, const std::string& info);
}
