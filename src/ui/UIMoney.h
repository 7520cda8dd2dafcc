// The bar with the player's currencies. Each has a slot; the bar shows those that a screen or popup asks for, in the
// order of its template.
#pragma once
#include "engine/scene/Component.h"
#include "util/ItemKinds.h"
#include "util/SceneType.h"

class Label;
class LayoutBase;
class SpriteWidget;
class UIHeartInfo;
class UIStarAdventureInfo;

class UIMoney : public Component {
public:
    void ResetForScene(SceneType scene);               // Hides all slots.
    void ShowCurrency(GoodsType goods, bool withPlus); // For hearts and stars it sets whether they show at all.
    void RefreshShownCurrencies();
    void RefreshGold() { Refresh<GoodsType::Gold>(); }
    void ShowGoldCount(int amount); // Shows another amount than the player has, while gold flies in.
    void PlayBarPulse(const Action& onEnd);

    SceneObject* GetStarTarget() const;
    SpriteWidget* GetStarSprite() const; // Flying stars may look like it.
    void OnStarArrived();

    Ref<SceneObject> transGold, transDiamond, transSummonTicket, transPassCoin; // Places where flying goods arrive.

    void OnShown() override;
    void OnHidden() override;

private:
    struct Slot { // The slot's object is the parent of the label.
        Label* value;
        SceneObject* plus;
        SceneObject* Object() const;
    };
    Slot SlotOf(GoodsType goods) const; // Empty for hearts and stars, which show themselves.
    template <GoodsType Goods> void Refresh() { RefreshValue(Goods); }
    void RefreshValue(GoodsType goods);
    bool ShowSlot(GoodsType goods, bool withPlus); // False when it is shown already.
    void ListenToChanges(bool listen);

    void OnClicked_GoldAdd();
    void OnClicked_DiamondAdd() {}
    void OnClicked_SummonTicketAdd();
    void OnClicked_PassCoinAdd();

    Ref<LayoutBase> grid; // Carries the tween of the pulse.
    Ref<UIHeartInfo> uiHeart;
    Ref<UIStarAdventureInfo> uiStarAdventure;
    Ref<Label> labelGold, labelDiamond, labelSummonTicket, labelPassCoin, labelTowerTicket, labelOccupyHeart;
    Ref<SceneObject> objGoldAdd, objDiamondAdd, objSummonTicketAdd, objPassCoin, objTowerTicket, objOccupyHeart;

    std::vector<GoodsType> shown_; // In the order in which they were first asked for.
    SceneType scene_ = SceneType::None;
    DESCRIBE(UIMoney, Component, grid, uiHeart, uiStarAdventure, labelGold, labelDiamond, labelSummonTicket,
             labelPassCoin, labelTowerTicket, labelOccupyHeart, transGold, transDiamond, transSummonTicket,
             transPassCoin, objGoldAdd, objDiamondAdd, objSummonTicketAdd, objPassCoin, objTowerTicket, objOccupyHeart,
             OnClicked_GoldAdd, OnClicked_DiamondAdd, OnClicked_SummonTicketAdd, OnClicked_PassCoinAdd)
};
