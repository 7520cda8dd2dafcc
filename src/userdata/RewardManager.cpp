/*
 * Defines the functions for items, gold, diamonds, hearts, tickets, coins, stars and buffs. Each
 * body calls NOT_BUILT and uses none of its arguments, whose names stand in comments. Where a
 * result is due, empty braces supply it: 0 for counts and ticks, false for checks, an empty string
 * for the formatted gold. None of the bodies calls another or keeps a value of its own, so an
 * amount passed to an Add function does not show up in the matching getter.
 */
#include "userdata/RewardManager.h"
#include "engine/base/Log.h"

namespace RewardManager {
void Initialize() {
    NOT_BUILT();
}
void LoadCounts() {
    NOT_BUILT();
}
bool IsReady() {
    NOT_BUILT();
    // The braces give false, so a caller that waits for readiness gets a no.
    return {};
}
bool ApplyItem(ItemApplyMode /*mode*/, int /*itemId*/, int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
    return {};
}
bool AddItem(int /*itemId*/, int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
    return {};
}
int GetCount(int /*itemId*/) {
    NOT_BUILT();
    return {};
}
int GetCountByItemType(ItemType /*type*/) {
    NOT_BUILT();
    return {};
}
bool HasEnoughItem(ItemType /*type*/, int /*amount*/) {
    NOT_BUILT();
    return {};
}
bool HasItem(int /*itemId*/, int /*count*/) {
    NOT_BUILT();
    // The count is not looked at, so the result is false even for a count of 0.
    return {};
}
bool HasAllItems(const std::vector<std::pair<int, int>>& /*items*/) {
    NOT_BUILT();
    // False for an empty list of pairs too, as the list is not walked through.
    return {};
}
void AddGold(int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void AddHeart(int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void AddSkinPart(int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void AddNHeart(int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void AddOheart(int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void AddTowerTicket(int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void AddPassCoin(int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void AddEventCoin(int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void SpendShopGoods(ShopGoodsType /*goods*/, int /*price*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
int GetItemIdOfGoods(ShopGoodsType /*goods*/) {
    NOT_BUILT();
    // The result is 0 for every kind of goods, so it does not tell one kind from another.
    return {};
}
int GetGoodsCount(ShopGoodsType /*goods*/) {
    NOT_BUILT();
    return {};
}
int GetGold() {
    NOT_BUILT();
    return {};
}
int GetPaidGold() {
    NOT_BUILT();
    return {};
}
int GetFreeGold() {
    NOT_BUILT();
    return {};
}
std::string FormatGold() {
    NOT_BUILT();
    // This is a string without characters, not the text of the number 0.
    return {};
}
int GetDiamond() {
    NOT_BUILT();
    return {};
}
int GetPaidDiamond() {
    NOT_BUILT();
    return {};
}
int GetFreeDiamond() {
    NOT_BUILT();
    return {};
}
int GetHeart() {
    NOT_BUILT();
    return {};
}
bool HasHeart() {
    NOT_BUILT();
    return {};
}
int GetMaxHeart() {
    NOT_BUILT();
    return {};
}
int GetNHeart() {
    NOT_BUILT();
    return {};
}
int GetSkinPartCount() {
    NOT_BUILT();
    return {};
}
int GetPassCoin() {
    NOT_BUILT();
    return {};
}
int GetEventCoin() {
    NOT_BUILT();
    return {};
}
int GetConquestPoint() {
    NOT_BUILT();
    return {};
}
int GetTowerTicket() {
    NOT_BUILT();
    return {};
}
int GetPaidTowerTicket() {
    NOT_BUILT();
    return {};
}
int GetTowerTicketTotal() {
    NOT_BUILT();
    // A plain 0, not a sum built from the two getters before it.
    return {};
}
int GetOheart() {
    NOT_BUILT();
    return {};
}
int GetPaidOheart() {
    NOT_BUILT();
    return {};
}
int GetOheartTotal() {
    NOT_BUILT();
    return {};
}
bool IsHeartFull() {
    NOT_BUILT();
    // False, although GetHeart and GetMaxHeart return equal values: neither of them is asked.
    return {};
}
bool IsNHeartFull() {
    NOT_BUILT();
    return {};
}
int64_t GetHeartRefillRemainingTicks() {
    NOT_BUILT();
    // The braces take on the return type, so this is a 64-bit 0.
    return {};
}
int64_t GetNHeartRefillRemainingTicks() {
    NOT_BUILT();
    return {};
}
void ApplyHeartRefill() {
    NOT_BUILT();
}
void ApplyNHeartRefill() {
    NOT_BUILT();
}
void SetHeart(int /*value*/) {
    NOT_BUILT();
}
int64_t GetHeartRefillStart() {
    NOT_BUILT();
    return {};
}
int64_t GetNHeartRefillStart() {
    NOT_BUILT();
    return {};
}
void SetHeartRefillStart(int64_t /*ticks*/) {
    NOT_BUILT();
}
bool IsHeartBuffActive() {
    NOT_BUILT();
    return {};
}
bool IsNHeartBuffActive() {
    NOT_BUILT();
    return {};
}
int GetBuffRemainSec(int /*kind*/) {
    NOT_BUILT();
    // 0 for every kind, which agrees with the two checks above that report no active buff.
    return {};
}
void AddStars(int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void UseStars(int /*amount*/, morvLogType /*logType*/, LogKey /*key*/) {
    NOT_BUILT();
}
void SetStarCount(int /*count*/) {
    NOT_BUILT();
}
void SetUsedStarCount(int /*count*/) {
    NOT_BUILT();
}
void NotifyRewardAcquired(TutorialGetRewardKind /*kind*/, int /*id*/, morvLogType /*logType*/) {
    NOT_BUILT();
}
}
