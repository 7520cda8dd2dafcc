/*
 * The functions for texts, icons and the tooltip of rewards, each of which runs NOT_BUILT and uses
 * none of its arguments. The return behind it holds an empty value: an empty string, or null for
 * the tooltip.
 */
#include "util/RewardTexts.h"
#include "engine/base/Log.h"

namespace GameUtil {
std::string FormatRewardLinesText(const RewardLines& /*lines*/, const std::vector<DataGroupType>& /*groups*/) {
    NOT_BUILT();
    return {};
}
std::string FormatItemRewardsText(const RewardLines& /*lines*/) {
    NOT_BUILT();
    return {};
}
std::string FormatCharacterpartRewardsText(const RewardLines& /*lines*/) {
    NOT_BUILT();
    return {};
}
std::string FormatAllRewardsText(const RewardLines& /*lines*/) {
    NOT_BUILT();
    return {};
}
std::string FormatCharacterRewardsText(const RewardLines& /*lines*/) {
    NOT_BUILT();
    return {};
}
std::string FormatRewardLogText(const RewardLines& /*lines*/, RewardLogKind /*kind*/) {
    NOT_BUILT();
    return {};
}
std::string FormatItemRewardLog(const RewardLines& /*lines*/) {
    NOT_BUILT();
    return {};
}
std::string FormatProfileRewardLog(const RewardLines& /*lines*/) {
    NOT_BUILT();
    return {};
}
std::string FormatCharacterRewardLog(const RewardLines& /*lines*/) {
    NOT_BUILT();
    return {};
}
std::string FormatStarAdventureItemText(const Table::tb_StarAdventure& /*row*/) {
    NOT_BUILT();
    return {};
}
std::string FormatStarAdventurePartText(const Table::tb_StarAdventure& /*row*/) {
    NOT_BUILT();
    return {};
}
std::string RewardListToJson(const RewardLines& /*lines*/) {
    NOT_BUILT();
    return {};
}
std::string GetRewardNameKey(DataGroupType /*type*/, int /*id*/) {
    NOT_BUILT();
    return {};
}
void SetRewardIcon(DataGroupType /*type*/, int /*id*/, SpriteWidget* /*sprite*/) {
    NOT_BUILT();
}
void SetCurrencyIcon(ShopGoodsType /*goods*/, SpriteWidget* /*sprite*/) {
    NOT_BUILT();
}
std::string FormatGoodsCount(ItemType /*type*/, int /*count*/) {
    NOT_BUILT();
    return {};
}
UIBaseTooltip* ShowRewardTooltip(E_TooltipArrowType /*arrow*/, DataGroupType /*type*/, int /*id*/, SceneObject* /*target*/,
                                 Camera* /*camera*/, bool /*flag*/) {
    NOT_BUILT();
    return {};
}
}
