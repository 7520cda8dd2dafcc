/*
 * Fills a card with an animal or a costume and opens the costume preview when it is pressed.
 * SetCharacter looks up the base animal and its ability first and draws only when both exist.
 * Bonus stages and the ability icon come from the base animal, while picture, grade and ability
 * text come from the row itself. The id it keeps serves both the ability value and the preview.
 */
#include "ui/UISlotCharacter.h"
#include "core/SoundManager.h"
#include "engine/base/Log.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetInput.h"
#include "rules/characters/SavedCharacter.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "ui/CharacterLooks.h"
#include "ui/Icons.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/UICharacterAbilityStat.h"
#include "util/PopupId.h"

DESCRIBED(UISkinGrade)
DESCRIBED(UISlotCharacter)

void UISkinGrade::SetGrade(int grade) {
    // Without grade objects the component leaves its own object as it is.
    if (objGrade.empty()) return;
    GetObject()->SetActive(true);
    // Grades count from 1 and the list from 0: grade 3 shows entry 2. Grade 0 or one beyond the
    // list hides them all.
    for (int i = 0; i < int(objGrade.size()); ++i) SetShown(objGrade[i], grade == i + 1);
}

void UISlotCharacter::SetCharacter(const Table::tb_Character& row) {
    isSkin_ = !row.IsBase();
    const auto* base = isSkin_ ? Table::Character.TryGetActiveCharacterById(row.ReferenceId) : &row;
    // Both checks come before any drawing, so a card with missing rows keeps its earlier picture
    // and id.
    if (!base) return Log::Error("card: the animal {} of skin {} has no row", row.ReferenceId, row.Id);
    const auto* baseAbility = Table::CharacterAbility.TryGetCharacterAbilityById(base->Ability);
    if (!baseAbility) return Log::Error("card: ability {} of animal {} has no row", base->Ability, base->Id);

    characterId_ = row.Id;
    Icons::Show(spriteCharacter, row.Atlas, row.Icon);
    ShowBonusStages(base->BonusIngameType);

    const auto* ability = isSkin_ ? Table::CharacterAbility.TryGetCharacterAbilityById(row.Ability) : baseAbility;
    // Only a costume shows its ability as text; an animal has just the icon.
    SetShown(labelAbility, isSkin_);
    if (labelAbility && ability)
        labelAbility->SetText(CharacterLooks::GetAbilityText(*ability, GetAbilityValue(*ability)));
    if (spriteAbility) spriteAbility->SetSpriteName(baseAbility->Icon);

    if (spriteBody) spriteBody->SetSpriteName(CharacterLooks::FrameOfGrade(row.Grade));
    if (skinGrade) skinGrade->SetGrade(row.Grade);
    AllowPreview(true);
}

void UISlotCharacter::SetCharacterWithoutPreview(const Table::tb_Character& row) {
    SetCharacter(row);
    // Has to follow SetCharacter, which allows the preview at its end.
    AllowPreview(false);
}

void UISlotCharacter::AllowPreview(bool isAllowed) {
    SetShown(objPreview, isAllowed);
    if (boxCollider) boxCollider->SetEnabled(isAllowed);
}

// The last of them comes first.
void UISlotCharacter::ShowBonusStages(const std::vector<IngameType>& types) {
    for (const auto& badge : objBonusStageType) SetShown(badge, false);
    for (const IngameType type : types) {
        const size_t index = BonusIconOf(type);
        // A stage type whose index lies outside the list, or whose slot is empty, gets no badge.
        if (index >= objBonusStageType.size() || !objBonusStageType[index]) continue;
        objBonusStageType[index]->SetActive(true);
        objBonusStageType[index]->MoveToFront();
    }
    if (gridSkillInfo) gridSkillInfo->MarkForReposition();
}

float UISlotCharacter::GetAbilityValue(const Table::tb_CharacterAbility& ability) const {
    // A costume has no level of its own and is valued at level 1, as is an animal without a saved
    // record.
    const auto* owned = isSkin_ ? nullptr : UserData::SavedCharacter::GetSavedCharacter(characterId_);
    return ability.GetStatByLevel(owned ? owned->level : 1);
}

void UISlotCharacter::OnClicked_Slot() {
    SoundManager::PlayButtonSound();
    PopupScene::Show(PopupId::SkinPreview, characterId_);
}
