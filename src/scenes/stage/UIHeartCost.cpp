#include "scenes/stage/UIHeartCost.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "protocol/Enums.h"
#include "rules/goods/RewardGrants.h"
#include "scenes/stage/StageNames.h"
#include "tables/Say.h"
#include "ui/Parts.h"
#include "util/ItemKinds.h"
#include "util/TimerManager.h"

DESCRIBED(UIHeartCost)

void UIHeartCost::Setup(IngameType type) {
    Listen(false);
    type_ = type;
    OnBuffTick(0);
    Listen(true);
}

void UIHeartCost::Listen(bool on) {
    if (TimerManager::HasNoInstance() && !on) return;
    if (auto* timer =
            RewardManager::GetBuffTimer(type_ == IngameType::Night ? FixedItemId::NHeart : FixedItemId::Heart))
        timer->RegisterTickCallback(on, {this, &UIHeartCost::OnBuffTick});
}

void UIHeartCost::OnBuffTick(int64_t remaining) {
    isEndless_ = remaining > 0;
    const std::string_view heart = type_ == IngameType::Night ? "NightHeart" : "Heart";
    SetShown(sprite, isShownAlways || isEndless_);
    sprite->SetSpriteName(fmt::format("Items/{}{}", isEndless_ ? "Endless_" : "", heart));
    if (label) label->SetText(Say(isEndless_ ? StageText::LeavingIsFree : StageText::LeavingCosts));
}
