// One friend: its level, what it can, and its costumes.
#pragma once
#include "scenes/characters/UICharacterBaseView.h"
#include "ui/ReuseScrollListGrid.h"

class Button;
class FigureObject;
class Label;
class ProgressBar;
class SpriteWidget;
class UICharacterSkillInfo;
class UICharacterSummonInfo;
class UICostUnit;
class UIMoney;
namespace Table {
struct tb_Character;
struct tb_CharacterAbility;
}

class UIPanelSelectSkinUnit : public ReuseScrollItem { // a costume, or the friend without one
public:
    void Set(const Table::tb_Character& row, bool isWorn, const Delegate<void(int)>& select);

private:
    void OnClicked_Unit() { select_(characterId_); }
    Ref<SpriteWidget> sprite_Icon;
    Ref<Label> label_Name, label_Ability, label_GetType;
    Ref<SceneObject> obj_Selected, objLock, objReddot;
    Ref<UICostUnit> cost;
    Delegate<void(int)> select_;
    int characterId_ = 0;
    DESCRIBE(UIPanelSelectSkinUnit, ReuseScrollItem, sprite_Icon, label_Name, label_Ability, label_GetType,
             obj_Selected, objLock, objReddot, cost, OnClicked_Unit)
};

class UICharacterZentilView : public UICharacterBaseView {
public:
    void Open() override;
    void Close() override;
    bool HandleBack() override;
    void ShowCharacter(int characterId); // or one of its costumes
    void OpenInvitation();               // where the friend comes by one

private:
    void ShowFigure();
    void ShowLevel();
    void ShowAbility();
    void ShowCompanion();
    void ShowCostumes();
    void MoveCharacter(int delta);
    void ShowNotice(std::string_view text);
    Sequence PlayNotice();
    Sequence PlayLevelUp();
    void FillCostume(ReuseScrollItem* item, int index);
    void SelectCostume(int characterId);

    void OnClicked_LevelUp();
    void OnClicked_Select();
    void OnClicked_NeedUnlock();
    void OnClicekd_SkillInfo();
    void OnClicked_AbilityTooltip();
    void OnClicked_QelStoneTooltip();
    void OnClicked_RightArrow() { MoveCharacter(1); }
    void OnClicked_LeftArrow() { MoveCharacter(-1); }

    Ref<UIMoney> st_UIMoney;
    Ref<SceneObject> trans_CharPos, objLevelUpFx, transform_abilityTooltip, transform_qelStoneTooltip;
    Ref<Label> label_Name, label_Introduce, label_Level, label_CurAbility, label_NextAbility, label_PieceGauge;
    Ref<Label> label_GetCondition, label_Notify;
    Ref<SpriteWidget> sprite_Grade, sprSkillIcon, sprite_StonePiece;
    Ref<ProgressBar> sprite_PieceGauge;
    Ref<SceneObject> btnLevelUp, btnNeedUnlock, label_LevelMax, button_Selected, objCharacterSelected;
    Ref<UICostUnit> cost;
    Ref<ReuseScrollListGrid> reuseGrid;
    Ref<UICharacterSkillInfo> uiCharacterSkillInfo;
    Ref<UICharacterSummonInfo> uICharacterSummonInfo;

    const Table::tb_Character* row_ = nullptr;  // as it is worn
    const Table::tb_Character* base_ = nullptr; // without a costume
    std::vector<int> order_;                    // as the list has them
    std::vector<int> costumes_;                 // the friend itself first
    UseRef<FigureObject> figure_;
    SequenceRef notice_, levelUp_;
    DESCRIBE(UICharacterZentilView, UICharacterBaseView, st_UIMoney, trans_CharPos, objLevelUpFx,
             transform_abilityTooltip, transform_qelStoneTooltip, uiCharacterSkillInfo, label_Name, label_Introduce,
             label_Level, label_CurAbility, label_NextAbility, label_PieceGauge, label_GetCondition, label_Notify,
             sprite_Grade, sprSkillIcon, sprite_StonePiece, sprite_PieceGauge, btnLevelUp, btnNeedUnlock,
             label_LevelMax, button_Selected, objCharacterSelected, cost, reuseGrid, uICharacterSummonInfo,
             OnClicked_LevelUp, OnClicked_Select, OnClicked_NeedUnlock, OnClicekd_SkillInfo, OnClicked_AbilityTooltip,
             OnClicked_QelStoneTooltip, OnClicked_RightArrow, OnClicked_LeftArrow)
};
