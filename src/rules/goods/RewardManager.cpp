#include "rules/goods/RewardManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/SavedPhotoAlbum.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/Currencies.h"
#include "rules/goods/PendingRewards.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedChoice.h"
#include "rules/goods/SavedItem.h"
#include "rules/KeyedRecords.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassState.h"
#include "rules/quests/QuestProgress.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "tables/Names.h"
#include "tables/Profile.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"
#include "userdata/RowCache.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/TimeStamp.h"

// There is no second copy of the amounts: they are columns of the player's records.
namespace RewardManager {
namespace {
using UserData::GetAccountDB, UserData::GetMoneyDB;

bool isReady = false;

// HasItem takes the other two currencies for granted.
bool IsCheckedCurrency(ItemType type) {
    return Currencies::Find(type) && type != ItemType::Nheart && type != ItemType::ConquestPoint;
}

// ---- Amounts within their limits ----

int Within(int64_t amount, int maximum) {
    if (maximum < 1) { // A missing constant must not take away what the player has.
        Log::Error("expected a maximum above 0: the amount is not limited");
        maximum = INT32_MAX;
    }
    return int(std::clamp<int64_t>(amount, 0, maximum));
}

int Total(int paid, int free) {
    return Within(int64_t(paid) + free, INT32_MAX);
}

// Returns by how much the amount changed.
int Apply(ItemApplyMode mode, int& counter, int64_t amount, int maximum) {
    const int before = counter;
    counter = Within(mode == ItemApplyMode::Set ? amount : before + amount, maximum);
    return counter - before;
}

int GetMaxCountOf(int itemId) {
    return Items::GetMaxCount(Table::Item.TryGetItemById(itemId));
}

void StoreMoney() {
    GetMoneyDB().AddId();
    UserData::SaveRecord(GetMoneyDB());
}

void StoreAccount() {
    UserData::SaveRecord(GetAccountDB());
}

void Notify(const CallbackList<>& changed) {
    UserData::WhenStored([&changed] { changed(); });
}

void Notify(const CallbackList<>& changed, GoodsType goods) {
    Notify(changed);
    UserData::WhenStored([goods] {
        if (!EventBus::HasNoInstance()) EventBus::GetEvent<GoodsChangedEvent>().SetGoodsType(goods).Raise();
    });
}

// ---- Gold and diamonds: what was paid for and what was free is kept apart ----

struct Money {
    int MoneyDB::*paid;
    int MoneyDB::*free;
    int itemId, paidId, freeId;
    GoodsType goods;
    const CallbackList<>& changed;
};
const Money gold{&MoneyDB::Gold,        &MoneyDB::FreeGold, FixedItemId::Gold, FixedItemId::PaidGold,
                 FixedItemId::FreeGold, GoodsType::Gold,    GoldChanged};
const Money diamonds{&MoneyDB::Diamond,        &MoneyDB::FreeDiamond, FixedItemId::Diamond, FixedItemId::PaidDiamond,
                     FixedItemId::FreeDiamond, GoodsType::Diamond,    DiamondChanged};

int GetAmount(const Money& money) {
    return Total(GetMoneyDB().*money.paid, GetMoneyDB().*money.free);
}

enum class Pool { Paid, Free };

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
    if (paid == 0 || int64_t(paid) + amount >= 0) {
        ChangePool(money, paid == 0 ? Pool::Free : Pool::Paid, amount, logType, key);
        return amount;
    }
    const auto context = ClientLogManager::TakeLogContext(key).value_or(LogCounterSet{LogKey::None, logType});
    const auto newKey = [&] { return ClientLogManager::CopyLogContextType(context).key; }; // Each log uses up its key.
    ChangePool(money, Pool::Free, int64_t(paid) + amount, logType, newKey());
    ChangePool(money, Pool::Paid, -paid, logType, newKey());
    return amount;
}

std::optional<int> ChangeMoney(const Money& money, int itemId, int amount, MorvLogType logType, LogKey key) {
    const bool isNamedPool = itemId == money.paidId || itemId == money.freeId;
    const bool isBought = &money == &diamonds && logType == MorvLogType::InappPurchase;
    // Only the service names it.
    if (isNamedPool ? logType != MorvLogType::Admin : itemId != money.itemId) return {};
    if (amount == 0) return 0;
    Notify(money.changed, money.goods);
    if (isNamedPool) return ChangePool(money, itemId == money.paidId ? Pool::Paid : Pool::Free, amount, logType, key);
    if (isBought) return ChangePool(money, Pool::Paid, amount, logType, key);
    return amount < 0 ? Spend(money, amount, logType, key) : ChangePool(money, Pool::Free, amount, logType, key);
}

// ---- Hearts of the day and of the night ----

struct Hearts {
    int MoneyDB::*count;
    int64_t MoneyDB::*refillStart; // When the last heart came back or the first one was spent; 0: all are there.
    int itemId;
    int (*getMaximum)();
    std::string_view refillMinutes;
    GoodsType goods;
    const CallbackList<>& changed;
};
const Hearts dayHearts{&MoneyDB::Heart, &MoneyDB::HeartRemoveTick,    FixedItemId::Heart,
                       GetMaxHeart,     ConstKey::HeartRefillMinutes, GoodsType::Heart,
                       HeartChanged};
const Hearts nightHearts{&MoneyDB::NHeart,
                         &MoneyDB::NHeartRemoveTick,
                         FixedItemId::NHeart,
                         [] { return MaxNHeart; },
                         ConstKey::NightHeartRefillMinutes,
                         GoodsType::NHeart,
                         NHeartChanged};

int ChangeHearts(const Hearts& hearts, ItemApplyMode mode, int amount, MorvLogType logType = MorvLogType::None) {
    if (logType == MorvLogType::IngameStart) amount = -1; // A play costs one, whatever is asked.
    MoneyDB& money = GetMoneyDB();
    const int maximum = hearts.getMaximum();
    const int change = Apply(mode, money.*hearts.count, amount, maximum);
    int64_t& start = money.*hearts.refillStart;
    const bool isFull = maximum > 0 && money.*hearts.count >= maximum;
    if (isFull)
        start = 0;
    else if (start == 0)
        start = TimeStamp::GetServerNowTicks();
    StoreMoney();
    Notify(hearts.changed, hearts.goods);
    return change;
}

int64_t GetRefillInterval(const Hearts& hearts) {
    constexpr int64_t ticksPerMinute = 600'000'000;
    return TableManager::GetConstInt(hearts.refillMinutes) * ticksPerMinute;
}

// A start in the future is left over from a clock that was set back: waiting for it could take years. None is there
// yet when a pass has come back and made room for more hearts.
int64_t GetRefillStart(const Hearts& hearts) {
    int64_t& start = GetMoneyDB().*hearts.refillStart;
    const int64_t now = TimeStamp::GetServerNowTicks();
    const bool isMissing = start == 0 && GetMoneyDB().*hearts.count < hearts.getMaximum();
    if (isMissing || start > now) {
        start = now;
        StoreMoney();
    }
    return start;
}

int64_t GetRefillRemainingTicks(const Hearts& hearts) {
    const int64_t start = GetRefillStart(hearts);
    return start == 0 ? 0 : std::max<int64_t>(0, start + GetRefillInterval(hearts) - TimeStamp::GetServerNowTicks());
}

void ApplyRefill(const Hearts& hearts) {
    const int64_t start = GetRefillStart(hearts), interval = GetRefillInterval(hearts);
    if (start <= 0 || interval <= 0) return;
    const int64_t count = (TimeStamp::GetServerNowTicks() - start - 1) / interval;
    if (count < 1) return;
    UserData::Transaction([&] {
        GetMoneyDB().*hearts.refillStart = start + count * interval; // The part of an interval that has passed counts.
        const auto context = ClientLogManager::CreateLogContext(MorvLogType::System);
        AddItem(hearts.itemId, int(count), MorvLogType::System, context.key);
    });
}

// ---- Tickets for the tower and hearts for occupy play: free ones are refilled, others were got ----

struct Tickets {
    int AccountDB::*free;
    int AccountDB::*paid;
    int (*getMaxFree)();
    int (*getMaxPaid)();
    GoodsType goods;
    const CallbackList<>& changed;
};
int GetMaxTowerTicket() {
    return GetMaxCountOf(FixedItemId::TowerTicket);
}
const Tickets towerTickets{&AccountDB::TowerTicket, &AccountDB::PaidTowerTicket, GetMaxTowerTicket,
                           GetMaxTowerTicket,       GoodsType::TowerTicket,      TowerTicketChanged};
const Tickets occupyHearts{&AccountDB::Oheart,
                           &AccountDB::PaidOheart,
                           [] { return TableManager::GetConstInt(ConstKey::MaxFreeOccupyHeart); },
                           [] { return TableManager::GetConstInt(ConstKey::MaxPaidOccupyHeart); },
                           GoodsType::OccupyHeart,
                           OheartChanged};

bool GoesToFreePool(const Tickets& tickets, int amount, MorvLogType logType) {
    if (amount < 0) return GetAccountDB().*tickets.free > 0;
    switch (logType) {
    case MorvLogType::DayChange: return true;
    case MorvLogType::DisablePlayIngame: return UseFreeTicketPool; // A ticket returns to its pool.
    case MorvLogType::IngameClear: return &tickets == &towerTickets && UseFreeTicketPool;
    default: return false;
    }
}

int ChangeTickets(const Tickets& tickets, int amount, MorvLogType logType) {
    const bool isFree = UseFreeTicketPool = GoesToFreePool(tickets, amount, logType);
    AccountDB& account = GetAccountDB();
    const int change = isFree ? Apply(ItemApplyMode::Add, account.*tickets.free, amount, tickets.getMaxFree())
                              : Apply(ItemApplyMode::Add, account.*tickets.paid, amount, tickets.getMaxPaid());
    if (isFree && &tickets == &towerTickets) account.TowerUpdateTime = TimeStamp::GetServerNow();
    StoreAccount();
    Notify(tickets.changed, tickets.goods);
    return change;
}

// ---- Single counters ----

int ChangeSkinPart(ItemApplyMode mode, int amount) {
    const int change = Apply(mode, GetMoneyDB().SkinPart, amount, GetMaxCountOf(FixedItemId::Skinpart));
    StoreMoney();
    Notify(SkinPartChanged, GoodsType::SummonTicket);
    return change;
}

int ChangeAccountCounter(int AccountDB::*counter, int itemId, const CallbackList<>& changed, ItemApplyMode mode,
                         int amount) {
    const int change = Apply(mode, GetAccountDB().*counter, amount, GetMaxCountOf(itemId));
    StoreAccount();
    Notify(changed);
    return change;
}

// Without the battle pass its medals are noted, and come once more with the purchase.
bool CountsForPurchase(MorvLogType logType) {
    return logType != MorvLogType::Admin && logType != MorvLogType::PassQuestRewardMultiplied && !Passes::IsQel() &&
           !Passes::IsCurrentPurchased();
}

int ChangePassCoin(ItemApplyMode mode, int amount, MorvLogType logType) {
    AccountDB& account = GetAccountDB();
    const int change = Apply(mode, account.PassCoin, amount, GetMaxCountOf(FixedItemId::Qelcoin));
    if (change > 0 && CountsForPurchase(logType)) Apply(ItemApplyMode::Add, account.PassCoinBase, change, INT32_MAX);
    account.PassCoinBase = std::max(0, account.PassCoinBase);
    StoreAccount();
    Notify(PassCoinChanged, GoodsType::PassCoin);
    return change;
}

// ---- Items with a block of their own ----

int ChangeStock(ItemApplyMode mode, const Table::tb_Item& item, int amount, MorvLogType logType) {
    using UserData::SavedItem;
    const int maximum = Items::GetMaxCount(&item);
    return mode == ItemApplyMode::Set ? SavedItem::SetItemCount(item.Id, amount, maximum, logType)
                                      : SavedItem::AddItemCount(item.Id, amount, maximum, logType);
}

int ChangeBooster(ItemApplyMode mode, const Table::tb_Item& item, int amount, MorvLogType logType) {
    const int change = ChangeStock(mode, item, amount, logType);
    if (auto* slot = Boosters::GetSlot(item.Id)) slot->SetCount(UserData::SavedItem::GetItemCount(item.Id));
    return change;
}

std::optional<int> ChangeSeasonItem(const Table::tb_Item& item, int amount, MorvLogType logType) {
    const int change = UserData::SavedItem::AddItemCountWithEtc(item.Id, amount, Items::GetMaxCount(&item), logType, 0);
    return amount > 0 && change == 0 ? std::nullopt : std::optional(change); // The season of the item is not known.
}

std::optional<int> OfferChoice(int itemId, int amount, MorvLogType logType) {
    if (amount < 1) return {};
    UserData::Create<UserData::SavedChoice>(itemId, amount, logType);
    return amount;
}

// For the logs of what an item brings: the item itself is logged, too, and each log uses up its key.
LogKey CopyOf(LogKey key) {
    const auto context = ClientLogManager::FindLogContext(key);
    return context ? ClientLogManager::CopyLogContext(*context).key : key;
}

std::optional<int> AddRandomParts(int characterId, int amount, MorvLogType logType, LogKey key) {
    if (characterId == 0) return {};
    return UserData::SavedCharacter::AddPartCount(characterId, amount, logType, key, true);
}

int ChangeAlbumPieces(ItemApplyMode mode, int albumId, int amount, MorvLogType logType) {
    using UserData::SavedPhotoAlbum;
    if (mode == ItemApplyMode::Set) return SavedPhotoAlbum::SetPiece(albumId, amount, logType);
    const int change = SavedPhotoAlbum::AddPiece(albumId, amount, logType);
    const auto* row = Table::PhotoAlbum.TryGetPhotoAlbumById(albumId);
    if (change == 0 || !row) return change;
    const int stageId = Stages::GetPlayingId();
    ClientLogManager::WritePhotoPieceLog(albumId, amount, SavedPhotoAlbum::GetPieceCount(albumId), row->PieceGoalCount,
                                         stageId, Stages::GetPlayKey(),
                                         Table::Zone.GetZoneIdByStageAndMode(stageId, IngameState::CurrentType));
    return change;
}

std::optional<int> GrantPackage(int packageId, int amount, MorvLogType logType, LogKey key) {
    const auto* group = Table::ItemPackage.TryGetPackageGroupById(packageId);
    if (!group) {
        Log::Error("package {} has no contents", packageId);
        return {};
    }
    GrantPackageRows(group->PickRowIds(), logType, key);
    return amount;
}

// ---- All of them ----

struct ItemChange {
    std::optional<int> amount; // Nullopt: the change is refused.
    bool isLogged = true;
    QuestConditionType spendQuest = QuestConditionType::None; // The quests that count what is spent.
    std::string questTarget;
};

ItemChange ChangeItem(ItemApplyMode mode, const Table::tb_Item& item, int amount, MorvLogType logType, LogKey key) {
    using enum ItemType;
    using Quest = QuestConditionType;
    using UserData::SavedCharacter;
    switch (item.Type) {
    case Gold: return {ChangeMoney(gold, item.Id, amount, logType, key), false, Quest::GoldUseSum};
    case Diamond: return {ChangeMoney(diamonds, item.Id, amount, logType, key), false, Quest::DiaUseSum};
    case Heart: return {ChangeHearts(dayHearts, ItemApplyMode::Add, amount, logType)};
    case Nheart: return {ChangeHearts(nightHearts, mode, amount, logType)};
    case Skinpart: return {ChangeSkinPart(mode, amount), true, Quest::SkincoinUseSum};
    case Passcoin: return {ChangePassCoin(mode, amount, logType), true, Quest::PasscoinUseSum};
    case TowerTicket: return {ChangeTickets(towerTickets, amount, logType)};
    case Oheart: return {ChangeTickets(occupyHearts, amount, logType), true, Quest::OccupyticketUseSum};
    case Eventcoin:
        return {ChangeAccountCounter(&AccountDB::EventCoin, FixedItemId::EventCoin, EventCoinChanged, mode, amount)};
    case ConquestPoint:
        return {ChangeAccountCounter(&AccountDB::ConquestPoint, FixedItemId::ConquestPoint, ConquestPointChanged, mode,
                                     amount)};
    case Starter:
    case Ingame: return {ChangeBooster(mode, item, amount, logType), true, Quest::ItemUseSum, std::to_string(item.Id)};
    case Dice:
    case DicePoint:
    case DessertIngredient: return {ChangeStock(mode, item, amount, logType)};
    case OccupyDefence:
    case OccupyBomb:
    case OccupyRandomget:
    case OccupyArrow: return {ChangeSeasonItem(item, amount, logType)};
    case ChoiceCharacterpart:
    case GradeChoiceCharacterpart: return {OfferChoice(item.Id, amount, logType)};
    case RandomCharacterpart:
        return {AddRandomParts(SavedCharacter::GetRandomExistCharacterId(), amount, logType, key), false};
    case GradeRandomCharacterpart:
        return {AddRandomParts(SavedCharacter::GetGradeRandomCharacterId(item), amount, logType, CopyOf(key))};
    case PhotoAlbumPiece: return {ChangeAlbumPieces(mode, item.Id, amount, logType)};
    case Package: return {GrantPackage(item.Id, amount, logType, CopyOf(key))};
    case Pass: return {amount, false};
    default: return {amount}; // These kinds are used as they are got.
    }
}

void CountSpent(const ItemChange& change) {
    if (*change.amount < 0 && change.spendQuest != QuestConditionType::None)
        QuestProgressUpdater::ApplyQuestUpdates({{change.spendQuest, change.questTarget, -*change.amount}});
}
}

