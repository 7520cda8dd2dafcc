#include "ui/UICostUnit.h"
#include "engine/base/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/RewardManager.h"
#include "rules/stages/PlayState.h"
#include "ui/Parts.h"
#include "ui/Prices.h"
#include "util/AssetPaths.h"

DESCRIBED(UICostUnit)

void UICostUnit::SetCost(GoodsType type, int amount) {
    SetShown(labelCost, amount > 0);
    if (spriteIcon) spriteIcon->SetSpriteName(AssetPathUtil::GetCurrencyIconName(type));
    if (labelCost) Prices::Show(*labelCost, amount, amount <= GetOwnedAmount(type));
}

int UICostUnit::GetOwnedAmount(GoodsType type) {
    switch (type) {
    case GoodsType::Heart: return RewardManager::GetHeart();
    case GoodsType::Gold: return RewardManager::GetGold();
    case GoodsType::Diamond: return RewardManager::GetDiamond();
    case GoodsType::SummonTicket: return RewardManager::GetSkinPartCount();
    case GoodsType::PassCoin: return RewardManager::GetPassCoin();
    case GoodsType::Star: return PlayState::GetAvailableStarCount();
    case GoodsType::TowerTicket: return RewardManager::GetTowerTicketTotal();
    case GoodsType::OccupyHeart: return RewardManager::GetOheartTotal();
    case GoodsType::NHeart: return RewardManager::GetNHeart();
    default: return 0;
    }
}
