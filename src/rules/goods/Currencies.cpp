/*
 * Looks up currencies by item id, item type, shop goods or purse, and changes the amounts that the
 * player has of them. A change enters through Currencies::Change, which picks a helper by the
 * item's type; the helper brings the amount within its limit through Counters::Apply and stores
 * the record. Gold and diamonds have a paid and a free counter and write their own log lines,
 * because one spending can touch both. For the other currencies no log line is written here. An
 * empty result means that the type or id was refused, while 0 is a valid change without effect.
 */
#include "rules/goods/Currencies.h"
#include "rules/events/PassState.h"
#include "rules/goods/Counters.h"
#include "rules/goods/GoodsLog.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Item.h"
#include "tables/Names.h"
#include "tables/Shop.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace {
using namespace RewardManager;
using namespace Counters;
using UserData::GetAccountDB, UserData::GetMoneyDB;

// Paid and free gold or diamonds have no rows of their own, so only the id of the whole currency
// is listed.
constexpr Currency All[] = {
    {FixedItemId::Gold, ItemType::Gold, ShopGoodsType::Gold, GoodsType::Gold, GetGold},
    {FixedItemId::Diamond, ItemType::Diamond, ShopGoodsType::Diamond, GoodsType::Diamond, GetDiamond},
    {FixedItemId::Skinpart, ItemType::Skinpart, ShopGoodsType::Skinpart, GoodsType::SummonTicket, GetSkinPartCount},
    {FixedItemId::Qelcoin, ItemType::Passcoin, ShopGoodsType::Passcoin, GoodsType::PassCoin, GetPassCoin},
    {FixedItemId::EventCoin, ItemType::Eventcoin, ShopGoodsType::Eventcoin, GoodsType::Max, GetEventCoin},
    {FixedItemId::Heart, ItemType::Heart, ShopGoodsType::None, GoodsType::Heart, GetHeart},
    {FixedItemId::NHeart, ItemType::Nheart, ShopGoodsType::None, GoodsType::NHeart, GetNHeart},
    {FixedItemId::Oheart, ItemType::Oheart, ShopGoodsType::None, GoodsType::OccupyHeart, GetOheartTotal},
    {FixedItemId::TowerTicket, ItemType::TowerTicket, ShopGoodsType::None, GoodsType::TowerTicket, GetTowerTicketTotal},
    {FixedItemId::ConquestPoint, ItemType::ConquestPoint, ShopGoodsType::None, GoodsType::Max, GetConquestPoint},
};

// The value passed as none is shared by several rows: ShopGoodsType::None stands in five,
// GoodsType::Max in two. Asking for it therefore gives null and not the first of those rows. The
// result points into the constant table and stays valid.
template <class T> const Currency* FindBy(T Currency::*kind, T wanted, T none) {
    const auto found = std::ranges::find(All, wanted, kind);
    return wanted == none || found == std::end(All) ? nullptr : &*found;
}

// ---- Gold and diamonds: what was paid for and what was free is kept apart ----

struct Money {
    // Pointers to members let the same functions work on gold and on diamonds.
    int MoneyDB::*paid;
    int MoneyDB::*free;
    int itemId, paidId, freeId;
};
const Money gold{&MoneyDB::Gold, &MoneyDB::FreeGold, FixedItemId::Gold, FixedItemId::PaidGold, FixedItemId::FreeGold};
// IsBought recognises diamonds by the address of this object, so it has to be handed on by
// reference; a copy would be treated as gold.
const Money diamonds{&MoneyDB::Diamond, &MoneyDB::FreeDiamond, FixedItemId::Diamond, FixedItemId::PaidDiamond,
                     FixedItemId::FreeDiamond};

enum class Pool { Paid, Free };

// The limit of the currency holds for each pool on its own: with a limit of 100, 100 paid and 100
// free can stand side by side. The log gets the change that was really made, not the amount asked
// for.
int ChangePool(const Money& money, Pool pool, int64_t amount, MorvLogType logType, LogKey key) {
    int& counter = GetMoneyDB().*(pool == Pool::Paid ? money.paid : money.free);
    const int change = Apply(ItemApplyMode::Add, counter, amount, GetMaxCountOf(money.itemId));
    StoreMoney();
    ClientLogManager::WriteGoodsChangeLog(pool == Pool::Paid ? money.paidId : money.freeId, change, logType, key);
    return change;
}

