/*
 * Decides when products with a window open, cool down and open again, and picks the offer that
 * fits the player's situation. The Start functions gather candidate rows and hand them to
 * StartGoodsWindow, which checks triggers and cool time and then writes start and end to the
 * product's saved buy record. The offer functions later read the same records to see which windows
 * are still open. Nothing is cached here, so the answers follow the saved records, the user data
 * and the server clock.
 */
#include "rules/shop/ShopRules.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/widgets/Label.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/Currencies.h"
#include "rules/goods/Hearts.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/ShopSale.h"
#include "tables/Character.h"
#include "tables/Names.h"
#include "tables/Shop.h"
#include "tables/ShopSuggest.h"
#include "tables/Texts.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace Shop {
namespace {
using UserData::SavedShopBuyRecord;

const SavedShopBuyRecord* GetRecord(int productId) {
    return SavedShopBuyRecord::GetSavedShopBuyRecord(productId);
}

// A null slot adds nothing, so locked or empty positions need no check by the caller.
template <class GetSlot> int SumSlots(GetSlot getSlot, int count) {
    int sum = 0;
    for (int position = 0; position < count; ++position)
        if (const IngameItemSlot* slot = getSlot(position)) sum += slot->GetCount();
    return sum;
}

// A trigger type without a case counts as met and so doesn't hold a product back. The two triggers
// that look at another product fail while that product has no record; NextGoods reads its
// serverCount, BuyPrevGoods its clientCount.
bool IsMet(const Table::tb_Shop& row, const ShopUnlockTrigger& trigger) {
    switch (trigger.Type) {
    case ShopUnlockTriggerType::StageLevel: return UserData::GetMaxStageId() >= trigger.Value;
    case ShopUnlockTriggerType::NextGoods: {
        const auto* before = GetRecord(Table::Shop.GetNextGoodsSourceId(row.Id));
        return before && before->serverCount >= 1;
    }
    case ShopUnlockTriggerType::Nation: return trigger.HasNation(UserData::GetNation());
    case ShopUnlockTriggerType::LeagueTry: return UserData::GetPlayCountLeague() >= trigger.Value;
    case ShopUnlockTriggerType::BuyPrevGoods: {
        const auto* before = GetRecord(trigger.Value);
        return before && before->clientCount >= 1;
    }
    default: return true;
    }
}

// Both stage bounds are inclusive: StageLevelOver 20 with StageLevelUnder 40 holds from stage 20
// up to and including stage 40.
bool IsMet(const ShopSubTrigger& trigger) {
    switch (trigger.Type) {
    case ShopSubTriggerType::StageLevelOver: return UserData::GetMaxStageId() >= trigger.Value;
    case ShopSubTriggerType::StageLevelUnder: return UserData::GetMaxStageId() <= trigger.Value;
    case ShopSubTriggerType::NoPurchase: return UserData::GetInappPurchaseCount() <= 0;
    case ShopSubTriggerType::NoHeart: return !RewardManager::HasHeart();
    case ShopSubTriggerType::Continue: return GetContinueCount(trigger.Mode) >= trigger.Value;
    // The limit applies to the sum of the slots, not to each one: counts of 1, 0, 2 and 0 make 3,
    // which meets a Value of 3 but not of 2.
    case ShopSubTriggerType::StarterUnder: return SumSlots(Boosters::GetStartSlotByPosition, 4) <= trigger.Value;
    case ShopSubTriggerType::IngameItemUnder: return SumSlots(Boosters::GetIngameSlotByPosition, 3) <= trigger.Value;
    default: return true;
    }
}

// The row chooses which triggers must hold again before a window reopens. With any other check
// type, the end of the cool time is enough.
bool IsMetAfterCoolTime(const Table::tb_Shop& row) {
    switch (row.AfterCoolTimeCheckType) {
    case AfterCoolTimeCheckType::UnlockTrigger: return AreUnlockTriggersMet(row);
    case AfterCoolTimeCheckType::SubTrigger: return AreSubTriggersMet(row);
    case AfterCoolTimeCheckType::All: return AreUnlockTriggersMet(row) && AreSubTriggersMet(row);
    default: return true;
    }
}

// When the cool time began: with the last purchase, or with the window.
int GetCoolTimeStart(const Table::tb_Shop& row, const SavedShopBuyRecord& record) {
    return row.Alltime ? record.time : record.startTime;
}

void StartWindows(const std::vector<const Table::tb_Shop*>& rows, int now) {
    for (const auto* row : rows) StartGoodsWindow(*row, now);
}

// A product without a record has had no window and isn't offered. A LimitCount of 0 means no
// limit; with a limit of 2, the offer goes once clientCount is 2.
bool IsOfferedNow(const Table::tb_Shop& row) {
    const auto* record = GetRecord(row.Id);
    return record && TimeStamp::GetServerNow() < record->GetWindowEnd(row) &&
           (row.LimitCount == 0 || record->clientCount < row.LimitCount) && SavedShopBuyRecord::IsAvailable(row);
}

bool GivesCharacterNow(const Table::tb_Shop& row) {
    if (!row.IsActive) return false;
    // Goods of the pass shop depend on the saved pass alone: their group must be the one of its
    // event.
    if (row.ShopCategoryType == ShopCategoryType::Passshop) {
        const auto* pass = Passes::GetSaved();
        return pass && row.Group == pass->eventGroup;
    }
    // These have no end to check, so the sale list isn't asked.
    if (row.Alltime && row.LimitType != SellLimitType::Period) return true;
    const auto sale = ShopManager::TryGetSaleInfo(row.Id);
    return sale && (row.LimitType != SellLimitType::Period || !TimeStamp::HasPassed(int(sale->saleEndTime)));
}
}

