// One reward: its icon, its count, and badges for what is more than an item.
#pragma once
#include "engine/scene/Component.h"
#include "protocol/Enums.h"

class BoxCollider;
class Button;
class Label;
class SpriteWidget;
namespace Table {
struct tb_Character;
struct tb_Item;
}

enum class SlotLook {
    Plain,
    Boxes,           // Packages show as boxes.
    GreyWhenNotOwned // Friends that the player lacks are grey.
};

class UISlotItem : public Component {
public:
    // Without an action it can't be pressed.
    void SetItem(DataGroupType type, int id, int count, const Action& onClick = {}, SlotLook look = SlotLook::Plain);
    void SetClickable(bool clickable);
    bool IsPieceShown() const { return objPiece && objPiece->IsActive(); }
    void SetCountText(std::string_view text);
    void OnClicked_Item() { onClick_(); }

private:
    void ShowPlain(DataGroupType type, int id, int count);
    bool ShowDetails(DataGroupType type, int id, SlotLook look);
    bool ShowCharacter(int id, SlotLook look);
    void ShowItem(const Table::tb_Item& item, SlotLook look);
    void ShowAbility(const Table::tb_Character& character);

    Ref<Button> button;
    Ref<SpriteWidget> spriteIcon;
    Ref<Label> labelCount;
    Ref<SceneObject> objPiece;
    Ref<SpriteWidget> spriteGrade;
    Ref<BoxCollider> boxCollider;
    Ref<SpriteWidget> spriteBoxIcon; // Replaces a package's icon.
    Ref<Label> labelAlbumPieceNumber;
    Ref<SpriteWidget> spritePart; // The charm, in the colour of the grade.
    MaybeRef<Label> labelAbility;

    Action onClick_;
    DESCRIBE(UISlotItem, Component, button, spriteIcon, labelCount, objPiece, spriteGrade, boxCollider, spriteBoxIcon,
             labelAlbumPieceNumber, spritePart, labelAbility, OnClicked_Item)
};
