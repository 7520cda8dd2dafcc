/*
 * Changes, counts and checks the player's items and currencies. A change runs through ApplyItem,
 * which finds the item's row, lets ChangeItem pick the step for its type, and then logs the
 * result, counts it for the quests and tells the lessons, all in one transaction. The short forms
 * for single currencies and for shops end there, too. Reads go the other way: GetCount asks the
 * counter of a currency first and falls back to the saved item. LoadCounts must have run before a
 * fresh reading of the rows rebuilds the booster slots.
 */
#include "rules/goods/RewardManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/Counters.h"
#include "rules/goods/Currencies.h"
#include "rules/goods/GoodsLog.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/Items.h"
#include "rules/goods/PendingRewards.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardKinds.h"
#include "rules/goods/SavedChoice.h"
#include "rules/goods/SavedItem.h"
#include "rules/goods/SavedPhotoAlbum.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/QuestEvents.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "tables/Profile.h"
#include "tables/Zone.h"
#include "userdata/RowCache.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"

namespace RewardManager {
namespace {
// Set by LoadCounts and never cleared; until then CountCache leaves hearts and slots alone.
bool isReady = false;

// HasItem takes the other two currencies for granted.
bool IsCheckedCurrency(ItemType type) {
    return Currencies::Find(type) && type != ItemType::Nheart && type != ItemType::ConquestPoint;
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
    // The slot holds a count of its own. It is read back from the saved item instead of adding the
    // amount, since the maximum may have cut the change. Items without a slot are only stored.
    if (auto* slot = Boosters::GetSlot(item.Id)) slot->SetCount(UserData::SavedItem::GetItemCount(item.Id));
    return change;
}

std::optional<int> ChangeSeasonItem(const Table::tb_Item& item, int amount, MorvLogType logType) {
    const int change = UserData::SavedItem::AddItemCountWithEtc(item.Id, amount, Items::GetMaxCount(&item), logType, 0);
    // Only an addition without effect is refused: +5 that changes nothing gives nullopt, while -5
    // that changes nothing gives 0 and counts as applied.
    return amount > 0 && change == 0 ? std::nullopt : std::optional(change); // The season of the item is not known.
}

std::optional<int> OfferChoice(int itemId, int amount, MorvLogType logType) {
    // A choice can only be handed out, so zero and negative amounts are refused. What is stored is
    // the open choice, not a stock of the item.
    if (amount < 1) return {};
    UserData::Create<UserData::SavedChoice>(itemId, amount, logType);
    return amount;
}

// For the logs of what an item brings: the item itself is logged, too, and each log uses up its key.
LogKey CopyOf(LogKey key) {
    const auto context = ClientLogManager::FindLogContext(key);
    // Without a context there is nothing to copy, and the key itself is passed on.
    return context ? ClientLogManager::CopyLogContext(*context).key : key;
}

int ChangeAlbumPieces(ItemApplyMode mode, int albumId, int amount, MorvLogType logType) {
    using UserData::SavedPhotoAlbum;
    // Setting a count writes no piece log; only pieces that are added get one.
    if (mode == ItemApplyMode::Set) return SavedPhotoAlbum::SetPiece(albumId, amount, logType);
    const int change = SavedPhotoAlbum::AddPiece(albumId, amount, logType);
    const auto* row = Table::PhotoAlbum.TryGetPhotoAlbumById(albumId);
    if (change == 0 || !row) return change;
    const int stageId = Stages::GetPlayingId();
    // The count is read after the addition, so the log shows the new total beside the goal.
    ClientLogManager::WritePhotoPieceLog(albumId, amount, SavedPhotoAlbum::GetPieceCount(albumId), row->PieceGoalCount,
                                         stageId, Stages::GetPlayKey(),
                                         Table::Zone.GetZoneIdByStageAndMode(stageId, IngameState::CurrentType));
    return change;
}

std::optional<int> GrantPackage(int packageId, int amount, MorvLogType logType, LogKey key) {
    const auto* group = Table::ItemPackage.TryGetPackageGroupById(packageId);
    if (!group) {
        Log::Error("package {} has no contents", packageId);
        // Nullopt makes ApplyItem return false, and the package itself is not logged.
        return {};
    }
    // The granted lines are dropped here. The amount is returned so that ApplyItem can log the
    // package itself, which is why the contents are given a copy of the key.
    GrantPackageRows(group->PickRowIds(), logType, key);
    return amount;
}

// ---- All of them ----

struct ItemChange {
    std::optional<int> amount; // Nullopt: the change is refused.
    // False keeps ApplyItem from writing the goods log for this change.
    bool isLogged = true;
    QuestConditionType spendQuest = QuestConditionType::None; // The quests that count what is spent.
    // Filled for boosters alone, with the item id, so that quests can ask for one certain item. It
    // stays empty for the other types.
    std::string questTarget;
};

// Does the step for the item's type and says what ApplyItem still has to do. The mode reaches only
// currencies, stock, boosters and album pieces; the other steps take the amount as a change.
ItemChange ChangeItem(ItemApplyMode mode, const Table::tb_Item& item, int amount, MorvLogType logType, LogKey key) {
    using enum ItemType;
    using Quest = QuestConditionType;
    // A lambda, so that the currency changes only in the case that calls it. Worked out before the
    // switch, it would run for every item.
    const auto currency = [&] { return Currencies::Change(mode, item, amount, logType, key); };
    const auto ofTheme = [&](LogKey ownKey) {
        const auto* kind = ItemKind::Find(item.Type);
        // A type that no theme has registered is refused.
        return kind ? kind->change(item, amount, logType, ownKey) : std::nullopt;
    };
    switch (item.Type) {
    case Gold: return {currency(), false, Quest::GoldUseSum};
    case Diamond: return {currency(), false, Quest::DiaUseSum};
    case Skinpart: return {currency(), true, Quest::SkincoinUseSum};
    case Passcoin: return {currency(), true, Quest::PasscoinUseSum};
    case Oheart: return {currency(), true, Quest::OccupyticketUseSum};
    case Heart:
    case Nheart:
    case TowerTicket:
    case Eventcoin:
    case ConquestPoint: return {currency()};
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
    // ApplyItem does not log this type, so the theme may use up the key itself. The graded type
    // below is logged as well, and its theme therefore gets a copy.
    case RandomCharacterpart: return {ofTheme(key), false};
    case GradeRandomCharacterpart: return {ofTheme(CopyOf(key))};
    case PhotoAlbumPiece: return {ChangeAlbumPieces(mode, item.Id, amount, logType)};
    case Package: return {GrantPackage(item.Id, amount, logType, CopyOf(key))};
    case Pass: return {amount, false};
    default: return {amount}; // These kinds are used as they are got.
    }
}

// Needs a change that was not refused, since the amount is read unchecked. A change of -300 gold
// adds 300 to the quests; gains add nothing.
void CountSpent(const ItemChange& change) {
    if (*change.amount < 0 && change.spendQuest != QuestConditionType::None)
        QuestProgressUpdater::ApplyQuestUpdates({{change.spendQuest, change.questTarget, -*change.amount}});
}
}

// ---- Set-up ----

struct CountCache final : UserData::RowCache {
    void Forget() override {}
    void ReadAnew() override {
        // The comma keeps both calls under the condition. The slots come second, as in Initialize.
        if (isReady) LoadCounts(), Boosters::CreateSlots();
    }
};
static CountCache countCache;

void Initialize() {
    LoadCounts();
    Boosters::CreateSlots();
    PendingRewards::ClearLists();
    PendingRewards::ClearPurchaseRewards();
    // Both flags outlive the call, so a repeated Initialize has to clear them.
    CharacterDataChanged = PendingRewards::WasAnyGranted = false;
}

void LoadCounts() {
    // Set here and not in Initialize, so calling LoadCounts alone also makes IsReady true.
    isReady = true;
    // The maximum may have changed since the last start.
    ChangeHeart(ItemApplyMode::Add, 0, MorvLogType::None);
    ChangeNHeart(ItemApplyMode::Add, 0, MorvLogType::None);
}

bool IsReady() {
    return isReady;
}

// ---- Any item ----

bool ApplyItem(ItemApplyMode mode, int itemId, int amount, MorvLogType logType, LogKey key) {
    const auto* item = Table::Item.TryGetItemById(itemId);
    if (!item) return false;
    // A refused change leaves the transaction early without failing it, so the refusal needs a
    // flag of its own.
    bool isApplied = false;
    const bool isStored = UserData::Transaction([&] {
        // Has to be asked before ChangeItem, which may create the saved item.
        const bool isNew = !UserData::SavedItem::GetSavedItem(itemId);
        const ItemChange change = ChangeItem(mode, *item, amount, logType, key);
        if (!change.amount) return;
        isApplied = true;
        // Logs the change that was really made, which can be smaller than the amount asked for.
        if (change.isLogged) ClientLogManager::WriteGoodsChangeLog(itemId, *change.amount, logType, key);
        CountSpent(change);
        if (isNew && change.amount >= 1) NotifyRewardAcquired(TutorialGetRewardKind::Item, itemId, logType);
    });
    // True does not mean that the full amount was reached: a stock item that is already at its
    // maximum changes by 0 and still counts as applied.
    return isStored && isApplied;
}

bool AddItem(int itemId, int amount, MorvLogType logType, LogKey key) {
    return ApplyItem(ItemApplyMode::Add, itemId, amount, logType, key);
}

int GetCount(int itemId) {
    const auto* item = Table::Item.TryGetItemById(itemId);
    if (!item) return 0;
    // These four are answered by id before the type is looked at, so that the counter of a type
    // never answers for one half of the gold or diamonds.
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
    // A currency at 0 is returned as 0. Only -1, which means no counter, leads on to the saved
    // item.
    return count >= 0 ? count : UserData::SavedItem::GetItemCount(itemId);
}

int GetCountByItemType(ItemType type) {
    const auto* currency = Currencies::Find(type);
    return currency ? currency->getCount() : -1;
}

bool HasEnoughItem(ItemType type, int amount) {
    // A price of type None is always met. Types without a counter fail at any amount, and so do
    // Nheart and ConquestPoint.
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
    // ChangeItem keeps no stock of passes and packages, so there is no count to compare.
    case ItemType::Package: return false;
    // Nheart and ConquestPoint end here and pass at any count, so true is no proof of stock for
    // them.
    default: return true;
    }
}

