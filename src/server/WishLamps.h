// The wish lamp: characters are sent to a zone for some time and come back with its rewards.
#pragma once
#include "protocol/Messages.h"
#include "userdata/RewardInfo.h"
#include <vector>

namespace Table {
struct tb_CompleteCost;
}

struct WishLampCharacter {
    int id = 0, level = 0, slot = 0;
    std::vector<int> skins;
};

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
};

namespace ServerData {
const WishLamp* TryGetWishLampByTeamId(int teamId);
const WishLamp* TryGetWishLampByZoneId(int zoneId);
std::vector<WishLamp> GetWishLamps();

void LoadWishLamp();
void StoreWishLamp(const PMWishLamp& lamp);
void SaveWishLamp(const PMWishLamp& lamp);
void ClearWishLamps();
void ClearWishLampsAfterReward();
void DropWishLamp();

void StartWishLamp(int teamId, int areaStarCount, const std::vector<WishLampCharacter>& characters, int zoneId);
void ApplyWishLampWork(serverWorkType work);
int EndWishLampNow(); // the minutes that were left
bool PayInstantCompletion(int now, int minutes);
const Table::tb_CompleteCost* GetWishLampCompleteCost(int minutes);
void OpenWishLampResult(int zoneId);
void LogWishLampReward(const std::vector<RewardInfo>& rewards);
}
