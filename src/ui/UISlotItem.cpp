/*
 * Draws one reward of any kind into a slot that may be used again. SetItem first gives it the
 * plain look with icon and count, then ShowDetails adds what the kind needs, such as a grade, an
 * ability or the minutes of a buff. The count's visibility is decided last, since the plain look
 * always turns it on. The steps share the same sprites and labels, so their order decides what is
 * finally seen.
 */
#include "ui/UISlotItem.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetInput.h"
#include "rules/characters/SavedCharacter.h"
#include "tables/Buff.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Grade.h"
#include "tables/Item.h"
#include "tables/Profile.h"
#include "tables/Texts.h"
#include "ui/CharacterLooks.h"
#include "ui/Icons.h"
#include "ui/Parts.h"

DESCRIBED(UISlotItem)

namespace {
constexpr int BuffKindFactor = 10'000'000; // A buff's id is its kind times this, plus its minutes.

// Without a row the minutes are taken from the id: 20'000'030 % 10'000'000 leaves 30.
int MinutesOfBuff(int id) {
    const auto* buff = Table::Buff.TryGetBuffById(id);
    return buff ? buff->Minute : id % BuffKindFactor;
}
bool IsPackage(DataGroupType type, int id) {
    const auto* item = type == DataGroupType::Item ? Table::Item.TryGetItemById(id) : nullptr;
    return item && item->Type == ItemType::Package;
}
}

void UISlotItem::SetItem(DataGroupType type, int id, int count, const Action& onClick, SlotLook look) {
    onClick_ = onClick;
    // OnClicked_Item calls the action without checking it, so the button works only when there is
    // one.
    if (button) button->SetEnabled(bool(onClick));
    ShowPlain(type, id, count);
    // When details are missing the slot keeps the count that ShowPlain turned on, whatever its
    // value.
    if (!ShowDetails(type, id, look)) return;
    // Characters, profiles and packages never show a count, but character parts do. For the rest a
    // count of 0 or less is hidden.
    const bool isCounted = type != DataGroupType::Character && type != DataGroupType::Profile && !IsPackage(type, id);
    SetShown(labelCount, isCounted && count >= 1);
}

// The look that all kinds begin with: a slot that is used again shows nothing of the reward before.
void UISlotItem::ShowPlain(DataGroupType type, int id, int count) {
    SetShown(spriteBoxIcon, false);
    Icons::ShowReward(type, id, spriteIcon);
    // The format groups thousands, so 12500 is written with a separator. A buff's minutes replace
    // this text later.
    SetCountText(Text::Format("{0:N0}", count));
    SetShown(objPiece, type == DataGroupType::Characterpart);
    SetShown(spriteGrade, type == DataGroupType::Character || type == DataGroupType::Characterpart);
    SetShown(labelAbility, false);
    SetShown(labelAlbumPieceNumber, false);
    // Takes back the grey that an earlier character may have left on the icon.
    if (spriteIcon) spriteIcon->SetDisabledLook(false);
    SetShown(spriteIcon, true);
}

// False if a row is missing. The slot then stays plain.
bool UISlotItem::ShowDetails(DataGroupType type, int id, SlotLook look) {
    switch (type) {
    case DataGroupType::Character:
    // Parts share this path because their id is that of the character they belong to.
    case DataGroupType::Characterpart: return ShowCharacter(id, look);
    case DataGroupType::Item:
        if (const auto* item = Table::Item.TryGetItemById(id)) ShowItem(*item, look);
        return true;
    case DataGroupType::Profile: {
        const auto* profile = Table::Profile.TryGetActiveProfileById(id);
        if (profile) Icons::Show(spriteIcon, profile->Atlas, profile->Icon);
        return profile;
    }
    default: return true;
    }
}

bool UISlotItem::ShowCharacter(int id, SlotLook look) {
    const auto* character = Table::Character.TryGetActiveCharacterById(id);
    if (!character) {
        Log::Error("slot: there is no active character {}", id);
        return false;
    }
    // The grade's row is only checked for existence: the sprite names below are made from the
    // grade number.
    if (!Table::Grade.TryGetGradeById(character->Grade)) {
        Log::Error("slot: character {} has grade {}, which has no row", id, character->Grade);
        return false;
    }
    if (spritePart) spritePart->SetSpriteName(CharacterLooks::PartOfGrade(character->Grade));
    if (spriteGrade) spriteGrade->SetSpriteName(CharacterLooks::BadgeOfGrade(character->Grade));
    // A costume is owned separately, so owning the animal is not enough for its costume to appear
    // in colour.
    const bool isOwned = character->IsBase() ? UserData::SavedCharacter::IsOwned(id)
                                             : UserData::SavedCharacter::SkinExist(character->ReferenceId, id);
    if (spriteIcon) spriteIcon->SetDisabledLook(look == SlotLook::GreyWhenNotOwned && !isOwned);
    ShowAbility(*character);
    return true;
}

void UISlotItem::ShowAbility(const Table::tb_Character& character) {
    const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(character.Ability);
    if (!ability || !labelAbility) return;
    // Looks up the saved record by the animal's id, so a costume's ability is valued at the level
    // of its animal, or at 1 without a record.
    const auto* owned = UserData::SavedCharacter::GetSavedCharacter(character.ReferenceId);
    labelAbility->SetText(CharacterLooks::GetAbilityText(*ability, ability->GetStatByLevel(owned ? owned->level : 1)));
    SetShown(labelAbility, true);
}

void UISlotItem::ShowItem(const Table::tb_Item& item, SlotLook look) {
    if (look == SlotLook::Boxes) {
        const bool isPackage = item.Type == ItemType::Package;
        // Exactly one of the two sprites is visible, and the icon is drawn into that one.
        // ShowPlain hides the box again at the next use.
        SetShown(spriteIcon, !isPackage);
        SetShown(spriteBoxIcon, isPackage);
        Icons::ShowReward(DataGroupType::Item, item.Id, isPackage ? spriteBoxIcon : spriteIcon);
    }
    if (item.Type == ItemType::Buff && labelCount)
        labelCount->SetText(Texts::FormatMinutesText(MinutesOfBuff(item.Id)));
    // The piece number has its own label, which ShowPlain hid, so it appears only for an album
    // piece with a row.
    if (item.Type != ItemType::PhotoAlbumPiece || !labelAlbumPieceNumber) return;
    if (const auto* album = Table::PhotoAlbum.TryGetPhotoAlbumById(item.Id)) {
        labelAlbumPieceNumber->SetText(std::to_string(album->PieceNumber));
        SetShown(labelAlbumPieceNumber, true);
    }
}

void UISlotItem::SetClickable(bool clickable) {
    if (boxCollider) boxCollider->SetEnabled(clickable);
}

void UISlotItem::SetCountText(std::string_view text) {
    // Shows the label even where SetItem hid it, so a caller that wants its own text has to set it
    // after SetItem.
    SetShown(labelCount, true);
    if (labelCount) labelCount->SetText(text);
}
