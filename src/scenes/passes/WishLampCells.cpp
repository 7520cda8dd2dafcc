/*
 * Fills two kinds of cards: a friend with figure, grade and ability, and a gift with its count and
 * marks. A friend's card keeps the id, level and ability it shows, and takes its figure from a
 * shared source to which it must be returned. A gift's card keeps no such state; its count text
 * and colour are worked out from the abilities passed in.
 */
#include "scenes/passes/WishLampCells.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Characters.h"
#include "rules/passes/WishPreview.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/WishLampScene.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Grade.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/CharacterLooks.h"
#include "ui/FigureObject.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UISlotItem.h"
#include "ui/UISlotItemTooltip.h"

DESCRIBED(UIWishFriend)
DESCRIBED(UIWishGift)

// ---- Who is sent ----

void UIWishFriend::Show(int characterId) {
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    const auto* base = Characters::GetBaseRow(characterId);
    const auto* baseAbility = base ? Table::CharacterAbility.TryGetCharacterAbilityById(base->Ability) : nullptr;
    level_ = Characters::GetLevelForPlay(characterId);
    const auto ability = Abilities::GetInfo(characterId, level_, IngameType::None);
    // A friend lacking a row, a base ability or ability info is shown as an empty card, and
    // CharacterId then gives 0.
    const bool isFilled = row && baseAbility && ability;
    objEmpty->SetActive(!isFilled);
    objFilled->SetActive(isFilled);
    // The exchange stores the new id and compares the old one. Showing friend 7 twice keeps the
    // figure and renews only level and texts; going from 7 to 0 returns the figure and spawns
    // none.
    if (const int shown = isFilled ? characterId : 0; std::exchange(characterId_, shown) != shown) {
        Figures::Return(figure_);
        const float scale = TableManager::GetConstFloat(ConstKey::WishFigureScale, 1);
        if (isFilled) figure_ = Figures::Spawn(row->ChrPrefabs, transPos, {.scale = scale, .hasSounds = true});
    }
    if (!isFilled) return;
    ability_ = *ability;
    if (const auto* grade = Table::Grade.TryGetGradeById(row->Grade)) {
        labelGrade->SetText(TableManager::GetLocaleText(grade->Locale));
        // The table's colour has no leading "#", so it is added for parsing. A colour that fails
        // to parse leaves the labels as they were.
        if (const auto color = Color::Parse("#" + grade->ReferenceColor))
            for (const auto& label : {labelGrade, labelAbility}) label->SetColor(*color);
    }
    spriteGrade->SetSpriteName(CharacterLooks::FrameOfGrade(row->Grade));
    labelAbility->SetText(
        Abilities::FormatAbilityText(TableManager::GetLocaleText(baseAbility->Locale), *baseAbility, ability_.value));
}

void UIWishFriend::Play(CharacterAniState state) {
    if (figure_) figure_->Play(state);
}

void UIWishFriend::OnHidden() {
    // Forgetting the id makes the next Show see a change and spawn a figure again, even for the
    // same friend.
    characterId_ = 0;
    Figures::Return(figure_);
}

void UIWishFriend::OnClicked_Card() {
    if (auto* screen = WishLampScene::GetInstance()) screen->OnClicked_CharacterSelect();
}

void UIWishFriend::OnClicked_AbilityInfo() {
    SoundManager::PlayButtonSound();
    ShowAbilityTooltip();
}

void UIWishFriend::ShowAbilityTooltip() {
    if (const auto* screen = WishLampScene::GetInstance())
        UIBaseTooltip::ShowText(trAbilityDesc, screen->MainCamera, TooltipArrow::Down, labelAbility->Text());
}

// ---- What they bring ----

void UIWishGift::Show(DataGroupType type, int id, int count, const std::vector<CharacterAbilityInfo>& abilities,
                      Camera* camera) {
    const WishPreview gift = WishPreview::Of(type, id, count, abilities);
    slotTooltipItem->SetItemWithTooltip(type, id, count, TooltipArrow::DownRight, camera);
    // Set after the item, so that the preview's text is what remains in the count.
    slotTooltipItem->itemInfo->SetCountText(gift.GetText());
    // White is set explicitly, since a card shown before with a raised count would otherwise keep
    // that colour.
    labelCount->SetColor(gift.isRaised ? WishColor::Raised : Color::White);
    objAbilityUp->SetActive(gift.hasBonus);
    objChance->SetActive(false);
}

void UIWishGift::ShowChance(int itemId, Camera* camera) {
    slotTooltipItem->SetItemWithTooltip(DataGroupType::Item, itemId, 0, TooltipArrow::DownRight, camera);
    // Both marks are set here and in Show, so a card can change from one kind to the other.
    objAbilityUp->SetActive(false);
    objChance->SetActive(true);
}

void UIWishGift::ShowStars(int stars, bool isReached) {
    // Show and ShowChance leave the star and the dimming alone; only this method sets them.
    objStar->SetActive(true);
    objDim->SetActive(!isReached);
    labelStarPoint->SetText(std::to_string(stars));
}
