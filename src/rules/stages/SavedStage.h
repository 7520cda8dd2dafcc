// The player's progress on one stage, by day and by night. Operations on the night take the id of either.
#pragma once
#include "userdata/SavedBlock.h"

namespace UserData {
class SavedStage : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Stage;

    int id = 0;
    int starCount = 0, score = 0; // The best of each, not always of the same play.
    int repeat = 0;               // Clears by day.
    int nightClear = 0, nightReward = 0;
    int nightRepeat = 0;
    int clearTime = 0, nclearTime = 0;
    int tryCount = 0, nightTryCount = 0;
    std::string oid;  // The play of the best score.
    std::string noid; // The last clear by night.

    SavedStage() = default;
    SavedStage(int id, int starCount, int score, std::string oid);

    static SavedStage* GetSavedStage(int id);
    static std::vector<SavedStage*> GetAllStageInfo();
    static int UpdateStageRecord(int id, int score, int starCount, const std::string& oid); // The stars gained.

    static int GetRepeatCount(int id);
    static int AddRepeatCount(int id);
    static void UpdateClearTime(int id);
    static int GetTryCount(int id);
    static int AddTryCount(int id);

    static int GetNightRepeatCount(int id);
    static int AddNightRepeatCount(int id, const std::string& oid);
    static int GetNightTryCount(int id);
    static int AddNightTryCount(int id);
    static bool IsNightCleared(int id);
    static void SetNightClear(int id);
    static void ResetNightClear(int id);
    static bool CheckNightReward(int id);
    static void SetNightReward(int id);
    static bool CheckOpenNightMode(); // All stars of the zones that the night asks for.

    // True after enough failures for extra turns to be offered.
    static bool IsBonusTurnFailureState(int id);
    static bool IsNightBonusTurnFailureState(int id);
    static bool IsLeagueBonusTurnFailureState();

    void SetScore(int score, const std::string& oid);
    int SetStarCount(int starCount); // The stars gained.
    void UpdateClearTimeData();

    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedStage, SavedBlock, id, starCount, score, repeat, nightClear, nightReward, nightRepeat, clearTime,
             nclearTime, tryCount, nightTryCount, oid, noid)
};
}
