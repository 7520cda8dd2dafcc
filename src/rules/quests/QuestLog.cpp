/*
 * Turns quest events into rows of the client log by assigning values to named columns and handing
 * them to Write. The plain quest lines need only their arguments. The pass lines also read the
 * current pass at the moment of writing, so a pass that has changed since the quest was reached is
 * logged in its new state.
 */
#include "rules/quests/QuestLog.h"
#include "rules/events/PassState.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/RewardTexts.h"
#include "rules/log/LogColumns.h"
#include "util/GameIds.h"

namespace ClientLogManager {
using namespace Columns;

namespace {
// A pass that is not bought gives the default text in place of its id.
std::string CurrentPassIdWhenBought() {
    return Passes::IsCurrentPurchased() ? std::to_string(Passes::GetCurrentUniqueId()) : Texts::DefaultText;
}
}

void WriteQuestGoalLog(int questId, QuestTitleType title) {
    Write(LogId::QuestGoal, entity_code = Entity::Quest, entity_id = questId, entity_grade = title);
}

void WriteQuestRewardLog(int questId, QuestTitleType title, const RewardLines& rewards) {
    Write(LogId::QuestReward, entity_code = Entity::Quest, entity_id = questId, entity_grade = title,
          use_num1 = Rewards::SumGold(rewards), use_num2 = Rewards::SumDiamond(rewards),
          data_str1 = RewardTexts::FormatItemLog(rewards), data_str2 = RewardTexts::FormatProfileLog(rewards),
          data_str3 = RewardTexts::FormatCharacterLog(rewards));
}

void WritePassQuestCompleteLog(int questId, QuestCategoryType category, int times) {
    Write(LogId::PassQuestComplete, entity_id = questId, entity_lv = Passes::GetPurchaseLogState(),
          entity_dbid = CurrentPassIdWhenBought(), entity_grade = category, data_num2 = times,
          data_str1 = Passes::GetEndDateText());
}

void WritePassQuestRewardLog(int questId, QuestCategoryType category, const RewardLines& rewards) {
    // Only the first reward is logged; without rewards, id and count are those of a default
    // RewardInfo.
    const RewardInfo reward = rewards.empty() ? RewardInfo{} : rewards.front();
    // new_num1 is the count held right now, so it includes the reward only if that was granted
    // before this call.
    Write(LogId::PassQuestReward, entity_id = questId, entity_lv = Passes::GetPurchaseLogState(),
          entity_dbid = CurrentPassIdWhenBought(), entity_grade = category, use_num1 = reward.id,
          new_num1 = RewardManager::GetCount(reward.id), data_num1 = reward.count,
          data_str1 = Passes::GetEndDateText());
}

void WriteStarAdventureLog(int rowId, bool isStep, int point, int usedStars, int availableStars,
                           const std::string& parts, const std::string& items) {
    // With point 30, a step writes grade 2, level 30 and use_num2 0; anything else writes grade 1,
    // level 0 and use_num2 30.
    Write(LogId::StarAdventureAchievement, entity_id = rowId, entity_grade = isStep ? 2 : 1,
          entity_lv = isStep ? point : 0, use_num2 = isStep ? 0 : point, new_num1 = usedStars,
          new_num2 = availableStars, data_str1 = parts, data_str3 = items);
}
}
