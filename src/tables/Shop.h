// The products of the shop.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

enum class AfterCoolTimeCheckType { None, UnlockTrigger, SubTrigger, All };
DESCRIBE_ENUM(AfterCoolTimeCheckType, None, UnlockTrigger, SubTrigger, All)

namespace Table {
struct tb_Shop {
    int Id = 0;
    std::string TitleLocale, InfoLocale, Desc;
    std::string BgTexture, ThumbnailAtlas, Thumbnail, ConfirmImgAtlas, ConfirmImg;
    std::string MainProduct; // [dataGroupType_CHARACTER,100][…]
    ::ShopCategoryType ShopCategoryType = ::ShopCategoryType::None;
    int Group = 0; // of the pass that it belongs to
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int TargetId = 0, TargetCount = 0;
    ::ShopGoodsType ShopGoodsType = ::ShopGoodsType::None;
    int Price = 0;
    bool Alltime = false; // cools down from the last purchase on, others from their window's start
    int Order = 0;
    int LimitCount = 0; // 0: none
    sellLimitType LimitType = sellLimitType::None;
    goodsTagTypeA TagTypeA = goodsTagTypeA::None;
    goodsTagTypeB TagTypeB = goodsTagTypeB::None;
    int DiscountRate = 0, BonusAmount = 0, ValueRate = 0;
    int AutoPopup = 0, PopupGroup = 0;
    int NextShopId = 0; // of its chain
    ::DataGroupType DataGroupTypeGuild = ::DataGroupType::None;
    int TargetIdGuild = 0, TargetCountGuild = 0;
    std::string UnlockTrigger, SubTrigger; // [StageLevel,120][BuyPrevGoods,305]
    int CloseHours = 0;                    // the length of its window; 0: it has none
    int CoolTime = 0;                      // hours
    bool IsActiveCooltime = false;
    ::AfterCoolTimeCheckType AfterCoolTimeCheckType = ::AfterCoolTimeCheckType::None;
    bool IsActive = false, IsActiveInShop = false;
    int ReqStar = 0;
    int EventBonus = 0;

    int GetEventBonusCount() const { return EventBonus > 0 ? EventBonus : TargetCount; }

    COLUMNS(tb_Shop, Id, TitleLocale, InfoLocale, Desc, BgTexture, ThumbnailAtlas, Thumbnail, ConfirmImgAtlas,
            ConfirmImg, MainProduct, ShopCategoryType, Group, DataGroupType, TargetId, TargetCount, ShopGoodsType,
            Price, Alltime, Order, LimitCount, LimitType, TagTypeA, TagTypeB, DiscountRate, BonusAmount, ValueRate,
            AutoPopup, PopupGroup, NextShopId, DataGroupTypeGuild, TargetIdGuild, TargetCountGuild, UnlockTrigger,
            SubTrigger, CloseHours, CoolTime, IsActiveCooltime, AfterCoolTimeCheckType, IsActive, IsActiveInShop,
            ReqStar, EventBonus)
};

struct ShopTable : TableOf<&tb_Shop::Id> {
    const tb_Shop* TryGetShopById(int id) const { return Find(id); }
};
inline ShopTable Shop;
}
