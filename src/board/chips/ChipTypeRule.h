// Classifies the objects on the board and the causes of hits. Rules that need a table row use the one of grade 1; an
// element without a row belongs to no class.
#pragma once
#include "util/ChipElement.h"
#include "util/Elements.h"
#include <initializer_list>

class AreaInfo;
class Chip;

namespace ChipTypeRule {
constexpr bool IsOneOf(auto value, std::initializer_list<decltype(value)> values) {
    for (const auto& one : values)
        if (one == value) return true;
    return false;
}
constexpr bool IsBetween(ChipElement element, ChipElement first, ChipElement last) {
    return element >= first && element <= last;
}

// ---- Causes of hits ----
constexpr bool IsRemoteDamage(DamageType cause) { // These strike any piece of a big block, not the nearest.
    using enum DamageType;
    return IsOneOf(cause, {Magic, Prism, BoosterItem, Merge});
}
constexpr bool IsBlockDamageCause(DamageType cause) { // Big blocks and containers are hurt by these, and by Merge.
    using enum DamageType;
    return IsOneOf(cause, {Magic, Prism, BoosterItem, Splash, PrismSplash});
}
constexpr bool IsSplashCause(DamageType cause) {
    return cause == DamageType::Splash || cause == DamageType::PrismSplash;
}
constexpr bool IsWallHitCause(DamageType cause) { // The walls round a chip that dies of these are hit too.
    using enum DamageType;
    return IsOneOf(cause, {Match, Fever, Prism, BoosterItem});
}

// ---- Elements ----
constexpr bool IsBasicColour(ChipElement element) {
    return IsBetween(element, ChipElement::Red, ChipElement::Purple);
}
constexpr bool IsRedGreenBlueYellow(ChipElement element) {
    return IsBetween(element, ChipElement::Red, ChipElement::Yellow);
}
constexpr bool IsSpecialChip(ChipElement element) {
    return IsBetween(element, ChipElement::Vertical, ChipElement::Prism);
}
constexpr bool IsLineOrBigBomb(ChipElement element) {
    return IsBetween(element, ChipElement::Vertical, ChipElement::BigBomb);
}
constexpr bool IsColourOrSpecialChip(ChipElement element) {
    return IsBasicColour(element) || IsSpecialChip(element);
}
constexpr bool IsFogOrDarkCloud(ChipElement element) {
    return element == ChipElement::Fog || element == ChipElement::DarkCloud;
}
constexpr bool IsMailBoxOrOyster(ChipElement element) {
    return element == ChipElement::MailBox || element == ChipElement::Oyster;
}
constexpr bool IsGroup(ChipElement element) {
    using enum ChipElement;
    return IsOneOf(element, {GroupNormal, GroupMine, GroupMine_Empty});
}
constexpr bool IsContainerOrGroupGimmick(ChipElement element) {
    return IsMailBoxOrOyster(element) || IsGroup(element);
}
constexpr bool IsGenerator(ChipElement element) {
    return IsBetween(element, ChipElement::GenPurple, ChipElement::GenYellow);
}
constexpr bool IsGeneratorOrMailBox(ChipElement element) {
    return IsGenerator(element) || element == ChipElement::MailBox;
}
constexpr bool IsEverlasting(ChipElement element) { // The ground below these is never uncovered.
    return IsGeneratorOrMailBox(element) || element == ChipElement::BlockCommon;
}
constexpr bool IsColourTube(ChipElement element) {
    return IsBetween(element, ChipElement::TubeRed, ChipElement::TubePink);
}
constexpr bool IsColourPotion(ChipElement element) {
    return IsBetween(element, ChipElement::PotionRed, ChipElement::PotionPurple);
}
IngameObjectType TypeOf(ChipElement element);
bool IsBlockType(ChipElement element);
bool IsBigBlockType(ChipElement element);
bool IsPlainChipType(ChipElement element);
bool PassesHitToSlotCover(ChipElement element);

// The higher one wins where two special chips want the same fruit, and makes the better hint.
constexpr int GetSpecialPriority(ChipElement element) {
    switch (element) {
    case ChipElement::Vertical:
    case ChipElement::Horizontal: return 80;
    case ChipElement::BigBomb: return 90;
    case ChipElement::SmallBomb: return 70;
    case ChipElement::Prism: return 100;
    default: return 0;
    }
}

// ---- Chips and cells: what effects and boosters may aim at ----
bool IsTargetableChip(const Chip& chip);
bool IsItemTargetCell(const AreaInfo* cell);       // For the tools that break one chip, or a row and a column.
bool IsColourItemTargetCell(const AreaInfo* cell); // For the tool that breaks all chips of a colour.
}
