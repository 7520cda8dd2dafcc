/*
 * Feeds reported events into the saved progress of the quests that are open. A listener on
 * Reported starts a transaction, refreshes the pass categories, collects achievements and pass
 * quests, and applies the batch to them. Rows that share one saved block are treated as a chain
 * and advance together. Goals reached in a round are logged and turned into a new batch, and the
 * rounds go on until no new batch comes out.
 */
#include "rules/quests/QuestProgress.h"
#include "engine/base/Log.h"
#include "rules/events/PassState.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestLog.h"
#include "rules/quests/QuestRules.h"
#include "rules/quests/SavedQuest.h"
#include "tables/Names.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

using UserData::SavedQuest;

namespace QuestProgressUpdater {
namespace {
using QuestRows = std::vector<const Table::tb_Quest*>;

// Quests that are open now, in the order in which they process a batch.
struct OpenQuests {
    QuestRows rows;
    // Stays 0 for achievements, which belong to no run.
    int eventUniqueId = 0; // The run of the pass that they belong to.
};

OpenQuests GetOpenAchievements() {
    OpenQuests open;
    std::ranges::copy_if(Table::Quest.ActiveQuests, std::back_inserter(open.rows), [](const Table::tb_Quest* row) {
        return row->QuestCategoryType == QuestCategoryType::Achieve && row->Group == 0;
    });
    return open;
}

// Adds nothing while no pass counts or the player is below the stage that opens pass quests.
void AddOpenPassQuests(std::vector<OpenQuests>& open) {
    const auto* pass = Passes::GetEventForQuests();
    if (!pass || UserData::GetMaxStageId() < TableManager::GetConstInt(ConstKey::PassQuestMinStage)) return;
    if (!Passes::IsQelGroup(pass->Group)) { // A fair has quests of its own.
        if (const auto* rows = Table::Quest.TryGetQuestsByGroup(pass->Group)) open.push_back({*rows, pass->UniqueId});
        return;
    }
    // The base quest gets a list of its own behind the day's quests, so it takes each batch after
    // them.
    OpenQuests daily{{}, pass->UniqueId}, base{{}, pass->UniqueId};
    for (const auto* row : Passes::GetTodayQuests())
        (row == Table::Quest.PassBaseQuest ? base : daily).rows.push_back(row);
    open.push_back(std::move(daily));
    open.push_back(std::move(base));
}

// The steps of one chain that wait for the same event.
struct Chain {
    // Also the chain's identity: FindChains puts rows with the same pointer together.
    SavedQuest* progress;
    const Table::tb_Quest *first, *last;
};

std::vector<Chain> FindChains(const OpenQuests& open, const QuestUpdateData& update) {
    QuestRows matches;
    std::ranges::copy_if(open.rows, std::back_inserter(matches), [&](const Table::tb_Quest* row) {
        return row->QuestConditionType == update.type && row->ConnectId == update.connectId;
    });
    // Sorting by step makes the first row met the chain's lowest step and the last one its
    // highest.
    std::ranges::stable_sort(matches, {}, &Table::tb_Quest::Step);
    std::vector<Chain> chains;
    for (const auto* row : matches) {
        auto* progress = SavedQuest::GetSavedQuest(*row);
        // A row without saved progress cannot advance and is left out.
        if (!progress) continue;
        const auto chain = std::ranges::find(chains, progress, &Chain::progress);
        if (chain == chains.end())
            chains.push_back({progress, row, row});
        else
            chain->last = row;
    }
    return chains;
}

// Adds the value to the chain's current quest and returns the state that results. Achieved tells
// Apply that a goal was reached just now.
RewardStateType Advance(const Chain& chain, int value) {
    SavedQuest& progress = *chain.progress;
    if (progress.questId == 0) {
        Log::Debug("quest {} begins", chain.first->Id);
        return progress.SetNewQuest(chain.first->Id, value);
    }
    const bool isOver = progress.questId == chain.last->Id && progress.state != RewardStateType::None;
    const bool repeats = chain.last->QuestCategoryType == QuestCategoryType::PassBase;
    // A chain whose last step is reached takes no more values and reports None, or it would be
    // achieved again with each event. The base quest goes on counting.
    return isOver && !repeats ? RewardStateType::None : progress.AddValue(value);
}

void Apply(const Batch& batch, const OpenQuests& open, std::vector<int>& achievedIds) {
    for (const QuestUpdateData& update : batch)
        for (const Chain& chain : FindChains(open, update)) {
            // Progress from another run must be reset before the value is added, or old counts
            // would carry over into this pass.
            if (chain.progress->eventUniqueId != open.eventUniqueId)
                chain.progress->ResetByUniqueId(open.eventUniqueId);
            // The id is read after Advance, since that may have put a first quest into an empty
            // block.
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
        // The other categories, achievements among them, are counted by their title.
        default: batch.push_back(Quests::CountClear(row->QuestTitleType, row->QuestTitleType));
        }
    }
    return batch;
}

void LogAchieved(int questId) {
    const auto* row = Table::Quest.TryGetQuestById(questId);
    if (!row) return;
    if (!std::ranges::count(Quests::PassCategories, row->QuestCategoryType))
        return ClientLogManager::WriteQuestGoalLog(questId, row->QuestTitleType);
    const bool repeats = row->QuestCategoryType == QuestCategoryType::PassBase;
    // Only a repeated quest needs its progress, to tell how often the goal has been reached; the
    // others log 0.
    const auto* progress = repeats ? SavedQuest::GetSavedQuest(*row) : nullptr;
    ClientLogManager::WritePassQuestCompleteLog(
        questId, row->QuestCategoryType, progress ? SavedQuest::TimesReached(progress->value, row->QuestGoalCount) : 0);
}

// The day's quests count for those of the week, which count for those of the season.
void ApplyTo(const std::vector<OpenQuests>& open, Batch batch) {
    // A daily goal in one round becomes a PassDailyClear of 1 in the next, which may complete a
    // weekly quest, and so on. A round that achieves nothing leaves the batch empty and ends the
    // loop.
    while (!batch.empty()) {
        std::vector<int> achievedIds;
        for (const OpenQuests& quests : open) Apply(batch, quests, achievedIds);
        // Logging waits until all lists have taken the batch, so a repeated quest logs its value
        // at the end of the round.
        std::ranges::for_each(achievedIds, LogAchieved);
        batch = GetFollowUps(achievedIds);
    }
}
}

// Initializing this constant registers the listener; its value is not used.
static const bool isListening = [] {
    Reported.Add([](const Batch& batch) {
        UserData::Transaction([&] {
            // Must come before the batch is applied, so that the values count for the quests of
            // the current day and week.
            RefreshCategories();
            std::vector<OpenQuests> open{GetOpenAchievements()};
            AddOpenPassQuests(open);
            ApplyTo(open, batch);
        });
    });
    return true;
}();

// Reaches achievements only: the follow-ups go to the same list, and pass quests are neither
// refreshed nor advanced. An empty batch starts no transaction.
void ApplyAchieveQuestUpdates(const Batch& batch) {
    if (!batch.empty()) UserData::Transaction([&] { ApplyTo({GetOpenAchievements()}, batch); });
}

void RefreshCategories() {
    for (const auto category : {QuestCategoryType::PassDaily, QuestCategoryType::PassWeekly})
        SavedQuest::CheckAndSetPassQuest(category, TimeStamp::GetDayOfWeek());
}
}
