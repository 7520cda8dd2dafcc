// Rewards that were earned but not claimed before their period ended: they wait here, one block a kind.
#pragma once
#include "userdata/SavedBlock.h"

enum class RemainRewardType {
    None,
    LeagueDaily_NOUSE,
    LeagueRank_NOUSE,
    PassQuestDaily,
    PassQuestWeekly,
    PassQuestMonthly,
    Pass,
    OccupyLog
};

namespace UserData {
struct SimpleRewardInfo {
    int type = 0, id = 0, count = 0;
    int log = 0;     // The MorvLogType of the grant.
    int eventid = 0; // 0: it comes from a pass quest.
    DESCRIBE_RECORD(SimpleRewardInfo, void, type, id, count, log, eventid)
};

class SavedRemainReward : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::RemainReward;

    int id = 0; // A RemainRewardType.
    std::vector<SimpleRewardInfo> listReward;

    SavedRemainReward() = default;
    explicit SavedRemainReward(int id);

    static SavedRemainReward* GetSavedRemainReward(int id);
    static std::vector<SavedRemainReward*> GetAllRemainReward();
    static void AddRemainReward(RemainRewardType remainType, DataGroupType type, int id, int count, MorvLogType logType,
                                int eventId);

    void ResetRemainRewardData();

    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedRemainReward, SavedBlock, id, listReward)

private:
    void AddRemainRewardData(const SimpleRewardInfo& reward);
    void SumRemainRewardData(const SimpleRewardInfo& reward); // Adds it to the entry of the same thing and event.
};
}
