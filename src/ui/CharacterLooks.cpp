/*
 * Turns grades, levels and abilities into what the interface shows: sprite names, a gauge colour
 * and localized texts. The functions keep no state and only read the tables, so they can be called
 * in any order.
 */
#include "ui/CharacterLooks.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/Characters.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Say.h"
#include "ui/TextColors.h"

namespace CharacterLooks {
// Badges and frames are numbered from 0, so grade 1 gives "Grade_0". PartOfGrade uses the grade as
// it is.
std::string BadgeOfGrade(int grade) {
    return fmt::format("Grade_{}", grade - 1);
}
std::string FrameOfGrade(int grade) {
    return fmt::format("GradeFrame_{}", grade - 1);
}
std::string PartOfGrade(int grade) {
    return fmt::format("CharacterPart_{}", grade);
}
Color ColorOfGauge(bool isAtTopLevel) {
    return isAtTopLevel ? TextColor::Gold : Color::White;
}

// A value of zero or less counts as having no ability and gets the fixed text instead of a number.
std::string GetAbilityText(const Table::tb_CharacterAbility& ability, float value) {
    if (value <= 0) return Say("ABILITY_NONE");
    return Say(ability.SkinLocale, Abilities::FormatAbilityValue(value));
}

std::string DescribeAbility(int characterId, int level) {
    // An id without a base row or an ability, or a level without info, ends in an empty string, so
    // callers must expect one.
    const auto* base = Characters::GetBaseRow(characterId);
    const auto* ability = base ? Table::CharacterAbility.TryGetCharacterAbilityById(base->Ability) : nullptr;
    const auto info = Abilities::GetInfo(characterId, level, IngameType::None);
    if (!ability || !info) return {};
    return Abilities::FormatAbilityText(Say(ability->Locale), *ability, info->value);
}

std::string DescribeAbilityPlace(const Table::tb_CharacterAbility& ability) {
    const bool isOfLamp = Abilities::GetTarget(ability.Type) == AbilityTargetType::Lamp;
    // The first match wins: an ability aimed at the lamp gets the lamp text even if it is also a
    // percentage.
    return Say(isOfLamp                                    ? "FRIEND_HELPS_AT_LAMP"
               : Abilities::IsPercent(ability.Type)        ? "FRIEND_HELPS_AFTER_STAGE"
               : Abilities::AddsTurns(ability.Type, false) ? "FRIEND_HELPS_AT_LAST_TURN"
                                                           : "FRIEND_HELPS_IN_STAGE");
}
}
