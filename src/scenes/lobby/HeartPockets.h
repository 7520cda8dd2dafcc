// Where hearts come from: the time until the next one, and a full refill to buy once there is none left. The day and
// the night have one of these each.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class Label;
class SpriteWidget;
namespace Table {
struct tb_Shop;
}

class HeartPocket : public BasePopup {
public:
    void Setup(bool isFromStageStart); // from there: the way back leads to it, once there are hearts

    void SetupFor(int, bool) override { Setup(false); }
    void LocalizeTexts() override;
    void OnShown() override;
    void OnHidden() override;

protected:
    struct Hearts {
        bool isNight;
        int buff; // the buff that makes hearts endless
        int (*count)();
        int (*maximum)();
        int64_t (*refillTicks)();
        void (*refill)();
        const Table::tb_Shop* (*product)();
    };
    virtual const Hearts& GetHearts() const = 0;
    void CloseStep(bool callBack) override;

private:
    int GetEndlessSeconds() const;
    bool IsFull() const { return GetHearts().count() >= GetHearts().maximum(); }
    bool IsRefillRefused() const;
    void Refresh();
    void RefreshCount();
    void RefreshPurchase();
    Sequence FollowTime();
    void OnPurchased();
    void OnClicked_HeartPurchase();

    Ref<Label> labelTitle;
    Ref<SceneObject> objInfinityHeart; // replaces the count while hearts are endless
    Ref<Label> labelHeartCount, labelHeartDesc;
    Ref<SceneObject> objTimer;
    Ref<Label> labelTimer;
    Ref<SpriteWidget> sprPurchaseBtn, sprPriceIcon;
    Ref<Label> labelHeartPurchase, labelHeartPurchaseCost;

    bool isFromStageStart_ = false;
    DESCRIBE(HeartPocket, BasePopup, labelTitle, objInfinityHeart, labelHeartCount, labelHeartDesc, objTimer,
             labelTimer, sprPurchaseBtn, sprPriceIcon, labelHeartPurchase, labelHeartPurchaseCost,
             OnClicked_HeartPurchase)
};

class PopupHeartPocket : public HeartPocket {
public:
    PopupId GetPopupId() const override { return PopupId::HeartPocket; }
    DESCRIBE(PopupHeartPocket, HeartPocket)

private:
    const Hearts& GetHearts() const override;
};

class PopupNightHeartPocket : public HeartPocket {
public:
    PopupId GetPopupId() const override { return PopupId::NightHeartPocket; }
    DESCRIBE(PopupNightHeartPocket, HeartPocket)

private:
    const Hearts& GetHearts() const override;
};
