// Explain how the star adventure and the wish lamp work.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class PopupStarAdventureGuide : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::StarAdventureGuide; }
    DESCRIBE(PopupStarAdventureGuide, BasePopup)
};

class PopupWishLampGuide : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::WishLampGuide; }
    DESCRIBE(PopupWishLampGuide, BasePopup)
};