// ---- Windows ----

bool IsGoodsInCoolTime(const Table::tb_Shop& row, int now) {
    // A row without an active cool time gets no record here, which makes the answer false.
    const auto* record = row.IsActiveCooltime ? GetRecord(row.Id) : nullptr;
    const bool hasBegun = record && GetCoolTimeStart(row, *record) <= now; // Else the clock was ahead then.
    // The cool time of a windowed product counts from the start of the window, not from its end.
    // With a window from hour 0 to hour 3 and a CoolTime of 24, the product cools down after hour
    // 3 and until hour 24, not until hour 27.
    return hasBegun && (row.Alltime || record->GetWindowEnd(row) < now) && now < GetCoolTimeEnd(row);
}

int64_t GetCoolTimeEnd(const Table::tb_Shop& row) {
    const auto* record = GetRecord(row.Id);
    // Widened to 64 bits before the multiplication, so that a very long cool time can't overflow
    // an int.
    return record ? GetCoolTimeStart(row, *record) + int64_t(row.CoolTime) * TimeStamp::SecondsPerHour : 0;
}

bool AreUnlockTriggersMet(const Table::tb_Shop& row) {
    // A row without triggers passes, as all_of is true for an empty list. The same holds for the
    // sub triggers.
    return std::ranges::all_of(row.UnlockTriggers, [&](const auto& t) { return IsMet(row, t); });
}

bool AreSubTriggersMet(const Table::tb_Shop& row) {
    return std::ranges::all_of(row.SubTriggers, [](const auto& t) { return IsMet(t); });
}

bool CanStartGoodsWindow(const Table::tb_Shop& row, int now) {
    if (!row.IsActive) return false;
    const auto* record = GetRecord(row.Id);
    // An open window isn't started again, which would push its end further away.
    if (record && now < record->GetWindowEnd(row)) return false;
    // An end time shows that a window was set before. Opening again then needs an active cool time
    // that is over, and the triggers that the row names for this case; a row without one stays
    // closed.
    if (record && record->endTime != 0)
        return row.IsActiveCooltime && !IsGoodsInCoolTime(row, now) && IsMetAfterCoolTime(row);
    return AreUnlockTriggersMet(row) && AreSubTriggersMet(row);
}

