/*
 * Keeps the progress of quest chains, one block per chain under the id of its first step. AddValue
 * counts and marks a goal as reached, and SetRewarded then settles the claim: an achievement moves
 * to its next step, the base quest of the pass starts over with the remainder, and other quests
 * stay received until a reset. Daily and weekly resets go from CheckAndSetPassQuest through
 * SetPassQuest to ResetQuestData, which puts an unclaimed reward aside before it clears the state.
 * At game start, finished chains pick up new steps and blocks of old passes are removed.
 */
#include "rules/quests/SavedQuest.h"
#include "engine/base/Log.h"
#include "rules/events/PassState.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedRemainReward.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/QuestEvents.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestLog.h"
#include "rules/quests/QuestRules.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "userdata/BlankBlocks.h"
#include "userdata/UserData.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SavedQuest)

namespace {
using QuestRows = std::vector<const Table::tb_Quest*>;

bool IsOfPass(QuestCategoryType category) {
    return category == QuestCategoryType::PassTime || std::ranges::count(Quests::PassCategories, category) > 0;
}

// An id is never followed by that of another chain; a mistake in the table must not mix them all the same.
const Table::tb_Quest* GetNextStep(const Table::tb_Quest& row) {
    // Steps have consecutive ids. If step 3 is followed by step 1 of another chain, the step test
    // fails and the chain ends, even if both have the same condition.
    const auto* next = Table::Quest.TryGetActiveQuestById(row.Id + 1);
    return next && next->QuestConditionType == row.QuestConditionType && next->Step > row.Step ? next : nullptr;
}

RemainRewardType GetRemainType(QuestCategoryType category) {
    switch (category) {
    case QuestCategoryType::PassMonthly: return RemainRewardType::PassQuestMonthly;
    case QuestCategoryType::PassWeekly: return RemainRewardType::PassQuestWeekly;
    case QuestCategoryType::PassBase: return RemainRewardType::Pass;
    default: return RemainRewardType::PassQuestDaily;
    }
}

QuestRows GetRowsToReset(int passGroup, QuestCategoryType category, int day) {
    // For these groups the daily quests come from one list and only the base quest of the given
    // day is reset. Other categories use the general look-up, which ignores the day.
    if (Passes::IsQelGroup(passGroup)) {
        if (category == QuestCategoryType::PassDaily) return Table::Quest.DailyResetQuests;
        if (category == QuestCategoryType::PassBase) {
            const auto* base = Passes::GetQuestBySlot(day, Passes::BaseSlot);
            return base ? QuestRows{base} : QuestRows();
        }
    }
    return Table::Quest.TryGetQuestsByGroupAndCategory(passGroup, category).value_or(QuestRows());
}
}

SavedQuest::SavedQuest(int id) : id(id), time(TimeStamp::GetServerNow()) {
    Key = MakeSyncKey(Kind, id);
}

// ---- Look-ups ----

SavedQuest* SavedQuest::GetSavedQuest(int id) {
    return FindBlock<SavedQuest>(id);
}

SavedQuest* SavedQuest::GetSavedQuest(int group, QuestCategoryType category, QuestConditionType condition,
                                      std::string_view connectId) {
    // Step 1 is asked for whatever step the chain has reached, because the block lies under the
    // first quest's id. A chain that has not begun still yields a block.
    const int id = Quests::FindIdByKey(group, category, condition, connectId, 1);
    return id == 0 ? nullptr : &FindOrBlank<SavedQuest>(id, id);
}

SavedQuest* SavedQuest::GetSavedQuest(const Table::tb_Quest& row) {
    return GetSavedQuest(row.Group, row.QuestCategoryType, row.QuestConditionType, row.ConnectId);
}

SavedQuest* SavedQuest::GetSavedAchieveQuest(QuestConditionType condition, std::string_view connectId) {
    return GetSavedQuest(0, QuestCategoryType::Achieve, condition, connectId);
}

