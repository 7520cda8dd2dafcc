#include "scenes/stage/UIHeartCost.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/RewardGrants.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/StageNames.h"
#include "tables/Say.h"
#include "ui/Parts.h"
#include "util/ItemKinds.h"
#include "util/TimerManager.h"

DESCRIBED(UIHeartCost)

void UIHeartCost::ShowIfEndless(IngameType type) {
    Listen(false);
    type_ = type;
    OnBuffTick(0);
    Listen(true);
}

void UIHeartCost::ShowLoss() {
    type_ = IngameState::CurrentType;
    SetShown(sprite, !IngameState::IsGuildType(type_));
    ShowHeart(IngameState::IsFree);
    if (label)
        label->SetText(Say(type_ == IngameType::Tower    ? StageText::LeavingTower
                           : type_ == IngameType::Occupy ? StageText::LeavingField
                           : IngameState::IsFree         ? StageText::LeavingIsFree
                                                         : StageText::LeavingCosts));
}

void UIHeartCost::Listen(bool on) {
    if (TimerManager::HasNoInstance() && !on) return;
    if (auto* timer =
            RewardManager::GetBuffTimer(type_ == IngameType::Night ? FixedItemId::NHeart : FixedItemId::Heart))
        on ? timer->RegisterTickCallback({this, &UIHeartCost::OnBuffTick})
           : timer->UnregisterTickCallback({this, &UIHeartCost::OnBuffTick});
}

void UIHeartCost::OnBuffTick(int64_t remaining) {
    SetShown(sprite, remaining > 0);
    ShowHeart(remaining > 0);
}

void UIHeartCost::ShowHeart(bool isEndless) {
    const std::string_view heart = type_ == IngameType::Night ? "NightHeart" : "Heart";
    sprite->SetSpriteName(fmt::format("Items/{}{}", isEndless ? "Endless_" : "", heart));
}
