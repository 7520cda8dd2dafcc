// The wish lamp: characters are sent to a zone for a while and bring back its rewards. The better their abilities suit
// it, the more they bring.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/base/Reflect.h"
#include "protocol/Enums.h"
#include "protocol/Messages.h"
#include "userdata/RewardInfo.h"
#include <vector>

struct CharacterAbilityInfo;
namespace Table {
struct tb_CompleteCost;
}

struct WishLampCharacter {
    int id = 0, level = 0, slot = 0;
    std::vector<int> skins;
    DESCRIBE_RECORD(WishLampCharacter, void, id, level, slot, skins)
};

struct WishLamp {
    int teamId = 0;
    int zoneId = 0;
    int startTime = 0, endTime = 0; // endTime 0: no lamp burns.
    std::vector<WishLampCharacter> characters;
    int areaStarCount = 0; // The zone's stars when the wish began.
    bool rewarded = false;
    bool direct = false; // The player has paid for an early end.
    int wishNo = 0;

    int GetRemainingMinutes() const; // Rounded up.
    DESCRIBE_RECORD(WishLamp, void, teamId, zoneId, startTime, endTime, characters, areaStarCount, rewarded, direct,
                    wishNo)
};

namespace WishLamps {
constexpr int PlayersTeam = 1; // The only one.
// Added to the minutes, they are the id of the price.
constexpr int CompleteCostOffset = 1'000'000, DessertCafeCompleteCostOffset = 2'000'000;

// ---- Notifications for screens ----

enum class News { Started, Completed, Cancelled }; // Completed: the player has paid for an early end.
inline CallbackList<News> Changed;
inline CallbackList<const RewardLines&, const RewardLines&> ResultOpened; // The zone's gifts, friends' gifts.

// ---- The lamps that burn, one a team ----

const WishLamp* TryGetByTeamId(int teamId);
const WishLamp* TryGetByZoneId(int zoneId);
std::vector<WishLamp> GetAll();

void Load();
void Keep(const PMWishLamp& lamp); // Keeps it in memory only.
void Save(const PMWishLamp& lamp);
void Clear();  // After a wish was cancelled or rewarded.
void Cancel(); // Cancels the wish, for the player or for the service.

void Start(int teamId, int areaStarCount, const std::vector<WishLampCharacter>& characters, int zoneId);
int GetReducedSeconds(int minutes, float percent); // percent: the sum that all friends spare.
void ApplyWork(ServerWorkType work);
bool PayInstantCompletion(int now, int minutes); // False if it has no price or the player can't afford it.
bool Complete(int now, int minutes);             // Ordered by the service, so the player pays what is there.
const Table::tb_CompleteCost* GetCompleteCost(int minutes);

// ---- Its result ----

std::vector<CharacterAbilityInfo> GetAbilities(const WishLamp& lamp); // Friends never bring less than at the start.
void OpenResult(int zoneId);                                          // Works from 30 seconds before the end on.
RewardLines GetBonusRewards(const RewardLines& zoneRewards, const std::vector<CharacterAbilityInfo>& abilities);
// Works once for each lamp.
void GrantRewards(int zoneId, const RewardLines& rewards, const RewardLines& bonusRewards);
void LogReward(const RewardLines& rewards);

// ---- As the player's file keeps them ----

void SetServerState(const PMWishLamp& lamp);
std::unique_ptr<PMWishLamp> GetServerState(); // Null if no lamp burns.
void ClearServerState();
void SetProgress(const PMWishLamp& lamp);
void ClearProgress();
void SetCharacter(int slot, int characterId);
}