// CanStartGoodsWindow asks for the cool time only when the record has an end time, so it is asked
// here for the other records too. Start and end are written in one transaction.
void StartGoodsWindow(const Table::tb_Shop& row, int now) {
    if (!CanStartGoodsWindow(row, now) || IsGoodsInCoolTime(row, now)) return;
    UserData::Transaction([&] {
        // With CloseHours of 0 only the start is written, and the record's end stays as it was.
        if (row.CloseHours > 0) {
            int64_t end = now + int64_t(row.CloseHours) * TimeStamp::SecondsPerHour;
            // The window can't outlast a running event: with CloseHours of 3 and an event that
            // ends in 2 hours, it closes in 2 hours.
            if (const auto* event = Shop::GetPeriodEvent(row.Id)) end = std::min<int64_t>(end, event->EndTime);
            const auto* record = row.IsActiveCooltime ? GetRecord(row.Id) : nullptr;
            // Must run before the new end is written, so that the reset check sees the record as
            // the last window left it.
            if (record && GetCoolTimeStart(row, *record) != 0) SavedShopBuyRecord::ProcessCheckReset(row);
            // The record keeps its end as an int, so a later time is cut to the largest one.
            SavedShopBuyRecord::SetEndTime(row.Id, int(std::min<int64_t>(end, INT32_MAX)));
        }
        SavedShopBuyRecord::SetStartTime(row.Id, TimeStamp::GetServerNow());
    });
}

void StartGoodsWindowById(int productId, int now) {
    if (const auto* row = Table::Shop.TryGetShopById(productId)) StartGoodsWindow(*row, now);
}
void StartStageLevelGoodsWindows(int now) {
    StartWindows(Table::Shop.GetStageLevelProducts(), now);
}
void StartContinueGoodsWindows(ShopContinueMode mode, int now) {
    StartWindows(GetContinueModeGoods(mode), now);
}
// Call it after the purchase is recorded: the BuyPrevGoods trigger needs a clientCount of at least
// 1 on the earlier product.
void StartBuyPrevGoodsWindows(int boughtProductId, int now) {
    for (const int id : Table::Shop.GetBuyPrevGoodsIdsByShopId(boughtProductId)) StartGoodsWindowById(id, now);
}
void StartUnlockTypeGoodsWindows(ShopUnlockTriggerType type, int now) {
    StartWindows(Table::Shop.GetProductsByUnlockTriggerType(type), now);
}

bool IsGoodsOnSale(const Table::tb_Shop& row, int time) {
    if (row.CloseHours > 0 && SavedShopBuyRecord::CheckEndState(row, time)) return false;
    if (row.LimitType == SellLimitType::Daily) {
        const auto* record = GetRecord(row.Id);
        // A daily product returns with the new day, not after 24 hours: bought at 23:59, it is on
        // sale again at 00:00. A time outside today gives false once there is a record.
        return !record || (TimeStamp::IsToday(time) && !TimeStamp::IsSameDay(record->time, time));
    }
    if (row.LimitType != SellLimitType::Period) return true;
    const auto sale = ShopManager::TryGetSaleInfo(row.Id);
    // The end itself still counts as on sale.
    return sale && int64_t(sale->saleEndTime) >= time;
}

// ---- Offers ----

std::optional<ShopContinueMode> ToContinueMode(IngameType mode) {
    switch (mode) {
    case IngameType::Normal: return ShopContinueMode::Normal;
    case IngameType::Tower: return ShopContinueMode::Tower;
    case IngameType::Occupy: return ShopContinueMode::Occupy;
    case IngameType::Night: return ShopContinueMode::NightMode;
    case IngameType::League: return ShopContinueMode::League;
    default: return std::nullopt;
    }
}

std::vector<const Table::tb_Shop*> GetContinueModeGoods(ShopContinueMode mode) {
    return Table::Shop.GetContinueProductsByMode(mode);
}

// A mode without a counter gives 0, so a Continue trigger with a Value of 1 or more isn't met.
int GetContinueCount(ShopContinueMode mode) {
    switch (mode) {
    case ShopContinueMode::Normal: return UserData::GetContinueFailure();
    case ShopContinueMode::NightMode: return UserData::GetContinueFailureNight();
    case ShopContinueMode::Tower: return UserData::GetContinueFailureTower();
    case ShopContinueMode::Occupy: return UserData::GetContinueFailureOccupy();
    case ShopContinueMode::League: return UserData::GetContinueFailureLeague();
    default: return 0;
    }
}

