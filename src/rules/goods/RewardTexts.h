// Rewards as the player and the logs read them: names, counts, icons, tooltips.
#pragma once
#include "userdata/RewardInfo.h"
#include <string>
#include <vector>

namespace Table {
struct tb_StarAdventure;
}

enum class RewardLogKind { Item, Profile, Character };

namespace GameUtil {
using RewardLines = std::vector<RewardInfo>;

// "id:count" pieces of the lines of these groups. The group None takes characters and their parts.
std::string FormatRewardLinesText(const RewardLines& lines, const std::vector<DataGroupType>& groups);
std::string FormatItemRewardsText(const RewardLines& lines);
std::string FormatCharacterpartRewardsText(const RewardLines& lines);
std::string FormatAllRewardsText(const RewardLines& lines);
std::string FormatCharacterRewardsText(const RewardLines& lines);
std::string FormatRewardLogText(const RewardLines& lines, RewardLogKind kind);
std::string FormatItemRewardLog(const RewardLines& lines);
std::string FormatProfileRewardLog(const RewardLines& lines);
std::string FormatCharacterRewardLog(const RewardLines& lines);
std::string FormatStarAdventureItemText(const Table::tb_StarAdventure& row);
std::string FormatStarAdventurePartText(const Table::tb_StarAdventure& row);
std::string RewardListToJson(const RewardLines& lines);

std::string GetRewardNameKey(DataGroupType type, int id);
std::string FormatGoodsCount(ItemType type, int count); // "999+" from the item's highest shown count on
}
