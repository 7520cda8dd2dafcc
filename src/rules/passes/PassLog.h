// The client log's lines about passes and wish lamps.
#pragma once
#include "userdata/RewardInfo.h"

namespace ClientLogManager {
// Declares the writers of pass and wish lamp lines with the data they take. Both lamp writers
// share CrystalLog, so a lamp's end and its reward are described by the same facts. The numbers of
// CrystalEndKind go into the record unchanged, so renumbering them would change what logged lines
// mean.
enum class CrystalEndKind { Finished = 1, CompletedInstantly = 2, Cancelled = 3 };
struct CrystalLog {
    int zoneId = 0, starTier = 0, starCount = 0;
    int elapsedSeconds = 0;
    std::string characterIds;
    int wishNo = 0;
};

void WritePassActiveLog(int group, int shopId, const std::string& endDate, const std::string& rewards, int uniqueId);
// uniqueId reaches the record only if isBought is true.
void WritePassProgressRewardLog(bool isBought, int step, int goal, int coins, const std::string& endDate, int uniqueId,
                                const std::string& freeRewards, const std::string& paidRewards);
void WriteCrystalEndLog(CrystalEndKind kind, const CrystalLog& lamp, int costItemId, int cost, int balance);
void WriteCrystalRewardLog(const CrystalLog& lamp, bool isDirect, const RewardLines& rewards);
}