std::vector<SavedQuest*> SavedQuest::GetAllQuestInfo() {
    return GetObjectList<SavedQuest>();
}

// This is the state of the chain's present step, even if tableId names another step of it.
RewardStateType SavedQuest::GetQuestState(int tableId) {
    const auto* row = Table::Quest.TryGetQuestById(tableId);
    const auto* progress = row ? GetSavedQuest(*row) : nullptr;
    return progress ? progress->state : RewardStateType::None;
}

bool SavedQuest::ReceiveQuestReward(int tableId, const RewardLines& rewards) {
    const auto* row = Table::Quest.TryGetQuestById(tableId);
    auto* progress = row ? GetSavedQuest(*row) : nullptr;
    return progress && progress->SetRewarded(rewards);
}

int SavedQuest::TimesReached(int value, int goal) {
    // A counter of 25 has filled a goal of 10 twice. The wider type keeps the quotient from
    // overflowing before it is capped.
    return goal == 0 ? 0 : int(std::min<int64_t>(int64_t(value) / goal, INT32_MAX));
}

bool SavedQuest::IsCleared(const Table::tb_Quest& row) const {
    return value >= row.QuestGoalCount;
}

// ---- Progress ----

RewardStateType SavedQuest::AddValue(int addValue) {
    auto result = RewardStateType::None;
    if (const auto* row = Table::Quest.TryGetActiveQuestById(questId)) {
        const int before = value;
        // The sum is formed in 64 bits and held to the int range, so a full counter stays at its
        // limit instead of wrapping round.
        value = int(std::clamp<int64_t>(int64_t(value) + addValue, INT32_MIN, INT32_MAX));
        if (IsCleared(*row) && state == RewardStateType::None) {
            result = state = RewardStateType::Achieved;
            AddClearTime(questId);
            atime = TimeStamp::GetServerNow();
        }
        const int goal = row->QuestGoalCount;
        if (row->QuestCategoryType == QuestCategoryType::PassBase &&
            TimesReached(before, goal) < TimesReached(value, goal))
            result = RewardStateType::Achieved;
    }
    UpdateDataToDB();
    return result;
}

RewardStateType SavedQuest::SetNewQuest(int newQuestId, int addValue) {
    // Value and state are kept: the count runs on, and AddValue can only mark the goal as reached
    // if the state is None.
    questId = newQuestId;
    return AddValue(addValue);
}

void SavedQuest::AddClearTime(int clearedId) {
    clearTimes.push_back({clearedId, TimeStamp::GetServerNow()});
}

// The counter continues, so the next step may be reached at once.
bool SavedQuest::MoveToNextStep(const Table::tb_Quest& row) {
    // Received remains if no step follows, and ContinueGrownChain looks for exactly that. With a
    // count of 120 and a next goal of 110, the state goes straight to Achieved.
    state = RewardStateType::Received;
    const auto* next = GetNextStep(row);
    if (next) {
        questId = next->Id;
        state = RewardStateType::None;
    }
    const bool isReached = next && IsCleared(*next);
    if (isReached) {
        state = RewardStateType::Achieved;
        AddClearTime(questId);
    }
    UpdateDataToDB();
    return isReached;
}

