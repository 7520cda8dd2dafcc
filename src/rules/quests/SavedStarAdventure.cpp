/*
 * Tracks which star adventure rows were claimed, in one block per step found by the row's
 * ReferenceId. Claiming a mission spends available stars, and the sum of the claimed missions'
 * points is the used star count, which in turn opens the step rows. GetRewardState derives a state
 * from these counts at each call, so no state is saved. SetRewarded does the marking, spending,
 * quest update and log in one transaction.
 */
#include "rules/quests/SavedStarAdventure.h"
#include "rules/goods/RewardTexts.h"
#include "rules/goods/Stars.h"
#include "rules/log/QuestEvents.h"
#include "rules/quests/QuestLog.h"
#include "rules/stages/PlayState.h"
#include "tables/StarAdventure.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SavedStarAdventure)

SavedStarAdventure::SavedStarAdventure(int id) : id(id) {
    Key = MakeSyncKey(Kind, id);
}

SavedStarAdventure* SavedStarAdventure::GetSavedStarAdventure(int id) {
    return FindBlock<SavedStarAdventure>(id);
}

std::vector<SavedStarAdventure*> SavedStarAdventure::GetAllPointRewardInfo() {
    return GetObjectList<SavedStarAdventure>();
}

RewardStateType SavedStarAdventure::GetRewardState(int rowId) {
    const auto* row = Table::StarAdventure.TryGetStarAdventureById(rowId);
    if (!row) return RewardStateType::None;
    const auto* step = GetSavedStarAdventure(row->ReferenceId);
    const bool isReceived = step && step->GetRewarded(rowId);
    // With 7 stars available, an unclaimed mission of 5 is Achieved; once claimed it is Received,
    // however few stars are left. A claimed step row, however, shows None while the used stars are
    // below its points.
    if (isReceived && !row->IsStepRow()) return RewardStateType::Received; // A mission's stars are spent.
    const int stars = row->IsStepRow() ? GetUsedStarCount() : PlayState::GetAvailableStarCount();
    if (stars < row->Point) return RewardStateType::None;
    return isReceived ? RewardStateType::Received : RewardStateType::Achieved;
}

void SavedStarAdventure::SetRewarded(int rowId, MorvLogType logType, LogKey key) {
    const auto* row = Table::StarAdventure.TryGetStarAdventureById(rowId);
    if (!row) return;
    Transaction([&] {
        auto* step = GetSavedStarAdventure(row->ReferenceId);
        if (!step) step = &Create<SavedStarAdventure>(row->ReferenceId);
        // Only the first marking spends stars and counts for quests, so a repeated call does not
        // charge twice. Step rows cost nothing.
        if (step->AddRewarded(rowId)) {
            if (!row->IsStepRow()) RewardManager::UseStars(row->Point, logType, key);
            QuestProgressUpdater::ApplyQuestUpdates({{QuestConditionType::GetStarreward, 1}});
        }
        // Written after the spending, so the star counts in the log are the new ones.
        ClientLogManager::WriteStarAdventureLog(
            rowId, row->IsStepRow(), row->Point, GetUsedStarCount(), PlayState::GetAvailableStarCount(),
            RewardTexts::FormatStarAdventurePart(*row), RewardTexts::FormatStarAdventureItem(*row));
    });
}

void SavedStarAdventure::ResetRewarded(int rowId) {
    const auto* row = Table::StarAdventure.TryGetStarAdventureById(rowId);
    // The used star count is left alone here; RecountUsedStars works it out from the remaining
    // rewards.
    if (auto* step = row ? GetSavedStarAdventure(row->ReferenceId) : nullptr) step->RemoveRewarded(rowId);
}

void SavedStarAdventure::RecountUsedStars() {
    int stars = 0;
    for (const auto* step : GetAllPointRewardInfo())
        for (const int rowId : step->rewards) {
            const auto* row = Table::StarAdventure.TryGetActiveStarAdventureById(rowId);
            // Claimed missions of 5 and 8 points give 13; step rows and rows that are no longer
            // active add nothing.
            if (row && !row->IsStepRow()) stars += row->Point;
        }
    if (stars != GetUsedStarCount()) SetUsedStarCount(stars);
}

bool SavedStarAdventure::GetRewarded(int rowId) const {
    return std::ranges::find(rewards, rowId) != rewards.end();
}

bool SavedStarAdventure::AddRewarded(int rowId) {
    if (GetRewarded(rowId)) return false;
    rewards.push_back(rowId);
    // Both lists grow together, so a reward and its time share one index.
    clearTimes.push_back(TimeStamp::GetServerNow());
    UpdateDataToDB();
    return true;
}

void SavedStarAdventure::RemoveRewarded(int rowId) {
    const auto last = std::find(rewards.rbegin(), rewards.rend(), rowId);
    if (last == rewards.rend()) return;
    // A reverse iterator's base lies one past its element, hence the 1. For rewards 4, 7, 4 and
    // row 4, the place is 2, and only that entry goes.
    const auto place = last.base() - 1 - rewards.begin();
    rewards.erase(rewards.begin() + place);
    // The list of times may be shorter than the rewards, and then there is no time to erase.
    if (place < std::ssize(clearTimes)) clearTimes.erase(clearTimes.begin() + place);
    UpdateDataToDB();
}

void SavedStarAdventure::MarkMissions() {
    const auto missions = Table::StarAdventure.MissionsByStepId.find(id);
    if (missions == Table::StarAdventure.MissionsByStepId.end()) return;
    // This only marks: no stars are spent, no quest advances and no log is written. Missions
    // already marked are skipped.
    for (const auto* mission : missions->second) AddRewarded(mission->Id);
}

void SavedStarAdventure::CheckValidation() {
    const auto check = [](int rowId) {
        if (!Table::StarAdventure.TryGetActiveStarAdventureById(rowId))
            TableManager::AddTableVerificationResult(
                fmt::format("the player has the unknown star adventure row {}", rowId));
    };
    check(id);
    std::ranges::for_each(rewards, check);
}

void SavedStarAdventure::TakeDifference(SavedBlock& serverData) {
    // The order of the rewards counts as well, while differing times alone do not.
    if (rewards != static_cast<SavedStarAdventure&>(serverData).rewards) KeepLocalState();
}
}
