// Reward lines: merging, expanding, sums, and the claim that grants each reward once.
#pragma once
#include "tables/Reward.h"
#include "userdata/RewardInfo.h"
#include <functional>
#include <optional>
#include <vector>

namespace Table {
struct tb_Item;
}

namespace Rewards {
RewardLines MergeLines(const RewardLines& lines); // Adds up the lines of one thing.

// A package becomes its contents, all else stays as it is. Nullopt: the package is empty.
std::optional<std::vector<RewardTriple>> ExpandPackage(DataGroupType type, int id, int count);
std::optional<RewardLines> ExpandPackageLines(DataGroupType type, int id, int count, MorvLogType logType);

bool IsCharacterPart(DataGroupType type, int id);
bool IsSpecialKind(DataGroupType type, int id); // Friends, boxes and the like have a presentation of their own.
bool IsPackageItem(DataGroupType type, int id);
bool IsTargetDefined(DataGroupType type, int id);
int SumItemCount(const RewardLines& lines, int itemId);
int SumGold(const RewardLines& lines);
int SumDiamond(const RewardLines& lines);

int RollCharacterPartGrade(const Table::tb_Item& row); // 0: the item rolls no grade.
int RollSkinpartGrade(int itemId);

// ---- Rewards that are received once ----

// Each theme says beside its own rules when a reward is open, and how it is marked:
//
//     ClaimReward(ClaimOf(quest), {quest.DataGroupType, quest.RewardId, quest.RewardCount});
struct Claim {
    MorvLogType logType;
    std::function<bool()> isOpen; // Whether the reward is reached and not received yet.
    std::function<void(const RewardLines&)> mark;
    RewardTableType table = RewardTableType::None; // The log names it as the cause.
    int tableId = 0;
    int times = 1; // How often the reward is given.
};
// Grants and marks, both or neither. Nullopt: refused, with a line in the log.
std::optional<RewardLines> ClaimReward(const Claim& claim, const RewardTriple& reward);
}
