#include "util/RewardRules.h"
#include "engine/base/Log.h"

namespace GameUtil {
RewardLines MergeRewardList(const RewardLines& /*lines*/) {
    NOT_BUILT();
    return {};
}
std::optional<std::vector<RewardTriple>> ExpandPackageReward(DataGroupType /*type*/, int /*id*/, int /*count*/) {
    NOT_BUILT();
    return {};
}
std::optional<RewardLines> ExpandPackageRewardLines(DataGroupType /*type*/, int /*id*/, int /*count*/,
                                                    morvLogType /*logType*/) {
    NOT_BUILT();
    return {};
}
bool IsCharacterPartReward(DataGroupType /*type*/, int /*id*/) {
    NOT_BUILT();
    return {};
}
bool IsSpecialRewardKind(DataGroupType /*type*/, int /*id*/) {
    NOT_BUILT();
    return {};
}
bool IsPackageItemReward(DataGroupType /*type*/, int /*id*/) {
    NOT_BUILT();
    return {};
}
bool IsRewardTargetDefined(DataGroupType /*type*/, int /*id*/) {
    NOT_BUILT();
    return {};
}
int GetItemMaxCount(const Table::tb_Item* /*row*/) {
    NOT_BUILT();
    return {};
}
ItemType GetItemType(int /*itemId*/) {
    NOT_BUILT();
    return {};
}
int GetItemCountOrZero(int /*itemId*/) {
    NOT_BUILT();
    return {};
}
int SumRewardItemCount(const RewardLines& /*lines*/, int /*itemId*/) {
    NOT_BUILT();
    return {};
}
int SumRewardGold(const RewardLines& /*lines*/) {
    NOT_BUILT();
    return {};
}
int SumRewardDiamond(const RewardLines& /*lines*/) {
    NOT_BUILT();
    return {};
}
ShopGoodsType GetGoodsTypeOfItem(int /*itemId*/) {
    NOT_BUILT();
    return {};
}
int GetItemIdOfGoodsType(ShopGoodsType /*goods*/) {
    NOT_BUILT();
    return {};
}
int NormalizeEventCoinId(int /*itemId*/) {
    NOT_BUILT();
    return {};
}
bool IsGoodsItemId(int /*itemId*/) {
    NOT_BUILT();
    return {};
}
int RollCharacterPartGrade(const Table::tb_Item& /*row*/) {
    NOT_BUILT();
    return {};
}
int RollSkinpartGrade(int /*itemId*/) {
    NOT_BUILT();
    return {};
}
std::optional<RewardLines> ClaimReward(int /*id*/, int /*key*/, DataGroupType /*type*/, int /*rewardId*/, int /*count*/,
                                       morvLogType /*logType*/, int /*choice*/, int /*sub1*/, int /*sub2*/,
                                       rewardTableType /*tableType*/) {
    NOT_BUILT();
    return {};
}
bool IsRewardReceived(morvLogType /*logType*/, int /*id*/, int /*sub1*/, int /*sub2*/) {
    NOT_BUILT();
    return {};
}
void MarkRewardReceived(morvLogType /*logType*/, int /*key*/, int /*id*/, const RewardLines& /*lines*/, int /*sub1*/,
                        int /*sub2*/) {
    NOT_BUILT();
}
}
