/*
 * Shows a price and colours it by what the player owns. SetCost stores the price and redraws, and
 * ShowState compares it with the present count again each time it runs.
 */
#include "ui/UICostUnit.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/Currencies.h"
#include "rules/stages/PlayState.h"
#include "ui/Parts.h"
#include "ui/Prices.h"
#include "util/AssetPaths.h"

DESCRIBED(UICostUnit)

void UICostUnit::SetCost(GoodsType type, int amount) {
    type_ = type;
    amount_ = amount;
    SetShown(labelCost, amount > 0);
    if (spriteIcon) spriteIcon->SetSpriteName(AssetPathUtil::GetCurrencyIconName(type));
    ShowNow();
}

void UICostUnit::ShowState() {
    if (labelCost) Prices::Show(*labelCost, amount_, amount_ <= GetOwnedAmount(type_));
}

int UICostUnit::GetOwnedAmount(GoodsType type) {
    // Stars are counted by PlayState; a currency that isn't found counts as 0.
    if (type == GoodsType::Star) return PlayState::GetAvailableStarCount();
    const Currency* currency = Currencies::Find(type);
    return currency ? currency->getCount() : 0;
}