// ---- Set-up ----

struct CountCache final : UserData::RowCache {
    void Forget() override {}
    void ReadAnew() override {
        if (isReady) LoadCounts(), Boosters::CreateSlots();
    }
};
static CountCache countCache;

void Initialize() {
    LoadCounts();
    Boosters::CreateSlots();
    PendingRewards::ClearLists();
    PendingRewards::ClearPurchaseRewards();
    CharacterDataChanged = PendingRewards::WasAnyGranted = false;
}

void LoadCounts() {
    isReady = true;
    // The maximum may have changed since the last start.
    for (const Hearts* hearts : {&dayHearts, &nightHearts}) ChangeHearts(*hearts, ItemApplyMode::Add, 0);
}

bool IsReady() {
    return isReady;
}

// ---- Any item ----

bool ApplyItem(ItemApplyMode mode, int itemId, int amount, MorvLogType logType, LogKey key) {
    const auto* item = Table::Item.TryGetItemById(itemId);
    if (!item) return false;
    bool isApplied = false;
    const bool isStored = UserData::Transaction([&] {
        const bool isNew = !UserData::SavedItem::GetSavedItem(itemId);
        const ItemChange change = ChangeItem(mode, *item, amount, logType, key);
        if (!change.amount) return;
        isApplied = true;
        if (change.isLogged) ClientLogManager::WriteGoodsChangeLog(itemId, *change.amount, logType, key);
        CountSpent(change);
        if (isNew && change.amount >= 1) NotifyRewardAcquired(TutorialGetRewardKind::Item, itemId, logType);
    });
    return isStored && isApplied;
}

