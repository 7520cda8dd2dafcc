// The HUD of a stage: goals, turns, score, boosters, gravity and options. It shows what the stage reports, and asks the
// stage before it does anything.
#pragma once
#include "board/BoardHud.h"
#include "core/SceneSingleton.h"
#include "protocol/Enums.h"
#include "util/Elements.h"

class ClipPlayer;
class FxInstance;
class Grid;
class Label;
class Pin;
class SpriteWidget;
class TweenPosition;
class UIInGameBoosterItem;
class UIMissionInfo;
class UIStageOccupyScoreInfo;
class UIStageScore;
class UIStageGravityButton;
class UIStageScoreInfo;
class Widget;
struct MissionInfo;

class StageSceneUI : public SceneSingleton<StageSceneUI>, public BoardHud {
public:
    void BuildHud();
    void ApplyModeDecor();

    // ---- Where effects fly from and to ----
    SceneObject* GetFxPanelTransform() const override { return panelFX; }
    SceneObject* GetTurnCountTransform() const;
    SceneObject* GetFeverTransform() const { return objFever; }
    SceneObject* GetScoreBoosterTarget() const;
    // Shows a number, with the item's icon if one is given, and flies it to the target. It counts when this ends.
    Sequence FlyNumber(std::string text, Ref<SceneObject> target, int itemId = 0);
    SceneObject* GetMissionSlotTransform(int index) const override; // Null if there is no such goal.

    // ---- Goals, turns and points ----
    void UpdateMissionCount(const MissionInfo& mission, GoalCount count) override;
    void SetTurnCount(int turns);
    void HopTurnCount();
    void AddScore(int points) override;
    void FillStars();
    void ShowScoreBonus(int percent); // The HUD adds up what it is told.
    void SetScoreItemActive(bool on);
    float GetScoreItemClipLength(bool intro) const;

    // ---- Gravity ----
    void SetGravitySelection(Direction direction, bool pending);
    void ApplyAllowedGravity();
    void UpdateGravityButtonLock(Direction direction, bool lock); // Lessons lock and unlock the arrows.

    // ---- Boosters ----
    UIInGameBoosterItem* GetBoosterButton(int index) const; // Null outside the range.

    // ---- The end of a stage ----
    void CheerGoals();
    void ShowLevelClear(const Action& callback); // Calls back when the banner has gone or is skipped.
    void ShowFeverPanel();                       // It takes the place of the goals.
    void SetFeverCount(int count);
    void AddFeverCount(int count) { SetFeverCount(feverCount_ + count); }
    void SetFeverSkipVisible(bool visible); // From the last goal to the result.
    void SkipBonus();
    void PlayHudTweens(float duration); // Moves the HUD out of the picture.
    void StopHudTweens();

    // ---- Options ----
    void OpenExitPopup();
    void CheckCloseOption();

    void OnClicked_OptionOnOff();
    void OnClicked_MusicOnOff();
    void OnClicked_SfxOnOff();
    void OnClicked_ExitGame() { OpenExitPopup(); }
    void OnClicked_FeverSkip();

    void OnCreated() override;
    void ShowState() override;

private:
    void ResetHudTweens();
    void BuildMissions();
    void BuildBoosters();
    void ShowStageNumber();
    void ShowOptions(bool isOpen);
    Sequence FoldOptions();
    void FitToScreen();
    void PlaceGravity(bool isUpright, float scale);
    bool IsGravityAllowed(Direction direction) const;
    UIStageGravityButton* GetGravityButton(Direction direction) const;
    Sequence PlayGoalsReached();
    void Wreathe(const UIMissionInfo& goal); // A wreath closes round a goal that is done.
    Sequence PlayLevelClear();
    void EndLevelClear();

    Ref<SceneObject> panelFX, dial;
    Ref<SceneObject> groupMain, groupOptions, groupMissions, groupGravity, groupBoosters;
    Ref<Pin> pinGravity;
    Ref<Widget> sheetMain;
    Ref<Grid> gridMission;
    std::vector<Ref<UIMissionInfo>> arrayMissionInfo;
    Ref<SceneObject> objFever, objFeverSkip;
    Ref<Label> labelFeverCount, labelTurnCount, labelStageId;
    Ref<UIStageScoreInfo> uiScoreInfo;
    Ref<UIStageOccupyScoreInfo> uiOccupyScoreInfo;
    Ref<UIStageScore> uiRunningRankScoreInfo;
    Ref<ClipPlayer> aniScoreItem, aniLevelClear;
    Ref<Label> labelScoreBoosterDefault, labelScoreBoosterDP; // They show the whole bonus, and what it was before.
    std::vector<Ref<UIInGameBoosterItem>> boosterItem;
    std::vector<Ref<UIStageGravityButton>> buttonGravity;
    Ref<SceneObject> objOptionOpen, objMusicOn, objMusicOff, objSFXOn, objSFXOff;
    Ref<SpriteWidget> spriteMode, spriteGravityMode; // Beside the turns, and between the arrows.
    std::vector<Ref<TweenPosition>> tweenHud;        // They move the groups of the HUD out of the picture.

    Direction allowedGravity_ = Direction::All;
    int feverCount_ = 0, scoreBonus_ = 0;
    bool isLowTurnWarned_ = false, isOptionOpen_ = false;
    UseRef<FxInstance> lowTurnFx_;
    std::vector<UseRef<FxInstance>> wreaths_; // Round the goals that are done.
    Action onLevelClearDone_;
    SequenceRef levelClearRoutine_, foldRoutine_, cheerRoutine_;

    DESCRIBE(StageSceneUI, SceneSingleton<StageSceneUI>, panelFX, dial, groupMain, groupOptions, groupMissions,
             groupGravity, groupBoosters, pinGravity, sheetMain, gridMission, arrayMissionInfo, objFever, objFeverSkip,
             labelFeverCount, labelTurnCount, labelStageId, uiScoreInfo, uiOccupyScoreInfo, uiRunningRankScoreInfo,
             aniScoreItem, aniLevelClear, labelScoreBoosterDefault, labelScoreBoosterDP, boosterItem, buttonGravity,
             objOptionOpen, objMusicOn, objMusicOff, objSFXOn, objSFXOff, spriteMode, spriteGravityMode, tweenHud,
             OnClicked_OptionOnOff, OnClicked_MusicOnOff, OnClicked_SfxOnOff, OnClicked_ExitGame, OnClicked_FeverSkip)
};
