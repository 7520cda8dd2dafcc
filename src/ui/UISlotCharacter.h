// The card of an animal or of one of its costumes.
#pragma once
#include "engine/scene/Component.h"
#include "protocol/Enums.h"

class BoxCollider;
class Grid;
class Label;
class SpriteWidget;
namespace Table {
struct tb_Character;
struct tb_CharacterAbility;
}

class UISkinGrade : public Component {
public:
    // Turns the component's object on as well, so one that was hidden appears again.
    void SetGrade(int grade);

private:
    std::vector<Ref<SceneObject>> objGrade; // One for each grade, from 1 on.
    DESCRIBE(UISkinGrade, Component, objGrade)
};

class UISlotCharacter : public Component {
public:
    void SetCharacter(const Table::tb_Character& row); // A press shows the costume.
    // Also switches off the collider, so the card takes no presses.
    void SetCharacterWithoutPreview(const Table::tb_Character& row);
    void OnClicked_Slot();

private:
    // Shows or hides the preview sign and the collider together, so the card never offers a press
    // it would not take.
    void AllowPreview(bool isAllowed);
    void ShowBonusStages(const std::vector<IngameType>& types);
    // Reads isSkin_ and characterId_, so both must be set before it is called.
    float GetAbilityValue(const Table::tb_CharacterAbility& ability) const;

    Ref<SpriteWidget> spriteCharacter, spriteBody, spriteAbility;
    Ref<Label> labelAbility;
    Ref<UISkinGrade> skinGrade;
    Ref<Grid> gridSkillInfo;
    std::vector<Ref<SceneObject>> objBonusStageType;
    Ref<SceneObject> objPreview;
    Ref<BoxCollider> boxCollider;

    // Set anew by each SetCharacter: true when the row is not a base row.
    bool isSkin_ = false;
    // The id of the shown row, costume or animal; 0 until a card has been filled.
    int characterId_ = 0;
    DESCRIBE(UISlotCharacter, Component, spriteCharacter, spriteBody, spriteAbility, labelAbility, skinGrade,
             gridSkillInfo, objBonusStageType, objPreview, boxCollider, OnClicked_Slot)
};
