// Photographs whose pieces are found in the stages. A complete one is celebrated once.
#pragma once
#include "rules/characters/Collections.h"
#include "scenes/characters/UICharacterBaseView.h"
#include "ui/BasePopup.h"
#include "ui/ReuseScrollListGrid.h"
#include "util/PopupId.h"

class ClipPlayer;
class Label;
class ProgressBar;
class SpriteWidget;

// Stands for one album in the list. Cells are reused, so Set must renew everything that depends on
// the album, switching things off as well as on.
class UICharacterPhotoAlbumUnit : public ReuseScrollItem {
public:
    void Set(const PhotoAlbumEntry& entry, bool isSelected, const Delegate<void(int)>& select);

private:
    void OnClicked_Select();
    Ref<SceneObject> objSelect, objTextureDimmed, objReddot;
    Ref<SpriteWidget> texAlbum;
    // Called with dataIndex, the place in the list, not with the album's id.
    Delegate<void(int)> select_;
    DESCRIBE(UICharacterPhotoAlbumUnit, ReuseScrollItem, objSelect, objTextureDimmed, objReddot, texAlbum,
             OnClicked_Select)
};

// Keeps the selection in LocalPrefs and not in a field, so it outlasts the page.
class UICharacterPhotoAlbumView : public UICharacterBaseView {
public:
    void Open() override;
    void Close() override;
    // True while a reveal runs, which is also when Close does nothing.
    bool HandleBack() override { return bool(reveal_); }
    void ShowState() override;

private:
    // Limits the stored selection to the albums at hand; gives 0 if there are none.
    int SelectedIndex() const;
    void SelectAlbum(int index);
    void ShowAlbum(const PhotoAlbumEntry& album);
    // Takes the id and not the entry, as albums_ may be refilled while it waits.
    Sequence PlayReveal(int albumId);
    Sequence PlayIdleAfterOpening();
    void FillCell(ReuseScrollItem* item, int index);
    void OnClicked_Guide();

    Ref<Label> labelComplete, labelPieceNumber, labelDesc, labelHintDesc, labelGauge;
    Ref<ProgressBar> pieceSlider;
    Ref<SpriteWidget> texAlbum;
    Ref<SceneObject> objTextureDimmed, objGetEff, objIdleEff;
    Ref<ClipPlayer> aniAlbum;
    Ref<ReuseScrollListGrid> gridAlbumList;

    std::vector<PhotoAlbumEntry> albums_; // Sorted by number.
    // idle_ waits for the opening clip to end and is stopped by the next selection. reveal_ is
    // also the flag that locks the page.
    SequenceRef idle_, reveal_;
    DESCRIBE(UICharacterPhotoAlbumView, UICharacterBaseView, labelComplete, labelPieceNumber, labelDesc, labelHintDesc,
             labelGauge, pieceSlider, texAlbum, objTextureDimmed, objGetEff, objIdleEff, aniAlbum, gridAlbumList,
             OnClicked_Guide)
};

class PopupCharacterAlbumGuide : public BasePopup { // Tells how it works.
public:
    PopupId GetPopupId() const override { return PopupId::CharacterAlbumGuide; }
    DESCRIBE(PopupCharacterAlbumGuide, BasePopup)
};
