// Friends by id: their grade, their level, and how to get them. A friend, which the code calls the base, and its
// costumes share the same hundred of ids.
#pragma once
#include "protocol/Enums.h"
#include <string>

namespace Table {
struct tb_Character;
}
namespace UserData {
class SavedCharacter;
}

namespace Characters {
const Table::tb_Character* GetBaseRow(int id);
int GetBaseGrade(int id);
bool IsSameBase(int id, int otherId);
bool IsThere(int id); // A friend of the player's, or the one that the pass lends.

int GetMaxLevel(int id);
int GetOwnedLevel(int id);
int GetLevelOrNone(int id);  // 0 when the player lacks it.
int GetLevelForPlay(int id); // A friend on trial plays at the top level.
bool IsAtMaxLevel(int id, int level);
int GetPartsToMaxLevel(int grade, int level, int partsHeld);
std::string FormatLevelUpPartsText(const UserData::SavedCharacter& character);

int GetShownId(int id); // The costume that the friend wears, else the friend.
int GetModeShownId(IngameType mode);
int GetModeLevel(IngameType mode); // 0 when nobody was chosen for the mode.

int GetAcquireLogCode(int id, MorvLogType logType);
std::string GetAcquireText(GetType type); // "You will meet at the shop." Empty for kinds without a text.
// Puts the costume on its friend, also where that is the companion. False if it is worn already or not owned.
bool WearCostume(int characterId);
bool IsEventOrShopAcquireType(GetType type);
bool IsFromEventShop(const Table::tb_Character& row);
bool IsFromMonthlyAttendance(int id);

// Whether this many stages with all stars, or zones by night, are enough for the friend. Others need neither.
bool IsUnlockedByZones(int id, int count);
std::vector<int> GetUnlockedByZones(int count);
}
