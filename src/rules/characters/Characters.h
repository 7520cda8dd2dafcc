// Which character an id stands for, its grade and level, and how it is acquired. The ids of a base character and its
// skins lie in one hundred.
#pragma once
#include "protocol/Enums.h"
#include <string>
#include <string_view>

namespace Table {
struct tb_Character;
struct tb_Shop;
}
namespace UserData {
class SavedCharacter;
}

// How a friend or a costume can be got right now.
struct ObtainState {
    std::string text;                        // a locale key
    const Table::tb_Shop* product = nullptr; // the product that sells it alone
    int end = 0;                             // the end of the offer; 0: never
    bool isOver = false;
};

namespace Characters {
const Table::tb_Character* GetBaseRow(int id);
int GetBaseGrade(int id);
bool IsSameBase(int id, int otherId);

int GetMaxLevel(int id);
int GetOwnedLevel(int id);
int GetLevelForPlay(int id); // a friend on trial plays at the top level
bool IsAtMaxLevel(int id, int level);
int GetPartsToMaxLevel(int grade, int level, int partsHeld);
std::string FormatLevelUpPartsText(const UserData::SavedCharacter& character);

int GetShownId(int id); // the costume that the friend wears, else the friend
int GetModeShownId(IngameType mode);
int GetModeSkinId(IngameType mode);
int GetModeLevel(IngameType mode);

int GetAcquireLogCode(int id, morvLogType logType);
std::string GetObtainText(int id); // a locale key that tells how to get it now
ObtainState GetObtainState(const Table::tb_Character& row);
// Its friend puts the costume on, and so does the companion. False: it wears it, or the player doesn't own it.
bool WearCostume(int characterId);
bool IsEventOrShopAcquireType(GetType type);
bool IsFromEventShop(const Table::tb_Character& row);
bool IsFromMonthlyAttendance(int id);
bool HasSummonable();

// Whether so many stages with all stars, or so many zones by night, are enough for the friend. Others need neither.
bool IsUnlockedByZones(int id, int count);
std::vector<int> GetUnlockedByZones(int count);
}
