// The invitation of a friend: which friends it requires, its other conditions, and its price.
#pragma once
#include "protocol/Enums.h"
#include "scenes/characters/SlidingPanel.h"

class Grid;
class Label;
class SpriteWidget;
class TableLayout;
class UICostUnit;
namespace Table {
struct SummonQuest;
struct tb_CharacterGet;
}

class UICharacterSummonZentilUnit : public Component { // A friend whom an invitation asks for.
public:
    void Set(int characterId, const Delegate<void(int)>& visit);
    void ShowPoint(std::string_view text, bool isEnough); // The progress shows for a moment.
    void OnHidden() override;

private:
    Sequence HidePointLater();
    void OnClicked_Unit();

    Ref<SpriteWidget> spriteIcon, spriteGrade;
    Ref<SceneObject> objBody;
    Ref<Label> labelPoint;
    int characterId_ = 0;
    Delegate<void(int)> visit_;
    DESCRIBE(UICharacterSummonZentilUnit, Component, spriteIcon, spriteGrade, objBody, labelPoint, OnClicked_Unit)
};

class UICharacterSummonQuestTableItem : public Component {
public:
    void Set(const Table::SummonQuest& quest, const Action& help);

private:
    void OnClicked_Help();
    Ref<SceneObject> objDone, objHelp;
    Ref<Label> labelDesc, labelCount;
    Action help_;
    DESCRIBE(UICharacterSummonQuestTableItem, Component, objDone, objHelp, labelDesc, labelCount, OnClicked_Help)
};

class UICharacterSummonInfo : public SlidingPanel {
public:
    enum class SummonState { None, Achieved, Received };
    // The friend's view shows who is tapped, and the new friend once it has come.
    void Open(int characterId, const Delegate<void(int)>& visit);
    SummonState GetSummonState() const;
    void ShowState() override;

private:
    void ShowMembers(const Table::tb_CharacterGet& row);
    void ShowQuests();
    void RefreshCosts();
    void ShowMemberProgress(const Table::SummonQuest& quest);
    void Visit(int characterId);
    void Summon(const Table::tb_CharacterGet& row);
    void OnClicked_Get();

    std::vector<Ref<UICharacterSummonZentilUnit>> arrayZentilSummonUnit;
    std::vector<Ref<UICharacterSummonQuestTableItem>> arrayQuest;
    std::vector<Ref<UICostUnit>> arrayCostUnit;
    Ref<Grid> gridZentil;
    Ref<TableLayout> tableCost;
    int characterId_ = 0;
    Delegate<void(int)> visit_;
    DESCRIBE(UICharacterSummonInfo, SlidingPanel, arrayZentilSummonUnit, arrayQuest, arrayCostUnit, gridZentil,
             tableCost, OnClicked_Get)
};
