// Where the player gets hearts: gifts of friends, and what the shop has.
#pragma once
#include "ui/BasePopup.h"

class PopupHeartPocket : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::HeartPocket; }
    void Setup(bool isFromStageStart);
    DESCRIBE(PopupHeartPocket, BasePopup)
};

class PopupNightHeartPocket : public BasePopup { // of the hearts of the night
public:
    PopupId GetPopupId() const override { return PopupId::NightHeartPocket; }
    void Setup(bool isFromStageStart);
    DESCRIBE(PopupNightHeartPocket, BasePopup)
};
