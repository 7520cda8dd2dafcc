// Rewards: what is granted, returned as the lines that the player really got.
#pragma once
#include "protocol/Messages.h"
#include "rules/log/LogContext.h"
#include "userdata/RewardInfo.h"
#include <optional>
#include <vector>

namespace RewardManager {
// All that one call grants is stored at once, or not at all. To mark it as received in the same step, do both in one
// UserData::Transaction.
RewardLines GiveReward(DataGroupType type, int id, int count, MorvLogType logType, LogKey key, int choice = 0);
RewardLines GrantPackageRows(const std::vector<int>& rowIds, MorvLogType logType, LogKey key);
void GrantCharacterParts(int characterId, int count, MorvLogType logType, RewardLines& granted, bool isRandom);
bool GiveCharacter(int id, MorvLogType logType, const std::optional<LogCounterSet>& context = {});
bool GiveProfile(int id, MorvLogType logType, const std::optional<LogCounterSet>& context = {});

struct SplitParts {
    int usable = 0;
    int gold = 0; // Paid for charms beyond the top level.
};
SplitParts SplitSurplusCharacterParts(int characterId, int count);

bool HasReward(DataGroupType type, int id, int count);

// ---- What the service names as rewards ----

RewardLines ConvertServerRewards(const std::vector<PMReward>& rewards); // Grants nothing.
RewardLines PickCharactersOfParts(const RewardLines& rewards); // Draws friends for charms that anybody may get.
bool IsPackageReward(const PMReward& reward);
}
