// Shows where to play on once a night or all stages are cleared, and tells how the workshop works.
#pragma once
#include "ui/BasePopup.h"
#include "ui/ReuseScrollList.h"
#include "util/PopupId.h"

class Label;
class ReuseScrollListGrid;
class SpriteWidget;

struct NightMoveGuideRow {
    int zoneId = 0;
    bool isNight = false; // false: the day's next stage.
    bool operator==(const NightMoveGuideRow&) const = default;
};

class PopupNightModeMoveGuideItem : public ReuseScrollItem {
public:
    void Setup(const NightMoveGuideRow& row);

private:
    void OnClicked_Guide();

    Ref<SceneObject> objNormal, objNight;
    Ref<Label> labelTitle, labelDesc;
    std::vector<Color> labelColor; // The first by day, the second by night.
    NightMoveGuideRow row_;
    DESCRIBE(PopupNightModeMoveGuideItem, ReuseScrollItem, objNormal, objNight, labelTitle, labelDesc, labelColor,
             OnClicked_Guide)
};

class PopupNightModeMoveGuide : public BasePopup { // Opens when this zone has no stage left for the night.
public:
    void Setup();
    static std::vector<NightMoveGuideRow> BuildRows();

    PopupId GetPopupId() const override { return PopupId::NightModeMoveGuide; }
    void LocalizeTexts() override;
    void ShowState() override;

private:
    void OnItemRefresh(ReuseScrollItem* item, int index);

    Ref<Label> labelTitle, labelDesc;
    Ref<ReuseScrollListGrid> reuseGrid;
    std::vector<NightMoveGuideRow> rows_;
    DESCRIBE(PopupNightModeMoveGuide, BasePopup, labelTitle, labelDesc, reuseGrid)
};

class PopupZoneUpdateReady : public BasePopup { // Opens when all stages are cleared.
public:
    PopupId GetPopupId() const override { return PopupId::ZoneUpdateReady; }
    void ShowState() override;

protected:
    void CloseStep(bool callBack) override;

private:
    Ref<Label> labelTitle, labelDesc, labelConfirm, labelClear;
    Ref<SpriteWidget> spriteMode; // Sun or moon.
    DESCRIBE(PopupZoneUpdateReady, BasePopup, labelTitle, labelDesc, labelConfirm, labelClear, spriteMode)
};

class PopupBlockEventInfo : public BasePopup { // Explains the workshop.
public:
    PopupId GetPopupId() const override { return PopupId::BlockEventInfo; }
    void LocalizeTexts() override;

private:
    Ref<Label> labelTitle, labelDesc, labelSubDesc1, labelSubDesc2, labelSubDesc3, labelHelp, labelContinue;
    DESCRIBE(PopupBlockEventInfo, BasePopup, labelTitle, labelDesc, labelSubDesc1, labelSubDesc2, labelSubDesc3,
             labelHelp, labelContinue)
};
