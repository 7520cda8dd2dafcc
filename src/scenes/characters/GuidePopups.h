// Tell how collections and albums work.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class GuidePopup : public BasePopup {
public:
    void Open(Camera* parentCamera, const Action& onClosed) override;
    DESCRIBE(GuidePopup, BasePopup)
};

class PopupCollectionGuide : public GuidePopup {
public:
    PopupId GetPopupId() const override { return PopupId::CollectionGuide; }
    DESCRIBE(PopupCollectionGuide, GuidePopup)
};

class PopupCharacterAlbumGuide : public GuidePopup {
public:
    PopupId GetPopupId() const override { return PopupId::CharacterAlbumGuide; }
    DESCRIBE(PopupCharacterAlbumGuide, GuidePopup)
};
