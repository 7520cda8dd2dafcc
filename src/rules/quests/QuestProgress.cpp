#include "rules/quests/QuestProgress.h"
#include "engine/base/Log.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassRules.h"
#include "rules/passes/PassState.h"
#include "rules/quests/QuestRules.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "userdata/BlankBlocks.h"
#include "userdata/UserData.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SavedQuest)
}

using UserData::SavedQuest;

namespace {
using QuestRows = std::vector<const Table::tb_Quest*>;

constexpr auto PassCategories = {QuestCategoryType::PassBase, QuestCategoryType::PassDaily,
                                 QuestCategoryType::PassWeekly, QuestCategoryType::PassMonthly};

bool IsPassCategory(QuestCategoryType category) {
    return category == QuestCategoryType::PassTime || std::ranges::count(PassCategories, category) > 0;
}

// How often a counter has filled a goal.
int TimesReached(int value, int goal) {
    return goal == 0 ? 0 : int(std::min<int64_t>(int64_t(value) / goal, INT32_MAX));
}

// An id is never followed by that of another chain; a mistake in the table must not mix them all the same.
const Table::tb_Quest* GetNextStep(const Table::tb_Quest& row) {
    const auto* next = Table::Quest.TryGetActiveQuestById(row.Id + 1);
    return next && next->QuestConditionType == row.QuestConditionType && next->Step > row.Step ? next : nullptr;
}

// The clears of a title's quests are counted by quests that name the title.
QuestUpdateData CountClear(QuestTitleType countedFor, QuestTitleType title) {
    return {Quests::GetClearCondition(countedFor), std::string(SchemaNamesOf(title).NameOf(int(title))), 1};
}
}

