// An animal's value in each kind of stage that its ability is stronger in.
#pragma once
#include "engine/scene/Component.h"
#include "protocol/Enums.h"

class Grid;
class Label;
namespace Table {
struct tb_Character;
}

int BonusIconOf(IngameType type); // The index in lists that have one badge or icon for each kind of stage.
void ShowBonusIcons(const std::vector<Ref<SceneObject>>& icons, const Table::tb_Character& character);

class UICharacterAbilityStatItem : public Component {
public:
    void SetStat(IngameType type, float value, bool isCurrent);

private:
    Ref<SceneObject> objEff, objAbilityUp; // Point out the current one.
    std::vector<Ref<SceneObject>> objIcon;
    Ref<Label> labelStat;
    DESCRIBE(UICharacterAbilityStatItem, Component, objEff, objAbilityUp, objIcon, labelStat)
};

class UICharacterAbilityStat : public Component {
public:
    void SetCharacter(const Table::tb_Character& character, IngameType current);
    void OnHidden() override { HideItems(); }

private:
    void HideItems();
    std::vector<Ref<UICharacterAbilityStatItem>> statItem;
    Ref<Grid> gridStat;
    DESCRIBE(UICharacterAbilityStat, Component, statItem, gridStat)
};
