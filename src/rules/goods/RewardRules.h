// Reward lines: merging, expanding, sums, and the claim that grants each reward once.
#pragma once
#include "userdata/RewardInfo.h"
#include <functional>
#include <optional>
#include <vector>

namespace Table {
struct tb_Item;
}

namespace Rewards {
using RewardLines = std::vector<RewardInfo>;

struct RewardTriple {
    DataGroupType type = DataGroupType::None;
    int id = 0, count = 0;
    bool operator==(const RewardTriple&) const = default;
};

RewardLines MergeRewardList(const RewardLines& lines); // one line for each thing

// The contents of a package, and anything else as it is. None: a package without contents.
std::optional<std::vector<RewardTriple>> ExpandPackageReward(DataGroupType type, int id, int count);
std::optional<RewardLines> ExpandPackageRewardLines(DataGroupType type, int id, int count, morvLogType logType);

bool IsCharacterPartReward(DataGroupType type, int id);
bool IsSpecialRewardKind(DataGroupType type, int id); // has a presentation of its own
bool IsPackageItemReward(DataGroupType type, int id);
bool IsRewardTargetDefined(DataGroupType type, int id);
int SumRewardItemCount(const RewardLines& lines, int itemId);
int SumRewardGold(const RewardLines& lines);
int SumRewardDiamond(const RewardLines& lines);

int RollCharacterPartGrade(const Table::tb_Item& row); // 0: rolls none
int RollSkinpartGrade(int itemId);

// ---- Rewards that are received once ----

// Each theme says beside its own rules when a reward is open, and how it is marked:
//
//     ClaimReward(ClaimOf(quest), {quest.DataGroupType, quest.RewardId, quest.RewardCount});
struct Claim {
    morvLogType logType;
    std::function<bool()> isOpen; // reached, and not received yet
    std::function<void(const RewardLines&)> mark;
    rewardTableType table = rewardTableType::None; // the cause, for the log
    int tableId = 0;
    int times = 1; // that the reward is given
};
// Grants and marks, both or neither. None: refused, with a line in the log.
std::optional<RewardLines> ClaimReward(const Claim& claim, const RewardTriple& reward);
}

namespace Items {
// Packed ids: buffs hold their kind above and their minutes or amount below.
constexpr int PackedIdFactor = 10'000'000;
constexpr int GetIdLowPart(int id) {
    return id % PackedIdFactor;
}
constexpr int GetIdHighPart(int id) {
    return id / PackedIdFactor;
}
constexpr int MakePackedId(int kind, int value) {
    return kind * PackedIdFactor + value;
}

int GetItemMaxCount(const Table::tb_Item* row);
ItemType GetItemType(int itemId);
int GetItemCountOrZero(int itemId);
ShopGoodsType GetGoodsTypeOfItem(int itemId);
int GetItemIdOfGoodsType(ShopGoodsType goods);
int NormalizeEventCoinId(int itemId);
bool IsGoodsItemId(int itemId);
}