bool AddItem(int itemId, int amount, MorvLogType logType, LogKey key) {
    return ApplyItem(ItemApplyMode::Add, itemId, amount, logType, key);
}

int GetCount(int itemId) {
    const auto* item = Table::Item.TryGetItemById(itemId);
    if (!item) return 0;
    switch (itemId) {
    case FixedItemId::PaidGold: return GetPaidGold();
    case FixedItemId::FreeGold: return GetFreeGold();
    case FixedItemId::PaidDiamond: return GetPaidDiamond();
    case FixedItemId::FreeDiamond: return GetFreeDiamond();
    default: break;
    }
    if (item->Type == ItemType::Star) return PlayState::GetAvailableStarCount();
    if (item->Type == ItemType::PhotoAlbumPiece) return UserData::SavedPhotoAlbum::GetPieceCount(itemId);
    const int count = GetCountByItemType(item->Type);
    return count >= 0 ? count : UserData::SavedItem::GetItemCount(itemId);
}

int GetCountByItemType(ItemType type) {
    const auto* currency = Currencies::Find(type);
    return currency ? currency->getCount() : -1;
}

bool HasEnoughItem(ItemType type, int amount) {
    return type == ItemType::None || (IsCheckedCurrency(type) && GetCountByItemType(type) >= amount);
}

