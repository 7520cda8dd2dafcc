// Stars turned into rewards: one block a step, with those of its rows that were claimed.
#pragma once
#include "rules/log/LogContext.h"
#include "userdata/SyncDataBase.h"

namespace UserData {
class SyncDataStarAdventure : public SyncDataBase {
public:
    static constexpr syncDataType Kind = syncDataType::Staradventure;

    int id = 0;
    std::vector<int> rewards;
    std::vector<int> clearTimes; // one for each of the rewards

    SyncDataStarAdventure() = default;
    explicit SyncDataStarAdventure(int id);

    static SyncDataStarAdventure* GetSyncDataStarAdventure(int id);
    static std::vector<SyncDataStarAdventure*> GetAllPointRewardInfo();
    static RewardStateType CheckAbleReceiveReward(int rowId);
    static void SetRewarded(int rowId, morvLogType logType, LogKey key); // after the grant
    static void ResetRewarded(int rowId);

    bool GetRewarded(int rowId) const;
    bool AddRewarded(int rowId);
    void CheckRewardMigration(); // marks every mission of the step

    void CheckValidation() override;
    void CheckUpdateSyncDataDifference(SyncDataBase& serverData) override;

    DESCRIBE(SyncDataStarAdventure, SyncDataBase, id, rewards, clearTimes)

private:
    void RemoveRewarded(int rowId);
};
}
