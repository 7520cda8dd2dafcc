// Rewards: what is granted, returned as the lines that the player really got. Friends, profiles and passes say in
// RewardKinds.h how they are given.
#pragma once
#include "protocol/Messages.h"
#include "rules/log/LogContext.h"
#include "userdata/RewardInfo.h"
#include <vector>

namespace RewardManager {
// All that one call grants is stored at once, or not at all. To mark it as received in the same step, do both in one
// UserData::Transaction.
RewardLines GiveReward(DataGroupType type, int id, int count, MorvLogType logType, LogKey key, int choice = 0);
RewardLines GrantPackageRows(const std::vector<int>& rowIds, MorvLogType logType, LogKey key);
bool HasReward(DataGroupType type, int id, int count);
bool IsPackageReward(const PMReward& reward);
}