namespace QuestProgressUpdater {
namespace {
// Quests that are open now, in the order in which they process a batch.
struct OpenQuests {
    QuestRows rows;
    int eventUniqueId = 0; // The run of the pass that they belong to.
};

OpenQuests GetOpenAchievements() {
    OpenQuests open;
    std::ranges::copy_if(Table::Quest.ActiveQuests, std::back_inserter(open.rows), [](const Table::tb_Quest* row) {
        return row->QuestCategoryType == QuestCategoryType::Achieve && row->Group == 0;
    });
    return open;
}

void AddOpenPassQuests(std::vector<OpenQuests>& open) {
    const auto* pass = Passes::GetEventForQuests();
    if (!pass || UserData::GetMaxStageId() < TableManager::GetConstInt(ConstKey::PassQuestMinStage)) return;
    if (!Passes::IsQelGroup(pass->Group)) { // A battle pass has quests of its own.
        if (const auto* rows = Table::Quest.TryGetQuestsByGroup(pass->Group)) open.push_back({*rows, pass->UniqueId});
        return;
    }
    OpenQuests daily{{}, pass->UniqueId}, base{{}, pass->UniqueId};
    for (const auto* row : Passes::GetTodayQuests())
        (row == Table::Quest.PassBaseQuest ? base : daily).rows.push_back(row);
    open.push_back(std::move(daily));
    open.push_back(std::move(base));
}

// The steps of one chain that wait for the same event.
struct Chain {
    SavedQuest* progress;
    const Table::tb_Quest *first, *last;
};

std::vector<Chain> FindChains(const OpenQuests& open, const QuestUpdateData& update) {
    QuestRows matches;
    std::ranges::copy_if(open.rows, std::back_inserter(matches), [&](const Table::tb_Quest* row) {
        return row->QuestConditionType == update.type && row->ConnectId == update.connectId;
    });
    std::ranges::stable_sort(matches, {}, &Table::tb_Quest::Step);
    std::vector<Chain> chains;
    for (const auto* row : matches) {
        auto* progress = SavedQuest::GetSavedQuest(*row);
        if (!progress) continue;
        const auto chain = std::ranges::find(chains, progress, &Chain::progress);
        if (chain == chains.end())
            chains.push_back({progress, row, row});
        else
            chain->last = row;
    }
    return chains;
}

RewardStateType Advance(const Chain& chain, int value) {
    SavedQuest& progress = *chain.progress;
    if (progress.questId == 0) {
        Log::Debug("quest {} begins", chain.first->Id);
        return progress.SetNewQuest(chain.first->Id, value);
    }
    const bool isOver = progress.questId == chain.last->Id && progress.state != RewardStateType::None;
    const bool repeats = chain.last->QuestCategoryType == QuestCategoryType::PassBase;
    return isOver && !repeats ? RewardStateType::None : progress.AddValue(value);
}

void Apply(const Batch& batch, const OpenQuests& open, std::vector<int>& achievedIds) {
    for (const QuestUpdateData& update : batch)
        for (const Chain& chain : FindChains(open, update)) {
            if (chain.progress->eventUniqueId != open.eventUniqueId)
                chain.progress->ResetByUniqueId(open.eventUniqueId);
            if (Advance(chain, update.value) == RewardStateType::Achieved)
                achievedIds.push_back(chain.progress->questId);
        }
}

// Reaching a goal is an event that other quests count.
Batch GetFollowUps(const std::vector<int>& achievedIds) {
    Batch batch;
    for (int id : achievedIds) {
        const auto* row = Table::Quest.TryGetQuestById(id);
        if (!row) continue;
        switch (row->QuestCategoryType) {
        case QuestCategoryType::PassDaily: batch.push_back({QuestConditionType::PassDailyClear, 1}); break;
        case QuestCategoryType::PassWeekly: batch.push_back({QuestConditionType::PassWeeklyClear, 1}); break;
        case QuestCategoryType::PassMonthly: batch.push_back({QuestConditionType::PassMonthlyClear, 1}); break;
        default: batch.push_back(CountClear(row->QuestTitleType, row->QuestTitleType));
        }
    }
    return batch;
}

void LogAchieved(int questId) {
    const auto* row = Table::Quest.TryGetQuestById(questId);
    if (!row) return;
    if (!IsPassCategory(row->QuestCategoryType) || row->QuestCategoryType == QuestCategoryType::PassTime)
        return ClientLogManager::WriteQuestGoalLog(questId, row->QuestTitleType);
    const bool repeats = row->QuestCategoryType == QuestCategoryType::PassBase;
    const auto* progress = repeats ? SavedQuest::GetSavedQuest(*row) : nullptr;
    ClientLogManager::WritePassQuestCompleteLog(questId, row->QuestCategoryType,
                                                progress ? TimesReached(progress->value, row->QuestGoalCount) : 0);
}

// The day's quests count for those of the week, which count for those of the season.
void ApplyTo(const std::vector<OpenQuests>& open, Batch batch) {
    while (!batch.empty()) {
        std::vector<int> achievedIds;
        for (const OpenQuests& quests : open) Apply(batch, quests, achievedIds);
        std::ranges::for_each(achievedIds, LogAchieved);
        batch = GetFollowUps(achievedIds);
    }
}
}

void ApplyQuestUpdates(const Batch& batch) {
    if (batch.empty()) return;
    UserData::Transaction([&] {
        RefreshCategories();
        std::vector<OpenQuests> open{GetOpenAchievements()};
        AddOpenPassQuests(open);
        ApplyTo(open, batch);
    });
}

void ApplyAchieveQuestUpdates(const Batch& batch) {
    if (!batch.empty()) UserData::Transaction([&] { ApplyTo({GetOpenAchievements()}, batch); });
}

void RefreshCategories() {
    for (const auto category : {QuestCategoryType::PassDaily, QuestCategoryType::PassWeekly})
        SavedQuest::CheckAndSetPassQuest(category, TimeStamp::GetDayOfWeek());
}
}

