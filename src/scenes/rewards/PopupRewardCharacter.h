// A new friend comes to the party, or one in a new costume.
#pragma once
#include "scenes/rewards/RewardPopups.h"
#include "util/PopupId.h"

class FigureObject;
class SpriteWidget;

// One Setup serves friends and costumes alike: the id may be of either, and the row behind it
// decides.
class PopupRewardCharacter : public RewardPopup {
public:
    // An id without an active row closes the popup. canEquip only permits the button; ShowState
    // may still withhold it.
    void Setup(int characterId, bool canEquip);
    void SetupFor(int characterId) override { Setup(characterId, false); }
    void ShowState() override;
    // True from the start of Reveal until its two seconds have passed or CleanUp cuts it short.
    bool IsRevealPlaying() const { return isRevealing_; }

    PopupId GetPopupId() const override { return PopupId::RewardCharacter; }
    void OnClicked_Bg() override;
    void OnBackKey() override;
    void CleanUp() override;

private:
    Sequence Reveal();
    void ShowFigure();
    void ShowAbility();
    void OnClicked_Equip();

    Ref<SceneObject> transCharPos;
    Ref<Label> labelName, labelAbility, labelAquire, labelIntroduce;
    Ref<SpriteWidget> spriteAbility;
    Ref<SceneObject> objEquipButton;
    std::vector<Ref<SceneObject>> objGradeBg; // One for each grade.
    std::vector<Ref<Label>> labelGradeText;   // One for each grade.
    // Indexed by BonusIconOf.
    std::vector<Ref<SceneObject>> objBonusStageType;
    Ref<Grid> gridSkillInfo;

    // Taken in ShowFigure, given back there before the next one and in CleanUp.
    UseRef<FigureObject> figure_;
    int shownId_ = 0, characterId_ = 0; // characterId_ is the friend without its costume.
    bool canEquip_ = false, isRevealing_ = false;
    DESCRIBE(PopupRewardCharacter, RewardPopup, transCharPos, labelName, labelAbility, labelAquire, labelIntroduce,
             spriteAbility, objEquipButton, objGradeBg, labelGradeText, objBonusStageType, gridSkillInfo,
             OnClicked_Equip)
};

// Differs from its base in the PopupId alone; contents and behaviour are inherited.
class PopupPurchaseSkinInfo : public PopupRewardCharacter {
public:
    PopupId GetPopupId() const override { return PopupId::PurchaseSkinInfo; }
    DESCRIBE(PopupPurchaseSkinInfo, PopupRewardCharacter)
};
