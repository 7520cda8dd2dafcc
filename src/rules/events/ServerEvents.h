// The events that the service announces, by their key, and the player's blocks of them.
#pragma once
#include "protocol/Enums.h"
#include "protocol/Messages.h"
#include "userdata/Records.h"
#include <map>
#include <string>
#include <vector>

namespace UserData {
class SavedEvent;
}

namespace ServerEvents {
const std::map<int64_t, ServerEventDB>& GetAll();
void Load();
const ServerEventDB* Get(int64_t key);
const ServerEventDB* GetRunning(int64_t key);
const ServerEventDB* GetActive(int64_t key); // The last second included.
ServerEventDB FromMessage(const PMServerEvent& message);
const ServerEventDB* Store(const PMServerEvent& message); // Null if a later run is stored already.
std::vector<const ServerEventDB*> GetRunningPeriodShops();
void StartTimers();

int64_t GetBlockKey(const ServerEventDB& event); // 0: the content has no block.
UserData::SavedEvent* FindEventBlock(const ServerEventDB& event);
void AddScore(const ServerEventDB& event, int score, int stage);
void AddClearScores(IngameType type, int stage);
bool JoinRank(int leagueUniqueId, int64_t key, const std::string& rankKey, int lastTime);
}
