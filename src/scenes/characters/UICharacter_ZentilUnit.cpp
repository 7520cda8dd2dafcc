/*
 * Fills a friend's card from the tables and the player's saved data. Set stores the id and both
 * actions first, because ShowLevel, SetSelected and the click handlers read them from the members.
 * A select action changes the look as well as the behaviour: the level shows even for friends not
 * owned, and the silhouette and the lock give way to a greyed picture.
 */
#include "scenes/characters/UICharacter_ZentilUnit.h"
#include "engine/base/Format.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/SyncDataCharacter.h"
#include "rules/passes/PassState.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Grade.h"
#include "tables/TableManager.h"
#include "ui/CharacterLooks.h"
#include "ui/Names.h"
#include "ui/Parts.h"
#include "ui/ScreenHelpers.h"
#include "ui/UICharacterAbilityStat.h"
#include "userdata/UserData.h"
#include "util/DebugLog.h"

DESCRIBED(UICharacter_ZentilUnit)

void UICharacter_ZentilUnit::Set(int characterId, ClickAction onClick, const Action& onSelect, int comingParts) {
    characterId_ = characterId;
    onClick_ = std::move(onClick);
    onSelect_ = onSelect;
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    if (!row) return DebugLog::LogError(fmt::format("card: there is no active character {}", characterId));
    const bool isTrial = ServerData::IsPassTrialCharacter(characterId);
    const bool isOwned = UserData::SyncDataCharacter::GetIsActivatedCharacter(characterId);

    sprite_Grade->SetSpriteName(CharacterLooks::FrameOfGrade(row->Grade));
    sprPiece->SetSpriteName(CharacterLooks::PartOfGrade(row->Grade));
    const bool isMet = isOwned || isTrial;
    constexpr std::string_view silhouette = "_Unknown"; // grey where the player has to know whom to choose
    // Without a select action an unmet friend's "Fox" becomes "Fox_Unknown"; a friend lent by a
    // pass counts as met.
    GameUtil::ShowIcon(sprite_Icon, row->Atlas, fmt::format("{}{}", row->Icon, isMet || onSelect_ ? "" : silhouette));
    sprite_Icon->SetDisabledLook(!isMet && onSelect_);
    label_Name->SetText(TableManager::GetLocaleText(row->Locale));
    SetShown(obj_Lock, !isMet && !onSelect_);
    SetShown(obj_TrialCharacter, isTrial);
    SetReddot(UserData::SyncDataCharacter::CheckCharacterAllReddot(characterId));

    // A friend who is merely lent has no level shown, unless the card can be picked.
    SetShown(sprite_PieceInfo, isOwned || onSelect_);
    if (isOwned || onSelect_) ShowLevel(*row, comingParts);
    ShowAbility(*row);
    const auto* block = UserData::SyncDataCharacter::GetSyncDataCharacter(characterId);
    // The main character's id is that of the costume when one is worn. Friend 12 in costume 1203
    // is selected if the main id is 1203, not 12.
    SetSelected(block && UserData::GetMainCharacterId() == (block->skin ? block->skin : characterId));
}

void UICharacter_ZentilUnit::ShowLevel(const Table::tb_Character& row, int comingParts) {
    const auto* block = UserData::SyncDataCharacter::GetSyncDataCharacter(characterId_);
    // A friend without saved data is shown at level 1.
    const int level = block ? block->level : 1;
    label_Level->SetText(std::to_string(level));
    const auto* grade = Table::Grade.TryGetGradeById(row.Grade);
    const auto* next = Table::CharacterLevel.TryGetCharacterLevelByGradeAndLevel(row.Grade, level + 1);
    // A missing grade or next level is treated like the top level, so the code below can rely on
    // next.
    if (!grade || level >= grade->MaxLevel || !next) {
        SetShown(obj_GaugeUp, false);
        _gauge->SetSilently(1);
        return label_Gauge->SetText(TableManager::GetLocaleText(RewardText::TopLevel));
    }
    const int parts = comingParts + (block ? block->partCount : 0);
    SetShown(obj_GaugeUp, parts >= next->PartCount);
    // With 10 charms owned, 5 coming and 20 needed, the gauge stands at 0.75 and reads "15/20".
    // The max keeps a PartCount of 0 from dividing by zero.
    _gauge->SetSilently(float(parts) / float(std::max(next->PartCount, 1)));
    label_Gauge->SetText(fmt::format("{}/{}", parts, next->PartCount));
}

void UICharacter_ZentilUnit::ShowAbility(const Table::tb_Character& row) {
    const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(row.Ability);
    if (!ability) return DebugLog::LogError(fmt::format("card: there is no ability {}", row.Ability));
    sprSkillIcon->SetSpriteName(ability->Icon);
    ShowBonusIcons(obj_BonusStageType, row);
    // The grid is optional, and is laid out after the bonus icons have been set.
    if (grid_SkillInfo) grid_SkillInfo->RepositionNow();
}

void UICharacter_ZentilUnit::SetSelected(bool isSelected) {
    SetShown(obj_Selected, isSelected);
    SetShown(button_Select, isSelected && onSelect_);
}

void UICharacter_ZentilUnit::SetReddot(bool isShown) {
    SetShown(objReddot, isShown);
}

// Drops the id and the actions but touches no widget, so the card looks the same until the next
// Set.
void UICharacter_ZentilUnit::Clear() {
    characterId_ = 0;
    onClick_ = {};
    onSelect_ = {};
}

void UICharacter_ZentilUnit::OnClicked_Unit() {
    const auto* block = UserData::SyncDataCharacter::GetSyncDataCharacter(characterId_);
    // Runs a copy, since the action may clear or refill this card and so destroy onClick_ in the
    // middle of the call.
    if (const ClickAction click = onClick_) click(block && block->skin ? block->skin : characterId_);
}

void UICharacter_ZentilUnit::OnClicked_GetSelect() {
    const Action select = onSelect_; // which may clear this card
    select();
}
