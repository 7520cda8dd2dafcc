// The quests of a season's pass: which are due today, what they pay, and what was earned but not taken in time.
#pragma once
#include "protocol/Enums.h"
#include "userdata/RewardInfo.h"
#include <optional>
#include <vector>

enum class RemainRewardType;
struct ServerEventDB;
namespace Table {
struct tb_Quest;
}

namespace Passes {
// The places of a day's quests: the one that never ends, the one against time, and those that are new each day.
enum QuestSlot { BaseSlot = 1, TimeSlot, FirstDailySlot, LastDailySlot = 6 };

const ServerEventDB* GetEventForQuests(); // Null if play counts for no pass, so that an unsettled one stays as it is.
std::vector<const Table::tb_Quest*> GetTodayQuests();
const Table::tb_Quest* GetQuestBySlot(int day, int slot, int excludedId = 0);
const Table::tb_Quest* DrawTimeAttackQuest(int excludedId);
void RefreshTimeAttackQuest(int excludedId);
void ReplaceTimeAttackQuest();

// ---- What they ask and pay ----

int GetQuestSlot(QuestCategoryType category, int questId);
int GetQuestMultiple(const Table::tb_Quest& quest);    // The factor by which a bought pass multiplies medals.
bool PaysQuest(const Table::tb_Quest& quest);          // The endless quest of a fair pays only buyers of its pass.
int GetQuestRewardCount(const Table::tb_Quest& quest); // For all rounds of a repeated quest, not doubled by time.
constexpr int MakeDailyQuestId(int day, int slot) {
    return day * 1'000 + slot - FirstDailySlot + 1;
}
constexpr int GetPassDailyQuestBase(int day) {
    return day < 10 ? day * 1'000 : 0;
}
bool IsWithinTimeLimit(int start, int end);

// ---- Rewards that wait to be taken ----

void AddRemainReward(RemainRewardType remainType, DataGroupType type, int id, int count, MorvLogType logType);
bool HasRemainReward(RemainRewardType remainType);
std::optional<RewardLines> ClaimRemainRewards(RemainRewardType remainType);
void ResetRemainRewards(RemainRewardType remainType);
}
