// Before a play: the stage's missions, what may be taken along, and who plays.
#pragma once
#include "protocol/Enums.h"
#include "ui/BasePopup.h"

class PopupStageStart : public BasePopup {
public:
    void Setup(IngameType type, bool isClosedByBackground);

    PopupId GetPopupId() const override { return PopupId::StageStart; }
    DESCRIBE(PopupStageStart, BasePopup)
};
