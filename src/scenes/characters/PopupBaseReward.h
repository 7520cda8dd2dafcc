// The present for a finished zone, in its box.
#pragma once
#include "ui/BasePopup.h"
#include "userdata/RewardInfo.h"

class PopupBaseReward : public BasePopup {
public:
    enum class RewardKind { ZoneClear, GuildContributon, GuildTowerFloor, GuildTowerRanking };
    // The rewards are granted already.
    void SetupWithRewards(RewardKind kind, int boxItemId, const std::vector<RewardInfo>& rewards,
                          std::string_view text);

    PopupId GetPopupId() const override { return PopupId::BaseReward; }
    DESCRIBE(PopupBaseReward, BasePopup)
};
