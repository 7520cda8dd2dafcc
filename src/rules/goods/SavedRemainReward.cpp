/*
 * Stores unclaimed rewards in one block for each RemainRewardType, with the type as its id.
 * AddRemainReward finds or creates the block, then appends the reward or, for the occupy log, adds
 * it to a matching entry. That log is a running sum of item changes by event, which TakeDifference
 * compares with the service's copy to catch up on items used elsewhere.
 */
#include "rules/goods/SavedRemainReward.h"
#include "engine/base/Log.h"
#include "rules/goods/RewardGrants.h"
#include "rules/log/ClientLogManager.h"
#include "userdata/UserData.h"

namespace UserData {
DESCRIBED_BLOCK(SavedRemainReward)

SavedRemainReward::SavedRemainReward(int id) : id(id) {
    Key = MakeSyncKey(Kind, id);
}

SavedRemainReward* SavedRemainReward::GetSavedRemainReward(int id) {
    return FindBlock<SavedRemainReward>(id);
}

std::vector<SavedRemainReward*> SavedRemainReward::GetAllRemainReward() {
    return GetObjectList<SavedRemainReward>();
}

void SavedRemainReward::AddRemainReward(RemainRewardType remainType, DataGroupType type, int id, int count,
                                        MorvLogType logType, int eventId) {
    auto* block = GetSavedRemainReward(int(remainType));
    if (!block) block = &Create<SavedRemainReward>(int(remainType));
    const SimpleRewardInfo reward{int(type), id, count, int(logType), eventId};
    // The occupy log must hold one sum for an item and event, since TakeDifference compares single
    // entries. Other kinds keep their grants apart.
    if (remainType == RemainRewardType::OccupyLog)
        block->SumRemainRewardData(reward);
    else
        block->AddRemainRewardData(reward);
    block->UpdateDataToDB();
}

void SavedRemainReward::AddRemainRewardData(const SimpleRewardInfo& reward) {
    listReward.push_back(reward);
}

void SavedRemainReward::SumRemainRewardData(const SimpleRewardInfo& reward) {
    const auto same = std::ranges::find_if(listReward, [&](const SimpleRewardInfo& other) {
        // The log type isn't compared, so a merged entry keeps the one it was first made with.
        return other.type == reward.type && other.id == reward.id && other.eventid == reward.eventid;
    });
    if (same == listReward.end())
        AddRemainRewardData(reward);
    else
        same->count = int(std::clamp<int64_t>(int64_t(same->count) + reward.count, INT32_MIN, INT32_MAX));
}

void SavedRemainReward::ResetRemainRewardData() {
    listReward.clear();
    UpdateDataToDB();
}

// Items used in occupy play elsewhere: what the service has counted down further is taken back here too.
void SavedRemainReward::TakeDifference(SavedBlock& serverData) {
    constexpr auto logType = MorvLogType::OccupyuseMigration;
    if (id != int(RemainRewardType::OccupyLog)) return;
    for (const SimpleRewardInfo& theirs : static_cast<SavedRemainReward&>(serverData).listReward) {
        // The iterator is good only until AddRemainReward below, which may make the list grow.
        const auto ours = std::ranges::find_if(listReward, [&](const SimpleRewardInfo& reward) {
            return reward.eventid == theirs.eventid && reward.id == theirs.id;
        });
        // A missing entry counts as 0. With -3 here and -5 there the difference is -2, so two more
        // items are taken away. With -1 there it is 2, and nothing happens.
        const int difference = theirs.count - (ours == listReward.end() ? 0 : ours->count);
        if (difference >= 0) continue;
        // The log and the stock must change together. If only the stock did, the next comparison
        // would find the same difference and take the items again.
        Transaction([&] {
            AddRemainReward(RemainRewardType::OccupyLog, DataGroupType::Item, theirs.id, difference, logType,
                            theirs.eventid);
            RewardManager::GiveReward(DataGroupType::Item, theirs.id, difference, logType,
                                      ClientLogManager::NewKey(logType));
        });
        Log::Debug("item {}: {} used elsewhere", theirs.id, -difference);
    }
}
}
