// The turns are used up: more of them are offered, for gold. Declining them gives the stage up.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class Button;
class FigureObject;
class Label;
class PopupExitEventInfo;
class SpriteWidget;
class UIHeartCost;
class UIMissionInfo;
class UISlotItem;
namespace Table {
struct tb_IngameTurnPurchase;
}

class PopupTurnAdd : public BasePopup {
public:
    void Setup(int offer); // Offers of a play are counted from 1.

    PopupId GetPopupId() const override { return PopupId::TurnAdd; }
    void ShowState() override;
    void CleanUp() override;

private:
    void ShowOffer();
    void OnClicked_Purchase();

    Ref<Label> labelDesc, labelExit, labelAddTurnCount, labelAddBonusTurnCount, labelCost;
    Ref<SpriteWidget> spriteCost;
    Ref<Button> buttonContinue;
    Ref<SceneObject> transCharacterPos, objPlus, labelBonusTurnMessage;
    std::vector<Ref<SceneObject>> arrayBg; // Normal, hard, very hard; night, league.
    Ref<UIHeartCost> heartCost;
    Ref<PopupExitEventInfo> eventInfo;
    std::vector<Ref<UISlotItem>> arrayAddItem;
    std::vector<Ref<UIMissionInfo>> arrayMissionInfo;

    // Without a row nothing is offered, and only the way out is left.
    const Table::tb_IngameTurnPurchase* purchaseRow_ = nullptr;
    int addTurnCount_ = 0, bonusTurnCount_ = 0;
    UseRef<FigureObject> figure_;

    DESCRIBE(PopupTurnAdd, BasePopup, labelDesc, labelExit, labelAddTurnCount, labelAddBonusTurnCount, labelCost,
             spriteCost, buttonContinue, transCharacterPos, objPlus, labelBonusTurnMessage, arrayBg, heartCost,
             eventInfo, arrayAddItem, arrayMissionInfo, OnClicked_Purchase)
};
