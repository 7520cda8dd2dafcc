// The player's progress on one zone of the world map.
#pragma once
#include "userdata/SavedBlock.h"

namespace UserData {
struct SimpleStageInfo {
    int id = 0, star = 0, score = 0;
    DESCRIBE_RECORD(SimpleStageInfo, void, id, star, score)
};

class SavedZone : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Zone;

    int id = 0;
    int probeRewardTime = 0; // The start of the last wish that was rewarded.
    RewardStateType clearRewarded = RewardStateType::None;
    std::vector<SimpleStageInfo> listStage;
    int starCount = 0;
    bool enter = false; // The player has been in the zone.

    SavedZone() = default;
    explicit SavedZone(int id);

    static SavedZone* GetSavedZone(int id);
    static SavedZone* GetSavedZoneByStage(int stage);
    static std::vector<SavedZone*> GetAllZoneInfo();
    static bool CheckCreateNewZone(int stage); // True if it is the last stage of its zone, and another zone follows.
    static int GetZoneStarCount(int id);
    static void AddZoneStarCount(int stage, int addStarCount);

    RewardStateType GetClearRewarded() const { return clearRewarded; }
    bool HasUnclaimedReward() const;
    void ForcedUpdateToClearRewardedState();
    void SetClearRewarded(RewardStateType state);
    void ResetReward();
    void SetProbeRewardTime(int startTime);
    bool CheckProbeRewardDuplication(int startTime) const; // True if the wish of this time was not rewarded yet.
    const SimpleStageInfo* GetStageRecord(int stage) const;
    void UpdateEnterState();
    bool GetEnterState() const { return enter; }

    void CheckValidation() override;
    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedZone, SavedBlock, id, probeRewardTime, clearRewarded, listStage, starCount, enter)
};
}