bool HasItem(int itemId, int count) {
    const auto* item = Table::Item.TryGetItemById(itemId);
    if (!item) return false;
    if (IsCheckedCurrency(item->Type)) return HasEnoughItem(item->Type, count);
    switch (item->Type) {
    case ItemType::Starter:
    case ItemType::Ingame:
    case ItemType::Dice:
    case ItemType::DicePoint:
    case ItemType::DessertIngredient: return UserData::SavedItem::GetItemCount(itemId) >= count;
    case ItemType::Pass:
    case ItemType::Package: return false;
    default: return true;
    }
}

bool HasAllItems(const std::vector<std::pair<int, int>>& items) {
    return std::ranges::all_of(items, [](const auto& item) { return HasItem(item.first, item.second); });
}

void AddGold(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::Gold, amount, logType, key);
}
void AddHeart(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::Heart, amount, logType, key);
}
void AddSkinPart(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::Skinpart, amount, logType, key);
}
void AddNHeart(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::NHeart, amount, logType, key);
}
void AddOheart(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::Oheart, amount, logType, key);
}
void AddTowerTicket(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::TowerTicket, amount, logType, key);
}
void AddPassCoin(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::Qelcoin, amount, logType, key);
}
void AddEventCoin(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::EventCoin, amount, logType, key);
}