// Goods that were bought are spent first. Returns the amount asked for, which is what quests count.
int Spend(const Money& money, int amount, MorvLogType logType, LogKey key) {
    const int paid = GetMoneyDB().*money.paid;
    // The amount is negative here. With 80 paid, -50 leaves 30, so the paid pool covers it alone.
    // With 30 paid the sum is -20, so the spending is split below: 20 from the free pool and 30
    // from the paid one. With nothing paid, all of it comes from the free pool.
    if (paid == 0 || int64_t(paid) + amount >= 0) {
        ChangePool(money, paid == 0 ? Pool::Free : Pool::Paid, amount, logType, key);
        return amount;
    }
    // A split spending writes two log lines, so the cause is taken from the key once and copied
    // for each of them. If the key holds none, the log type alone is passed on.
    const auto context = ClientLogManager::TakeLogContext(key).value_or(LogCounterSet{LogKey::None, logType});
    const auto newKey = [&] { return ClientLogManager::CopyLogContextType(context).key; }; // Each log uses up its key.
    ChangePool(money, Pool::Free, int64_t(paid) + amount, logType, newKey());
    ChangePool(money, Pool::Paid, -paid, logType, newKey());
    return amount;
}

// Diamonds are paid for with real money, gold only where its product says so.
bool IsBought(const Money& money, int amount, MorvLogType logType, LogKey key) {
    if (&money == &diamonds) return logType == MorvLogType::InappPurchase;
    // The cause is only looked up, not taken, because the log line of ChangePool still needs it
    // under the same key.
    const auto cause = amount > 0 ? ClientLogManager::FindLogContext(key) : std::nullopt;
    return cause && cause->tableType == RewardTableType::Shop && Table::Shop.IsAlternateGoldProduct(cause->tableId);
}

// An id that names a pool changes just that pool, in either direction. With the currency's own id,
// the cause decides between paid and free for an increase, and Spend divides a decrease.
std::optional<int> ChangeMoney(const Money& money, int itemId, int amount, MorvLogType logType, LogKey key) {
    const bool isNamedPool = itemId == money.paidId || itemId == money.freeId;
    // Only the service names it.
    if (isNamedPool ? logType != MorvLogType::Admin : itemId != money.itemId) return {};
    // This comes after the check of the id, so a refused id stays refused even for an amount of 0.
    // Nothing is stored or logged.
    if (amount == 0) return 0;
    if (isNamedPool) return ChangePool(money, itemId == money.paidId ? Pool::Paid : Pool::Free, amount, logType, key);
    if (IsBought(money, amount, logType, key)) return ChangePool(money, Pool::Paid, amount, logType, key);
    return amount < 0 ? Spend(money, amount, logType, key) : ChangePool(money, Pool::Free, amount, logType, key);
}

// ---- Tickets for the tower and hearts for occupy play: free ones are refilled, others were got ----

struct Tickets {
    int AccountDB::*free;
    int AccountDB::*paid;
    // Functions, so that the limits are read at each change and not when these constants are
    // built.
    int (*getMaxFree)();
    int (*getMaxPaid)();
};
int GetMaxTowerTicket() {
    return GetMaxCountOf(FixedItemId::TowerTicket);
}
const Tickets towerTickets{&AccountDB::TowerTicket, &AccountDB::PaidTowerTicket, GetMaxTowerTicket, GetMaxTowerTicket};
const Tickets occupyHearts{&AccountDB::Oheart, &AccountDB::PaidOheart,
                           [] { return TableManager::GetConstInt(ConstKey::MaxFreeOccupyHeart); },
                           [] { return TableManager::GetConstInt(ConstKey::MaxPaidOccupyHeart); }};

// A spending isn't divided: the free pool pays while it holds at least one, otherwise the paid
// pool does. What is added goes to the paid pool unless the log type says otherwise.
bool GoesToFreePool(const Tickets& tickets, int amount, MorvLogType logType) {
    if (amount < 0) return GetAccountDB().*tickets.free > 0;
    switch (logType) {
    case MorvLogType::DayChange: return true;
    case MorvLogType::DisablePlayIngame: return UseFreeTicketPool; // A ticket returns to its pool.
    // Of the two kinds only tower tickets can go back to the free pool after a clear; occupy
    // hearts are added to the paid one.
    case MorvLogType::IngameClear: return &tickets == &towerTickets && UseFreeTicketPool;
    default: return false;
    }
}

