// The client log's lines about quests and the star adventure.
#pragma once
#include "userdata/RewardInfo.h"

namespace ClientLogManager {
void WriteQuestGoalLog(int questId, QuestTitleType title);
void WriteQuestRewardLog(int questId, QuestTitleType title, const RewardLines& rewards);
// For a repeated quest, times is how often its goal was reached.
void WritePassQuestCompleteLog(int questId, QuestCategoryType category, int times);
// Only the first of the rewards gets into the line.
void WritePassQuestRewardLog(int questId, QuestCategoryType category, const RewardLines& rewards);
// isStep decides which of two columns takes the point.
void WriteStarAdventureLog(int rowId, bool isStep, int point, int usedStars, int availableStars,
                           const std::string& parts, const std::string& items);
}
