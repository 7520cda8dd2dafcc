/*
 * Picks the quests that a pass offers on a given day, works out what they pay, and keeps rewards
 * that were earned but not taken. Slots drive the choice: the base quest is fixed, the daily ones
 * follow from the day, and the one against time is drawn and then held in the user data until it
 * is replaced. Looking up that slot can therefore write, even through GetTodayQuests. Leftover
 * rewards wait in a list per RemainRewardType, which a claim pays out and empties in one
 * transaction.
 */
#include "rules/quests/PassQuests.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/SavedRemainReward.h"
#include "rules/log/ClientLogManager.h"
#include "rules/quests/SavedQuest.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"

namespace Passes {
// The event still counts at its CloseTime itself. If a pass is saved, it must be of the same run
// and not yet rewarded; with none saved, the open event is enough.
const ServerEventDB* GetEventForQuests() {
    const auto* event = ServerEvents::Get(int(ServerEventKind::Pass));
    const auto* pass = GetSaved();
    if (!event || event->CloseTime < uint32_t(TimeStamp::GetServerNow())) return nullptr;
    const bool isOfThisRun = !pass || (pass->id == event->UniqueId && !pass->CheckRewarded());
    return isOfThisRun ? event : nullptr;
}

std::vector<const Table::tb_Quest*> GetTodayQuests() {
    std::vector<const Table::tb_Quest*> quests;
    for (int slot = BaseSlot; slot <= LastDailySlot; ++slot)
        if (const auto* quest = GetQuestBySlot(TimeStamp::GetDayOfWeek(), slot)) quests.push_back(quest);
    return quests;
}

// excludedId matters only for a new draw in TimeSlot. Null means that the slot is empty.
const Table::tb_Quest* GetQuestBySlot(int day, int slot, int excludedId) {
    if (slot == BaseSlot) return Table::Quest.PassBaseQuest;
    if (slot == TimeSlot) {
        if (const int heldId = UserData::GetTimeAttackQuestId()) {
            const auto* held = Table::Quest.TryGetQuestById(heldId);
            // A held id that the table does not know is replaced at once, and the draw limit is
            // not asked.
            return held ? held : DrawTimeAttackQuest(0);
        }
        const bool mayDraw =
            UserData::GetTimeAttackQuestCount() < TableManager::GetConstInt(ConstKey::TimeAttackDrawLimit);
        return mayDraw ? DrawTimeAttackQuest(excludedId) : nullptr;
    }
    if (slot < FirstDailySlot || slot > LastDailySlot) return nullptr;
    const int id = Table::Quest.GetDailyQuestIdByGroup(MakeDailyQuestId(day, slot));
    return id ? Table::Quest.TryGetQuestById(id) : nullptr;
}

const Table::tb_Quest* DrawTimeAttackQuest(int excludedId) {
    const auto* quest = Table::Quest.DrawPassTimeQuest(excludedId);
    if (!quest) return nullptr;
    // The id and the raised count belong in one transaction: a quest held without its count would
    // escape the draw limit.
    UserData::Transaction([&] {
        UserData::SetTimeAttackQuestId(quest->Id);
        UserData::SetTimeAttackQuestCount(UserData::GetTimeAttackQuestCount() + 1);
        if (auto* progress = UserData::SavedQuest::GetSavedQuest(*quest))
            progress->ResetQuestBaseData(); // Its time begins now.
    });
    return quest;
}

// Called for its side effect: the lookup draws a quest if none is held, and its result is dropped.
void RefreshTimeAttackQuest(int excludedId) {
    if (GetCurrentEvent()) GetQuestBySlot(TimeStamp::GetDayOfWeek(), TimeSlot, excludedId);
}

void ReplaceTimeAttackQuest() {
    const int replacedId = UserData::GetTimeAttackQuestId();
    // The held id must go first, or GetQuestBySlot would just return it. If the draw limit is
    // reached, the slot stays empty.
    UserData::SetTimeAttackQuestId(0);
    RefreshTimeAttackQuest(replacedId);
}

// ---- What they ask and pay ----

int GetQuestSlot(QuestCategoryType category, int questId) {
    switch (category) {
    case QuestCategoryType::PassBase: return BaseSlot;
    case QuestCategoryType::PassTime: return TimeSlot;
    // Undoes MakeDailyQuestId: day 3 and slot 4 give 3002, and 3002 % 1'000 + 3 - 1 is 4 again.
    case QuestCategoryType::PassDaily: return questId % 1'000 + FirstDailySlot - 1;
    default: return 0;
    }
}

// A pass with a shop multiplies what its quests bring, except for the one that never ends.
int GetQuestMultiple(const Table::tb_Quest& quest) {
    if (IsQelGroup(quest.Group) || quest.QuestCategoryType == QuestCategoryType::PassBase) return 1;
    const auto* pass = Table::Pass.TryGetPassByGroup(quest.Group);
    // A missing pass or a multiple below 1 counts as 1, so that the table cannot wipe out a
    // reward.
    return pass ? std::max(pass->StageCoinMultiple, 1) : 1;
}

bool PaysQuest(const Table::tb_Quest& quest) {
    return quest.QuestCategoryType != QuestCategoryType::PassBase || IsQel() || IsHeldPurchased();
}

// A base quest with goal 10 and value 25 pays 2 rounds, and one below its goal still counts as 1.
// The product is formed in 64 bits and capped at INT32_MAX.
int GetQuestRewardCount(const Table::tb_Quest& quest) {
    const auto* progress = UserData::SavedQuest::GetSavedQuest(quest);
    const bool isRepeated = quest.QuestCategoryType == QuestCategoryType::PassBase && quest.QuestGoalCount > 0;
    const int rounds = isRepeated && progress ? std::max(progress->value / quest.QuestGoalCount, 1) : 1;
    const int64_t count = int64_t(quest.RewardCount) * rounds * (IsHeldPurchased() ? GetQuestMultiple(quest) : 1);
    return int(std::min<int64_t>(count, INT32_MAX));
}

// An end at or before the start fails, while exactly the limit passes. The 64-bit difference
// cannot overflow.
bool IsWithinTimeLimit(int start, int end) {
    const int64_t seconds = int64_t(end) - start;
    return seconds > 0 &&
           seconds <= int64_t(TableManager::GetConstInt(ConstKey::TimeAttackMinutes)) * TimeStamp::SecondsPerMinute;
}

// ---- Rewards that wait to be taken ----

void AddRemainReward(RemainRewardType remainType, DataGroupType type, int id, int count, MorvLogType logType) {
    UserData::SavedRemainReward::AddRemainReward(remainType, type, id, count, logType, 0);
}

bool HasRemainReward(RemainRewardType remainType) {
    const auto* waiting = UserData::SavedRemainReward::GetSavedRemainReward(int(remainType));
    return waiting && !waiting->listReward.empty();
}

// Nullopt means that there is no saved list; empty lines mean that nothing was in it or that the
// transaction failed.
std::optional<RewardLines> ClaimRemainRewards(RemainRewardType remainType) {
    auto* waiting = UserData::SavedRemainReward::GetSavedRemainReward(int(remainType));
    if (!waiting) return {};
    RewardLines granted;
    const bool isStored = UserData::Transaction([&] {
        // The loop runs over a copy, so a change to listReward during a grant cannot upset it. The
        // list is emptied after the last grant, within the same transaction.
        for (const auto& reward : std::vector(waiting->listReward)) {
            const auto logType = MorvLogType(reward.log);
            Append(granted, RewardManager::GiveReward(DataGroupType(reward.type), reward.id, reward.count, logType,
                                                      ClientLogManager::NewKey(logType)));
        }
        waiting->ResetRemainRewardData();
    });
    return isStored ? granted : RewardLines();
}

void ResetRemainRewards(RemainRewardType remainType) {
    auto* waiting = UserData::SavedRemainReward::GetSavedRemainReward(int(remainType));
    if (waiting) waiting->ResetRemainRewardData();
}
}
