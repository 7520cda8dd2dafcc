// An item that may be taken into the stage, on the popup before it.
#pragma once
#include "protocol/Enums.h"
#include "scenes/stage/UIInGameItem.h"

class UIInGameStartItem : public UIInGameBaseItem {
public:
    void SetupForPopup(int index, int itemId, bool unlocked, int lockStage, IngameType type);
    void ShowState() override;
    void OnClicked_Item();
    bool CanBeChosen() const; // The player has one, or it is free.

private:
    bool IsChosen() const override;
    Camera* GetCamera() const override;

    Ref<SceneObject> objBuff; // Shown while the item is free.
    Ref<Label> labelInfinity; // How long the item stays free.
    Ref<Label> labelLock;     // The stage that unlocks the item.
    bool isDisabled_ = false; // The item is of no use in this kind of stage.
    DESCRIBE(UIInGameStartItem, UIInGameBaseItem, objBuff, labelInfinity, labelLock, OnClicked_Item)
};
