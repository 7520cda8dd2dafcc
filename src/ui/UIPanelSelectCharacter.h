// Slides up to let the player choose an animal for a stage or the wish lamp. It only reports the choice: the code that
// opened it decides what it means, and marks it with SetSelected.
#pragma once
#include "protocol/Enums.h"
#include "tables/Texts.h"
#include "ui/ReuseScrollListGrid.h"

class Grid;
class Label;
class SpriteWidget;
namespace Table {
struct tb_Character;
struct tb_CharacterAbility;
}

// An animal that is listed, or the one that the pass lets the player try.
struct CharacterCandidate {
    const Table::tb_Character* row = nullptr;     // The trial animal may come in a costume.
    const Table::tb_Character* baseRow = nullptr; // The row of the animal itself, without its costume.
    const Table::tb_CharacterAbility* ability = nullptr;
    int level = 0;
    bool isSelected = false;
    bool isBlocked = false; // Its ability has no effect in this kind of stage.
};

class UIPanelSelectCharacterUnit : public ReuseScrollItem {
public:
    using Select = Delegate<void(bool, int)>;
    int characterId = 0;
    bool isBlocked = false;

    void Setup(const CharacterCandidate& candidate, const Select& select, const Action& blocked);
    bool IsSelected() const { return objSelected->IsActiveSelf(); }
    void OnClicked_Unit();

private:
    Ref<SpriteWidget> spriteGrade, spriteIcon;
    Ref<Label> labelName;
    Ref<SceneObject> objSelected, objTrialCharacter, objReddot;
    std::vector<Ref<SceneObject>> objCharType; // Marks for stages, lamp, tower, field, league, night and day.
    Ref<Grid> gridAbilityType;

    Select select_;
    Action blocked_;
    bool isAsked_ = false; // A click was reported and not answered yet.
    DESCRIBE(UIPanelSelectCharacterUnit, ReuseScrollItem, spriteGrade, spriteIcon, labelName, objSelected,
             objTrialCharacter, objReddot, objCharType, gridAbilityType, OnClicked_Unit)
};

class UIPanelSelectCharacter : public Component {
public:
    // The filter is Normal for stages, or Lamp. The others come last, in grey.
    void Setup(IngameType mode, AbilityTargetType filter, const Delegate<void(bool)>& toggle,
               const UIPanelSelectCharacterUnit::Select& select);
    void ShowState(); // Lists anew who may come; the selection stays.
    void ShowPanel(bool show, const Action& finished = {});

    bool SetSelected(int characterId, bool selected); // Takes an animal or a costume; false when it isn't listed.
    int CountNewBadges() const;
    void ClearNewBadges();
    int FindSelectableIndex(int baseCharacterId) const; // -1: it can't be chosen.
    int GetFirstSelectable() const;                     // 0 if none can be chosen.
    void MoveToCharacter(int baseCharacterId, const Action& finished);
    void ShowToast(std::string_view text);

    void OnClicked_Close() { toggle_(false); }
    void OnCreated() override;
    void OnShown() override;
    void OnHidden() override;

private:
    void OnScreenChanged() { reuseGrid->SetScrollPosition(0); }
    void Rest();
    Vector3 PlaceToChoose() const;
    void OnItemRefresh(ReuseScrollItem* cell, int index);

    Ref<ReuseScrollListGrid> reuseGrid;
    Ref<Label> labelToastMsg;
    float oneRowDrop = 0; // How much lower the panel stands while one row shows everybody.

    IngameType mode_ = IngameType::Normal;
    AbilityTargetType filter_ = AbilityTargetType::Normal;
    Delegate<void(bool)> toggle_;
    UIPanelSelectCharacterUnit::Select select_;
    std::vector<CharacterCandidate> shown_;
    SequenceRef toast_;
    DESCRIBE(UIPanelSelectCharacter, Component, reuseGrid, labelToastMsg, oneRowDrop, OnClicked_Close)
};
