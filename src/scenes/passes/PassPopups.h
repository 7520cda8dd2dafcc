// Offers of the season pass, and its end. They serve all kinds of passes, each in its own look.
#pragma once
#include "ui/BasePopup.h"

class FigureObject;
class Label;
class SpriteWidget;
class UIPassLook;
class UIShopBaseItem;
class UITimer;

namespace PassPopups {
void OpenSalesPitch(int group, const Action& onClose);
void OpenPurchased(int group); // the thanks
void OpenTickets(const Action& onClose);
void OpenUnavailable(int group); // settles the pass that has ended
}

class PopupQelPassSalesPitch : public BasePopup {
public:
    void SetupPass(int group);

    PopupId GetPopupId() const override { return PopupId::QelPassSalesPitch; }
    void CleanUp() override;

private:
    void ShowGuest(int characterId);
    void OnClicked_Purchase();

    Ref<UIPassLook> look;
    Ref<Label> labelTitle, labelDesc, labelMedals, labelHearts, labelGuest, labelPrice;
    Ref<SpriteWidget> sprPriceIcon;
    Ref<SceneObject> transCharacterPos, objGuest;
    Ref<UITimer> timer;

    int group_ = 0;
    Ref<FigureObject> figure_;
    DESCRIBE(PopupQelPassSalesPitch, BasePopup, look, labelTitle, labelDesc, labelMedals, labelHearts, labelGuest,
             labelPrice, sprPriceIcon, transCharacterPos, objGuest, timer, OnClicked_Purchase)
};

class PopupQelPassPurchase : public BasePopup {
public:
    void Setup(int group);

    PopupId GetPopupId() const override { return PopupId::QelPassPurchase; }

private:
    void OnClicked_GoToPass();

    Ref<UIPassLook> look;
    Ref<Label> labelTitle, labelMedals, labelHearts;
    DESCRIBE(PopupQelPassPurchase, BasePopup, look, labelTitle, labelMedals, labelHearts, OnClicked_GoToPass)
};

// Sells medals to who has the pass, until the end of its trail is reached.
class PopupQelPassTicketPocket : public BasePopup {
public:
    void Setup();

    PopupId GetPopupId() const override { return PopupId::QelPassTicketPocket; }

private:
    void RefreshTickets();

    Ref<UIPassLook> look;
    std::vector<Ref<UIShopBaseItem>> tickets;
    DESCRIBE(PopupQelPassTicketPocket, BasePopup, look, tickets)
};

class PopupQelPassUnavailable : public BasePopup {
public:
    void SetupPass(int group);

    PopupId GetPopupId() const override { return PopupId::QelPassUnavailable; }

private:
    Ref<UIPassLook> look;
    Ref<Label> labelTitle, labelDesc;
    DESCRIBE(PopupQelPassUnavailable, BasePopup, look, labelTitle, labelDesc)
};
