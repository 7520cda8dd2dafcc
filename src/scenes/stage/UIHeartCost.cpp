#include "scenes/stage/UIHeartCost.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/Buffs.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/StageNames.h"
#include "tables/Say.h"
#include "ui/Parts.h"
#include "util/ItemKinds.h"
#include "util/TimerManager.h"

DESCRIBED(UIHeartCost)

void UIHeartCost::ShowIfEndless(IngameType type) {
    Listen(false);
    const bool hasOnlyNight = RewardManager::GetBuffRemainSec(FixedItemId::Heart) <= 0 &&
                              RewardManager::GetBuffRemainSec(FixedItemId::NHeart) > 0; // They pay by day, too.
    heart_ = type == IngameType::Night || hasOnlyNight ? FixedItemId::NHeart : FixedItemId::Heart;
    OnBuffTick(0);
    Listen(true);
}

void UIHeartCost::ShowLoss() {
    const IngameType type = IngameState::CurrentType;
    heart_ = type == IngameType::Night ? FixedItemId::NHeart : FixedItemId::Heart;
    SetShown(sprite, !IngameState::IsGuildType(type));
    ShowHeart(IngameState::IsFree);
    if (!label) return;
    std::string text = Say(type == IngameType::Tower    ? StageText::LeavingTower
                           : type == IngameType::Occupy ? StageText::LeavingField
                           : IngameState::IsFree        ? StageText::LeavingIsFree
                                                        : StageText::LeavingCosts);
    if (!IngamePlayStats::ItemUses.empty()) text += "\n" + Say(StageText::UsedItemsAreGone);
    label->SetText(text);
}

void UIHeartCost::Listen(bool on) {
    if (TimerManager::HasNoInstance() && !on) return;
    if (auto* timer = RewardManager::GetBuffTimer(heart_))
        on ? timer->RegisterTickCallback({this, &UIHeartCost::OnBuffTick})
           : timer->UnregisterTickCallback({this, &UIHeartCost::OnBuffTick});
}

void UIHeartCost::OnBuffTick(int64_t remaining) {
    SetShown(sprite, remaining > 0);
    ShowHeart(remaining > 0);
}

void UIHeartCost::ShowHeart(bool isEndless) {
    const std::string_view heart = heart_ == FixedItemId::NHeart ? "NightHeart" : "Heart";
    sprite->SetSpriteName(fmt::format("Items/{}{}", isEndless ? "Endless_" : "", heart));
}