bool HasAllItems(const std::vector<std::pair<int, int>>& items) {
    // Each pair is judged alone: with 3 of an item, two pairs asking for 3 each both pass. An
    // empty list passes, too.
    return std::ranges::all_of(items, [](const auto& item) { return HasItem(item.first, item.second); });
}

// This and the short forms below drop the result of AddItem. Call AddItem itself where a refusal
// matters.
void AddGold(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::Gold, amount, logType, key);
}
void AddSkinPart(int amount, MorvLogType logType, LogKey key) {
    AddItem(FixedItemId::Skinpart, amount, logType, key);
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
    // The price is given as a positive number: 300 goes on as a change of -300. The caller is not
    // told of a refusal.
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
    return Counters::Total(GetPaidGold(), GetFreeGold());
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
    return Counters::Total(GetPaidDiamond(), GetFreeDiamond());
}
int GetPaidDiamond() {
    return UserData::GetPaidDiamond();
}
int GetFreeDiamond() {
    return UserData::GetFreeDiamond();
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
// Without the paid tickets, which are stored apart; GetTowerTicketTotal adds them. The Oheart
// methods are split in the same way.
int GetTowerTicket() {
    return UserData::GetTowerTicket();
}
int GetPaidTowerTicket() {
    return UserData::GetPaidTowerTicket();
}
int GetTowerTicketTotal() {
    return Counters::Total(GetPaidTowerTicket(), GetTowerTicket());
}
int GetOheart() {
    return UserData::GetOheart();
}
int GetPaidOheart() {
    return UserData::GetPaidOheart();
}
int GetOheartTotal() {
    return Counters::Total(GetPaidOheart(), GetOheart());
}

// ---- Notifications ----

void NotifyRewardAcquired(TutorialGetRewardKind kind, int id, MorvLogType logType) {
    // Goods logged as Init start no lesson.
    if (logType == MorvLogType::Init) return;
    // Waits for the storing, so that a grant that is taken back starts no lesson. Kind and id are
    // captured by value because this method may have returned by then.
    UserData::WhenStored([kind, id] {
        if (EventBus::HasNoInstance()) return;
        EventBus::GetEvent<TutorialTriggerEvent>()
            .SetTrigger(TutorialTrigger::GetReward)
            .SetTriggerValue(fmt::format("{},{}", EnumText(kind), id))
            .Raise();
    });
}
}
