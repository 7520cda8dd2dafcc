#include "scenes/characters/PopupBaseReward.h"
#include "engine/base/Log.h"

DESCRIBED(PopupBaseReward)

void PopupBaseReward::SetupWithRewards(RewardKind, int, const std::vector<RewardInfo>&, std::string_view) {
    NOT_BUILT();
}