bool SavedQuest::SetRewarded(const RewardLines& rewards) {
    // The row is fetched before the chain moves on, so the log below names the claimed step and
    // not the next one.
    const auto* row = Table::Quest.TryGetActiveQuestById(questId);
    if (state != RewardStateType::Achieved || !row) return false;
    return Transaction([&] {
        if (row->QuestCategoryType == QuestCategoryType::Achieve) {
            // A next step that is reached at once never passes through AddValue, so its clear is
            // counted here. By now questId is already the new step.
            if (MoveToNextStep(*row) && row->QuestTitleType != QuestTitleType::None)
                QuestProgressUpdater::ApplyQuestUpdates(
                    {Quests::CountClear(row->QuestTitleType, Table::Quest.TryGetQuestById(questId)->QuestTitleType)});
            ClientLogManager::WriteQuestRewardLog(row->Id, row->QuestTitleType, rewards);
            return;
        }
        const bool repeats = row->QuestCategoryType == QuestCategoryType::PassBase;
        // What exceeds the goal is carried over: a count of 22 with a goal of 10 becomes 2. A goal
        // of 0 must not be divided by.
        if (repeats && row->QuestGoalCount != 0) value = int(int64_t(value) % row->QuestGoalCount);
        state = repeats ? RewardStateType::None : RewardStateType::Received;
        UpdateDataToDB();
        ClientLogManager::WritePassQuestRewardLog(row->Id, row->QuestCategoryType, rewards);
        if (row->QuestCategoryType == QuestCategoryType::PassTime) Passes::ReplaceTimeAttackQuest();
    });
}

void SavedQuest::SetAutoRewarded() {
    // Passes over reached steps without paying them: with a count of 120 and goals of 50, 100 and
    // 150 it stops at the third. The limit also ends the loop if the row is unknown, as the state
    // would then stay Achieved.
    for (int steps = 0; steps < 100 && state == RewardStateType::Achieved; ++steps)
        if (const auto* row = Table::Quest.TryGetActiveQuestById(questId)) MoveToNextStep(*row);
}

// ---- Resets ----

void SavedQuest::ResetByUniqueId(int uniqueId) {
    // The chain is back to not begun, but the clear times and the start of the period stay, unlike
    // in ResetQuestBaseData.
    eventUniqueId = uniqueId;
    questId = value = atime = 0;
    state = RewardStateType::None;
    UpdateDataToDB();
}

void SavedQuest::ResetQuestBaseData() {
    questId = value = atime = 0;
    state = RewardStateType::None;
    clearTimes.clear();
    time = TimeStamp::GetServerNow();
    UpdateDataToDB();
}

void SavedQuest::ResetQuestData() {
    Transaction([this] {
        // This must come first, since a claim is only open while the state is still Achieved. The
        // quest id survives the reset, so the same quest starts again.
        KeepUnclaimedReward();
        if (Passes::IsStaleBlock())
            state = RewardStateType::Off;
        else {
            value = atime = 0;
            state = RewardStateType::None;
            time = TimeStamp::GetServerNow();
        }
        UpdateDataToDB();
    });
}

void SavedQuest::KeepUnclaimedReward() {
    const auto* row = Table::Quest.TryGetQuestById(questId);
    if (!row || !IsOfPass(row->QuestCategoryType)) return;
    const Rewards::Claim claim = Rewards::ClaimOf(*row);
    if (!claim.isOpen()) return;
    // This only chooses the log type. The amount is the quest's reward count times the claim's
    // factor, so a count of 5 is kept as 10 for a won time attack.
    const bool isMultiplied = Passes::IsHeldPurchased() && Passes::GetQuestMultiple(*row) > 1;
    Passes::AddRemainReward(GetRemainType(row->QuestCategoryType), row->DataGroupType, row->RewardId,
                            Passes::GetQuestRewardCount(*row) * claim.times,
                            isMultiplied ? MorvLogType::PassQuestRewardMultiplied : MorvLogType::PassQuestReward);
}

void SavedQuest::MigrateNightZoneClear() {
    constexpr int firstOld = 6'000'700, lastOld = 6'000'704, shift = 1'000;
    const auto migrate = [](int& quest) {
        const bool isOld = quest >= firstOld && quest <= lastOld;
        if (isOld) quest += shift;
        return isOld;
    };
    // Quest 6000702 becomes 6001702. A second run finds no old id here and changes nothing.
    if (!migrate(questId)) return;
    for (IdTime& clear : clearTimes) migrate(clear.id);
    UpdateDataToDB();
}

// ---- Periods of the pass ----

