// Leave the stage? It shows what is still to be done, and what leaving costs.
#pragma once
#include "ui/BasePopup.h"

class UIHeartCost;
class UIMissionInfo;

class PopupStageExit : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::StageExit; }
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;

private:
    void OnClicked_Continue();
    void OnClicked_Exit();

    std::vector<Ref<SceneObject>> Array_Difficult; // normal, hard, very hard; night, league
    std::vector<Ref<UIMissionInfo>> Array_Mission;
    Ref<UIHeartCost> heartCost; // of leaving
    DESCRIBE(PopupStageExit, BasePopup, Array_Difficult, Array_Mission, heartCost, OnClicked_Continue, OnClicked_Exit)
};
