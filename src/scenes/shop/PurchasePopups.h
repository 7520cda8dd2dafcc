// The question before a purchase, the thanks after it, and what is missing between them.
#pragma once
#include "rules/goods/RewardRules.h"
#include "rules/shop/ShopManager.h"
#include "scenes/shop/ShopPurchases.h"
#include "ui/PopupNotification.h"
#include "util/PopupId.h"

class Grid;
class Label;
class SpriteWidget;
class UIProfile;
class UISlotCharacter;
class UISlotItemTooltip;
namespace Table {
struct tb_Shop;
}

// The picture of a product: a friend in a costume, a player's look, or goods.
class UIShopPicture : public Component {
public:
    void Show(const Table::tb_Shop& row);
    void ShowLine(const Table::tb_Shop& row, const RewardInfo& line); // The only thing that a purchase has brought.
    void ShowContents(const RewardLines& lines, Camera* camera);      // Of a package, in a row below; else none.

private:
    void ShowOnly(const SceneObject* part);
    Ref<SpriteWidget> sprite, spriteMore; // spriteMore: a second picture, while an event gives more.
    Ref<UISlotCharacter> character;
    Ref<UIProfile> profile;
    Ref<Label> labelCount;
    Ref<Grid> gridSlots;
    std::vector<Ref<UISlotItemTooltip>> slots;
    DESCRIBE(UIShopPicture, Component, sprite, spriteMore, character, profile, labelCount, gridSlots, slots)
};

class PopupPurchaseConfirm : public BasePopup {
public:
    void SetupProduct(const Table::tb_Shop* row, const Action& confirm);

    PopupId GetPopupId() const override { return PopupId::PurchaseConfirm; }
    void ShowState() override;
    void OnBackKey() override;

private:
    void OnClicked_Buy();
    void OnClicked_Close();

    Ref<UIShopPicture> picture;
    Ref<Label> labelPurchaseDesc, labelPrice;
    Ref<SpriteWidget> spritePriceIcon;
    Ref<SceneObject> objBonusBanner;
    const Table::tb_Shop* row_ = nullptr;
    bool hasBonus_ = false; // When the player was asked.
    Action confirm_;
    DESCRIBE(PopupPurchaseConfirm, BasePopup, picture, labelPurchaseDesc, labelPrice, spritePriceIcon, objBonusBanner,
             OnClicked_Buy, OnClicked_Close)
};

class PopupPurchaseComplete : public BasePopup {
public:
    void Setup(const Table::tb_Shop* row, const RewardLines& lines);

    PopupId GetPopupId() const override { return PopupId::PurchaseComplete; }
    void ShowState() override;
    void ProcessClose(const Action& finish) override { // Closes the pocket too, whose popup asked for the goods.
        finish();
        ShopPurchases::ClosePocketPopups();
    }

private:
    void OnClicked_Confirm();

    Ref<UIShopPicture> picture;
    Ref<Label> labelPurchaseDesc;
    const Table::tb_Shop* row_ = nullptr;
    RewardLines lines_;
    DESCRIBE(PopupPurchaseComplete, BasePopup, picture, labelPurchaseDesc, OnClicked_Confirm)
};

// Gold is missing for this price: the player may go to the shop, or buy what is suggested at once.
class PopupNotEnoughGoods : public BasePopup {
public:
    void Setup(int price, const Action& goToShop, const Action& bought);

    PopupId GetPopupId() const override { return PopupId::NotEnoughGoods; }
    void ShowState() override;

private:
    void OnClicked_Okay();
    void OnClicked_Cancel();
    void OnClicked_Purchase(); // Buys the suggested product.

    Ref<Label> labelDesc, labelBannerTitle, labelBannerDesc, labelBannerPrice;
    Ref<SpriteWidget> spriteBanner, spriteBannerCurrency;
    Ref<SceneObject> objBanner, objHotdeal;
    int price_ = 0;
    Action goToShop_, bought_;
    const Table::tb_Shop* suggested_ = nullptr;
    DESCRIBE(PopupNotEnoughGoods, BasePopup, labelDesc, labelBannerTitle, labelBannerDesc, labelBannerPrice,
             spriteBanner, spriteBannerCurrency, objBanner, objHotdeal, OnClicked_Okay, OnClicked_Cancel,
             OnClicked_Purchase)
};

// The possible contents of surprises and chests, and how likely each is, as the rules of fair play ask for it.
class PopupNotifyShop : public PopupNotification {
public:
    void Show();

    PopupId GetPopupId() const override { return PopupId::NotifyShop; }
    DESCRIBE(PopupNotifyShop, PopupNotification)
};
