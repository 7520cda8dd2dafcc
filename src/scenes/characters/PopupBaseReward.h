// The present for a finished zone, in its box.
#pragma once
#include "scenes/characters/RewardPopups.h"
#include "util/PopupId.h"

class PopupBaseReward : public PopupRewardResult {
public:
    enum class RewardKind { ZoneClear, GuildContributon, GuildTowerFloor, GuildTowerRanking };
    // The rewards are granted already.
    void SetupWithRewards(RewardKind kind, int boxItemId, const RewardLines& rewards, std::string_view text);

    void SetupWithItem(RewardKind kind, int itemId, int count, std::string_view text); // A package shows its contents.

    PopupId GetPopupId() const override { return PopupId::BaseReward; }
    DESCRIBE(PopupBaseReward, PopupRewardResult)
};
