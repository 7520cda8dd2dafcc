// What a won stage leaves in the player's file: stars, streaks, gold, quests and records.
#pragma once
#include "rules/log/QuestEvents.h"
#include "rules/plays/StageLog.h"
#include "userdata/RewardInfo.h"

namespace Table {
struct tb_Zone;
}

struct WonPlay {
    int stars = 1;
    int gold = 0; // With the bonus; only the first clear by day pays it.
    StageCourse course;
    std::vector<QuestUpdateData> quests; // What the board has counted for them.
    DESCRIBE_RECORD(WonPlay, void, stars, gold, course, quests)
};

struct StageClearResult {
    int goldBefore = 0;
    RewardLines rewards; // The player owns them already.
    int stars = 0;
    int score = 0;
    int albumId = 0; // The album of the piece that was found, or 0.
    bool isSkipped = false;
};

namespace Stages {
StageClearResult RecordClear(const WonPlay& play); // Of IngameState's stage, within a transaction.
}

namespace Rewards {
struct Claim;                              // See rules/goods/RewardRules.h.
Claim ClaimOf(const Table::tb_Zone& zone); // The gift for a zone that the player has finished.
}
