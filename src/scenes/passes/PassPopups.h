// Around the season passes: how they work, the offer, the thanks, more medals, and the end. The two kinds of passes
// have popups of their own, which differ in little more than their look.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class FigureObject;
class Label;
class SpriteWidget;
class TableLayout;
class UIPassLook;
class UIPassStall;
class UIProfile;
class UIShopBaseItem;
class UITimer;
namespace Table {
struct tb_Character;
struct tb_Pass;
struct tb_Shop;
}

namespace PassPopups {
void OpenGuide();
void OpenSalesPitch(int group, const Action& onClose = {});
void OpenPurchased(int group); // Thanks for the purchase.
void OpenTickets();
void OpenUnavailable(int group, const Action& onClose = {}); // Also settles the pass, which has ended.
}

class PassPopup : public BasePopup {
public:
    virtual void SetupPass(int group);
    void SetupFor(int group) override { SetupPass(group); }
    void ShowState() override;

protected:
    const Table::tb_Pass* pass_ = nullptr;

    Ref<UIPassLook> look;
    Ref<Label> labelTitle;
    DESCRIBE(PassPopup, BasePopup, look, labelTitle)
};

// ---- How it works ----

class PopupQelPassGuide : public PassPopup {
public:
    PopupId GetPopupId() const override { return PopupId::QelPassGuide; }
    DESCRIBE(PopupQelPassGuide, PassPopup)
};

class PopupBattlePassGuide : public PopupQelPassGuide {
public:
    PopupId GetPopupId() const override { return PopupId::BattlePassGuide; }
    DESCRIBE(PopupBattlePassGuide, PopupQelPassGuide)
};

// ---- What the pass brings ----

class PassGiftsPopup : public PassPopup {
public:
    void ShowState() override;

protected:
    const Table::tb_Character* GetGuest() const; // The friend whom the pass lends, or null.

    Ref<Label> labelMore, labelMedals, labelHearts, labelGuest;
    Ref<SpriteWidget> spriteAbility, spriteGrade;
    Ref<SceneObject> objGuest;
    DESCRIBE(PassGiftsPopup, PassPopup, labelMore, labelMedals, labelHearts, labelGuest, spriteAbility, spriteGrade,
             objGuest)
};

// ---- The offer ----

class PopupQelPassSalesPitch : public PassGiftsPopup {
public:
    void SetupPass(int group) override;
    void ShowState() override;

    PopupId GetPopupId() const override { return PopupId::QelPassSalesPitch; }
    void CleanUp() override;

private:
    void ShowGuest();
    void OnClicked_Purchase();
    void OnClicked_AbilityTooltip();

    Ref<Label> labelDesc, labelPrice;
    Ref<SpriteWidget> spritePassIcon, spritePriceIcon, spriteTag;
    Ref<Label> labelTag;
    Ref<SceneObject> transCharacterPos;
    Ref<TableLayout> tableSkillInfo;
    std::vector<Ref<SceneObject>> objBonusStageType; // Badges for tower, occupy, league, night and day.
    Ref<UITimer> timer;
    Ref<FigureObject> figure_;
    const Table::tb_Shop* product_ = nullptr;
    DESCRIBE(PopupQelPassSalesPitch, PassGiftsPopup, labelDesc, labelPrice, spritePassIcon, spritePriceIcon, spriteTag,
             labelTag, transCharacterPos, tableSkillInfo, objBonusStageType, timer, OnClicked_Purchase,
             OnClicked_AbilityTooltip)
};

class PopupBattlePassSalesPitch : public PopupQelPassSalesPitch {
public:
    PopupId GetPopupId() const override { return PopupId::BattlePassSalesPitch; }

protected:
    void CloseStep(bool callBack) override;
    DESCRIBE(PopupBattlePassSalesPitch, PopupQelPassSalesPitch)
};

// ---- The thanks, which continue to a trail, or from the shop to a fair ----

class PopupQelPassPurchase : public PassGiftsPopup {
public:
    void SetupPass(int group) override;
    void ShowState() override;

    PopupId GetPopupId() const override { return PopupId::QelPassPurchase; }
    void CleanUp() override;

protected:
    void CloseStep(bool callBack) override;

private:
    Ref<UIProfile> profile;
    bool isMusicPaused_ = false;
    DESCRIBE(PopupQelPassPurchase, PassGiftsPopup, profile)
};

class PopupPurchaseBattlePass : public PopupQelPassPurchase {
public:
    PopupId GetPopupId() const override { return PopupId::PurchaseBattlePass; }
    DESCRIBE(PopupPurchaseBattlePass, PopupQelPassPurchase)
};

// ---- More medals, for owners of the pass ----

class PopupQelPassTicketPocket : public PassPopup {
public:
    void SetupPass(int group) override;
    void ShowState() override;

    PopupId GetPopupId() const override { return PopupId::QelPassTicketPocket; }

private:
    void ShowTicket(UIShopBaseItem& ticket, const Table::tb_Shop* product);

    std::vector<Ref<UIShopBaseItem>> tickets;
    Ref<UITimer> timer;
    DESCRIBE(PopupQelPassTicketPocket, PassPopup, tickets, timer)
};

class PopupBattlePassTicketPocket : public PopupQelPassTicketPocket {
public:
    PopupId GetPopupId() const override { return PopupId::BattlePassTicketPocket; }

private:
    void OnClicked_Help();

    Ref<SceneObject> buttonHelp;
    DESCRIBE(PopupBattlePassTicketPocket, PopupQelPassTicketPocket, buttonHelp, OnClicked_Help)
};

// ---- The end ----

class PopupQelPassUnavailable : public PassPopup {
public:
    void SetupPass(int group) override;
    void ShowState() override;
    PopupId GetPopupId() const override { return PopupId::QelPassUnavailable; }

private:
    void OnClicked_Confirm();

    Ref<Label> labelDesc;
    int goldForMedals_ = 0;
    DESCRIBE(PopupQelPassUnavailable, PassPopup, labelDesc, OnClicked_Confirm)
};

// Its shop stays open until the player leaves it: only then the rest of the medals becomes gold.
class PopupBattlePassUnavailable : public PassPopup {
public:
    void SetupPass(int group) override;
    void ShowState() override;
    PopupId GetPopupId() const override { return PopupId::BattlePassUnavailable; }
    void OnBackKey() override { OnClicked_Close(); }

protected:
    void CloseStep(bool callBack) override;

private:
    void OnClicked_Close(); // Asks first if medals are left.

    Ref<Label> labelCoins;
    Ref<SceneObject> objShop, objExpire;
    Ref<UIPassStall> stall;
    DESCRIBE(PopupBattlePassUnavailable, PassPopup, labelCoins, objShop, objExpire, stall, OnClicked_Close)
};
