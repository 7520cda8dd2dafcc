// Where hearts come from: the time until the next one, and a full refill to buy once there is none left. The day and
// the night have one of these each.
#pragma once
#include "ui/BasePopup.h"
#include "ui/ReuseScrollList.h"
#include "util/PopupId.h"

class Label;
class ReuseScrollListGrid;
class UIProfile;
namespace UserData {
class SavedHeartPocket;
}
class SpriteWidget;
namespace Table {
struct tb_Shop;
}

class HeartPocket : public BasePopup {
public:
    void Setup(bool isFromStageStart);            // If so, it returns there once there are hearts.
    inline static bool wasFromStageStart = false; // Of the last one, for the way back from the shop.

    void SetupFor(int) override { Setup(false); }
    void LocalizeTexts() override;
    void ShowState() override;

protected:
    struct Hearts {
        bool isNight;
        int buff; // The buff that makes hearts endless.
        int (*count)();
        int (*maximum)();
        int64_t (*refillTicks)();
        const Table::tb_Shop* (*product)();
    };
    virtual const Hearts& GetHearts() const = 0;
    void CloseStep(bool callBack) override;

    bool isFromStageStart_ = false;

private:
    int GetEndlessSeconds() const;
    bool IsFull() const { return GetHearts().count() >= GetHearts().maximum(); }
    bool IsRefillRefused() const;
    void RefreshCount();
    void RefreshPurchase();
    void OnPurchased();
    void OnClicked_HeartPurchase();

    Ref<Label> labelTitle;
    Ref<SceneObject> objInfinityHeart; // Replaces the count while hearts are endless.
    Ref<Label> labelHeartCount, labelHeartDesc;
    Ref<SceneObject> objTimer;
    Ref<Label> labelTimer;
    Ref<SpriteWidget> spritePurchaseButton, spritePriceIcon;
    Ref<Label> labelHeartPurchase, labelHeartPurchaseCost;

    DESCRIBE(HeartPocket, BasePopup, labelTitle, objInfinityHeart, labelHeartCount, labelHeartDesc, objTimer,
             labelTimer, spritePurchaseButton, spritePriceIcon, labelHeartPurchase, labelHeartPurchaseCost,
             OnClicked_HeartPurchase)
};

class PopupHeartPocketHelperUnit : public ReuseScrollItem { // A heart sent by another player.
public:
    void Show(const UserData::SavedHeartPocket& heart);

private:
    void OnClicked_ReceiveHeart();

    Ref<Label> labelHelper;
    Ref<UIProfile> profile;
    int id_ = 0;
    DESCRIBE(PopupHeartPocketHelperUnit, ReuseScrollItem, labelHelper, profile, OnClicked_ReceiveHeart)
};

class PopupHeartPocket : public HeartPocket {
public:
    PopupId GetPopupId() const override { return PopupId::HeartPocket; }
    void OnCreated() override;
    void ShowState() override;

private:
    const Hearts& GetHearts() const override;
    void FillGift(ReuseScrollItem* cell, int index);
    void OnClicked_HeartRequest(); // Leaves for those who can send hearts, not for the stage.

    Ref<SceneObject> gifts;
    Ref<ReuseScrollListGrid> helpers;
    DESCRIBE(PopupHeartPocket, HeartPocket, gifts, helpers, OnClicked_HeartRequest)
};

class PopupNightHeartPocket : public HeartPocket {
public:
    PopupId GetPopupId() const override { return PopupId::NightHeartPocket; }
    DESCRIBE(PopupNightHeartPocket, HeartPocket)

private:
    const Hearts& GetHearts() const override;
};
