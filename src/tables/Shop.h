// The products of the shop.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

enum class AfterCoolTimeCheckType { None, UnlockTrigger, SubTrigger, All };
DESCRIBE_ENUM(AfterCoolTimeCheckType, None, UnlockTrigger, SubTrigger, All)

// Conditions that must be met before a product is offered, and those that must hold at that moment.
enum class ShopUnlockTriggerType : int { None, StageLevel, NextGoods, Nation, LeagueTry, BuyPrevGoods };
DESCRIBE_ENUM(ShopUnlockTriggerType, None, StageLevel, NextGoods, Nation, LeagueTry, BuyPrevGoods)
enum class ShopSubTriggerType : int {
    None,
    StageLevelOver,
    StageLevelUnder,
    NoPurchase,
    NoHeart,
    Continue,
    StarterUnder,
    IngameItemUnder
};
DESCRIBE_ENUM(ShopSubTriggerType, None, StageLevelOver, StageLevelUnder, NoPurchase, NoHeart, Continue, StarterUnder,
              IngameItemUnder)
enum class ShopContinueMode : int { Normal, NightMode, Tower, Occupy, League };
DESCRIBE_ENUM(ShopContinueMode, Normal, NightMode, Tower, Occupy, League)

struct ShopUnlockTrigger {
    ShopUnlockTriggerType Type = ShopUnlockTriggerType::None;
    int Value = 0;                    // The stage, the count or the product.
    std::vector<std::string> Nations; // Country codes.

    bool HasNation(std::string_view code) const { return std::ranges::find(Nations, code) != Nations.end(); }
};
struct ShopSubTrigger {
    ShopSubTriggerType Type = ShopSubTriggerType::None;
    int Value = 0;
    ShopContinueMode Mode = ShopContinueMode::Normal;
};
struct ShopRewardEntry {
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int Id = 0;
};

namespace Table {
struct tb_Shop {
    int Id = 0;
    std::string TitleLocale, InfoLocale, Desc;
    std::string BgTexture, ThumbnailAtlas, Thumbnail, ConfirmImgAtlas, ConfirmImg;
    std::string MainProduct; // [dataGroupType_CHARACTER,100][…].
    ::ShopCategoryType ShopCategoryType = ::ShopCategoryType::None;
    int Group = 0; // The group of its pass.
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int TargetId = 0, TargetCount = 0;
    ::ShopGoodsType ShopGoodsType = ::ShopGoodsType::None;
    int Price = 0;
    bool Alltime = false; // Cools down from the last purchase on, others from their window's start.
    int Order = 0;
    int LimitCount = 0; // 0: no limit.
    SellLimitType LimitType = SellLimitType::None;
    GoodsTagTypeA TagTypeA = GoodsTagTypeA::None;
    GoodsTagTypeB TagTypeB = GoodsTagTypeB::None;
    int DiscountRate = 0, BonusAmount = 0, ValueRate = 0;
    int AutoPopup = 0, PopupGroup = 0;
    int NextShopId = 0; // The next product of the chain.
    ::DataGroupType DataGroupTypeGuild = ::DataGroupType::None;
    int TargetIdGuild = 0, TargetCountGuild = 0;
    std::string UnlockTrigger, SubTrigger; // [StageLevel,120][BuyPrevGoods,305].
    int CloseHours = 0;                    // The length of its window; 0: no window.
    int CoolTime = 0;                      // Hours.
    bool IsActiveCooltime = false;
    ::AfterCoolTimeCheckType AfterCoolTimeCheckType = ::AfterCoolTimeCheckType::None;
    bool IsActive = false, IsActiveInShop = false;
    int ReqStar = 0;
    int EventBonus = 0;

    // Made of the columns.
    std::vector<ShopUnlockTrigger> UnlockTriggers;
    std::vector<ShopSubTrigger> SubTriggers;
    std::vector<ShopRewardEntry> MainProducts; // A package shows these large, and all others as extras.

    int GetTab() const; // The tab of the shop's screen plus 1; 0: on no tab.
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

    // By rising Order.
    const RowList& GetPassshopProducts() const { return Of(ShopCategoryType::Passshop); }
    const RowList& GetEventshopProducts() const { return Of(ShopCategoryType::Eventshop); }
    const RowList& GetGoldProducts() const { return Of(ShopCategoryType::Gold); }
    const RowList& GetDiamondProducts() const { return Of(ShopCategoryType::Diamond); }
    const RowList& GetItemProducts() const { return Of(ShopCategoryType::Item); }

    // By rising id.
    const RowList& GetPasscoinProducts() const { return Of(ShopCategoryType::Passcoin); }
    const RowList& GetDailyLimitProducts() const { return dailyLimit_; }
    const RowList& GetStageLevelProducts() const { return stageLevel_; } // Once for each such trigger, as all below.
    const RowList& GetContinueProductsByMode(ShopContinueMode mode) const;
    std::vector<int> GetBuyPrevGoodsIdsByShopId(int boughtId) const; // Opened by that purchase.

    const RowList& GetProductsByUnlockTriggerType(ShopUnlockTriggerType type) const; // In the table's order.

    const tb_Shop* GetHeartProduct() const { return LastOf(ShopCategoryType::Heart); }
    const tb_Shop* GetNightHeartProduct() const { return LastOf(ShopCategoryType::Nheart); }
    const tb_Shop* TryGetPassShopByGroup(int passGroup) const;
    const tb_Shop* GetTowerTicketProductByOrder(int tier) const; // The last tier holds for all later ones.
    bool IsAlternateGoldProduct(int) const { return false; }     // Its gold counts as paid for. No product's does yet.

    int GetNextGoodsSourceId(int id) const;                       // The previous product in the chain, or 0.
    const std::vector<int>* TryGetChainIdsByShopId(int id) const; // All that follow each other by NextShopId.

    void PostLoad() override;

private:
    const RowList& Of(ShopCategoryType category) const;
    const tb_Shop* LastOf(ShopCategoryType category) const;
    void BuildChains();

    std::map<ShopCategoryType, RowList> byCategory_;
    std::map<ShopUnlockTriggerType, RowList> byUnlockTrigger_;
    std::map<ShopContinueMode, RowList> byContinueMode_;
    RowList stageLevel_, dailyLimit_;
    std::unordered_map<int, std::vector<int>> openedBy_; // The key is the product to buy first.
    std::unordered_map<int, int> sources_;               // The key is the product that follows.
    std::unordered_map<int, std::vector<int>> chains_;   // The key is the first product.
    std::unordered_map<int, int> chainOfProduct_;
};
extern ShopTable Shop;
}
