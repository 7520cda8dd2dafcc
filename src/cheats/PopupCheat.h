// The developers' popup. F12 shows the button that opens it, over every screen.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class CheatButtonControl;
class CheatCheckBoxControl;
class InputButtonCtrl;

class PopupCheat : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::Cheat; }
    void OnCreated() override;
    void Open(Camera* parentCamera, const Action& onClosed) override;

private:
    Ref<CheatButtonControl> endBuffs;
    Ref<CheatCheckBoxControl> slowMotion;
    Ref<InputButtonCtrl> goods, charms, stages;
    DESCRIBE(PopupCheat, BasePopup, endBuffs, slowMotion, goods, charms, stages)
};
