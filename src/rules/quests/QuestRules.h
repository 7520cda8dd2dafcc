// Quests, the season pass, events and the star adventure: keys, steps and what waits to be received.
#pragma once
#include "protocol/Enums.h"
#include "util/GameIds.h"
#include <string>
#include <string_view>
#include <vector>

enum class EventFormType : int;
struct QuestUpdateData;
struct ServerEventDB;
namespace Table {
struct tb_PassReward;
struct tb_Quest;
struct tb_StarAdventure;
}

namespace Rewards {
struct Claim;                                // rules/goods/RewardRules.h
Claim ClaimOf(const Table::tb_Quest& quest); // achievements and those of the pass; against time it pays twice
Claim ClaimOf(const Table::tb_StarAdventure& row);
}

namespace Quests {
int FindQuestIdByKey(int group, QuestCategoryType category, QuestConditionType condition, std::string_view connectId,
                     int step); // 0: none

bool IsGoodsQuestReward(const Table::tb_Quest& row);
int GetQuestGoodsRewardId(const Table::tb_Quest& row);
int GetQuestGoodsRewardCount(const Table::tb_Quest& row);
bool IsPassBlockQuestUpdate(const QuestUpdateData& update);
QuestConditionType GetClearQuestCondition(QuestTitleType title);
bool HasCurrentQuestRewardToReceive();

// ---- Star adventure and guild ----

std::vector<const Table::tb_StarAdventure*> GetCurrentStarAdventureMissions();
bool HasStarAdventureRedDot();
int GetKeepGoingContributionPoint();
int GetGuildKeepGoingPoint();
}

namespace Passes {
constexpr bool IsQelPassGroup(int group) {
    return group > 99;
}
constexpr int GetPassRewardMarkIndex(int rewardId, bool isPaid) {
    return isPaid ? rewardId + 1'000'000 : rewardId;
}
int GetPassQuestSlot(QuestCategoryType category, int questId);
constexpr int MakePassDailyQuestId(int day, int slot) {
    return day * 1'000 + slot - 2; // the first two slots hold the base quest and the one against time
}
bool IsWithinTimeLimit(int start, int end);
std::string GetPassAtlasName(EventFormType form);
const Table::tb_PassReward* GetPassRewardStepForPoints(int group, int coins);
int GetReachedPassStep(int group, int coins);
int GetPassFocusStep();
bool HasPassRewardToReceive();
int GetPassPurchaseLogState(); // 1: bought, 2: not
std::string GetPassEventEndDateText();
}

namespace ServerEvents {
std::string FormatEventDate(int64_t seconds);
std::string FormatEventPeriodText(const ServerEventDB& event);
std::string GetModeEventPeriodText(IngameType mode);
bool IsEventHubOpen(EventHubType type);
syncDataType GetSyncKindOfContent(int contentId);
}
