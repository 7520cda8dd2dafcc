// Tell how collections and albums work.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

// Adds only its id to BasePopup; the gallery opens it by that id.
class PopupCollectionGuide : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::CollectionGuide; }
    DESCRIBE(PopupCollectionGuide, BasePopup)
};

// The album page's guide button opens it by its id.
class PopupCharacterAlbumGuide : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::CharacterAlbumGuide; }
    DESCRIBE(PopupCharacterAlbumGuide, BasePopup)
};
