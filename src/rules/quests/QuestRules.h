// Achievements, the quests of the pass and the star adventure: keys, steps and what waits to be received.
#pragma once
#include "protocol/Enums.h"
#include <array>
#include <string_view>
#include <vector>

struct QuestUpdateData;
namespace Table {
struct tb_Quest;
struct tb_StarAdventure;
}

namespace Rewards {
struct Claim;                                // See rules/goods/RewardRules.h.
Claim ClaimOf(const Table::tb_Quest& quest); // A quest against time that was won pays twice.
Claim ClaimOf(const Table::tb_StarAdventure& row);
}

namespace Quests {
// The quests of a pass, but for the one against time.
inline constexpr std::array PassCategories{QuestCategoryType::PassBase, QuestCategoryType::PassDaily,
                                           QuestCategoryType::PassWeekly, QuestCategoryType::PassMonthly};

int FindIdByKey(int group, QuestCategoryType category, QuestConditionType condition, std::string_view connectId,
                int step); // 0: there is no such quest.

bool GivesGoods(const Table::tb_Quest& row);
int GetGoodsRewardId(const Table::tb_Quest& row);
int GetGoodsRewardCount(const Table::tb_Quest& row);
bool IsPassBlockUpdate(const QuestUpdateData& update);
QuestConditionType GetClearCondition(QuestTitleType title);
QuestUpdateData CountClear(QuestTitleType countedFor, QuestTitleType title); // For quests that name the title.
bool HasRewardToReceive();

// ---- Star adventure and guild ----

std::vector<const Table::tb_StarAdventure*> GetCurrentStarAdventureMissions();
bool HasStarAdventureRedDot();
int GetKeepGoingContributionPoint();
int GetGuildKeepGoingPoint();
}
