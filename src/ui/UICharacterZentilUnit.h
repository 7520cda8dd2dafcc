// The card of a friend: its name, its abilities, and the way to its next level.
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

class UICharacterZentilUnit : public Component {
public:
    using ClickAction = std::function<void(int id)>; // Id: the costume that the friend wears, else the friend.

    // With a select action the caller selects the card, which then offers to be picked. Coming charms count as owned.
    void Set(int characterId, ClickAction onClick, const Action& onSelect, int comingParts);
    void SetSelected(bool isSelected);
    void SetReddot(bool isShown);
    int CharacterId() const { return characterId_; }
    void Clear();

private:
    void ShowWhetherMet(bool isMet); // Friends who are still to come are paler.
    void ShowLevel(const Table::tb_Character& row, int comingParts);
    void ShowAbility(const Table::tb_Character& row);
    void OnClicked_Unit();
    void OnClicked_GetSelect();

    Ref<SpriteWidget> spriteGrade, spriteIcon, spriteSkillIcon, spritePiece;
    Ref<Label> labelName, labelGauge, labelLevel;
    Ref<SceneObject> objLock, spritePieceInfo, objGaugeUp, objSelected, objReddot, objTrialCharacter;
    Ref<SceneObject> buttonSelect;
    Ref<ProgressBar> levelGauge;
    Ref<Grid> gridSkillInfo;
    std::vector<Ref<SceneObject>> objBonusStageType;

    int characterId_ = 0;
    ClickAction onClick_;
    Action onSelect_;
    DESCRIBE(UICharacterZentilUnit, Component, spriteGrade, spriteIcon, spriteSkillIcon, spritePiece, labelName,
             labelGauge, labelLevel, objLock, spritePieceInfo, objGaugeUp, objSelected, objReddot, objTrialCharacter,
             buttonSelect, levelGauge, gridSkillInfo, objBonusStageType, OnClicked_Unit, OnClicked_GetSelect)
};
