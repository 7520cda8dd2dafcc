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
    int startTime = 0, endTime = 0; // endTime 0: no lamp burns
    std::vector<WishLampCharacter> characters;
    int areaStarCount = 0; // the zone's stars when the wish began
    bool rewarded = false;
    bool direct = false; // the player has paid for an early end
    int wishNo = 0;

    int GetRemainMinute() const; // rounded up
    DESCRIBE_RECORD(WishLamp, void, teamId, zoneId, startTime, endTime, characters, areaStarCount, rewarded, direct,
                    wishNo)
};

namespace ServerData {
constexpr int WISHLAMP_COMPLETE_COST_OFFSET = 1'000'000; // added to the minutes, it is the id of the price

// ---- What screens hear ----

enum class WishLampNews { Started, Completed, Cancelled }; // Completed: the player has paid for an early end
inline CallbackList<WishLampNews> WishLampChanged;
inline CallbackList<const RewardLines&, const RewardLines&> WishLampResultOpened; // the zone's gifts, friends' gifts

// ---- The lamps that burn, one a team ----

const WishLamp* TryGetWishLampByTeamId(int teamId);
const WishLamp* TryGetWishLampByZoneId(int zoneId);
std::vector<WishLamp> GetWishLamps();

void LoadWishLamp();
void StoreWishLamp(const PMWishLamp& lamp); // keeps it in memory only
void SaveWishLamp(const PMWishLamp& lamp);
void ClearWishLamps(); // after a wish was cancelled or rewarded
void DropWishLamp();   // cancels the wish, for the player or for the service

void StartWishLamp(int teamId, int areaStarCount, const std::vector<WishLampCharacter>& characters, int zoneId);
int GetReducedWishSeconds(int minutes, float percent); // percent: the sum that all friends spare
void ApplyWishLampWork(serverWorkType work);
bool PayInstantCompletion(int now, int minutes); // false: it has no price, or there is too little money
bool CompleteWishLamp(int now, int minutes);     // the service has decided it, so the player pays what he can
const Table::tb_CompleteCost* GetWishLampCompleteCost(int minutes);

// ---- Its result ----

void OpenWishLampResult(int zoneId); // works from 30 seconds before the end on
RewardLines GetWishLampBonusRewards(const RewardLines& zoneRewards, const std::vector<CharacterAbilityInfo>& abilities);
void GrantWishLampRewards(int zoneId, const RewardLines& rewards,
                          const RewardLines& bonusRewards); // works once for each lamp
void LogWishLampReward(const RewardLines& rewards);
}
