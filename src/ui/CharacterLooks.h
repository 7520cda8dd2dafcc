// How slots and cards show what an animal is worth. Grades count from 1.
#pragma once
#include "engine/base/Math.h"
#include <string>

namespace Table {
struct tb_CharacterAbility;
}

namespace CharacterLooks {
std::string BadgeOfGrade(int grade); // Names of sprites.
std::string FrameOfGrade(int grade);
std::string PartOfGrade(int grade);
Color ColorOfGauge(bool isAtTopLevel); // Of the words on the gauge for charms.

std::string GetAbilityText(const Table::tb_CharacterAbility& ability, float value); // A word or two.
std::string DescribeAbility(int characterId, int level);                            // A whole sentence.
std::string DescribeAbilityPlace(const Table::tb_CharacterAbility& ability);        // "Helps at the wish lamp."
}
