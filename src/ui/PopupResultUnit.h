// One thing that was granted, as results show it: an item, a picture, or charms that fill the gauge of their animal one
// by one. Charms that its top level no longer needs turn into gold, and results stay open until that has been seen.
#pragma once
#include "core/StateWatch.h"
#include "userdata/RewardInfo.h"

class ClipPlayer;
class Label;
class ProgressBar;
class SpriteWidget;
class UIProfile;
class UISlotItem;

class PopupResultUnit : public StateWatch {
public:
    // Charms that aren't granted yet are kept by the reward manager, and count as owned.
    void SetRewardInfo(const RewardInfo& line, bool isGranted);
    bool HasPendingReplacement() const { return gold_ > 0; }

    void ShowState() override; // Level and gauge of the animal whose charms these are.
    void OnShown() override;
    void OnHidden() override;

private:
    Sequence Show();
    Sequence ShowAnimation(std::string_view clip);
    void HideAll();
    void ShowSlot(UISlotItem* slot, DataGroupType kind, int id, int count);
    void ShowProfile();
    void ShowCharacter();
    Sequence ShowCharms();
    Sequence FillGauge();
    Sequence TurnIntoGold();

    Ref<UISlotItem> slotItemPiece, slotItemItem;
    Ref<UIProfile> slotProfile;
    Ref<SpriteWidget> spriteProfileBg;
    Ref<SceneObject> objLock, objGlow; // objLock: the animal isn't there yet; objGlow shines while charms come in.
    Ref<ProgressBar> levelGauge;
    Ref<SceneObject> objGaugeMax;
    Ref<Label> labelGauge, labelCharacterLevel, labelCharacterName;
    Ref<ClipPlayer> animationReward; // Has the clips Normal and ReplacedGold.

    RewardInfo reward_; // Without a kind there is none yet.
    bool isGranted_ = true;
    int comingCharms_ = 0; // Charms that haven't reached the gauge yet.
    int gold_ = 0;
    DESCRIBE(PopupResultUnit, StateWatch, slotItemPiece, slotItemItem, slotProfile, spriteProfileBg, objLock, objGlow,
             levelGauge, objGaugeMax, labelGauge, labelCharacterLevel, labelCharacterName, animationReward)
};
