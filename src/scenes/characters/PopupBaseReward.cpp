#include "scenes/characters/PopupBaseReward.h"
#include "engine/base/Format.h"
#include "scenes/characters/Names.h"
#include "tables/TableManager.h"

DESCRIBED(PopupBaseReward)

void PopupBaseReward::SetupWithRewards(RewardKind kind, int boxItemId, const std::vector<RewardInfo>& rewards,
                                       std::string_view text) {
    Setup(ResultText::Title, rewards, boxItemId, true);
    if (kind == RewardKind::ZoneClear && !text.empty())
        SetTitle(Text::Format(TableManager::GetLocaleText(ResultText::ZoneTitle), std::string(text)));
}
