// How friends, costumes, charms and profiles are given.
#pragma once
#include "protocol/Messages.h"
#include "rules/log/LogContext.h"
#include "userdata/RewardInfo.h"
#include <optional>
#include <vector>

namespace RewardManager {
bool GiveCharacter(int id, MorvLogType logType, const std::optional<LogCounterSet>& context = {});
bool GiveProfile(int id, MorvLogType logType, const std::optional<LogCounterSet>& context = {});
void GrantCharacterParts(int characterId, int count, MorvLogType logType, RewardLines& granted, bool isRandom);

struct SplitParts {
    int usable = 0;
    int gold = 0; // Paid for charms beyond the top level.
};
SplitParts SplitSurplusCharacterParts(int characterId, int count);

RewardLines PickCharactersOfParts(const RewardLines& rewards); // Draws friends for charms that anybody may get.
RewardLines ConvertServerRewards(const std::vector<PMReward>& rewards); // Of the service; grants nothing.
}
