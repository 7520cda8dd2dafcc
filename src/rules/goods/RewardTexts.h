// Rewards as the player and the logs read them: names, counts, icons, tooltips.
#pragma once
#include "userdata/RewardInfo.h"
#include <string>
#include <vector>

namespace Table {
struct tb_StarAdventure;
}

enum class RewardLogKind { Item, Profile, Character };

namespace RewardTexts {
// "id:count" pieces of the lines of these groups. The group None takes friends and their charms.
std::string FormatLines(const RewardLines& lines, const std::vector<DataGroupType>& groups);
std::string FormatItems(const RewardLines& lines);
std::string FormatCharacterParts(const RewardLines& lines);
std::string FormatAll(const RewardLines& lines);
std::string FormatCharacters(const RewardLines& lines);
std::string FormatLog(const RewardLines& lines, RewardLogKind kind);
std::string FormatItemLog(const RewardLines& lines);
std::string FormatProfileLog(const RewardLines& lines);
std::string FormatCharacterLog(const RewardLines& lines);
// Stages write no reward of their own into the logs, whatever the mode, the stage and its two numbers.
std::string GetStageRewardLogText(IngameType mode, int stageId, int first, int second);
std::string FormatStarAdventureItem(const Table::tb_StarAdventure& row);
std::string FormatStarAdventurePart(const Table::tb_StarAdventure& row);
std::string ToJson(const RewardLines& lines);

std::string GetNameKey(DataGroupType type, int id);
std::string FormatGoodsCount(ItemType type, int count); // "999+" from the item's highest shown count on.
}
