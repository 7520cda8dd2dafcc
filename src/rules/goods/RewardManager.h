// Every change of an item or currency goes through here: it is limited to its maximum, stored, logged, and counted by
// the quests. Negative amounts are spent. Hearts, stars and buffs have headers of their own, and whole rewards are
// granted by RewardGrants.h.
#pragma once
#include "rules/log/LogContext.h"
#include "util/ItemKinds.h"
#include <string>

namespace RewardManager {
void Initialize(); // Call it once tables and player are loaded.
void LoadCounts(); // Fits the hearts to their maximum.
bool IsReady();    // Whether Initialize was called.

// ---- Any item ----

bool ApplyItem(ItemApplyMode mode, int itemId, int amount, MorvLogType logType, LogKey key);
bool AddItem(int itemId, int amount, MorvLogType logType, LogKey key);
int GetCount(int itemId);
int GetCountByItemType(ItemType type); // -1: no counter has this type.
bool HasEnoughItem(ItemType type, int amount);
bool HasItem(int itemId, int count);
bool HasAllItems(const std::vector<std::pair<int, int>>& items);

void AddGold(int amount, MorvLogType logType, LogKey key);
void AddSkinPart(int amount, MorvLogType logType, LogKey key);
void AddOheart(int amount, MorvLogType logType, LogKey key);
void AddTowerTicket(int amount, MorvLogType logType, LogKey key);
void AddPassCoin(int amount, MorvLogType logType, LogKey key);
void AddEventCoin(int amount, MorvLogType logType, LogKey key);

// ---- What shops take ----

void SpendShopGoods(ShopGoodsType goods, int price, MorvLogType logType, LogKey key);
int GetItemIdOfGoods(ShopGoodsType goods);
int GetGoodsCount(ShopGoodsType goods);

// ---- Amounts ----

int GetGold();
int GetPaidGold();
int GetFreeGold();
std::string FormatGold();
int GetDiamond();
int GetPaidDiamond();
int GetFreeDiamond();
int GetSkinPartCount();
int GetPassCoin();
int GetEventCoin();
int GetConquestPoint();
int GetTowerTicket();
int GetPaidTowerTicket();
int GetTowerTicketTotal();
int GetOheart();
int GetPaidOheart();
int GetOheartTotal();

inline bool CharacterDataChanged = false; // Set when a level, a costume or the companion has changed.
inline bool UseFreeTicketPool = false;    // The last change concerned free tickets or hearts.

// For the lessons. They hear of friends and costumes once a popup shows them.
void NotifyRewardAcquired(TutorialGetRewardKind kind, int id, MorvLogType logType);
}
