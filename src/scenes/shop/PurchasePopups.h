// The question before a purchase, the thanks after it, and what is missing between them.
#pragma once
#include "rules/goods/RewardRules.h"
#include "rules/shop/ShopManager.h"
#include "ui/PopupNotification.h"

class Button;
class Grid;
class Label;
class SpriteWidget;
class UIProfile;
class UISlotCharacter;
class UISlotItemTooltip;
namespace Table {
struct tb_Shop;
struct tb_ShopSuggest;
}

// The picture of a product: a friend in a costume, a player's look, or goods.
class UIShopPicture : public Component {
public:
    void Show(const Table::tb_Shop& row);
    void ShowLine(const RewardInfo& line); // one gift

private:
    void ShowOnly(const SceneObject* part);
    Ref<SpriteWidget> sprite;
    Ref<UISlotCharacter> character;
    Ref<UIProfile> profile;
    Ref<Label> label_Count;
    DESCRIBE(UIShopPicture, Component, sprite, character, profile, label_Count)
};

class PopupPurchaseConfirm : public BasePopup {
public:
    void SetupProduct(const Table::tb_Shop* row, const Action& confirm);

    PopupId GetPopupId() const override { return PopupId::PurchaseConfirm; }
    void ProcessEsc() override;

private:
    void OnClicked_Buy();
    void OnClicked_Close();

    Ref<UIShopPicture> picture;
    Ref<Label> labelPurchaseDesc, labelPrice, labelBonusInfo;
    Ref<SpriteWidget> sprPriceIcon;
    Ref<Button> button_Buy;
    Ref<SceneObject> objBonusBanner;
    bool hasBonus_ = false;
    Action confirm_;
    DESCRIBE(PopupPurchaseConfirm, BasePopup, picture, labelPurchaseDesc, labelPrice, labelBonusInfo, sprPriceIcon,
             button_Buy, objBonusBanner, OnClicked_Buy, OnClicked_Close)
};

class PopupPurchaseComplete : public BasePopup {
public:
    void Setup(const Table::tb_Shop* row, const std::vector<RewardInfo>& lines);

    PopupId GetPopupId() const override { return PopupId::PurchaseComplete; }
    void ProcessClose(const Action& finish) override { // and back to what the goods were missing for
        finish();
        ShopManager::ClosePocketPopups();
    }

private:
    Ref<UIShopPicture> picture;
    Ref<Label> labelPurchaseDesc;
    Ref<Grid> grid_Slots; // all that a package held
    std::vector<Ref<UISlotItemTooltip>> slots;
    DESCRIBE(PopupPurchaseComplete, BasePopup, picture, labelPurchaseDesc, grid_Slots, slots)
};

class PopupNotEnoughGoods : public BasePopup {
public:
    void Setup(std::string_view titleKey, std::string_view text, int missing, ShopTab tab, const Action& goToShop,
               const Action& bought);

    PopupId GetPopupId() const override { return PopupId::NotEnoughGoods; }

private:
    void OnClicked_Okay();
    void OnClicked_Cancel() { OnClose(true); }
    void OnClicked_Purchase(); // of the suggested product

    Ref<Label> _labelTitle, _labelDesc, label_BannerTitle, label_BannerDesc, label_BannerPrice;
    Ref<SpriteWidget> sprite_Banner, sprite_BannerCurrency;
    Ref<Button> button_Banner;
    Ref<SceneObject> obj_Banner, objHotdeal;
    Action goToShop_, bought_;
    const Table::tb_Shop* suggested_ = nullptr;
    DESCRIBE(PopupNotEnoughGoods, BasePopup, _labelTitle, _labelDesc, label_BannerTitle, label_BannerDesc,
             label_BannerPrice, sprite_Banner, sprite_BannerCurrency, button_Banner, obj_Banner, objHotdeal,
             OnClicked_Okay, OnClicked_Cancel, OnClicked_Purchase)
};

// The chances of friends' charms, as the rules of fair play ask for them.
class PopupNotifyShop : public PopupNotification {
public:
    void Show();

    PopupId GetPopupId() const override { return PopupId::NotifyShop; }
    DESCRIBE(PopupNotifyShop, PopupNotification)
};
