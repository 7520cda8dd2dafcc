// Stars turned into rewards: one block a step, with those of its rows that were claimed.
#pragma once
#include "rules/log/LogContext.h"
#include "userdata/SavedBlock.h"

namespace UserData {
class SavedStarAdventure : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Staradventure;

    int id = 0;
    std::vector<int> rewards;
    std::vector<int> clearTimes; // When each of the rewards was claimed.

    SavedStarAdventure() = default;
    explicit SavedStarAdventure(int id);

    static SavedStarAdventure* GetSavedStarAdventure(int id);
    static std::vector<SavedStarAdventure*> GetAllPointRewardInfo();
    static RewardStateType GetRewardState(int rowId);
    static void SetRewarded(int rowId, MorvLogType logType, LogKey key); // Call it after the grant.
    static void ResetRewarded(int rowId);
    static void RecountUsedStars(); // From the rewards that were claimed.

    bool GetRewarded(int rowId) const;
    bool AddRewarded(int rowId);
    void MarkMissions(); // Marks every mission of the step.

    void CheckValidation() override;
    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedStarAdventure, SavedBlock, id, rewards, clearTimes)

private:
    void RemoveRewarded(int rowId);
};
}
