// Steps, quests and rewards of a season's pass.
#pragma once
#include "protocol/Enums.h"
#include <string>

enum class EventFormType : int;
enum class PassSide;
namespace Table {
struct tb_Pass;
struct tb_PassReward;
struct tb_Quest;
}

namespace UserData {
class SavedPassEvent;
}

namespace Rewards {
struct Claim; // See rules/goods/RewardRules.h.
Claim ClaimOf(const Table::tb_PassReward& step, PassSide side);
// Claims the repeated reward Passes::GetRepeatRewardCount times, for the medals beyond the last step.
Claim ClaimOfRepeats(const Table::tb_Pass& pass);
}

namespace Passes {
constexpr bool IsQelGroup(int group) {
    return group > 99;
}
int GetQuestSlot(QuestCategoryType category, int questId);
int GetQuestMultiple(const Table::tb_Quest& quest);    // The factor by which a bought pass multiplies medals.
bool PaysQuest(const Table::tb_Quest& quest);          // The endless quest of a battle pass pays only its buyers.
int GetQuestRewardCount(const Table::tb_Quest& quest); // For all rounds of a repeated quest, not doubled by time.
constexpr int MakeDailyQuestId(int day, int slot) {
    return day * 1'000 + slot - 2; // The first two slots hold the base quest and the one against time.
}
constexpr int GetPassDailyQuestBase(int day) {
    return day < 10 ? day * 1'000 : 0;
}
bool IsWithinTimeLimit(int start, int end);
std::string GetAtlasName(EventFormType form);
const Table::tb_PassReward* GetRewardStepForPoints(int group, int coins);
int GetReachedStep(int group, int coins);
int GetFocusStep();
bool HasRewardToReceive();
int GetPurchaseLogState();                                      // 1: bought, 2: not.
int GetPassBlockOwnState(const UserData::SavedPassEvent& pass); // The same for any run.
std::string GetEndDateText();
}
