// Stores what a play leaves in the player's file: stars, streaks, gold, quests and records. Its start and its end are
// one transaction each.
#pragma once
#include "protocol/Enums.h"
#include "userdata/RewardInfo.h"
#include <vector>

class StageScene;
struct QuestUpdateData;
struct StageCourse;
enum class IngameFailureType : int;
namespace ClientLogManager {
struct StageEnd;
}

struct StageClearResult {
    int goldBefore = 0;
    RewardLines rewards; // The player owns them already.
    int stars = 0;
    int score = 0;
    int albumId = 0; // The album of the piece that was found, or 0.
    bool isSkipped = false;
};

class PlayRecorder {
public:
    explicit PlayRecorder(const StageScene& stage) : stage_(stage) {}

    void RecordStart();                           // Spends the heart.
    bool RecordClear(int gold);                   // False if the result can't be stored.
    void RecordGiveUp(IngameFailureType failure); // Does nothing once an end is recorded.
    void ForgetPlay();                            // The next play inherits nothing of this one.
    bool HasEnd() const { return hasEnd_; }
    const StageClearResult& GetResult() const { return result_; }

    int boughtTurns = 0; // How often turns were bought.

private:
    void AddPlayQuestProgress(IngameType mode, std::vector<QuestUpdateData>& updates) const;
    StageCourse DescribeCourse() const;
    void RecordLeagueClear(ClientLogManager::StageEnd& end, std::vector<QuestUpdateData>& quests);
    void RecordNightClear(int stage, ClientLogManager::StageEnd& end, std::vector<QuestUpdateData>& quests);
    void RecordNormalClear(int stage, ClientLogManager::StageEnd& end, std::vector<QuestUpdateData>& quests);
    void GiveResult(DataGroupType type, int id, int count, MorvLogType cause);
    void GrantCharacterBonus(IngameType mode);

    const StageScene& stage_;
    StageClearResult result_;
    int gold_ = 0;         // What the clear pays.
    double startTime_ = 0; // Real time, in seconds.
    bool hasEnd_ = false;
};
