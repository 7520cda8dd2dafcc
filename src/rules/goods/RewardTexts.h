// Rewards as the player and the logs read them: names, counts, icons, tooltips.
#pragma once
#include "userdata/RewardInfo.h"
#include <string>
#include <vector>

namespace Table {
struct tb_StarAdventure;
}

enum class RewardLogKind { Item, Profile, Character };

namespace Rewards {
using RewardLines = std::vector<RewardInfo>;
}

namespace RewardTexts {
// "id:count" pieces of the lines of these groups. The group None takes characters and their parts.
std::string FormatRewardLinesText(const Rewards::RewardLines& lines, const std::vector<DataGroupType>& groups);
std::string FormatItemRewardsText(const Rewards::RewardLines& lines);
std::string FormatCharacterpartRewardsText(const Rewards::RewardLines& lines);
std::string FormatAllRewardsText(const Rewards::RewardLines& lines);
std::string FormatCharacterRewardsText(const Rewards::RewardLines& lines);
std::string FormatRewardLogText(const Rewards::RewardLines& lines, RewardLogKind kind);
std::string FormatItemRewardLog(const Rewards::RewardLines& lines);
std::string FormatProfileRewardLog(const Rewards::RewardLines& lines);
std::string FormatCharacterRewardLog(const Rewards::RewardLines& lines);
std::string FormatStarAdventureItemText(const Table::tb_StarAdventure& row);
std::string FormatStarAdventurePartText(const Table::tb_StarAdventure& row);
std::string RewardListToJson(const Rewards::RewardLines& lines);

std::string GetRewardNameKey(DataGroupType type, int id);
std::string FormatGoodsCount(ItemType type, int count); // "999+" from the item's highest shown count on
}
