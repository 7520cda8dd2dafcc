// An item that may be taken into the stage, on the popup before it.
#pragma once
#include "protocol/Enums.h"
#include "scenes/stage/UIInGameItem.h"

class BasePopup;

class UIInGameStartItem : public UIInGameBaseItem {
public:
    void SetupForPopup(BasePopup* popup, int index, int itemId, bool unlocked, int lockStage, IngameType type);
    void Setup(int index, int itemId, bool unlocked, bool free, int lockStage) override;
    void RefreshCount() override;
    void OnClicked_Item();
    void OnHidden() override { ListenToBuff(false); }

private:
    void Choose(bool isChosen);
    void ListenToBuff(bool on);
    void OnBuffTick(int64_t seconds);
    void ShowTooltip(SceneObject* place, const std::string& text);

    Ref<SceneObject> objBuff; // while it costs nothing
    Ref<Label> labelInfinity; // for how long
    Ref<Label> labelLock;     // from which stage on
    Ref<BasePopup> popup_;
    IngameType type_ = {};
    bool isDisabled_ = false; // of no use in this kind of stage
    DESCRIBE(UIInGameStartItem, UIInGameBaseItem, objBuff, labelInfinity, labelLock, OnClicked_Item)
};
