// Asks whether to leave the stage. Shows the remaining goals and what leaving costs.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class Label;
class PopupExitEventInfo;
class UIHeartCost;
class UIMissionInfo;

class PopupStageExit : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::StageExit; }
    void Open(Camera* parentCamera, const Action& onClosed) override;
    void ShowState() override;

private:
    void OnClicked_Continue();
    void OnClicked_Exit();

    std::vector<Ref<SceneObject>> arrayDifficult; // Normal, hard, very hard; night, league.
    std::vector<Ref<UIMissionInfo>> arrayMission;
    Ref<UIHeartCost> heartCost;
    Ref<PopupExitEventInfo> eventInfo;
    Ref<Label> labelExit;
    DESCRIBE(PopupStageExit, BasePopup, arrayDifficult, arrayMission, heartCost, eventInfo, labelExit,
             OnClicked_Continue, OnClicked_Exit)
};