// ---- What shops take ----

void SpendShopGoods(ShopGoodsType goods, int price, MorvLogType logType, LogKey key) {
    AddItem(GetItemIdOfGoods(goods), -price, logType, key); // Cash and the like are no items.
}

int GetItemIdOfGoods(ShopGoodsType goods) {
    return goods == ShopGoodsType::Cash ? FixedItemId::Cash : Items::GetIdOfGoodsType(goods);
}

int GetGoodsCount(ShopGoodsType goods) {
    return GetCount(GetItemIdOfGoods(goods));
}

// ---- Amounts ----

int GetGold() {
    return GetAmount(gold);
}
int GetPaidGold() {
    return UserData::GetPaidGold();
}
int GetFreeGold() {
    return UserData::GetFreeGold();
}
std::string FormatGold() {
    return Text::Format("{0:N0}", GetGold());
}
int GetDiamond() {
    return GetAmount(diamonds);
}
int GetPaidDiamond() {
    return UserData::GetPaidDiamond();
}
int GetFreeDiamond() {
    return UserData::GetFreeDiamond();
}
int GetHeart() {
    return UserData::GetHeart();
}
bool HasHeart() {
    return GetHeart() > 0;
}
int GetMaxHeart() {
    return Passes::GetCurrentMaxHeart();
}
int GetNHeart() {
    return UserData::GetNHeart();
}
int GetSkinPartCount() {
    return UserData::GetSkinPart();
}
int GetPassCoin() {
    return UserData::GetPassCoin();
}
int GetEventCoin() {
    return UserData::GetEventCoin();
}
int GetConquestPoint() {
    return UserData::GetConquestPoint();
}
int GetTowerTicket() {
    return UserData::GetTowerTicket();
}
int GetPaidTowerTicket() {
    return UserData::GetPaidTowerTicket();
}
int GetTowerTicketTotal() {
    return Total(GetPaidTowerTicket(), GetTowerTicket());
}
int GetOheart() {
    return UserData::GetOheart();
}
int GetPaidOheart() {
    return UserData::GetPaidOheart();
}
int GetOheartTotal() {
    return Total(GetPaidOheart(), GetOheart());
}

