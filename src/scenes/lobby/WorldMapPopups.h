// All zones on one map, and where the night may go on.
#pragma once
#include "ui/BasePopup.h"

class PopupWorldmap : public BasePopup {
public:
    void Setup(bool isForWishLamp);

    PopupId GetPopupId() const override { return PopupId::Worldmap; }
    DESCRIBE(PopupWorldmap, BasePopup)
};

class PopupNightModeMoveGuide : public BasePopup {
public:
    void Setup();

    PopupId GetPopupId() const override { return PopupId::NightModeMoveGuide; }
    DESCRIBE(PopupNightModeMoveGuide, BasePopup)
};
