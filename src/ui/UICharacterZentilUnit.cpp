/*
 * Fills a card for one character from its table row and from the player's saved data. Set stores
 * its arguments first, because ShowLevel, SetSelected and the click handlers read them back from
 * the fields. It then works through the look, the level, the ability and the selection. onSelect_
 * switches the card between two uses: without it the card marks the main character and may show a
 * lock, with it the selection is left to the caller.
 */
#include "ui/UICharacterZentilUnit.h"
#include "engine/base/Log.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Grade.h"
#include "tables/TableManager.h"
#include "ui/CharacterLooks.h"
#include "ui/Icons.h"
#include "ui/Names.h"
#include "ui/Parts.h"
#include "ui/TextColors.h"
#include "ui/UICharacterAbilityStat.h"
#include "userdata/UserData.h"

DESCRIBED(UICharacterZentilUnit)

void UICharacterZentilUnit::Set(int characterId, ClickAction onClick, const Action& onSelect, int comingParts) {
    characterId_ = characterId;
    onClick_ = std::move(onClick);
    onSelect_ = onSelect;
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    if (!row) return Log::Error("card: there is no active character {}", characterId);
    const bool isOwned = UserData::SavedCharacter::IsOwned(characterId);

    spriteGrade->SetSpriteName(CharacterLooks::FrameOfGrade(row->Grade));
    spritePiece->SetSpriteName(CharacterLooks::PartOfGrade(row->Grade));
    const bool isMet = Characters::IsThere(characterId);
    Icons::Show(spriteIcon, row->Atlas, row->Icon);
    spriteIcon->SetDisabledLook(!isMet);
    labelName->SetText(TableManager::GetLocaleText(row->Locale));
    ShowWhetherMet(isMet);
    SetShown(objLock, !isMet && !onSelect_);
    SetShown(objTrialCharacter, Passes::IsTrialCharacter(characterId));
    SetReddot(UserData::SavedCharacter::CheckCharacterAllReddot(characterId));

    SetShown(spritePieceInfo, isOwned || onSelect_);
    // A card that can be picked shows a level even if the character isn't owned; without a saved
    // block ShowLevel starts from level 1 and no saved parts.
    if (isOwned || onSelect_) ShowLevel(*row, comingParts);
    ShowAbility(*row);
    const auto* block = UserData::SavedCharacter::GetSavedCharacter(characterId);
    // The main id may be that of a worn skin, so character 5 in skin 12 is marked when the main id
    // is 12, not 5.
    if (!onSelect_) SetSelected(block && UserData::GetMainCharacterId() == (block->skin ? block->skin : characterId));
}

void UICharacterZentilUnit::ShowWhetherMet(bool isMet) {
    const float marks = isMet ? 1 : 0.55f;
    labelName->SetColor(isMet ? TextColor::Ink : TextColor::Soft);
    spriteSkillIcon->SetAlpha(marks);
    for (const auto& mark : objBonusStageType) mark->Get<Widget>()->SetAlpha(marks);
}

void UICharacterZentilUnit::ShowLevel(const Table::tb_Character& row, int comingParts) {
    const auto* block = UserData::SavedCharacter::GetSavedCharacter(characterId_);
    const int level = block ? block->level : 1;
    labelLevel->SetText(std::to_string(level));
    const auto* grade = Table::Grade.TryGetGradeById(row.Grade);
    const auto* next = Table::CharacterLevel.TryGetCharacterLevelByGradeAndLevel(row.Grade, level + 1);
    // The cost of a step is kept in the row of the level it leads to, hence level + 1 above. If
    // that row or the grade is missing, the card shows the top level too.
    const bool isAtTop = !grade || level >= grade->MaxLevel || !next;
    labelGauge->SetColor(CharacterLooks::ColorOfGauge(isAtTop));
    if (isAtTop) {
        SetShown(objGaugeUp, false);
        levelGauge->SetSilently(1);
        return labelGauge->SetText(TableManager::GetLocaleText(RewardText::TopLevel));
    }
    const int parts = comingParts + (block ? block->partCount : 0);
    SetShown(objGaugeUp, parts >= next->PartCount);
    // With 10 saved and 5 coming parts of 20 this gives 15 / 20 = 0.75 and no up mark. The max
    // keeps a cost of 0 from dividing by zero.
    levelGauge->SetSilently(float(parts) / float(std::max(next->PartCount, 1)));
    labelGauge->SetText(fmt::format("{}/{}", parts, next->PartCount));
}

void UICharacterZentilUnit::ShowAbility(const Table::tb_Character& row) {
    const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(row.Ability);
    if (!ability) return Log::Error("card: there is no ability {}", row.Ability);
    spriteSkillIcon->SetSpriteName(ability->Icon);
    ShowBonusIcons(objBonusStageType, row);
    if (gridSkillInfo) gridSkillInfo->RepositionNow();
}

void UICharacterZentilUnit::SetSelected(bool isSelected) {
    SetShown(objSelected, isSelected);
    // The button needs an action to run, so a card without one is only marked.
    SetShown(buttonSelect, isSelected && onSelect_);
}

void UICharacterZentilUnit::SetReddot(bool isShown) {
    SetShown(objReddot, isShown);
}

void UICharacterZentilUnit::Clear() {
    characterId_ = 0;
    onClick_ = {};
    onSelect_ = {};
}

void UICharacterZentilUnit::OnClicked_Unit() {
    const auto* block = UserData::SavedCharacter::GetSavedCharacter(characterId_);
    // The copy keeps the function alive if the click leads to Clear; an empty one is skipped.
    if (const ClickAction click = onClick_) click(block && block->skin ? block->skin : characterId_);
}

void UICharacterZentilUnit::OnClicked_GetSelect() {
    const Action select = onSelect_; // A copy, since the action may clear this card.
    select();
}
