// What the stage tells the client log at its start and its end.
#pragma once
#include <string>

struct StageStartLogRecord {
    int StageId = 0;
    std::string PlayKey;
    int Difficulty = 0;
    int ZoneId = 0;
    int TicketCount = 0;
    int TryCount = 0; // before this one
    std::string StartItems;
    int ClearedBefore = 0;
    int ModeCharacterId = 0, ModeCharacterLevel = 0;
    int StarCount = 0;
};

// What only the board knows of a play.
struct StageCourse {
    int RemainingTurns = 0, UsedTurns = 0;
    int Score = 0;
    int PlaySeconds = 0;
    int ShuffleCount = 0, MaxCombo = 0;
};

struct StageResultLogRecord {
    int StageId = 0;
    std::string PlayKey;
    int Difficulty = 0;
    int ZoneId = 0;
    int RemainingTurns = 0, TurnsUsed = 0;
    int Score = 0;
    int ClearGold = 0;
    int NewStars = 0, PrevStarCount = 0;
    int TicketCount = 0;
    int AvailableStars = 0;
    int TurnPurchaseCount = 0, GravityCount = 0, PlaySeconds = 0, ShuffleCount = 0;
    int MissionPercent = 0;
    std::string SpecialChipText, ItemUseText, ColourBlockText;
    int MaxCombo = 0;
    int ZoneFlag = 0; // by day: a new zone opened; by night: every stage of the zone was cleared
    int ResultCode = 0;
    int ClearStreak = 0;
    int FirstClearCode = 0;
    bool SkillUsed = false;
};
