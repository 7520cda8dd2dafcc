/*
 * Answers questions about items from their table rows: how many may be held, which type an item
 * has, and which grade a character part gets. The grade is drawn at random by weights that the
 * item's own row lists, one for each row of the grade table. Missing rows lead to defaults instead
 * of errors.
 */
#include "util/RewardRules.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "tables/Grade.h"
#include "tables/Item.h"
#include "util/Parsing.h"
#include <numeric>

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
// Without a row, or with a maximum of 0 or less, the item counts as practically unlimited. The
// number used for that lies a little below the largest int, 2,147,483,647.
int GetItemMaxCount(const Table::tb_Item* row) {
    return row && row->MaxCount > 0 ? row->MaxCount : 2'100'000'000;
}
ItemType GetItemType(int itemId) {
    const auto* row = Table::Item.TryGetItemById(itemId);
    // An unknown id gives None, the same as a row of that type would.
    return row ? row->Type : ItemType::None;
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
// Grades count from 1; 0 means that none was drawn, because the item is of another type, lists no
// weights or lists the wrong number of them. With the weights 70, 20, 10 the running sums are 70,
// 90, 100, so a draw of 85 passes over the first and gives grade 2.
int RollCharacterPartGrade(const Table::tb_Item& row) {
    const bool rollsGrade =
        row.Type == ItemType::GradeChoiceCharacterpart || row.Type == ItemType::GradeRandomCharacterpart;
    if (!rollsGrade || row.SpecialInfo.empty()) return 0;
    const auto weights = ParseIntArray(row.SpecialInfo);
    // The position of a weight decides its grade, so a list of another length than the grade table
    // can't be matched up and is refused.
    if (weights.size() != Table::Grade.GetRows().Size()) {
        DebugLog::LogError(
            fmt::format("item {} has {} weights for {} grades", row.Id, weights.size(), Table::Grade.GetRows().Size()));
        return 0;
    }
    const float drawn = Random::Range(0.0f, float(std::accumulate(weights.begin(), weights.end(), 0)));
    float sum = 0;
    // Weights needn't add up to 100, since the draw ranges up to their own sum. The comparison
    // includes equality, so that a draw of exactly the full sum still gets the last grade.
    for (size_t i = 0; i < weights.size(); ++i)
        if ((sum += float(weights[i])) >= drawn) return int(i) + 1;
    return 0;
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