namespace UserData {
namespace {
RemainRewardType GetRemainType(QuestCategoryType category) {
    switch (category) {
    case QuestCategoryType::PassMonthly: return RemainRewardType::PassQuestMonthly;
    case QuestCategoryType::PassWeekly: return RemainRewardType::PassQuestWeekly;
    case QuestCategoryType::PassBase: return RemainRewardType::Pass;
    default: return RemainRewardType::PassQuestDaily;
    }
}

QuestRows GetRowsToReset(int passGroup, QuestCategoryType category, int day) {
    if (Passes::IsQelGroup(passGroup)) {
        if (category == QuestCategoryType::PassDaily) return Table::Quest.DailyResetQuests;
        if (category == QuestCategoryType::PassBase) {
            const auto* base = Passes::GetQuestBySlot(day, 1);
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

bool SavedQuest::IsCleared(const Table::tb_Quest& row) const {
    return value >= row.QuestGoalCount;
}

// ---- Progress ----

RewardStateType SavedQuest::AddValue(int addValue) {
    auto result = RewardStateType::None;
    if (const auto* row = Table::Quest.TryGetActiveQuestById(questId)) {
        const int before = value;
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
    questId = newQuestId;
    return AddValue(addValue);
}

void SavedQuest::AddClearTime(int clearedId) {
    clearTimes.push_back({clearedId, TimeStamp::GetServerNow()});
}

// The counter continues, so the next step may be reached at once.
bool SavedQuest::MoveToNextStep(const Table::tb_Quest& row) {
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
    const auto* row = Table::Quest.TryGetActiveQuestById(questId);
    if (state != RewardStateType::Achieved || !row) return false;
    return Transaction([&] {
        if (row->QuestCategoryType == QuestCategoryType::Achieve) {
            if (MoveToNextStep(*row) && row->QuestTitleType != QuestTitleType::None)
                QuestProgressUpdater::ApplyQuestUpdates(
                    {CountClear(row->QuestTitleType, Table::Quest.TryGetQuestById(questId)->QuestTitleType)});
            ClientLogManager::WriteQuestRewardLog(row->Id, row->QuestTitleType, rewards);
            return;
        }
        const bool repeats = row->QuestCategoryType == QuestCategoryType::PassBase;
        if (repeats && row->QuestGoalCount != 0) value = int(int64_t(value) % row->QuestGoalCount);
        state = repeats ? RewardStateType::None : RewardStateType::Received;
        UpdateDataToDB();
        ClientLogManager::WritePassQuestRewardLog(row->Id, row->QuestCategoryType, rewards);
        if (row->QuestCategoryType == QuestCategoryType::PassTime) Passes::ReplaceTimeAttackQuest();
    });
}

void SavedQuest::SetAutoRewarded() {
    for (int steps = 0; steps < 100 && state == RewardStateType::Achieved; ++steps)
        if (const auto* row = Table::Quest.TryGetActiveQuestById(questId)) MoveToNextStep(*row);
}

// ---- Resets ----

void SavedQuest::ResetByUniqueId(int uniqueId) {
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
    if (!row || !IsPassCategory(row->QuestCategoryType)) return;
    const Rewards::Claim claim = Rewards::ClaimOf(*row);
    if (!claim.isOpen()) return;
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
    for (auto* progress : GetAllQuestInfo()) {
        progress->ContinueGrownChain();
        progress->RemoveIfOfOldPass();
    }
}

void SavedQuest::ContinueGrownChain() {
    const auto* row = Table::Quest.TryGetQuestById(questId);
    const auto* next = state == RewardStateType::Received && row ? GetNextStep(*row) : nullptr;
    if (!next) return;
    questId = next->Id;
    state = RewardStateType::None;
    UpdateDataToDB();
}

void SavedQuest::RemoveIfOfOldPass() {
    constexpr int keptGroups = 3;
    const int passGroup = Passes::GetCurrentGroup();
    const auto* row = Table::Quest.TryGetQuestById(id);
    if (passGroup < 1 || !row || row->Group < 1 || std::ranges::count(PassCategories, row->QuestCategoryType) == 0)
        return;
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
    if (questId != other.questId || value != other.value || state != other.state) KeepLocalState();
}
}
