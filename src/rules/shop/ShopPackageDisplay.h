// What a package of the shop shows: its main goods large, all others small.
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
        ::DataGroupType DataGroupType = ::DataGroupType::None;
        int RewardId = 0, RewardCount = 0;

        std::string GetCountText() const; // of what lasts for a time: how long
    };

    PackageType Type = PackageType::Normal;
    std::vector<DisplayRewardInfo> MainRewards, BonusRewards;
    std::vector<DisplayRewardInfo> PresentRewards; // for the whole guild

    ShopPackageDisplay() = default;
    explicit ShopPackageDisplay(const Table::tb_Shop& row);
};