// Products with a LeagueTry trigger are candidates in every mode, even in one that has no continue
// offers. On equal start times the earlier candidate stays, so continue offers go before them.
const Table::tb_Shop* FindContinueOfferGoods(IngameType mode) {
    const auto continueMode = ToContinueMode(mode);
    auto candidates = continueMode ? GetContinueModeGoods(*continueMode) : std::vector<const Table::tb_Shop*>();
    const auto& league = Table::Shop.GetProductsByUnlockTriggerType(ShopUnlockTriggerType::LeagueTry);
    candidates.insert(candidates.end(), league.begin(), league.end());
    const Table::tb_Shop* first = nullptr; // The offer whose window started first.
    // The records can be read without a null check, because IsOfferedNow has already found one for
    // both rows.
    for (const auto* row : candidates)
        if (IsOfferedNow(*row) && (!first || GetRecord(row->Id)->startTime < GetRecord(first->Id)->startTime))
            first = row;
    return first;
}

// Falls back to gold when the currency is unknown or has no purse of its own.
GoodsType GetMoneyOf(const Table::tb_Shop& row) {
    const Currency* currency = Currencies::Find(row.ShopGoodsType);
    return currency && currency->purse != GoodsType::Max ? currency->purse : GoodsType::Gold;
}

// An inactive character has no goods. Otherwise the first product in list order that can bring it
// now is taken.
const Table::tb_Shop* FindGoodsForCharacter(int characterId) {
    if (!Table::Character.TryGetActiveCharacterById(characterId)) return nullptr;
    for (const auto* row : ShopManager::GetProductsForCharacter(characterId))
        if (GivesCharacterNow(*row)) return row;
    return nullptr;
}

// The ticket product depends on how many were bought today: after two purchases the third in order
// is next. The saved count is ignored once the day has changed, so the order begins at 1 again.
const Table::tb_Shop* GetTowerTicketGoods() {
    const bool boughtToday =
        UserData::GetTowerTicketBuyTime() != 0 && TimeStamp::IsToday(UserData::GetTowerTicketBuyTime());
    return Table::Shop.GetTowerTicketProductByOrder(boughtToday ? UserData::GetTowerTicketBuyCount() + 1 : 1);
}

// The first row whose condition holds wins, so the order of the rows sets their priority.
const Table::tb_ShopSuggest* FindSuggest(ShopSuggestBannerType type, const std::map<std::string, std::string>& values) {
    if (const auto* rows = Table::ShopSuggest.TryGetShopSuggestsByBannerType(type))
        for (const auto* row : *rows)
            if (row->GetCondition().Evaluate(values)) return row;
    return nullptr;
}

const Table::tb_ShopSuggest* FindNotEnoughGoodsSuggest(ShopGoodsType goods, int amount) {
    if (goods != ShopGoodsType::Diamond && goods != ShopGoodsType::Gold) return nullptr;
    const auto kind = goods == ShopGoodsType::Diamond ? ShopSuggestGoodsType::Diamond : ShopSuggestGoodsType::Gold;
    // Conditions compare text values, so the amount is handed over as a string: 500 becomes "500".
    return FindSuggest(ShopSuggestBannerType::NotEnoughGoods,
                       {{std::string(ShopSuggestConditionTree::GoodsKey), EnumText(kind)},
                        {std::string(ShopSuggestConditionTree::AmountKey), std::to_string(amount)}});
}

// ---- What the shop writes ----

void SetValueRateText(const Table::tb_Shop& row, Label* label) {
    // SetLocaleText returns the pattern in the player's language, which is then filled with the
    // rate.
    if (label) label->SetText(Text::Format(Texts::SetLocaleText(label, LocaleKey::ValueRate), row.ValueRate));
}

void SetDiscountRateText(const Table::tb_Shop& row, Label* label) {
    if (label) label->SetText(Text::Format(Texts::SetLocaleText(label, LocaleKey::DiscountRate), row.DiscountRate));
}
}
