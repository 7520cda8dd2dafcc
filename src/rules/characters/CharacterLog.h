// The client log's lines about friends, costumes, profiles and collections.
#pragma once
#include "rules/log/LogContext.h"

namespace ClientLogManager {
// One state of the profile. WriteSetProfileLog takes two of these, so the caller must copy the old
// state before changing it.
struct ShownProfile {
    int imageId = 0, frameId = 0, backId = 0;
    std::string nickname;
};

void WriteCharacterChoiceLog(int oldId, int oldLevel, int newId, int grade, int level);
void WriteCharacterActiveLog(int id, int grade, int acquireCode);
// The key must be the one under which the cause was stored, or the line carries default values for
// it.
void WriteCharacterExpChangeLog(int id, int grade, int level, const std::string& before, int count,
                                const std::string& after, LogKey key, MorvLogType logType, bool isRandom);
// Both levels are numbers, and the new one comes first.
void WriteCharacterLevelUpLog(int id, int grade, int level, int oldLevel, int goldSpent, int gold,
                              const std::string& parts);
void WriteCharacterSkinChoiceLog(int id, int grade, int level, int oldSkin, int skin);
void WriteGetSkinLog(int skinId, int shopId);
void WriteSummonLog(int groupId, int grade, int gold, int diamonds, int skinCoins);
void WriteProfileActiveLog(MorvLogType logType, int profileId);
void WriteSetProfileLog(const ShownProfile& before, const ShownProfile& after);
// The progress is a ready text of owned and total, such as one made from 3 and 5. The flag must
// agree with it, as nothing here compares them.
void WriteCollectionCollectedLog(bool isComplete, int groupId, int collectionType, const std::string& progress,
                                 int targetId);
void WriteCollectionRewardLog(int collectionId, int collectionType, const std::string& rewards);
}
