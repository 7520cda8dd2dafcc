// A friend: its figure, level and abilities. Both layouts of its page share this.
#pragma once
#include "scenes/characters/UICharacterBaseView.h"

class Button;
class FigureObject;
class Grid;
class Label;
class ProgressBar;
class SlidingPanel;
class SpriteWidget;
class UICharacterSkillInfo;
class UICostUnit;
class UIMoney;
class UIPanelSelectSkin;
class UIRefundRuleButtonBase;
struct LevelUpState;
namespace Table {
struct tb_Character;
}

class FriendPage : public UICharacterBaseView {
public:
    void Open() override;
    void Close() override;
    bool HandleBack() override;          // Closes everything that covers the page.
    void ShowCharacter(int characterId); // By the id of the friend or of one of its costumes.
    int CharacterId() const;             // With its costume; 0 if no friend is shown.
    void OpenWardrobe();

    void ShowState() override;
    void OnHidden() override;

protected:
    virtual bool HasWayToMeet() const = 0; // Asked of friends who don't wait on the star adventure.
    virtual void TellHowToMeet() = 0;
    virtual void OnSelectSkinUnit(int /*characterId*/) {}
    virtual void MoveCharacter(int delta);

    const Table::tb_Character* base_ = nullptr; // The friend without a costume.

private:
    void MarkSeen(); // Clears the red dots of the friend.
    void ShowCostume();
    void ShowFigure();
    void ShowLevel();
    void ShowWayToMeet();
    void ShowCharms(const LevelUpState& state);
    void ShowAbility();
    void ShowTrial();
    void ShowCompanion();
    void ShowNotice(std::string_view text);
    Sequence PlayNotice();
    Sequence PlayLevelUp();

    void OnClicked_LevelUp();
    void OnClicked_Select();
    void OnClicked_NeedUnlock();
    void OnClicked_SkillInfo();
    void OnClicked_SkinView();
    void OnClicked_AbilityTooltip();
    void OnClicked_QelStoneTooltip();
    void OnClicked_RightArrow();
    void OnClicked_LeftArrow();

    std::vector<Ref<SlidingPanel>> panels; // All panels that slide over the page.
    Ref<UICharacterSkillInfo> uiCharacterSkillInfo;
    Ref<UIPanelSelectSkin> uiPanelSelectSkin;
    Ref<UIMoney> stUIMoney;
    Ref<SceneObject> transCharPos, objLevelUpFx, transformAbilityTooltip, transformQelStoneTooltip;
    Ref<Label> labelName, labelGrade, labelIntroduce, labelLevel, labelCurAbility, labelNextAbility;
    Ref<Label> labelPieceGauge, labelNotify, labelTrialAbility, labelSkinEquipInfo;
    Ref<Label> labelGetCondition, labelOnlyCondition; // Above the button that opens the friend, or in its place.
    Ref<SpriteWidget> spriteGrade, spriteSkillIcon, spriteStonePiece, spriteSkinIcon;
    Ref<ProgressBar> spritePieceGauge;
    Ref<SceneObject> buttonLevelUp, labelLevelUp, buttonNeedUnlock, labelLevelMax, objCharacterSelected;
    Ref<Button> buttonSelected;
    Ref<SceneObject> objNext, objGaugeUp; // The next level can be had.
    Ref<SceneObject> objSkinBtnReddot, objTrialReddot;
    Ref<UICostUnit> cost;
    Ref<UIRefundRuleButtonBase> refundRule;
    Ref<Grid> tableSkillInfo;
    std::vector<Ref<SceneObject>> objBonusStageType;
    std::vector<Ref<SceneObject>> objGradeLevelUpFx; // One for each grade.
    std::vector<Ref<SceneObject>> objGradeRays;      // Behind the friend on the map; one for each grade.

    std::vector<int> order_;                   // The friends in the order of the list.
    const Table::tb_Character* row_ = nullptr; // The friend in its costume.
    UseRef<FigureObject> figure_;
    SequenceRef notice_, levelUp_;
    DESCRIBE(FriendPage, UICharacterBaseView, panels, uiCharacterSkillInfo, uiPanelSelectSkin, stUIMoney, transCharPos,
             objLevelUpFx, transformAbilityTooltip, transformQelStoneTooltip, labelName, labelGrade, labelIntroduce,
             labelLevel, labelCurAbility, labelNextAbility, labelPieceGauge, labelGetCondition, labelOnlyCondition,
             labelNotify, labelTrialAbility, labelSkinEquipInfo, spriteGrade, spriteSkillIcon, spriteStonePiece,
             spriteSkinIcon, spritePieceGauge, buttonLevelUp, labelLevelUp, buttonNeedUnlock, labelLevelMax,
             buttonSelected, objCharacterSelected, objSkinBtnReddot, objTrialReddot, objNext, objGaugeUp, cost,
             refundRule, tableSkillInfo, objBonusStageType, objGradeLevelUpFx, objGradeRays, OnClicked_LevelUp,
             OnClicked_Select, OnClicked_NeedUnlock, OnClicked_SkillInfo, OnClicked_SkinView, OnClicked_AbilityTooltip,
             OnClicked_QelStoneTooltip, OnClicked_RightArrow, OnClicked_LeftArrow)
};
