#include "rules/shop/ShopPackageDisplay.h"
#include "engine/base/Format.h"
#include "rules/goods/RewardRules.h"
#include "tables/Buff.h"
#include "tables/Item.h"
#include "tables/Shop.h"
#include "tables/Texts.h"

namespace {
using PackageType = ShopPackageDisplay::PackageType;
using ShownRewards = std::vector<ShopPackageDisplay::DisplayRewardInfo>;

PackageType TypeOf(const Table::tb_Shop& row) {
    if (row.LimitType == sellLimitType::Daily) return PackageType::Daily;
    if (row.ShopCategoryType == ShopCategoryType::Pass) return PackageType::Pass;
    if (row.DataGroupTypeGuild != DataGroupType::None) return PackageType::Present;
    if (row.AutoPopup != 0) return PackageType::Event;
    const auto isCharacter = [](const ShopRewardEntry& entry) {
        return entry.DataGroupType == DataGroupType::Character;
    };
    return std::ranges::any_of(row.MainProducts, isCharacter) ? PackageType::Skin : PackageType::Normal;
}

ShownRewards Expand(DataGroupType type, int id, int count) {
    ShownRewards rewards;
    const auto lines = Rewards::ExpandPackageRewardLines(type, id, count, morvLogType::None);
    for (const RewardInfo& line : lines.value_or(Rewards::RewardLines()))
        rewards.push_back({line.type, line.id, line.count});
    return rewards;
}
}

ShopPackageDisplay::ShopPackageDisplay(const Table::tb_Shop& row) : Type(TypeOf(row)) {
    BonusRewards = Expand(row.DataGroupType, row.TargetId, row.TargetCount);
    for (const ShopRewardEntry& entry : row.MainProducts) {
        const auto main = std::ranges::find_if(BonusRewards, [&](const DisplayRewardInfo& reward) {
            return reward.DataGroupType == entry.DataGroupType && reward.RewardId == entry.Id;
        });
        if (main == BonusRewards.end()) continue;
        MainRewards.push_back(*main);
        BonusRewards.erase(main);
    }
    if (Type == PackageType::Present)
        PresentRewards = Expand(row.DataGroupTypeGuild, row.TargetIdGuild, row.TargetCountGuild);
}

std::string ShopPackageDisplay::DisplayRewardInfo::GetCountText() const {
    constexpr int IdsOfOneBuff = 10'000'000;
    const auto* item = DataGroupType == ::DataGroupType::Item ? Table::Item.TryGetItemById(RewardId) : nullptr;
    if (!item || item->Type != ItemType::Buff) return Text::Format("x{0:N0}", RewardCount);
    const auto* buff = Table::Buff.TryGetBuffById(RewardId);
    return Texts::FormatMinutesText(buff ? buff->Minute : RewardId % IdsOfOneBuff);
}
