/*
 * Answers questions about the steps, quests and rewards of a pass from the tables, the saved pass
 * and the player's medals. The step functions rely on goals that rise from row to row. A claim
 * bundles two callbacks: isOpen reads the state when it is called, and mark leads to
 * Passes::MarkRewardReceived. IsCurrentPurchased asks about the running event, IsHeldPurchased
 * about the saved pass, which may have ended already; claims and quest payouts use the second, so
 * they still work during a settlement.
 */
#include "rules/passes/PassRules.h"
#include "rules/events/EventRules.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/passes/PassState.h"
#include "rules/quests/SavedQuest.h"
#include "tables/EventFormType.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/TimeStamp.h"

namespace {
// A side whose reward has the type None never waits, or its step would look unclaimed forever.
bool HasUnreceivedReward(const Table::tb_PassReward& row) {
    const auto waits = [&](PassSide side) {
        return row.GetReward(side).type != DataGroupType::None && !Passes::IsRewardReceived(row.Id, side);
    };
    return waits(PassSide::Free) || (Passes::IsCurrentPurchased() && waits(PassSide::Paid));
}
}

namespace Rewards {
Claim ClaimOf(const Table::tb_PassReward& step, PassSide side) {
    const auto logType = side == PassSide::Paid ? MorvLogType::PassPaidReward : MorvLogType::PassFreeReward;
    const auto isOpen = [logType, side, id = step.Id] {
        return (side == PassSide::Free || Passes::IsHeldPurchased()) && Passes::HasEnoughPoints(logType, id) &&
               !Passes::IsRewardReceived(id, side);
    };
    const auto mark = [side, id = step.Id](const RewardLines& lines) { Passes::MarkRewardReceived(id, side, lines); };
    return {.logType = logType, .isOpen = isOpen, .mark = mark, .tableId = step.Id};
}

// Repeats have no row of their own: the id 0 sends MarkRewardReceived to the branch that takes
// medals away.
Claim ClaimOfRepeats(const Table::tb_Pass& pass) {
    return {.logType = MorvLogType::PassRepeatReward,
            .isOpen = [] { return Passes::GetRepeatRewardCount() > 0; },
            .mark = [](const RewardLines& lines) { Passes::MarkRewardReceived(0, PassSide::Paid, lines); },
            .tableId = pass.Group};
}
}

namespace Passes {
// For daily quests this undoes MakeDailyQuestId: day 3 and slot 5 make 3'003, and 3 + 2 is slot 5
// again. 0 means no slot.
int GetQuestSlot(QuestCategoryType category, int questId) {
    switch (category) {
    case QuestCategoryType::PassBase: return 1;
    case QuestCategoryType::PassTime: return 2;
    case QuestCategoryType::PassDaily: return questId % 1'000 + 2;
    default: return 0;
    }
}

// A pass with a shop multiplies what its quests bring, except for the one that never ends.
int GetQuestMultiple(const Table::tb_Quest& quest) {
    if (IsQelGroup(quest.Group) || quest.QuestCategoryType == QuestCategoryType::PassBase) return 1;
    const auto* pass = Table::Pass.TryGetPassByGroup(quest.Group);
    return pass ? std::max(pass->StageCoinMultiple, 1) : 1;
}

bool PaysQuest(const Table::tb_Quest& quest) {
    return quest.QuestCategoryType != QuestCategoryType::PassBase || IsQel() || IsHeldPurchased();
}

// A base quest with goal 10, reward 5 and progress 35 pays 3 rounds, so 15; below its goal it
// still counts one round. Another quest with reward 5 and a multiple of 2 pays a buyer 10.
int GetQuestRewardCount(const Table::tb_Quest& quest) {
    const auto* progress = UserData::SavedQuest::GetSavedQuest(quest);
    const bool isRepeated = quest.QuestCategoryType == QuestCategoryType::PassBase && quest.QuestGoalCount > 0;
    const int rounds = isRepeated && progress ? std::max(progress->value / quest.QuestGoalCount, 1) : 1;
    const int64_t count = int64_t(quest.RewardCount) * rounds * (IsHeldPurchased() ? GetQuestMultiple(quest) : 1);
    return int(std::min<int64_t>(count, INT32_MAX));
}

// The limit itself still counts: with 10 minutes, 600 seconds pass and 601 do not. An end at or
// before the start fails.
bool IsWithinTimeLimit(int start, int end) {
    const int64_t seconds = int64_t(end) - start;
    return seconds > 0 &&
           seconds <= int64_t(TableManager::GetConstInt(ConstKey::TimeAttackMinutes)) * TimeStamp::SecondsPerMinute;
}

std::string GetAtlasName(EventFormType form) {
    return fmt::format("Pass{}{}", Passes::IsQel() ? "Qel" : "Battle", EnumText(form));
}

// Gives the step being worked towards, not the one reached: with goals 0, 10 and 20, 10 medals
// give the row of 20. Beyond the last goal it stays at the last row.
const Table::tb_PassReward* GetRewardStepForPoints(int group, int coins) {
    const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(group);
    if (!rows || rows->empty()) return nullptr;
    const auto next = std::find_if(rows->begin(), rows->end(), [&](const auto* row) { return row->GoalCount > coins; });
    return next == rows->end() ? rows->back() : *next;
}

// With goals 0, 10 and 20, 15 medals give the second step. The result is 1 if even the first goal
// is out of reach, and 0 without rows.
int GetReachedStep(int group, int coins) {
    const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(group);
    if (!rows || rows->empty()) return 0;
    int step = 1;
    for (const auto* row : *rows) {
        if (row->GoalCount > coins) break;
        step = row->Step;
    }
    return step;
}

// Follows NextId from the first row and stops at the first reward that waits. If a goal out of
// reach comes first, the step before it is the focus.
int GetFocusStep() {
    const auto* pass = Passes::GetSaved();
    const auto* rows = pass ? Table::PassReward.TryGetPassRewardsByGroup(pass->eventGroup) : nullptr;
    if (!rows || rows->empty()) return 0;
    const int coins = RewardManager::GetPassCoin();
    const auto stepOf = [](int id) {
        const auto* row = Table::PassReward.TryGetPassRewardById(id);
        return row ? row->Step : 0;
    };
    for (const auto* row = rows->front(); row; row = Table::PassReward.TryGetPassRewardById(row->NextId)) {
        if (coins < row->GoalCount) return stepOf(row->PreId);
        if (HasUnreceivedReward(*row)) return row->Step;
        if (row->NextId == 0) return stepOf(row->PreId);
    }
    return 0;
}

// Walks back from the step being worked towards. That row is usually not reached yet, so each goal
// is compared again.
bool HasRewardToReceive() {
    const auto* pass = Passes::GetSaved();
    if (!pass) return false;
    const int coins = RewardManager::GetPassCoin();
    // The first row is not asked: what it gives comes with the purchase.
    for (const auto* row = GetRewardStepForPoints(pass->eventGroup, coins); row && row->PreId != 0;
         row = Table::PassReward.TryGetPassRewardById(row->PreId))
        if (coins >= row->GoalCount && HasUnreceivedReward(*row)) return true;
    return false;
}

int GetPurchaseLogState() {
    return Passes::IsCurrentPurchased() ? 1 : 2;
}

int GetPassBlockOwnState(const UserData::SavedPassEvent& pass) {
    return pass.id == UserData::GetPassUniqueId() ? 1 : 2;
}

std::string GetEndDateText() {
    const auto* event = Passes::GetCurrentEvent();
    return event ? ServerEvents::FormatDate(event->EndTime) : Texts::DefaultText;
}
}
