#include "rules/goods/Currencies.h"
#include "rules/goods/RewardManager.h"

namespace {
using namespace RewardManager;

constexpr Currency All[] = {
    {FixedItemId::Gold, ItemType::Gold, ShopGoodsType::Gold, GoodsType::Gold, GetGold},
    {FixedItemId::Diamond, ItemType::Diamond, ShopGoodsType::Diamond, GoodsType::Diamond, GetDiamond},
    {FixedItemId::Skinpart, ItemType::Skinpart, ShopGoodsType::Skinpart, GoodsType::SummonTicket, GetSkinPartCount},
    {FixedItemId::Qelcoin, ItemType::Passcoin, ShopGoodsType::Passcoin, GoodsType::PassCoin, GetPassCoin},
    {FixedItemId::EventCoin, ItemType::Eventcoin, ShopGoodsType::Eventcoin, GoodsType::Max, GetEventCoin},
    {FixedItemId::Heart, ItemType::Heart, ShopGoodsType::None, GoodsType::Heart, GetHeart},
    {FixedItemId::NHeart, ItemType::Nheart, ShopGoodsType::None, GoodsType::NHeart, GetNHeart},
    {FixedItemId::Oheart, ItemType::Oheart, ShopGoodsType::None, GoodsType::OccupyHeart, GetOheartTotal},
    {FixedItemId::TowerTicket, ItemType::TowerTicket, ShopGoodsType::None, GoodsType::TowerTicket, GetTowerTicketTotal},
    {FixedItemId::ConquestPoint, ItemType::ConquestPoint, ShopGoodsType::None, GoodsType::Max, GetConquestPoint},
};

template <class T> const Currency* FindBy(T Currency::*kind, T wanted, T none) {
    const auto found = std::ranges::find(All, wanted, kind);
    return wanted == none || found == std::end(All) ? nullptr : &*found;
}
}

namespace Currencies {
const Currency* Find(int itemId) {
    return FindBy(&Currency::itemId, itemId, 0);
}
const Currency* Find(ItemType type) {
    return FindBy(&Currency::itemType, type, ItemType::None);
}
const Currency* Find(ShopGoodsType goods) {
    return FindBy(&Currency::shopGoods, goods, ShopGoodsType::None);
}
const Currency* Find(GoodsType purse) {
    return FindBy(&Currency::purse, purse, GoodsType::Max);
}
}
