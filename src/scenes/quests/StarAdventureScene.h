// The trail that is paid with stars: missions take the player's unspent stars, and advance the player step by step.
#pragma once
#include "core/SceneSingleton.h"
#include "engine/base/Curve.h"
#include "scenes/quests/StarAdventureCells.h"
#include "ui/BasePopup.h"
#include "ui/FxManager.h"
#include "util/PopupId.h"

class Grid;
class Label;
class ReuseScrollItem;
class ReuseScrollListGrid;
class SpriteWidget;
class TableLayout;
class TweenPosition;
class Widget;
namespace Table {
struct tb_StarAdventure;
}

class StarAdventureScene : public SceneSingleton<StarAdventureScene> {
public:
    // The cells call these, which do nothing without the screen.
    static void ReceiveRewardWithResult(int rowId, const Action& onDone);
    static void OnRewardMissionSlot(UIStarAdventureMissionRewardItem* slot); // The player has chosen this mission.
    static Camera* GetCamera();                                              // Null if the screen is not there.
    bool IsCharacterPartRewardPending() const; // The mission chosen last gives charms, which are still being shown.

    void Init() override;
    void StartWith(const SceneParam* param) override; // The parameter: the first step that is shown.
    void ShowState() override;
    void CloseScene() override;
    SceneType GetSceneType() const override { return SceneType::StarAdventure; }

    void MoveToMilestoneById(int stepId);

    // Lessons wait for these.
    bool isProgressRunning = false, isMissionListAnimating = false;
    bool IsMoving() const;

    void OnFixedStep() override;
    void OnScreenChanged() override;
    void OnHidden() override;

private:
    using MissionCell = UIStarAdventureMissionRewardItem;
    struct Segment { // The part of the gauge from the step before to the current one.
        int firstStar, stars;
        float start, width;
        float PlaceOf(float usedStars) const;
        int StarsAt(float place) const;
    };
    Segment GetSegment() const;

    void FillStep(ReuseScrollItem* cell, int index);
    int GetCurrentIndex() const; // The number of steps that were reached.
    int GetPendingIndex() const; // The first step whose reward waits, else the current one.
    void MoveToMilestone(int index);
    Sequence MoveToStart(int index);

    void RefreshUsedStars();
    void ShowUsedStars(int stars, float place);
    void DecreaseShownStars(int count);

    void Claim(const Table::tb_StarAdventure& row, bool showsResult, const Action& onDone);
    void OnClaimed(bool isMission, const Action& onDone);
    Sequence ShowProgress();
    void FlyStar(Vector3 target);
    void OnStarArrived(const FxRef& star);
    bool IsArriving() const;
    void ShowSpentStars();

    void BuildMissionList(bool isShown);
    void ClearMissionList();
    void ShowMission(MissionCell& cell);
    bool AreAllMissionsReceived() const;
    void RefreshMissionTitle();
    Sequence ChangeMissionList();

    void OnClicked_Close() { CloseScene(); }
    void OnClicked_LeftMove();
    void OnClicked_RightMove();
    void OnClicked_Guide();

    Ref<ReuseScrollListGrid> achieveItemGrid;
    Ref<Widget> spriteMaxGauge;
    Ref<SpriteWidget> spriteCurGauge;
    Ref<TableLayout> tableCurStar;
    Ref<Label> labelCurStar;
    Ref<SceneObject> objMyStarPos, objGaugeEffect, objLeftMove, objRightMove;
    Ref<Label> labelCurStarCount;
    Ref<TweenPosition> twPosStarIcon; // Moves the icon that the stars fly from.
    Ref<Label> labelMissions;
    Ref<Grid> gridMissionReward;
    Ref<SceneObject> missionRewardItem; // The cells are copies of it.
    Ref<SceneObject> transformEffect;   // Parent of flying stars, above all else.
    Curve fxCurve = Curve::Linear();
    float duration = 0.5f;

    const Table::tb_StarAdventure* currentStep_ = nullptr;
    int stepCount_ = 0;
    int soughtIndex_ = -1;        // The step to which the trail was moved last, until the player moves it.
    int shownAvailableStars_ = 0; // Stars in flight aren't counted yet.
    std::vector<UseRef<MissionCell>> missionCells_;
    UseRef<MissionCell> rememberedMissionCell_; // Chosen by the player, until its reward was shown.
    std::vector<FxRef> flyingStars_, arrivals_;
    SequenceRef progress_, start_, change_;
    float gaugePlace_ = 0, gaugeStep_ = 0; // Where the gauge ends, and how far each star in the air moves that.

    DESCRIBE(StarAdventureScene, SceneSingleton<StarAdventureScene>, achieveItemGrid, spriteMaxGauge, spriteCurGauge,
             tableCurStar, labelCurStar, objMyStarPos, objGaugeEffect, objLeftMove, objRightMove, labelCurStarCount,
             twPosStarIcon, labelMissions, gridMissionReward, missionRewardItem, transformEffect, fxCurve, duration,
             OnClicked_Close, OnClicked_LeftMove, OnClicked_RightMove, OnClicked_Guide)
};

class PopupStarAdventureGuide : public BasePopup { // Tells how it works.
public:
    PopupId GetPopupId() const override { return PopupId::StarAdventureGuide; }
    DESCRIBE(PopupStarAdventureGuide, BasePopup)
};
