// Tell how collections and albums work.
#pragma once
#include "ui/BasePopup.h"

class Label;

class GuidePopup : public BasePopup {
public:
    void LocalizeTexts() override;
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;

private:
    std::vector<Ref<Label>> _arrayLabelLocale;
    DESCRIBE(GuidePopup, BasePopup, _arrayLabelLocale)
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
