// How the wish lamp works, and what is shown while friends are on their way for a wish.
#pragma once
#include "rules/passes/WishLamps.h"
#include "scenes/passes/WishLampCells.h"
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class ClipPlayer;
class Grid;
class PopupNotify;
class ScrollView;
class UICostUnit;

class PopupWishLampGuide : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::WishLampGuide; }
    DESCRIBE(PopupWishLampGuide, BasePopup)
};

class PopupWishLampStart : public BasePopup { // The friends set out.
public:
    void Open(Camera* camera, const Action& onClose) override;
    PopupId GetPopupId() const override { return PopupId::WishLampStart; }

private:
    Sequence CloseAfterAnimation();
    Ref<ClipPlayer> aniMain;
    DESCRIBE(PopupWishLampStart, BasePopup, aniMain)
};

class PopupWishLampProceeding : public BasePopup {
public:
    void Open(Camera* camera, const Action& onClose) override;
    void ShowState() override;
    void OnClicked_Bg() override;
    void CleanUp() override;
    PopupId GetPopupId() const override { return PopupId::WishLampProceeding; }

    void ApplyWishCleared() { ShowState(); } // The player has paid for an early end.
    void OnClicked_OpenTooltip();

private:
    void ShowFriends(const WishLamp& lamp);
    void ShowGifts(const WishLamp& lamp);
    bool IsCounting() const;

    void OnClicked_Complete();
    void OnClicked_GiveUp();
    void OnClicked_Reward();

    Ref<Label> labelProceeding;
    std::vector<Ref<SceneObject>> transCharPos;
    Ref<ScrollView> scrollReward;
    Ref<Grid> gridReward;
    Ref<SceneObject> slotItemTooltip; // The gifts are copies of it.
    Ref<Label> labelRemainTime;
    Ref<SceneObject> objRemaining, objGetReward, objTooltip; // objTooltip offers to end the wish early.
    Ref<UICostUnit> cost;

    std::vector<UseRef<FigureObject>> figures_;
    std::vector<UseRef<UIWishGift>> gifts_;
    UseRef<PopupNotify> question_; // Asks whether to give up.
    DESCRIBE(PopupWishLampProceeding, BasePopup, labelProceeding, transCharPos, scrollReward, gridReward,
             slotItemTooltip, labelRemainTime, objRemaining, objGetReward, objTooltip, cost, OnClicked_OpenTooltip,
             OnClicked_Complete, OnClicked_GiveUp, OnClicked_Reward)
};