// ---- Hearts come back with time ----

bool IsHeartFull() {
    return GetHeart() >= GetMaxHeart();
}
bool IsNHeartFull() {
    return GetNHeart() >= MaxNHeart;
}
int64_t GetHeartRefillRemainingTicks() {
    return GetRefillRemainingTicks(dayHearts);
}
int64_t GetNHeartRefillRemainingTicks() {
    return GetRefillRemainingTicks(nightHearts);
}
void ApplyHeartRefill() {
    ApplyRefill(dayHearts);
}
void ApplyNHeartRefill() {
    ApplyRefill(nightHearts);
}
void SetHeart(int value) {
    ChangeHearts(dayHearts, ItemApplyMode::Set, value);
}
int64_t GetHeartRefillStart() {
    return UserData::GetHeartRemoveTick();
}
void SetHeartRefillStart(int64_t ticks) {
    GetMoneyDB().HeartRemoveTick = ticks; // It is stored with the next change.
}
bool IsHeartBuffActive() {
    return UserData::SavedBuff::GetBuffEndTime(FixedItemId::Heart) >= TimeStamp::GetServerNow();
}
bool IsNHeartBuffActive() {
    return UserData::SavedBuff::GetBuffEndTime(FixedItemId::NHeart) > TimeStamp::GetServerNow();
}
int GetBuffRemainSec(int kind) {
    return UserData::SavedBuff::GetBuffRemainSec(kind);
}

