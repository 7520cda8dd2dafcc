/*
 * Shows which heart a stage costs, either as a sign of endless hearts or as a warning of what
 * leaving takes. Both ways choose the picture through ShowHeart.
 */
#include "scenes/stage/UIHeartCost.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/Buffs.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/Names.h"
#include "tables/Say.h"
#include "ui/Parts.h"
#include "util/ItemKinds.h"

DESCRIBED(UIHeartCost)

void UIHeartCost::ShowIfEndless(IngameType type) {
    const bool isEndless = RewardManager::GetBuffRemainSec(FixedItemId::Heart) > 0,
               isNightEndless = RewardManager::GetBuffRemainSec(FixedItemId::NHeart) > 0; // They pay by day, too.
    // Outside night stages the day heart goes first, and the night heart steps in when no endless
    // day heart runs. If neither runs, the sprite is hidden.
    const bool isNight = type == IngameType::Night || !isEndless;
    SetShown(sprite, isNight ? isNightEndless : isEndless);
    ShowHeart(isNight, true);
}

void UIHeartCost::ShowLoss() {
    const IngameType type = IngameState::CurrentType;
    SetShown(sprite, !IngameState::IsGuildType(type));
    ShowHeart(type == IngameType::Night, IngameState::IsFree);
    if (!label) return;
    // Tower and Occupy are asked before IsFree, so their own words appear even when the play is
    // free.
    std::string text = Say(type == IngameType::Tower    ? StageText::LeavingTower
                           : type == IngameType::Occupy ? StageText::LeavingField
                           : IngameState::IsFree        ? StageText::LeavingIsFree
                                                        : StageText::LeavingCosts);
    if (!IngamePlayStats::ItemUses.empty()) text += "\n" + Say(StageText::UsedItemsAreGone);
    label->SetText(text);
}

void UIHeartCost::ShowHeart(bool isNight, bool isEndless) {
    // For example "Items/Endless_NightHeart" or plain "Items/Heart".
    sprite->SetSpriteName(fmt::format("Items/{}{}", isEndless ? "Endless_" : "", isNight ? "NightHeart" : "Heart"));
}
