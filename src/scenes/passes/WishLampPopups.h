// While friends are on their way for a wish.
#pragma once
#include "rules/passes/WishLamps.h"
#include "scenes/passes/WishLampCells.h"
#include "ui/BasePopup.h"

class ClipPlayer;
class Grid;
class PopupNotify;
class ScrollView;
class UICostUnit;

class PopupWishLampStart : public BasePopup { // they set out
public:
    void Open(Camera* camera, const Action& onClose) override;
    PopupId GetPopupId() const override { return PopupId::WishLampStart; }

private:
    Sequence CloseAfterAnimation();
    Ref<ClipPlayer> ani_Main;
    DESCRIBE(PopupWishLampStart, BasePopup, ani_Main)
};

class PopupWishLampProceeding : public BasePopup {
public:
    void Open(Camera* camera, const Action& onClose) override;
    void OnClicked_Bg() override;
    void CleanUp() override;
    PopupId GetPopupId() const override { return PopupId::WishLampProceeding; }

    void ApplyWishCleared() { OnRemainTick(0); } // finished at once, for a price
    void OnClicked_OpenTooltip();

private:
    void ShowFriends(const WishLamp& lamp);
    void ShowGifts(const WishLamp& lamp);
    UIWishGift* AddGift();
    void OnRemainTick(int64_t seconds);
    void OnChangeGoods();
    void ShowCost();
    bool IsCounting() const { return remaining_ > 0; }

    void OnClicked_Complete();
    void OnClicked_GiveUp();
    void OnClicked_Reward();

    Ref<Label> label_Proceeding;
    std::vector<Ref<SceneObject>> trans_CharPos;
    Ref<ScrollView> scroll_Reward;
    Ref<Grid> grid_Reward;
    Ref<SceneObject> SlotItemTooltip; // template of the gifts
    Ref<Label> label_RemainTime;
    Ref<SceneObject> obj_Remaining, obj_GetReward, obj_Tooltip; // the last one ends the wish early
    Ref<UICostUnit> cost;

    std::vector<UseRef<FigureObject>> figures_;
    std::vector<UseRef<UIWishGift>> gifts_;
    std::vector<CharacterAbilityInfo> abilities_;
    UseRef<PopupNotify> question_; // whether to give up
    int64_t remaining_ = 0;
    DESCRIBE(PopupWishLampProceeding, BasePopup, label_Proceeding, trans_CharPos, scroll_Reward, grid_Reward,
             SlotItemTooltip, label_RemainTime, obj_Remaining, obj_GetReward, obj_Tooltip, cost, OnClicked_OpenTooltip,
             OnClicked_Complete, OnClicked_GiveUp, OnClicked_Reward)
};