// ---- Stars ----

void AddStars(int amount, MorvLogType logType, LogKey key) {
    if (amount == 0) return;
    UserData::SetStarCount(Within(int64_t(UserData::GetStarCount()) + amount, INT32_MAX));
    ClientLogManager::WriteGoodsChangeLog(FixedItemId::Star, amount, logType, key);
}

void UseStars(int amount, MorvLogType logType, LogKey key) {
    const int64_t used = int64_t(UserData::GetUsedStarCount()) + amount;
    if (amount == 0 || UserData::GetStarCount() < used) return;
    UserData::SetUsedStarCount(Within(used, INT32_MAX));
    ClientLogManager::WriteGoodsChangeLog(FixedItemId::Star, -amount, logType, key);
}

void SetStarCount(int count) {
    GetAccountDB().StarCount = count;
}
void SetUsedStarCount(int count) {
    GetAccountDB().UsedStarCount = count;
}

// ---- Notifications ----

void NotifyRewardAcquired(TutorialGetRewardKind kind, int id, MorvLogType logType) {
    if (logType == MorvLogType::Init) return;
    UserData::WhenStored([kind, id] {
        using enum TutorialGetRewardKind;
        if (EventBus::HasNoInstance()) return;
        const bool isCharacter = kind == Skin || kind == Character;
        if (isCharacter || kind == Profile)
            EventBus::GetEvent<NoticeBadgeEvent>()
                .SetKind(isCharacter ? ReddotType::Character : ReddotType::Profile)
                .Raise();
        if (isCharacter) return;
        EventBus::GetEvent<TutorialTriggerEvent>()
            .SetTrigger(TutorialTrigger::GetReward)
            .SetTriggerValue(fmt::format("{},{}", EnumText(kind), id))
            .Raise();
    });
}
}
