// All zones on one map, to choose where to go, or where to light the wish lamp.
#pragma once
#include "ui/BasePopup.h"
#include "ui/ReuseScrollList.h"
#include "util/PopupId.h"

class FigureObject;
class Label;
class ProgressBar;
class ReuseScrollListGrid;
class SpriteWidget;
class UIModeChange;
class UISlotItemTooltip;
namespace Table {
struct tb_Zone;
}

class PopupWorldmapZoneItem : public ReuseScrollItem {
public:
    using Chosen = Delegate<void(const Table::tb_Zone&, bool isAvailable)>;
    void Setup(const Table::tb_Zone& zone, bool isForWishLamp, Camera* camera, const Chosen& onChosen);
    void OnClicked_Zone();
    SceneObject* GetCard() const { return objSelected; } // The card without its piece of the road.

private:
    void ShowProgress(bool isNight);
    void ShowWish(Camera* camera);

    Ref<SpriteWidget> spriteZone, spriteName, spriteStone; // The stone is where the zone's path begins.
    Ref<SpriteWidget> spriteFold;                          // A fold of the paper before each zone but the first.
    Ref<Label> labelName, labelStageInfo;
    std::vector<Color> zoneColors;         // Colours of the stages' label: on light ground, and by night.
    Ref<SceneObject> objLock, objSelected; // objSelected marks the player's zone, or the wish lamp's.
    Ref<ProgressBar> gauge;
    Ref<Label> labelGauge;
    Ref<SceneObject> objDayIcon, objNightIcon, objAllClearGauge;
    Ref<SceneObject> objWishLampInfo;
    Ref<Label> labelWishLampTime;
    Ref<UISlotItemTooltip> slotTooltipItem;

    const Table::tb_Zone* zone_ = nullptr;
    bool isAvailable_ = false;
    Chosen onChosen_;
    DESCRIBE(PopupWorldmapZoneItem, ReuseScrollItem, spriteZone, spriteName, spriteStone, spriteFold, labelName,
             labelStageInfo, zoneColors, objLock, objSelected, gauge, labelGauge, objDayIcon, objNightIcon,
             objAllClearGauge, objWishLampInfo, labelWishLampTime, slotTooltipItem, OnClicked_Zone)
};

class PopupWorldmap : public BasePopup {
public:
    void Setup(bool isForWishLamp);
    PopupWorldmapZoneItem* GetZoneItem(int zoneId) const; // Null unless the zone is on the screen.
    bool IsSliding() const;                               // True while the sheet slides in or out.

    PopupId GetPopupId() const override { return PopupId::Worldmap; }
    void LocalizeTexts() override;
    void ShowState() override;
    void ProcessClose(const Action& finish) override;
    void CleanUp() override;
    void OnFixedStep() override;

protected:
    void CloseStep(bool callBack) override;

private:
    bool IsNight() const;
    int GetFocusIndex() const; // Index of the player's zone, or the wish lamp's; -1: unknown.
    void ShowPlayer();
    void ShowZones();
    void FillZone(ReuseScrollItem* item, int index);
    void OnZoneChosen(const Table::tb_Zone& zone, bool isAvailable);
    void GoTo(int zoneId) const;
    void OnChange_Mode();
    void OnClicked_Focus();
    void ShowNoEntry(std::string_view text);

    Ref<Label> labelTitle;
    Ref<SceneObject> veil;        // Dims the screen below for as long as the sheet is there.
    Ref<SceneObject> transMainBg; // The sheet, which slides in from above.
    Ref<ReuseScrollListGrid> worldmapZoneItemGrid;
    Ref<ProgressBar> spriteProcessBar; // The path that the player has completed.
    Ref<SceneObject> transMyPos, transformMyCharacterPosition;
    Ref<SceneObject> objDayBG, objNightBG;
    Ref<SceneObject> objLeftMove, objRightMove; // Lead back to the player's zone while it is out of view.
    std::vector<Ref<SpriteWidget>> spriteFocus; // On them: whose zone it is.
    Ref<UIModeChange> modeChange;
    Ref<Label> labelNoEntry; // Says why a zone or the night is closed.

    bool isForWishLamp_ = false;
    bool wasNight_ = false; // The mode to return to, unless the player goes to a zone.
    int chosenZoneId_ = 0;
    UseRef<FigureObject> figure_;
    SequenceRef noEntry_;
    DESCRIBE(PopupWorldmap, BasePopup, labelTitle, veil, transMainBg, worldmapZoneItemGrid, spriteProcessBar,
             transMyPos, transformMyCharacterPosition, objDayBG, objNightBG, objLeftMove, objRightMove, spriteFocus,
             modeChange, labelNoEntry, OnClicked_Focus)
};
