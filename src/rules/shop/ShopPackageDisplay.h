// The look of a package in the shop: its main goods large, all others small.
#pragma once
#include "protocol/Enums.h"
#include <string>
#include <vector>

namespace Table {
struct tb_Shop;
}

struct ShopPackageDisplay {
    enum class PackageType { Normal, Present, Skin, Event, Pass, Daily };
    struct DisplayRewardInfo {
        ::DataGroupType dataGroupType = ::DataGroupType::None;
        int rewardId = 0, rewardCount = 0;

        std::string GetCountText() const; // Minutes for what lasts for a time.
    };

    PackageType type = PackageType::Normal;
    std::vector<DisplayRewardInfo> mainRewards, bonusRewards;
    std::vector<DisplayRewardInfo> presentRewards; // The whole guild gets these.

    ShopPackageDisplay() = default;
    explicit ShopPackageDisplay(const Table::tb_Shop& row);
};
