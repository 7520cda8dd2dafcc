// What the game service sends, turned into changes of the player's state; and the server events that run.
#pragma once
#include "protocol/Messages.h"
#include "userdata/SavedBlock.h"

namespace UserData {
void ApplyUserGameData(const PMUserGameData& data);       // replaces account, money and stage progress
bool ApplyUserDataChange(const PMUserDataChange& change); // false: expired, or taken before

// ---- Wish lamp ----

struct WishLampCharacterInfo {
    int id = 0, level = 0, slot = 0;
    std::vector<int> skins;
    DESCRIBE_RECORD(WishLampCharacterInfo, void, id, level, slot, skins)
};
struct WishLampCharacterInfos {
    std::vector<WishLampCharacterInfo> list;
    DESCRIBE_RECORD(WishLampCharacterInfos, void, list)
};
std::vector<WishLampCharacterInfo> ReadWishLampCharacters(const PMWishLamp& lamp);
void WriteWishLampCharacters(const std::vector<WishLampCharacterInfo>& characters, PMWishLamp& lamp);
std::string BuildWishLampCharactersJson(const PMWishLamp& lamp);
void SetWishLampServerState(const PMWishLamp& lamp);
std::unique_ptr<PMWishLamp> GetWishLampServerState(); // null: no lamp burns
void ClearWishLampServerState();
void SetWishLampProgress(const PMWishLamp& lamp);
void ClearWishLampProgress();
void SetWishLampCharacter(int slot, int characterId);

// ---- Server events, by their key ----

const std::map<int64_t, ServerEventDB>& GetServerEvents();
void LoadServerEvents();
const ServerEventDB* GetServerEventDB(int64_t key);
const ServerEventDB* GetActiveServerEventDB(int64_t key); // one that runs now, its last second included
ServerEventDB ServerEventFromMessage(const PMServerEvent& message);
const ServerEventDB* StoreServerEvent(const PMServerEvent& message); // null: a later run is stored already
void ApplyServerEvent(const PMServerEvent& message);                 // stores it and tells the block of its content
std::vector<const ServerEventDB*> GetRunningPeriodShopEvents();
void StartServerEventTimers();

int64_t GetEventBlockKey(const ServerEventDB& event); // 0: the content has no block
void CreateEventBlock(const ServerEventDB& event);
void AddEventScore(const ServerEventDB& event, int score, int stage);
void AddClearEventScores(IngameType type, int stage);
bool JoinRankEvent(int leagueUniqueId, int64_t key, const std::string& rankKey, int lastTime);
}