bool SavedQuest::CheckResetQuest(QuestCategoryType category) {
    switch (category) {
    case QuestCategoryType::PassWeekly: return GetWeeklyQuestId() != TimeStamp::GetWednesdayWeekKey();
    case QuestCategoryType::PassDaily: return !TimeStamp::IsToday(GetDailyQuestLastTime());
    default: return false;
    }
}

bool SavedQuest::CheckAndSetPassQuest(QuestCategoryType category, int dayValue) {
    if (!CheckResetQuest(category)) return false;
    // Without the pass event this call does nothing and the stored period stays as it was, so the
    // next check finds the reset due again.
    SetPassQuest(category, dayValue);
    return true;
}

void SavedQuest::SetPassQuest(QuestCategoryType category, int dayValue) {
    if (!ServerEvents::Get(int(ServerEventKind::Pass))) return;
    Transaction([&] {
        ResetQuest(category, dayValue);
        SetPassQuestIndexTime(category);
    });
}

void SavedQuest::ResetQuest(QuestCategoryType category, int dayValue) {
    // The group is the saved one, not the current one, so the reset applies to the pass that the
    // player's progress belongs to.
    const int group = Passes::GetSavedGroup();
    if (group == 0) return;
    for (const auto* row : GetRowsToReset(group, category, dayValue))
        if (auto* progress = GetSavedQuest(row->Id)) progress->ResetQuestData();
}

void SavedQuest::SetPassQuestIndexTime(QuestCategoryType category) {
    if (category == QuestCategoryType::PassWeekly) SetWeeklyQuestId(TimeStamp::GetWednesdayWeekKey());
    if (category != QuestCategoryType::PassDaily) return;
    SetDailyQuestLastTime(TimeStamp::GetServerNow());
    SetTimeAttackQuestCount(0);
    Passes::ReplaceTimeAttackQuest();
}

void SavedQuest::CheckNextQuestAtGameStart() {
    // The list holds its own pointers, so a block may remove itself during the loop. Removal comes
    // last so that nothing uses the block afterwards.
    for (auto* progress : GetAllQuestInfo()) {
        progress->ContinueGrownChain();
        progress->RemoveIfOfOldPass();
    }
}

void SavedQuest::ContinueGrownChain() {
    const auto* row = Table::Quest.TryGetQuestById(questId);
    const auto* next = state == RewardStateType::Received && row ? GetNextStep(*row) : nullptr;
    if (!next) return;
    // The count is not compared with the new goal here; the next AddValue tests the whole count
    // and may then mark the step as reached.
    questId = next->Id;
    state = RewardStateType::None;
    UpdateDataToDB();
}

void SavedQuest::RemoveIfOfOldPass() {
    constexpr int keptGroups = 3;
    const int passGroup = Passes::GetCurrentGroup();
    const auto* row = Table::Quest.TryGetQuestById(id);
    if (passGroup < 1 || !row || row->Group < 1 ||
        std::ranges::count(Quests::PassCategories, row->QuestCategoryType) == 0)
        return;
    // The saved group is kept whatever its age. Otherwise, with the current group at 10, group 8
    // stays and group 7 goes.
    const bool isUnsettled = row->Group == Passes::GetSavedGroup();
    if (isUnsettled || passGroup - row->Group < keptGroups) return;
    Log::Debug("quest {} belongs to a pass of long ago", id);
    Remove();
}

// ---- Checks ----

void SavedQuest::CheckValidation() {
    const int present = questId ? questId : id;
    if (!Table::Quest.TryGetActiveQuestById(present))
        TableManager::AddTableVerificationResult(fmt::format("the player has the unknown quest {}", present));
}

void SavedQuest::TakeDifference(SavedBlock& serverData) {
    const auto& other = static_cast<SavedQuest&>(serverData);
    // Only these three fields decide; differing times or clear times do not keep the local state.
    if (questId != other.questId || value != other.value || state != other.state) KeepLocalState();
}
}
