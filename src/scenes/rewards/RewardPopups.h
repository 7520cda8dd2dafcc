// Popups that show gifts, with music and light of their own: the base of all, the plain list, and the gifts of the wish
// lamp. They don't grant anything.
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
    static void WakeScreen(); // Does nothing while another result holds the screen.

protected:
    void HoldScreen(std::string_view loopSound); // Must come first in each set-up.
    static void ShowUnits(Grid* grid, SceneObject* original, const RewardLines& lines, bool isGranted);
    static void RemoveUnits(const Grid* grid);
    bool IsAnyBusy(const Grid* grid) const; // A gift is busy while it appears or turns into gold.
    void OfferToClose(Label* hint);         // Once the gifts could be seen.

private:
    Sequence HideScreen();
    Sequence LookFirst(Ref<Label> hint);
    std::string_view loopSound_; // Empty: this popup holds no screen.
    SequenceRef firstLook_;
    DESCRIBE(RewardPopup, BasePopup)
};

class PopupRewardResult : public RewardPopup {
public:
    // A box is shown in place of its contents until it is tapped.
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
    Ref<SceneObject> stResultUnit; // The units are copies of it.

private:
    void ShowResult();

    Ref<Label> labelTitle, labelDesc, labelClickDesc;
    MaybeRef<UIBoxOpenAnimation> uiBoxOpenAni;
    Ref<Grid> gridResult;

    RewardLines lines_;
    bool isGranted_ = true, isBoxShut_ = false;
    DESCRIBE(PopupRewardResult, RewardPopup, labelTitle, labelDesc, labelClickDesc, uiBoxOpenAni, gridResult,
             stResultUnit)
};

class PopupRewardResultWishLamp : public PopupRewardResult { // Its gifts are granted once it has closed.
public:
    void Setup(std::string_view titleKey, const RewardLines& lines, const RewardLines& abilityLines);

    PopupId GetPopupId() const override { return PopupId::RewardResultWishLamp; }
    void CleanUp() override;

protected:
    bool IsUnitBusy() const override;

private:
    Ref<Label> labelNoReward;
    Ref<Grid> gridAbilityResult; // Gifts that friends' abilities added.
    DESCRIBE(PopupRewardResultWishLamp, PopupRewardResult, labelNoReward, gridAbilityResult)
};
