// The present for a finished zone, in its box.
#pragma once
#include "scenes/rewards/RewardPopups.h"
#include "util/PopupId.h"

class PopupBaseReward : public PopupRewardResult {
public:
    enum class RewardKind { ZoneClear, GuildContributon, GuildTowerFloor, GuildTowerRanking };
    // The rewards are granted already. The title names the zone, by its locale key.
    void SetupWithRewards(RewardKind kind, int boxItemId, const RewardLines& rewards, std::string_view zone);
    void SetupWithItem(RewardKind kind, int itemId, int count, std::string_view zone); // A package shows its contents.

    PopupId GetPopupId() const override { return PopupId::BaseReward; }
    void ShowState() override;

private:
    std::string zone_; // Empty: the title names none.
    DESCRIBE(PopupBaseReward, PopupRewardResult)
};
