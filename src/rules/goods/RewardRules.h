// Reward lines: merging, expanding, sums, and the claim that grants each reward once.
#pragma once
#include "userdata/RewardInfo.h"
#include <optional>
#include <vector>

namespace Table {
struct tb_Item;
}

namespace GameUtil {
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
int SumRewardItemCount(const RewardLines& lines, int itemId);
int SumRewardGold(const RewardLines& lines);
int SumRewardDiamond(const RewardLines& lines);
ShopGoodsType GetGoodsTypeOfItem(int itemId);
int GetItemIdOfGoodsType(ShopGoodsType goods);
int NormalizeEventCoinId(int itemId);
bool IsGoodsItemId(int itemId);

int RollCharacterPartGrade(const Table::tb_Item& row); // 0: rolls none
int RollSkinpartGrade(int itemId);

// Grants a reward that was not received yet and marks it as received, both or neither. None: refused. What id, key and
// the two numbers mean depends on the log type.
std::optional<RewardLines> ClaimReward(int id, int key, DataGroupType type, int rewardId, int count,
                                       morvLogType logType, int choice, int sub1, int sub2, rewardTableType tableType);
bool IsRewardReceived(morvLogType logType, int id, int sub1, int sub2);
void MarkRewardReceived(morvLogType logType, int key, int id, const RewardLines& lines, int sub1, int sub2);
}
