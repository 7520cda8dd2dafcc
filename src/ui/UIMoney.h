// The bar with the player's currencies. Each has a slot; the bar shows those that a screen or popup asks for, in the
// order of its template.
#pragma once
#include "core/StateWatch.h"
#include "util/ItemKinds.h"
#include "util/SceneType.h"

class Label;
class LayoutBase;
class SpriteWidget;
class UIHeartInfo;
class UIStarAdventureInfo;

class UIMoney : public StateWatch {
public:
    void ResetForScene(SceneType scene);               // Hides all slots.
    void ShowCurrency(GoodsType goods, bool withPlus); // For hearts and stars it sets whether they show at all.
    void ShowGoldCount(int amount);                    // Shows another amount than the player has, while gold flies in.
    void RefreshGold();                                // The gold has arrived.
    void PlayBarPulse(const Action& onEnd);

    SceneObject* GetStarTarget() const;
    SpriteWidget* GetStarSprite() const; // Flying stars may look like it.
    void AwaitStars(int count);          // Stars that fly here count once they arrive.
    void OnStarArrived();

    Ref<SceneObject> transGold, transDiamond, transSummonTicket, transPassCoin; // Places where flying goods arrive.

    void ShowState() override;

private:
    struct Slot { // The slot's object is the parent of the label.
        Label* value;
        SceneObject* plus;
        SceneObject* Object() const;
    };
    Slot SlotOf(GoodsType goods) const; // Empty for hearts and stars, which show themselves.
    std::string TextOf(GoodsType goods) const;
    bool ShowSlot(GoodsType goods, bool withPlus); // False when it is shown already.

    void OnClicked_GoldAdd();
    void OnClicked_DiamondAdd() {}
    void OnClicked_SummonTicketAdd();
    void OnClicked_PassCoinAdd();

    Ref<LayoutBase> grid; // Carries the tween of the pulse.
    Ref<UIHeartInfo> uiHeart;
    Ref<UIStarAdventureInfo> uiStarAdventure;
    Ref<Label> labelGold, labelDiamond, labelSummonTicket, labelPassCoin, labelTowerTicket, labelOccupyHeart;
    Ref<SceneObject> objGoldAdd, objDiamondAdd, objSummonTicketAdd, objPassCoin, objTowerTicket, objOccupyHeart;

    int awaitedGold_ = 0; // Gold on its way, which doesn't count yet.
    SceneType scene_ = SceneType::None;
    DESCRIBE(UIMoney, StateWatch, grid, uiHeart, uiStarAdventure, labelGold, labelDiamond, labelSummonTicket,
             labelPassCoin, labelTowerTicket, labelOccupyHeart, transGold, transDiamond, transSummonTicket,
             transPassCoin, objGoldAdd, objDiamondAdd, objSummonTicketAdd, objPassCoin, objTowerTicket, objOccupyHeart,
             OnClicked_GoldAdd, OnClicked_DiamondAdd, OnClicked_SummonTicketAdd, OnClicked_PassCoinAdd)
};
