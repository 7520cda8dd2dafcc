// Stores what a play leaves in the player's file: stars, streaks, gold, quests and records. Its start and its end are
// one transaction each.
#pragma once
#include "protocol/Enums.h"
#include "rules/plays/StageClear.h"
#include "rules/plays/StageLog.h"

class StageScene;
enum class IngameFailureType : int;

class PlayRecorder {
public:
    explicit PlayRecorder(const StageScene& stage) : stage_(stage) {}

    bool RecordStart();                           // Spends the heart. False if the play can't be stored.
    void KeepWin();                               // The next start records it, should the game die before RecordClear.
    bool RecordClear();                           // False if the result can't be stored; it can be tried again.
    void LeaveWin();                              // Tries a last time, if nothing could store it.
    void RecordGiveUp(IngameFailureType failure); // Does nothing once an end is recorded.
    void RecordNoMoves();                         // The board is to blame: the heart comes back.
    bool IsRunning() const { return isRunning_; } // Since its start was stored, until an end is recorded.
    const StageClearResult& GetResult() const { return result_; }

    int boughtTurns = 0; // How often turns were bought.

private:
    void ForgetPlay(); // The next play inherits nothing of this one.
    void AddPlayQuestProgress(IngameType mode, std::vector<QuestUpdateData>& updates) const;
    StageCourse DescribeCourse() const;
    WonPlay DescribeWin(int score, int gold) const;

    const StageScene& stage_;
    WonPlay win_;
    StageClearResult result_;
    double startTime_ = 0; // Real time, in seconds.
    bool isRunning_ = false, isWinOpen_ = false;
};
