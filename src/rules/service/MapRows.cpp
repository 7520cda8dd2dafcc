/*
 * Keeps three maps of rows, each keyed by a field of its record, and looks rows up by that key.
 * Only the fields of zones are written here, as whole rows.
 */
#include "rules/service/MapRows.h"
#include "userdata/RowCache.h"

namespace UserData {
namespace {
RowMap<&FriendDB::StageId> friends;
RowMap<&ZoneNpcDB::Id> zoneNpcs;
RowMap<&ZoneFieldUserDB::Id> zoneFields;
}

const std::map<int, FriendDB>& GetFriendRows() {
    return friends.All();
}

const FriendDB* GetFriendRow(int stageId) {
    return friends.Find(stageId);
}

const ZoneNpcDB* GetZoneNpcRow(int64_t id) {
    return zoneNpcs.Find(id);
}

const ZoneFieldUserDB* GetZoneFieldRow(int64_t id) {
    return zoneFields.Find(id);
}

void SetZoneFieldInfo(int64_t id, const std::string& info) {
    zoneFields.Save({id, info});
}
}
