// An animal in one of its costumes.
#pragma once
#include "ui/BasePopup.h"

class PopupSkinPreview : public BasePopup {
public:
    void SetupSkin(int skinId, bool isCharacterLocked, bool isExpired);

    PopupId GetPopupId() const override { return PopupId::SkinPreview; }
    DESCRIBE(PopupSkinPreview, BasePopup)
};
