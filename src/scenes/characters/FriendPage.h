// A friend: its figure, its level and what it can. Both layouts of its page share all that.
#pragma once
#include "scenes/characters/UICharacterBaseView.h"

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
namespace Table {
struct tb_Character;
}

class FriendPage : public UICharacterBaseView {
public:
    void Open() override;
    void Close() override;
    bool HandleBack() override;          // from what lies over the page
    void ShowCharacter(int characterId); // as it is dressed, if the player has it
    int CharacterId() const;             // 0: nobody is shown
    void OpenWardrobe();

    void OnShown() override;
    void OnHidden() override;

protected:
    virtual bool HasWayToMeet() const = 0; // friends who don't wait on the star adventure
    virtual void TellHowToMeet() = 0;
    virtual void OnSelectSkinUnit(int /*characterId*/, bool /*isExpired*/) {}
    virtual void MoveCharacter(int delta);

    const Table::tb_Character* row_ = nullptr;  // as it is dressed
    const Table::tb_Character* base_ = nullptr; // without a costume

private:
    void Refresh(); // what gold changes
    void ShowFigure();
    void ShowLevel();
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
    void OnClicked_RightArrow() { MoveCharacter(1); }
    void OnClicked_LeftArrow() { MoveCharacter(-1); }

    std::vector<Ref<SlidingPanel>> panels; // that lie over it when they are open; among them:
    Ref<UICharacterSkillInfo> uiCharacterSkillInfo;
    Ref<UIPanelSelectSkin> uiPanelSelectSkin;
    Ref<UIMoney> st_UIMoney;
    Ref<SceneObject> trans_CharPos, objLevelUpFx, transform_abilityTooltip, transform_qelStoneTooltip;
    Ref<Label> label_Name, label_Grade, label_Introduce, label_Level, label_CurAbility, label_NextAbility;
    Ref<Label> label_PieceGauge, label_GetCondition, label_Notify, label_TrialAbility, label_SkinEquipInfo;
    Ref<SpriteWidget> sprite_Grade, sprSkillIcon, sprite_StonePiece;
    Ref<ProgressBar> sprite_PieceGauge;
    Ref<SceneObject> btnLevelUp, label_LevelUp, btnNeedUnlock, label_LevelMax, button_Selected, objCharacterSelected;
    Ref<SceneObject> objSkinBtnReddot, obj_TrialReddot;
    Ref<UICostUnit> cost;
    Ref<Grid> table_SkillInfo;
    std::vector<Ref<SceneObject>> obj_BonusStageType;

    std::vector<int> order_; // as the list has them
    UseRef<FigureObject> figure_;
    SequenceRef notice_, levelUp_;
    DESCRIBE(FriendPage, UICharacterBaseView, panels, uiCharacterSkillInfo, uiPanelSelectSkin, st_UIMoney,
             trans_CharPos, objLevelUpFx, transform_abilityTooltip, transform_qelStoneTooltip, label_Name, label_Grade,
             label_Introduce, label_Level, label_CurAbility, label_NextAbility, label_PieceGauge, label_GetCondition,
             label_Notify, label_TrialAbility, label_SkinEquipInfo, sprite_Grade, sprSkillIcon, sprite_StonePiece,
             sprite_PieceGauge, btnLevelUp, label_LevelUp, btnNeedUnlock, label_LevelMax, button_Selected,
             objCharacterSelected, objSkinBtnReddot, obj_TrialReddot, cost, table_SkillInfo, obj_BonusStageType,
             OnClicked_LevelUp, OnClicked_Select, OnClicked_NeedUnlock, OnClicked_SkillInfo, OnClicked_SkinView,
             OnClicked_AbilityTooltip, OnClicked_QelStoneTooltip, OnClicked_RightArrow, OnClicked_LeftArrow)
};
