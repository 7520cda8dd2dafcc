// An item that acts in a stage, as a button: how many the player has, or why it can't be used yet.
#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Sequence.h"
#include "ui/UIBaseTooltip.h"

class Camera;
class FxInstance;
class IngameItemSlot;
class Label;
class SpriteWidget;

class UIInGameBaseItem : public Component {
public:
    virtual void Setup(int index, int itemId, bool unlocked, bool free, int lockStage);
    virtual void ShowState();        // How many there are, and whether it is chosen.
    IngameItemSlot* GetSlot() const; // Null if there is no such item.
    void OnPress(bool isDown) override;
    bool IsLocked() const { return isLocked_; }

protected:
    virtual bool IsChosen() const = 0;
    void ShowDescription() const;
    void ShowTooltip(std::string_view text) const;
    virtual Camera* GetCamera() const;
    bool WasHeld() { return std::exchange(isHeld_, false); } // A held button explains the item and doesn't use it.
    void ShowLockTooltip() const;
    void BuyMore();
    virtual void OnBought();

    Ref<SceneObject> objSelected, objAdd, objFree, objLocked, objCount, transTooltip;
    std::vector<Ref<SceneObject>> objDifficulty; // Normal, hard, very hard; night, league.
    Ref<SpriteWidget> spriteIcon;
    Ref<Label> labelCount;
    TooltipArrow tooltipArrow = TooltipArrow::DownRight;
    bool isTooltipSlim = false;
    int itemId_ = 0;
    int lockStage_ = 0; // The item is there from this stage on; 0 if none is named.
    bool isLocked_ = false, isFree_ = false;

private:
    Sequence DescribeWhenHeld();
    SequenceRef hold_;
    bool isHeld_ = false;
    DESCRIBE(UIInGameBaseItem, Component, objSelected, objAdd, objFree, objLocked, objCount, transTooltip,
             objDifficulty, spriteIcon, labelCount, tooltipArrow, isTooltipSlim)
};

// A booster on the HUD: chosen here, used on the board.
class UIInGameBoosterItem : public UIInGameBaseItem {
public:
    void Setup(int index, int itemId, bool unlocked, bool free, int lockStage) override;
    void ShowState() override;

    void PlaySelectFx();
    void Unmark(); // Ends what marks and describes the chosen booster.

    void OnClicked_Item();

private:
    bool IsChosen() const override;
    void OnBought() override;
    Sequence Arrive(); // A bought item counts once it has flown here.
    UseRef<FxInstance> selectFx_;
    bool isArriving_ = false;
    DESCRIBE(UIInGameBoosterItem, UIInGameBaseItem, OnClicked_Item)
};
