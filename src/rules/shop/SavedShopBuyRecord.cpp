/*
 * Keeps one record per product with its purchase count, its run and its window, and decides from
 * these whether the product is offered and can be bought. The checks read through GetCounts, which
 * treats a record as empty once FindNewRun sees that another run has begun; ProcessCheckReset
 * stores that same reset. A purchase therefore resets first and counts afterwards, and then raises
 * an event that lets follow-up offers start. IsAvailable answers whether a product is shown, and
 * CanBuy adds the limits and whether the player would gain anything.
 */
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/shop/ShopRules.h"
#include "rules/shop/ShopSale.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Names.h"
#include "tables/Shop.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/TimeStamp.h"
#include "util/Values.h"

namespace UserData {
DESCRIBED_BLOCK(SavedShopBuyRecord)

namespace {
using TimeStamp::GetServerNow;

bool IsEventRunning(ServerEventKind kind) {
    return ServerEvents::GetActive(int(kind)) != nullptr;
}

bool IsPassOnSale(const Table::tb_Shop& row) {
    const auto* pass = Passes::IsCurrentPurchased() ? nullptr : Passes::GetSaved();
    // The row has to belong to the saved pass. The start belongs to the period and the end
    // doesn't; a pass that is already purchased was ruled out above.
    return pass && row.Group == pass->eventGroup && GetServerNow() >= pass->startTime && GetServerNow() < pass->endTime;
}

bool IsPeriodOpen(const Table::tb_Shop& row) {
    switch (row.ShopCategoryType) {
    case ShopCategoryType::Pass: return IsPassOnSale(row);
    case ShopCategoryType::Season: return IsEventRunning(ServerEventKind::GetSkin);
    case ShopCategoryType::Eventshop: return IsEventRunning(ServerEventKind::EventShop);
    case ShopCategoryType::Playreward: return IsEventRunning(ServerEventKind::PlayReward);
    case ShopCategoryType::Stepreward: return IsEventRunning(ServerEventKind::StepReward);
    default: {
        const auto* event = Shop::GetPeriodEvent(row.Id);
        // Here the last second still counts, so an event that ends at 1000 is open at 1000.
        // Without an event the period is closed.
        return event && int64_t(event->EndTime) >= GetServerNow();
    }
    }
}

// The product before this one in its chain; none: it is the first, or in no chain.
std::optional<int> GetPredecessor(int productId) {
    const auto* chain = Table::Shop.TryGetChainIdsByShopId(productId);
    if (!chain) return std::nullopt;
    const auto place = std::ranges::find(*chain, productId);
    // In a chain of 11, 12, 13 the predecessor of 12 is 11, and 11 has none. The check for the
    // beginning must come before the step back, which would otherwise leave the list.
    return place == chain->begin() || place == chain->end() ? std::nullopt : std::optional(*(place - 1));
}

// Keeps players from paying for what they own or can't hold. A character counts only if it is
// active and not owned yet; step rewards skip that test. Products that are neither a character nor
// a known item pass.
bool AddsAnything(const Table::tb_Shop& row) {
    if (row.DataGroupType == DataGroupType::Character && row.ShopCategoryType != ShopCategoryType::Stepreward) {
        const auto* character = Table::Character.TryGetActiveCharacterById(row.TargetId);
        return character && !SavedCharacter::SkinExist(character->ReferenceId, character->Id);
    }
    const auto* item = row.DataGroupType == DataGroupType::Item ? Table::Item.TryGetItemById(row.TargetId) : nullptr;
    if (!item) return true;
    const int cap = item->Type == ItemType::Oheart ? TableManager::GetConstInt(ConstKey::OccupyHeartPurchaseCap)
                                                   : item->MaxCount; // More would be paid for and lost.
    // A cap of 0 means no limit. With a cap of 10 the product can be bought at 9 and no longer at
    // 10.
    return cap == 0 || RewardManager::GetCount(row.TargetId) < cap;
}

// Tickets get dearer with each one that is bought in a day.
void CountTowerTicketPurchase(const Table::tb_Shop& row) {
    const auto* item = row.DataGroupType == DataGroupType::Item ? Table::Item.TryGetItemById(row.TargetId) : nullptr;
    if (!item || item->Type != ItemType::TowerTicket) return;
    // Must be read before the time is overwritten below, or each purchase would look like a later
    // one of the same day.
    const bool isFirstToday = !TimeStamp::IsToday(GetTowerTicketBuyTime());
    SetTowerTicketBuyCount(isFirstToday ? 1 : GetTowerTicketBuyCount() + 1);
    SetTowerTicketBuyTime(GetServerNow());
}
}

SavedShopBuyRecord::SavedShopBuyRecord(int id) : id(id) {
    Key = MakeSyncKey(Kind, id);
}

SavedShopBuyRecord* SavedShopBuyRecord::GetSavedShopBuyRecord(int shopId) {
    return FindBlock<SavedShopBuyRecord>(shopId);
}

std::vector<SavedShopBuyRecord*> SavedShopBuyRecord::GetAllRecords() {
    return GetObjectList<SavedShopBuyRecord>();
}

SavedShopBuyRecord& SavedShopBuyRecord::FindOrCreate(int shopId) {
    auto* record = GetSavedShopBuyRecord(shopId);
    return record ? *record : Create<SavedShopBuyRecord>(shopId);
}

// ---- Purchases ----

void SavedShopBuyRecord::AddShopBuyRecord(int shopId, int eventId, int tab) {
    const auto* row = Table::Shop.TryGetShopById(shopId);
    Transaction([&] {
        // Has to come before the count: if 3 purchases of the last run are stored, the reset makes
        // this one the first of the new run instead of the fourth.
        if (row) ProcessCheckReset(*row);
        auto& record = FindOrCreate(shopId);
        record.AddShopBuyRecordData(eventId, tab);
        record.UpdateServerSeqToDB(record.ClientSeq); // The next products of a chain ask for confirmed purchases.
        if (row) CountTowerTicketPurchase(*row);
    });
    // An unknown product is still counted above, but nobody is told about it.
    if (!row) return;
    const int now = GetServerNow();
    // Captures plain values, since the callback may run after this method has returned, and the
    // time stays that of the purchase.
    WhenStored([shopId, now] {
        EventBus::GetEvent<PlayResultEvent>()
            .SetKind(PlayResultKind::BuyGoods)
            .SetTimeStamp(now)
            .SetValue(shopId)
            .Raise();
    });
}

void SavedShopBuyRecord::AddShopBuyRecordData(int eventId, int newTab) {
    SetShopBuyRecordData(eventId, clientCount + 1, newTab);
}

// Takes the new total, not a difference, and stamps the purchase time that the daily limit reads.
void SavedShopBuyRecord::SetShopBuyRecordData(int eventId, int count, int newTab) {
    eventUniqueId = eventId;
    tab = newTab;
    clientCount = count;
    time = GetServerNow();
    UpdateDataToDB();
}

// Starts the record over for a new offer: count and purchase time go to 0 and the start is now.
// The end time and the popup mark stay as they were, so a window has to be set separately.
void SavedShopBuyRecord::CreateShopBuyRecord(int shopId, int eventId, int tab, bool isInitialize) {
    auto& record = FindOrCreate(shopId);
    record.eventUniqueId = eventId;
    record.tab = tab;
    record.clientCount = record.time = 0;
    record.confirm = isInitialize;
    record.startTime = GetServerNow();
    record.UpdateDataToDB();
}

bool SavedShopBuyRecord::SetPassShopBuyRecord(int shopId, int targetCount) {
    return SetCountInRun(Passes::GetCurrentUniqueId(), shopId, targetCount);
}

bool SavedShopBuyRecord::SetShopBuyRecord(int contentId, int shopId, int targetCount) {
    const auto* event = ServerEvents::GetRunning(contentId);
    return event && SetCountInRun(event->UniqueId, shopId, targetCount);
}

// Brings the count to a target instead of adding one purchase. Run 0 or an unknown product gives
// false; a count that needs no change gives true without a write, so the time of the last purchase
// stays.
bool SavedShopBuyRecord::SetCountInRun(int run, int shopId, int targetCount) {
    const auto* row = run != 0 ? Table::Shop.TryGetShopById(shopId) : nullptr;
    if (!row) return false;
    auto& record = FindOrCreate(shopId);
    const int change = Values::ClampDelta(record.clientCount, targetCount, row->LimitCount);
    if (change != 0) record.SetShopBuyRecordData(run, record.clientCount + change, row->GetTab());
    return true;
}

// ---- New runs ----

void SavedShopBuyRecord::ResetRecord(int newEventUniqueId) {
    // The end time and the tab survive the reset; FindNewRun has to allow for the old end time.
    eventUniqueId = newEventUniqueId;
    clientCount = serverCount = popup = confirm = time = startTime = 0;
    UpdateDataToDB();
}

// Tells which run the record should be reset to, or nothing if its counts still hold. A result of
// 0 is a valid run, so test for presence, not for the value.
std::optional<int> SavedShopBuyRecord::FindNewRun(const Table::tb_Shop& row) {
    const auto* record = GetSavedShopBuyRecord(row.Id);
    if (!record) return {};
    const int run = Shop::GetProductEventId(row);
    // Another event outranks the other checks: a record of run 7 while event 9 runs gives 9.
    if (run != 0 && run != record->eventUniqueId) return run;
    if (row.IsActiveCooltime && !Shop::IsGoodsInCoolTime(row, GetServerNow())) {
        const int end = record->GetWindowEnd(row);
        const bool isWindowOver = end > 0 && end < GetServerNow();
        // The old end time outlives a reset, so the window still looks over afterwards. Without
        // this test the same record would be reset again on each call.
        const bool isFresh = record->eventUniqueId == run && record->clientCount == 0 && record->serverCount == 0 &&
                             record->popup == 0 && record->confirm == 0 && record->time == 0 && record->startTime == 0;
        return !row.Alltime && isWindowOver && !isFresh ? std::optional(run) : std::nullopt;
    }
    const bool isGoods =
        row.ShopCategoryType == ShopCategoryType::Gold || row.ShopCategoryType == ShopCategoryType::Diamond;
    // The clock was ahead: the event isn't over, and today's purchase counts.
    const bool wasClockSetBack = record->time > GetServerNow();
    // Gold and diamond products go back to their normal sale when their event is gone: a record of
    // run 7 with no event running gives 0.
    return run == 0 && record->eventUniqueId != 0 && isGoods && !wasClockSetBack ? std::optional(0) : std::nullopt;
}

void SavedShopBuyRecord::ProcessCheckReset(const Table::tb_Shop& row) {
    const auto run = FindNewRun(row);
    if (!run) return;
    // The record exists, since FindNewRun gives no run without one.
    auto& record = *GetSavedShopBuyRecord(row.Id);
    record.ResetRecord(*run);
    const bool hasBonusEnded = row.Alltime && *run == 0;
    // Must follow the reset, which clears the mark.
    if (hasBonusEnded) record.Set(&SavedShopBuyRecord::confirm, 1); // The product itself is no news.
}

// Nothing means that there is no record at all, which the checks below treat differently from a
// record with zero counts.
std::optional<SavedShopBuyRecord::Counts> SavedShopBuyRecord::GetCounts(const Table::tb_Shop& row) {
    const auto* record = GetSavedShopBuyRecord(row.Id);
    if (!record) return {};
    // Lets the checks see a new run at once without writing anything; the window's end still comes
    // from the record.
    if (FindNewRun(row)) return Counts{.windowEnd = record->GetWindowEnd(row)};
    return Counts{record->clientCount, record->time, record->GetWindowEnd(row)};
}

// ---- On sale ----

bool SavedShopBuyRecord::IsAvailable(const Table::tb_Shop& row) {
    if (!row.IsActive) return false;
    const auto record = GetCounts(row);
    const int now = GetServerNow();
    // Windows are tested only with a record, so a product that never had one isn't closed by its
    // hours.
    if (record && row.CloseHours > 0 && now >= record->windowEnd) return false;
    if (record && row.ShopCategoryType == ShopCategoryType::Special) {
        // A limit of 0 means no limit, and daily products stay visible when today's purchase is
        // used up; CanBuy refuses them instead.
        const bool isSoldOut =
            row.LimitType != SellLimitType::Daily && row.LimitCount != 0 && record->clientCount >= row.LimitCount;
        const int end = record->windowEnd;
        const bool isOver = end != 0 && end < now;
        if (isOver || isSoldOut || Shop::IsGoodsInCoolTime(row, now)) return false;
    }
    if (row.LimitType == SellLimitType::Period && !IsPeriodOpen(row)) return false;
    if (const auto predecessor = GetPredecessor(row.Id)) {
        const auto* before = GetSavedShopBuyRecord(*predecessor);
        // For a later product of a chain the purchase of the one before decides alone; the
        // triggers below aren't asked. It reads the stored count, not GetCounts.
        return before && before->clientCount > 0;
    }
    // Products with an automatic popup don't have to meet the sub triggers.
    return Shop::AreUnlockTriggersMet(row) && (row.AutoPopup != 0 || Shop::AreSubTriggersMet(row));
}

bool SavedShopBuyRecord::CanBuy(const Table::tb_Shop& row) {
    if (!IsAvailable(row) || !AddsAnything(row)) return false;
    const auto record = GetCounts(row);
    // Without a record nothing was bought and no window was set, so no limit can apply.
    if (!record) return true;
    if (row.LimitCount >= 1 && record->clientCount >= row.LimitCount) return false;
    // A daily product is decided here by the day of the last purchase; the cooldown and the window
    // below aren't checked for it.
    if (row.LimitType == SellLimitType::Daily) return !TimeStamp::IsToday(record->time);
    if (row.LimitType == SellLimitType::Period) {
        const auto* event = Shop::GetPeriodEvent(row.Id);
        if (event && int64_t(event->EndTime) < GetServerNow()) return false;
    }
    return !Shop::IsGoodsInCoolTime(row, GetServerNow()) && (row.CloseHours == 0 || GetServerNow() < record->windowEnd);
}

// False without a record. A record whose window was never set has the end 0, so it counts as
// ended.
bool SavedShopBuyRecord::CheckEndState(const Table::tb_Shop& row, int time) {
    const auto* record = GetSavedShopBuyRecord(row.Id);
    return record && time >= record->GetWindowEnd(row);
}

int SavedShopBuyRecord::GetWindowEnd(const Table::tb_Shop& row) const {
    constexpr int longAgo = 1;
    const int64_t latest = GetServerNow() + int64_t(row.CloseHours) * TimeStamp::SecondsPerHour;
    // With 24 hours no window that has begun by now can end later than now + 86400, so a later end
    // can't be right. The result is 1 and not 0, because 0 stands for no window. The sum is made
    // in 64 bits so that many hours can't overflow it.
    return row.CloseHours > 0 && endTime > latest ? longAgo : endTime;
}

// ---- What the player has seen, and the window ----

bool SavedShopBuyRecord::IsConfirmed(int shopId) {
    const auto* record = GetSavedShopBuyRecord(shopId);
    return record && record->confirm != 0;
}
void SavedShopBuyRecord::SetConfirmed(int shopId) {
    // Creates the record if needed, as the setters below do; from then on the checks that need a
    // record apply to the product.
    FindOrCreate(shopId).Set(&SavedShopBuyRecord::confirm, 1);
}
bool SavedShopBuyRecord::IsPopuped(int shopId) {
    const auto* record = GetSavedShopBuyRecord(shopId);
    return record && record->popup != 0;
}
void SavedShopBuyRecord::SetPopuped(int shopId) {
    FindOrCreate(shopId).Set(&SavedShopBuyRecord::popup, 1);
}
void SavedShopBuyRecord::SetEndTime(int shopId, int time) {
    FindOrCreate(shopId).Set(&SavedShopBuyRecord::endTime, time);
}
void SavedShopBuyRecord::SetStartTime(int shopId, int time) {
    FindOrCreate(shopId).Set(&SavedShopBuyRecord::startTime, time);
}

void SavedShopBuyRecord::Set(int SavedShopBuyRecord::*field, int value) {
    // An unchanged value isn't stored again, so repeated calls cause no writes.
    if (this->*field == value) return;
    this->*field = value;
    UpdateDataToDB();
}

// ---- The service's copy ----

void SavedShopBuyRecord::UpdateServerSeqToDB(int serverSeq) {
    // The confirmed count follows the local one, and it is set before the base method runs so that
    // both are equal by then.
    serverCount = clientCount;
    SavedBlock::UpdateServerSeqToDB(serverSeq);
}

// The caller must pass a record of this same class, since the cast isn't checked. Only the count
// and the window's times decide; a difference in the marks or the tab alone doesn't keep the local
// state.
void SavedShopBuyRecord::TakeDifference(SavedBlock& serverData) {
    const auto& other = static_cast<SavedShopBuyRecord&>(serverData);
    if (other.clientCount != clientCount || other.endTime != endTime || other.startTime != startTime) KeepLocalState();
}
}
