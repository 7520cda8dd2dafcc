// The client log's lines about plays.
#pragma once
#include "engine/base/Reflect.h"
#include "rules/plays/StageRules.h"

struct StageStartLogRecord {
    int stageId = 0;
    std::string playKey;
    int difficulty = 0;
    int zoneId = 0;
    int ticketCount = 0;
    int tryCount = 0; // Earlier tries.
    std::string startItems;
    int clearedBefore = 0;
    int modeCharacterId = 0, modeCharacterLevel = 0;
    int starCount = 0;
};

// Facts of a play that only the board knows.
struct StageCourse {
    int remainingTurns = 0, usedTurns = 0;
    int score = 0;
    int scoreBeforeBonus = 0, bonusScore = 0; // Remaining turns bring points of their own, which count in neither.
    int playSeconds = 0;
    int shuffleCount = 0, minCombo = 0, maxCombo = 0;
    std::string brokenChips; // "object:count,…"
    DESCRIBE_RECORD(StageCourse, void, remainingTurns, usedTurns, score, scoreBeforeBonus, bonusScore, playSeconds,
                    shuffleCount, minCombo, maxCombo, brokenChips)
};

struct StageResultLogRecord {
    int stageId = 0;
    std::string playKey;
    int difficulty = 0;
    int zoneId = 0;
    int remainingTurns = 0, turnsUsed = 0;
    int score = 0;
    int clearGold = 0;
    int newStars = 0, prevStarCount = 0;
    int ticketCount = 0;
    int availableStars = 0;
    int turnPurchaseCount = 0, gravityCount = 0, playSeconds = 0, shuffleCount = 0;
    int missionPercent = 0;
    std::string specialChipText, itemUseText, colourBlockText;
    int maxCombo = 0;
    int zoneFlag = 0; // Day: a new zone opened. Night: the whole zone is cleared.
    int resultCode = 0;
    int clearStreak = 0;
    int firstClearCode = 0;
    bool skillUsed = false;
};

namespace ClientLogManager {
struct StageEnd {
    int stageId = 0;
    StageCourse course;
    bool isCleared = false;
    IngameFailureType failure = IngameFailureType::None;
    int clearGold = 0;
    int newStars = 0, prevStarCount = 0;
    bool zoneFlag = false;
    bool isFirstClear = false;
    int clearStreak = 0;
};

void WriteStageStartLog(IngameType mode, const StageStartLogRecord& record);
bool WriteStageEnd(const StageEnd& end); // False if no stage was running.
void WriteStageEndLog(IngameType mode, const StageResultLogRecord& record);
void WriteUnfinishedStageClose(); // The game is quit during a stage.
int GetMissionProgress(bool isCleared);
void WriteGravityChangeLog(int gravity);
void WriteIngameTurnLog(int turns, int price, int currencyId, const std::string& items);
}
