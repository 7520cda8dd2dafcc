// All about one of the animals.
#pragma once
#include "ui/BasePopup.h"

class PopupCharacterInfo : public BasePopup {
public:
    void SetupCharacter(int characterId, bool hasStarAdventurePicture);

    PopupId GetPopupId() const override { return PopupId::CharcterInfo; }
    DESCRIBE(PopupCharacterInfo, BasePopup)
};
