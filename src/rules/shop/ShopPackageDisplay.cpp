/*
 * Sorts a shop row into a package type and expands its goods into reward lines. The constructor
 * first puts all lines into bonusRewards, then moves the main goods out, so no line stands in both
 * lists. GetCountText turns an amount into text when it is shown.
 */
#include "rules/shop/ShopPackageDisplay.h"
#include "engine/base/Format.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardRules.h"
#include "tables/Buff.h"
#include "tables/Item.h"
#include "tables/Shop.h"
#include "tables/Texts.h"

namespace {
using PackageType = ShopPackageDisplay::PackageType;
using ShownRewards = std::vector<ShopPackageDisplay::DisplayRewardInfo>;

// The first match wins: a daily product that also has a guild gift is Daily, so its presentRewards
// stay empty.
PackageType TypeOf(const Table::tb_Shop& row) {
    if (row.LimitType == SellLimitType::Daily) return PackageType::Daily;
    if (row.ShopCategoryType == ShopCategoryType::Pass) return PackageType::Pass;
    if (row.DataGroupTypeGuild != DataGroupType::None) return PackageType::Present;
    if (row.AutoPopup != 0) return PackageType::Event;
    const auto isCharacter = [](const ShopRewardEntry& entry) {
        return entry.DataGroupType == DataGroupType::Character;
    };
    return std::ranges::any_of(row.MainProducts, isCharacter) ? PackageType::Skin : PackageType::Normal;
}

// Goods that can't be expanded give an empty list.
ShownRewards Expand(DataGroupType type, int id, int count) {
    ShownRewards rewards;
    const auto lines = Rewards::ExpandPackageLines(type, id, count, MorvLogType::None);
    for (const RewardInfo& line : lines.value_or(RewardLines())) rewards.push_back({line.type, line.id, line.count});
    return rewards;
}
}

ShopPackageDisplay::ShopPackageDisplay(const Table::tb_Shop& row) : type(TypeOf(row)) {
    bonusRewards = Expand(row.DataGroupType, row.TargetId, row.TargetCount);
    for (const ShopRewardEntry& entry : row.MainProducts) {
        const auto main = std::ranges::find_if(bonusRewards, [&](const DisplayRewardInfo& reward) {
            return reward.dataGroupType == entry.DataGroupType && reward.rewardId == entry.Id;
        });
        // Main goods that the expansion lacks are left out, not shown with a made-up count.
        if (main == bonusRewards.end()) continue;
        mainRewards.push_back(*main);
        // Comes after the copy, because erasing invalidates the iterator.
        bonusRewards.erase(main);
    }
    if (type == PackageType::Present)
        presentRewards = Expand(row.DataGroupTypeGuild, row.TargetIdGuild, row.TargetCountGuild);
}

std::string ShopPackageDisplay::DisplayRewardInfo::GetCountText() const {
    const auto* item = dataGroupType == ::DataGroupType::Item ? Table::Item.TryGetItemById(rewardId) : nullptr;
    if (!item || item->Type != ItemType::Buff) return Text::Format("×{0:N0}", rewardCount);
    const auto* buff = Table::Buff.TryGetBuffById(rewardId);
    // Without a buff row, the low part of the item id serves as the minutes.
    return Texts::FormatMinutesText(buff ? buff->Minute : Items::GetIdLowPart(rewardId));
}
