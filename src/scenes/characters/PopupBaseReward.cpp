/*
 * Shows rewards through the inherited Setup, which opens the box first.
 */
#include "scenes/characters/PopupBaseReward.h"
#include "scenes/characters/Names.h"
#include "tables/Say.h"

DESCRIBED(PopupBaseReward)

void PopupBaseReward::SetupWithRewards(RewardKind kind, int boxItemId, const RewardLines& rewards,
                                       std::string_view text) {
    Setup(ResultText::Title, rewards, boxItemId, true);
    // Comes after Setup to replace the general title passed there.
    if (kind == RewardKind::ZoneClear && !text.empty()) SetTitle(Say(ResultText::ZoneTitle, std::string(text)));
}
