// The card of a friend: who it is, what it can, and how far its next level is.
#pragma once
#include "engine/scene/Component.h"
#include <functional>

class Grid;
class Label;
class ProgressBar;
class SpriteWidget;
namespace Table {
struct tb_Character;
}

class UICharacter_ZentilUnit : public Component {
public:
    using ClickAction = std::function<void(int id)>; // the costume that it wears, else the friend

    // With a select action its selected card offers to be picked. Coming charms count as owned.
    void Set(int characterId, ClickAction onClick, const Action& onSelect, int comingParts);
    void SetSelected(bool isSelected);
    void SetReddot(bool isShown);
    int CharacterId() const { return characterId_; }
    void Clear();

private:
    void ShowLevel(const Table::tb_Character& row, int comingParts);
    void ShowAbility(const Table::tb_Character& row);
    void OnClicked_Unit();
    void OnClicked_GetSelect();

    Ref<SpriteWidget> sprite_Grade, sprite_Icon, sprSkillIcon, sprPiece;
    Ref<Label> label_Name, label_Gauge, label_Level;
    Ref<SceneObject> obj_Lock, sprite_PieceInfo, obj_GaugeUp, obj_Selected, objReddot, obj_TrialCharacter;
    Ref<SceneObject> button_Select;
    Ref<ProgressBar> _gauge;
    Ref<Grid> grid_SkillInfo;
    std::vector<Ref<SceneObject>> obj_BonusStageType;

    int characterId_ = 0; // 0: none
    ClickAction onClick_;
    Action onSelect_;
    DESCRIBE(UICharacter_ZentilUnit, Component, sprite_Grade, sprite_Icon, sprSkillIcon, sprPiece, label_Name,
             label_Gauge, label_Level, obj_Lock, sprite_PieceInfo, obj_GaugeUp, obj_Selected, objReddot,
             obj_TrialCharacter, button_Select, _gauge, grid_SkillInfo, obj_BonusStageType, OnClicked_Unit,
             OnClicked_GetSelect)
};
