// The season pass: which one runs, and what the player has of it. The player's side of it is one block; its medals are
// items. What it brings, and how it is bought and ends, is in rules/passes.
#pragma once
#include <string>

enum class EventFormType : int;
struct ServerEventDB;
namespace Table {
struct tb_Pass;
}
namespace UserData {
class SavedPassEvent;
}

namespace Passes {
bool IsOpen(); // Whether the player has come far enough for passes.
const ServerEventDB* GetCurrentEvent();
int GetCurrentUniqueId();
int GetCurrentGroup();
UserData::SavedPassEvent* GetSaved(); // The pass may have ended.
int GetSavedGroup();
const Table::tb_Pass* GetSavedRow();
UserData::SavedPassEvent* GetRunningSaved();
int GetRunningSavedGroup();
bool IsRunningUniqueId(int uniqueId);
bool IsCurrentPurchased();
bool IsHeldPurchased();       // Whether the pass of GetSaved is bought.
bool IsBoughtUntil(int time); // Whether the pass that was bought last runs that long.
bool IsCurrentJoined();
void SetCurrentJoined();
bool IsEndedUnrewarded();
bool HasCoinsFromOther();
constexpr bool IsQelGroup(int group) {
    return group > 99;
}
bool IsQel();
std::string GetAtlasName(EventFormType form);
bool IsStaleBlock();

// ---- What a bought pass gives ----

int GetMaxHeart(int passUniqueId);
int GetCurrentMaxHeart(); // 0 until the tables are loaded.
int GetTrialCharacterId();
bool IsTrialCharacter(int characterId);

// ---- As the logs tell it ----

int GetPurchaseLogState();                                      // 1: bought, 2: not.
int GetPassBlockOwnState(const UserData::SavedPassEvent& pass); // The same for any run.
std::string GetEndDateText();
}
