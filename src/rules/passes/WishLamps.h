// The wish lamp: characters are sent to a zone for some time and come back with its rewards, the more the better their
// abilities for it.
#pragma once
#include "engine/base/Delegate.h"
#include "rules/events/ServiceData.h"
#include "userdata/RewardInfo.h"
#include <vector>

struct CharacterAbilityInfo;
namespace Table {
struct tb_CompleteCost;
}

using WishLampCharacter = UserData::WishLampCharacterInfo;

struct WishLamp {
    int teamId = 0;
    int zoneId = 0;
    int startTime = 0, endTime = 0; // endTime 0: none
    std::vector<WishLampCharacter> characters;
    int areaStarCount = 0; // when the wish began
    bool rewarded = false;
    bool direct = false; // completed at once, for a price
    int wishNo = 0;

    int GetRemainMinute() const; // rounded up
    DESCRIBE_RECORD(WishLamp, void, teamId, zoneId, startTime, endTime, characters, areaStarCount, rewarded, direct,
                    wishNo)
};

namespace ServerData {
constexpr int WISHLAMP_COMPLETE_COST_OFFSET = 1'000'000; // of its rows in the table of prices, which go on by minutes

// ---- What screens hear ----

enum class WishLampNews { Started, Completed, Cancelled }; // Completed: at once, for a price
inline CallbackList<WishLampNews> WishLampChanged;
inline CallbackList<const RewardLines&, const RewardLines&> WishLampResultOpened; // the zone's rewards, the characters'

// ---- The lamps that burn, one a team ----

const WishLamp* TryGetWishLampByTeamId(int teamId);
const WishLamp* TryGetWishLampByZoneId(int zoneId);
std::vector<WishLamp> GetWishLamps();

void LoadWishLamp();
void StoreWishLamp(const PMWishLamp& lamp); // in memory only
void SaveWishLamp(const PMWishLamp& lamp);
void ClearWishLamps(); // cancelled or rewarded
void DropWishLamp();   // cancelled, by the player or by the service

void StartWishLamp(int teamId, int areaStarCount, const std::vector<WishLampCharacter>& characters, int zoneId);
int GetReducedWishSeconds(int minutes, float percent); // percent: what the characters spare together
void ApplyWishLampWork(serverWorkType work);
bool PayInstantCompletion(int now, int minutes); // false: it has no price, or there is too little money
bool CompleteWishLamp(int now, int minutes);     // as the service has decided: for as much of the price as there is
const Table::tb_CompleteCost* GetWishLampCompleteCost(int minutes);

// ---- Its result ----

void OpenWishLampResult(int zoneId); // from 30 seconds before the end on
RewardLines GetWishLampBonusRewards(const RewardLines& zoneRewards, const std::vector<CharacterAbilityInfo>& abilities);
void GrantWishLampRewards(int zoneId, const RewardLines& rewards,
                          const RewardLines& bonusRewards); // once for each lamp
void LogWishLampReward(const RewardLines& rewards);
}
