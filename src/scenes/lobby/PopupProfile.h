// The card of a player.
#pragma once
#include "protocol/Messages.h"
#include "ui/BasePopup.h"

class PopupProfile : public BasePopup {
public:
    void ShowProfile(const PMUserProfileDetail& detail);

    PopupId GetPopupId() const override { return PopupId::Profile; }
    DESCRIBE(PopupProfile, BasePopup)
};
