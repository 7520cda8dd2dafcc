// Explain how the star adventure and the wish lamp work.
#pragma once
#include "scenes/characters/GuidePopups.h"
#include "util/PopupId.h"

class PopupStarAdventureGuide : public GuidePopup {
public:
    PopupId GetPopupId() const override { return PopupId::StarAdventureGuide; }
    DESCRIBE(PopupStarAdventureGuide, GuidePopup)
};

class PopupWishLampGuide : public GuidePopup {
public:
    PopupId GetPopupId() const override { return PopupId::WishLampGuide; }
    DESCRIBE(PopupWishLampGuide, GuidePopup)
};