int ChangeTickets(const Tickets& tickets, int amount, MorvLogType logType) {
    // GoesToFreePool still reads the pool of the previous change, and only then is the flag
    // overwritten. It is one flag for both kinds of tickets, so it tells the pool of the latest
    // change of either.
    const bool isFree = UseFreeTicketPool = GoesToFreePool(tickets, amount, logType);
    AccountDB& account = GetAccountDB();
    const int change = isFree ? Apply(ItemApplyMode::Add, account.*tickets.free, amount, tickets.getMaxFree())
                              : Apply(ItemApplyMode::Add, account.*tickets.paid, amount, tickets.getMaxPaid());
    // The time is noted for spending and refilling alike, even if the limit left the count as it
    // was.
    if (isFree && &tickets == &towerTickets) account.TowerUpdateTime = TimeStamp::GetServerNow();
    StoreAccount();
    return change;
}

// ---- Single counters ----

int ChangeSkinPart(ItemApplyMode mode, int amount) {
    const int change = Apply(mode, GetMoneyDB().SkinPart, amount, GetMaxCountOf(FixedItemId::Skinpart));
    StoreMoney();
    return change;
}

// The counter and the item id have to belong together, since the id only serves to find the limit.
int ChangeAccountCounter(int AccountDB::*counter, int itemId, ItemApplyMode mode, int amount) {
    const int change = Apply(mode, GetAccountDB().*counter, amount, GetMaxCountOf(itemId));
    StoreAccount();
    return change;
}

// Without the pass of a fair its medals are noted, and come once more with the purchase.
bool CountsForPurchase(MorvLogType logType) {
    return logType != MorvLogType::Admin && logType != MorvLogType::PassQuestRewardMultiplied && !Passes::IsQel() &&
           !Passes::IsCurrentPurchased();
}

int ChangePassCoin(ItemApplyMode mode, int amount, MorvLogType logType) {
    AccountDB& account = GetAccountDB();
    const int change = Apply(mode, account.PassCoin, amount, GetMaxCountOf(FixedItemId::Qelcoin));
    // The base grows by what was really added: with room for 30 coins and 50 asked for, 30 are
    // noted. Spending coins doesn't lower it.
    if (change > 0 && CountsForPurchase(logType)) Apply(ItemApplyMode::Add, account.PassCoinBase, change, INT32_MAX);
    account.PassCoinBase = std::max(0, account.PassCoinBase);
    StoreAccount();
    return change;
}
}

namespace Currencies {
const Currency* Find(int itemId) {
    return FindBy(&Currency::itemId, itemId, 0);
}
const Currency* Find(ItemType type) {
    return FindBy(&Currency::itemType, type, ItemType::None);
}
const Currency* Find(ShopGoodsType goods) {
    return FindBy(&Currency::shopGoods, goods, ShopGoodsType::None);
}
const Currency* Find(GoodsType purse) {
    return FindBy(&Currency::purse, purse, GoodsType::Max);
}
std::optional<int> Change(ItemApplyMode mode, const Table::tb_Item& item, int amount, MorvLogType logType, LogKey key) {
    using enum ItemType;
    switch (item.Type) {
    case Gold: return ChangeMoney(gold, item.Id, amount, logType, key);
    case Diamond: return ChangeMoney(diamonds, item.Id, amount, logType, key);
    // The mode reaches night hearts, skin parts, pass coins, event coins and conquest points. For
    // the other currencies the amount is always added; SetHeart sets the hearts of the day by
    // calling ChangeHeart directly.
    case Heart: return ChangeHeart(ItemApplyMode::Add, amount, logType);
    case Nheart: return ChangeNHeart(mode, amount, logType);
    case Skinpart: return ChangeSkinPart(mode, amount);
    case Passcoin: return ChangePassCoin(mode, amount, logType);
    case TowerTicket: return ChangeTickets(towerTickets, amount, logType);
    case Oheart: return ChangeTickets(occupyHearts, amount, logType);
    // Items of this type can have different ids, but they share one counter and the limit of the
    // fixed id.
    case Eventcoin: return ChangeAccountCounter(&AccountDB::EventCoin, FixedItemId::EventCoin, mode, amount);
    case ConquestPoint:
        return ChangeAccountCounter(&AccountDB::ConquestPoint, FixedItemId::ConquestPoint, mode, amount);
    default: return {};
    }
}
}
