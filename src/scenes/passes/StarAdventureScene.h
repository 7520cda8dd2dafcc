// The trail that stars pay for: missions take the player's unspent stars, and so lead from step to step.
#pragma once
#include "core/SceneSingleton.h"
#include "engine/base/Curve.h"
#include "scenes/passes/UIStarAdventureMissionRewardItem.h"
#include "ui/FxManager.h"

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
    // What the cells call. Without the screen they do nothing.
    static void ReceiveRewardWithResult(int rowId, const Action& onDone);
    static void OnRewardMissionSlot(UIStarAdventureMissionRewardItem* slot); // which the player has chosen
    static Camera* GetCamera();                                              // none: the screen is not there

    void Init() override;
    void StartWith(const SceneParam* param) override; // the step to begin with; none: where a reward waits
    void CloseScene() override;
    SceneType GetSceneType() const override { return SceneType::StarAdventure; }

    void MoveToMilestoneById(int stepId);

    // For the lessons.
    bool isProgressRunning = false, isMissionListAnimating = false;
    bool IsMoving() const;

    void OnFixedStep() override;
    void OnHidden() override;

private:
    using MissionCell = UIStarAdventureMissionRewardItem;
    struct Segment { // of the gauge, from the step before to the current one
        int firstStar, stars;
        float start, width;
        float PlaceOf(float usedStars) const;
        int StarsAt(float place) const;
    };
    Segment GetSegment() const;

    void FillStep(ReuseScrollItem* cell, int index);
    void UpdateMilestoneIndexes();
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
    void OnFinishProgress();

    void BuildMissionList(bool isShown);
    void ClearMissionList();
    void ShowMission(MissionCell& cell);
    Sequence ChangeMissionList();

    void OnClicked_Close() { CloseScene(); }
    void OnClicked_LeftMove();
    void OnClicked_RightMove();
    void OnClicked_Guide();

    Ref<ReuseScrollListGrid> achieveItemGrid;
    Ref<Widget> sprMaxGauge;
    Ref<SpriteWidget> sprCurGauge;
    Ref<TableLayout> tableCurStar;
    Ref<Label> labelCurStar;
    Ref<SceneObject> objMyStarPos, objGaugeEffect, objLeftMove, objRightMove;
    Ref<Label> labelCurStarCount;
    Ref<TweenPosition> twPosStarIcon; // on the icon that the stars fly from
    Ref<Grid> gridMissionReward;
    Ref<SceneObject> missionRewardItem; // template of its cells
    Ref<SceneObject> transformEffect;   // above all that stars fly over
    Curve fxCurve = Curve::Linear();
    float duration = 0.5f;

    const Table::tb_StarAdventure* currentStep_ = nullptr;
    int stepCount_ = 0;
    int shownAvailableStars_ = 0, shownUsedStars_ = 0; // behind the player's while stars fly
    int currentIndex_ = 0;                             // steps reached
    int pendingIndex_ = 0;                             // the first whose reward waits; none: where the player is
    std::vector<UseRef<MissionCell>> missionCells_;
    std::vector<FxRef> flyingStars_, arrivals_;
    SequenceRef progress_, start_, change_;
    float gaugePlace_ = 0, gaugeStep_ = 0; // where the gauge ends, and what each star in the air adds

    DESCRIBE(StarAdventureScene, SceneSingleton<StarAdventureScene>, achieveItemGrid, sprMaxGauge, sprCurGauge,
             tableCurStar, labelCurStar, objMyStarPos, objGaugeEffect, objLeftMove, objRightMove, labelCurStarCount,
             twPosStarIcon, gridMissionReward, missionRewardItem, transformEffect, fxCurve, duration, OnClicked_Close,
             OnClicked_LeftMove, OnClicked_RightMove, OnClicked_Guide)
};
