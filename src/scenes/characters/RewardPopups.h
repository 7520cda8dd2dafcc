// What was granted, shown with music and light of its own: the plain list, the present of a finished zone, and the
// gifts of the wish lamp. None of them grants anything.
#pragma once
#include "ui/BasePopup.h"
#include "userdata/RewardInfo.h"
#include "util/PopupId.h"

class Grid;
class Label;
class UIBoxOpenAnimation;

// The screen under it rests: no picture and no music until the last of a row of results has gone.
class RewardPopup : public BasePopup {
public:
    void CleanUp() override;
    static void WakeScreen(); // does nothing while another result holds the screen

protected:
    void HoldScreen(std::string_view loopSound); // must come first in each set-up
    static void ShowUnits(Grid* grid, SceneObject* original, const RewardLines& lines, bool isGranted);
    static void RemoveUnits(const Grid* grid);
    static bool IsAnyBusy(const Grid* grid); // a gift is busy while it appears or turns into gold

private:
    Sequence HideScreen();
    std::string_view loopSound_; // empty: this popup holds no screen
    DESCRIBE(RewardPopup, BasePopup)
};

class PopupRewardResult : public RewardPopup {
public:
    // An item that is a box stands before its contents, until it is tapped.
    void Setup(std::string_view titleKey, const RewardLines& lines, int boxItemId, bool isGranted) {
        SetupWithDesc(titleKey, {}, lines, boxItemId, isGranted);
    }
    void SetupWithDesc(std::string_view titleKey, std::string_view descriptionKey, const RewardLines& lines,
                       int boxItemId, bool isGranted);

    PopupId GetPopupId() const override { return PopupId::RewardResult; }
    void CleanUp() override;

protected:
    void CloseStep(bool callBack) override;
    void SetTitle(std::string_view text);
    virtual bool IsUnitBusy() const;
    Ref<SceneObject> stResultUnit; // the units are copies of it

private:
    void ShowResult();
    Sequence LookFirst();

    Ref<Label> labelTitle, labelDesc, labelClickDesc;
    MaybeRef<UIBoxOpenAnimation> uiBoxOpenAni;
    Ref<Grid> gridResult;

    RewardLines lines_;
    bool isGranted_ = true, isBoxShut_ = false;
    SequenceRef firstLook_;
    DESCRIBE(PopupRewardResult, RewardPopup, labelTitle, labelDesc, labelClickDesc, uiBoxOpenAni, gridResult,
             stResultUnit)
};

class PopupRewardResultWishLamp : public PopupRewardResult { // grants its gifts when it closes
public:
    void Setup(std::string_view titleKey, const RewardLines& lines, const RewardLines& abilityLines);

    PopupId GetPopupId() const override { return PopupId::RewardResultWishLamp; }
    void CleanUp() override;

protected:
    bool IsUnitBusy() const override;

private:
    Ref<Label> labelNoReward;
    Ref<Grid> gridAbilityResult; // gifts that friends' abilities added
    DESCRIBE(PopupRewardResultWishLamp, PopupRewardResult, labelNoReward, gridAbilityResult)
};
