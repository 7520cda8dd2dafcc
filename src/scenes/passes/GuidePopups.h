// Pages of rules, with nothing but texts and pictures.
#pragma once
#include "ui/BasePopup.h"

template <PopupId Kind> class GuidePopup : public BasePopup {
public:
    void Open(Camera* camera, const Action& onClose) override {
        BasePopup::Open(camera, onClose);
        PlayOpenTween();
    }
    PopupId GetPopupId() const override { return Kind; }
};

class PopupStarAdventureGuide : public GuidePopup<PopupId::StarAdventureGuide> {
    DESCRIBE(PopupStarAdventureGuide, BasePopup)
};
class PopupWishLampGuide : public GuidePopup<PopupId::WishLampGuide> {
    DESCRIBE(PopupWishLampGuide, BasePopup)
};
