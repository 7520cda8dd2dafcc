/*
 * Builds the list of what is on sale, and grants and records what is bought. RebuildPeriodEvents
 * maps products to their running events and must run before BuildSaleInfos, which reads that map,
 * brings the buy records up to date and makes one entry for each product it offers. Both ways of
 * buying end in GrantProduct, which gives the goods, takes the price, logs and records in one
 * transaction. The bonus functions read the same buy records to tell whether an event's bonus is
 * still to be had.
 */
#include "rules/shop/ShopSale.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "protocol/PPurchaseModel.pb.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEventManager.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/shop/PendingShopRecords.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopLog.h"
#include "tables/Character.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Shop.h"
#include "tables/TableManager.h"
#include "userdata/RowCache.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace Shop {
using UserData::SavedBaseData;
using UserData::SavedShopBuyRecord;

namespace {
// The pointer leads into PeriodEvents and is good only while the entry stays there. The time isn't
// checked here.
const ServerEventDB* GetMappedEvent(int productId) {
    const auto mapped = PeriodEvents.find(productId);
    return mapped == PeriodEvents.end() ? nullptr : &mapped->second;
}

bool IsPassCategory(ShopCategoryType category) {
    return category == ShopCategoryType::Pass || category == ShopCategoryType::Passshop;
}

bool IsAtLeastStage(std::string_view constant) {
    return UserData::GetMaxStageId() >= TableManager::GetConstInt(constant);
}

// The running event that gives a bonus on products of this category.
const ServerEventDB* GetBonusEvent(ShopCategoryType category) {
    const auto* event = ServerEvents::GetActive(int(ServerEventKind::BonusShop));
    // For this kind of event Group holds a shop category, not a product id.
    return event && event->Group == int(category) ? event : nullptr;
}

const Table::ShopTable::RowList& GetBonusProducts(ShopCategoryType category) {
    // Static, because a reference to it is returned for categories that have no bonus products.
    static const Table::ShopTable::RowList none;
    if (category == ShopCategoryType::Diamond) return Table::Shop.GetDiamondProducts();
    return category == ShopCategoryType::Gold ? Table::Shop.GetGoldProducts() : none;
}

// Makes sure of the record, and lists the product when it is offered.
void AddOffered(std::vector<ShopSaleInfo>& infos, const Table::tb_Shop& row, const ServerEventDB* event,
                bool areInitial) {
    // The order matters: BuildSaleInfo reads the record, so the reset, the creation and the
    // event's end time must come before it.
    SavedShopBuyRecord::ProcessCheckReset(row);
    if (!SavedShopBuyRecord::GetSavedShopBuyRecord(row.Id))
        SavedShopBuyRecord::CreateShopBuyRecord(row.Id, event ? event->UniqueId : GetProductEventId(row), row.GetTab(),
                                                areInitial);
    // A window of its own has an end of its own.
    if (event && row.CloseHours == 0) SavedShopBuyRecord::SetEndTime(row.Id, int(event->EndTime));
    if (SavedShopBuyRecord::IsAvailable(row)) infos.push_back(BuildSaleInfo(event, row));
}

// Products of the pass shop are listed without a new record or an availability check. Only the
// pass itself goes through AddOffered.
void AddPassProducts(std::vector<ShopSaleInfo>& infos, int group, bool areInitial) {
    for (const auto* row : Table::Shop.GetPassshopProducts()) {
        if (row->Group != group) continue;
        SavedShopBuyRecord::ProcessCheckReset(*row);
        infos.push_back(BuildSaleInfo(nullptr, *row));
    }
    if (const auto* pass = Table::Shop.TryGetPassShopByGroup(group)) AddOffered(infos, *pass, nullptr, areInitial);
}
}

// ---- Products sold for a time ----

void RebuildPeriodEvents() {
    for (const ServerEventDB* event : ServerEvents::GetRunningPeriodShops()) {
        const auto* chain = Table::Shop.TryGetChainIdsByShopId(event->Group);
        // A product without a chain stands alone. In a chain of 11, 12 and 13, an event for 12
        // maps 12 and 13. If the chain doesn't hold the event's product, nothing is mapped.
        const auto products = chain ? *chain : std::vector{event->Group};
        // The event doesn't offer what comes before its own product in the chain.
        for (auto product = std::ranges::find(products, event->Group); product != products.end(); ++product)
            PeriodEvents[*product] = *event;
    }
}

const ServerEventDB* GetPeriodEvent(int productId) {
    const auto* mapped = GetMappedEvent(productId); // An ended event stays mapped.
    if (mapped && TimeStamp::GetServerNow() < int64_t(mapped->EndTime)) return mapped;
    // Finds an event that isn't mapped yet, but only for its own product, not for those that
    // follow in the chain.
    for (const ServerEventDB* event : ServerEvents::GetRunningPeriodShops())
        if (event->Group == productId) return event;
    return nullptr;
}

// Gives the id of an ended event too, since the clock isn't asked; 0 when none was mapped.
int GetPeriodEventUniqueId(int productId) {
    const auto* event = GetMappedEvent(productId);
    return event ? event->UniqueId : 0;
}

// This id is stored with a purchase, and IsBonusActive compares it later to count only what was
// bought during the present event. Special products take it from their period event, pass products
// from the saved pass, others from a bonus event on their category. 0 stands for no event.
int GetProductEventId(const Table::tb_Shop& row) {
    if (row.ShopCategoryType == ShopCategoryType::Special) return GetPeriodEventUniqueId(row.Id);
    if (IsPassCategory(row.ShopCategoryType)) {
        const auto* pass = Passes::GetSaved();
        return pass ? pass->id : 0;
    }
    const auto* bonus = GetBonusEvent(row.ShopCategoryType);
    return bonus ? bonus->UniqueId : 0;
}

// A result of 0 means that the sale has no end of its own.
uint32_t GetSaleEndTime(const Table::tb_Shop& row, uint32_t eventEnd) {
    if (row.LimitType == SellLimitType::Period) return eventEnd;
    return row.LimitType == SellLimitType::Daily ? uint32_t(TimeStamp::GetTomorrowStart()) : 0;
}

GoodsTagTypeA GetSaleTagA(const Table::tb_Shop& row) {
    const auto* record = SavedShopBuyRecord::GetSavedShopBuyRecord(row.Id);
    const bool hasBonus = GetBonusEvent(row.ShopCategoryType); // That is news, but the product isn't.
    // Without a record a product isn't marked as new, so the tag relies on the record that
    // AddOffered makes.
    const bool isNew = record && record->confirm == 0 && !hasBonus;
    return isNew && row.IsActiveInShop ? GoodsTagTypeA::New : row.TagTypeA; // Other tags don't depend on what was seen.
}

// ---- The list of what is on sale ----

namespace {
// Example: the record's window ends at 4000 and the event at 3000. BuildSaleInfo has put 3000 into
// saleEndTime, so the record's end is moved to 3000 as well.
void EndWithItsEvent(const ShopSaleInfo& info) { // A window of hours may reach beyond its event.
    const auto* record = SavedShopBuyRecord::GetSavedShopBuyRecord(info.shopId);
    if (record && TimeStamp::GetServerNow() < record->endTime && info.saleEndTime < uint32_t(record->endTime))
        SavedShopBuyRecord::SetEndTime(info.shopId, int(info.saleEndTime));
}
}

std::vector<ShopSaleInfo> BuildSaleInfos() {
    std::vector<ShopSaleInfo> infos;
    UserData::Transaction([&] {
        // Starts from an empty list even if the body should run more than once.
        infos.clear();
        // A new player's first products are nothing new.
        const bool areInitial = !SaleInfosStarted && SavedShopBuyRecord::GetAllRecords().empty();
        for (const auto& [product, event] : PeriodEvents)
            if (const auto* row = Table::Shop.TryGetShopById(product); row && row->IsActive)
                AddOffered(infos, *row, &event, areInitial);
        // Ingame and Starter products are left out of this list even when they are sold at all
        // times.
        for (const auto& [id, row] : Table::Shop.GetRows())
            if (row.Alltime && row.ShopCategoryType != ShopCategoryType::Ingame &&
                row.ShopCategoryType != ShopCategoryType::Starter)
                AddOffered(infos, row, nullptr, areInitial);
        if (const auto* pass = Passes::GetSaved(); pass && IsAtLeastStage(ConstKey::PassGoodsOpenStage))
            AddPassProducts(infos, pass->eventGroup, areInitial);
        for (const ShopSaleInfo& info : infos) EndWithItsEvent(info);
    });
    // Set after the first build, so that records created later don't count as initial.
    SaleInfosStarted = true;
    return infos;
}

// The end comes first from the row and its event or pass; an open window then replaces it, but
// can't go beyond the event. At 1000, with a window to 4000 and an event to 3000, saleEndTime is
// 3000.
ShopSaleInfo BuildSaleInfo(const ServerEventDB* event, const Table::tb_Shop& row) {
    ShopSaleInfo info{.shopId = row.Id,
                      .tagTypeA = GetSaleTagA(row),
                      .tagTypeB = row.TagTypeB,
                      .limitCount = row.LimitCount,
                      .discountRate = row.DiscountRate};
    const bool isOfPass = IsPassCategory(row.ShopCategoryType) || row.ShopCategoryType == ShopCategoryType::Passcoin;
    // The saved pass is asked only when no event was given, so an event goes first for both id and
    // end time.
    const auto* pass = !event && isOfPass ? Passes::GetSaved() : nullptr;
    info.eventUniqueId = event ? event->UniqueId : pass ? pass->id : 0;
    info.saleEndTime = GetSaleEndTime(row, event ? event->EndTime : pass ? uint32_t(pass->endTime) : 0);

    const auto* record = SavedShopBuyRecord::GetSavedShopBuyRecord(row.Id);
    if (!record) return info;
    info.boughtCount = record->clientCount;
    // No window is open, so the end found above stays. This also covers a record with an endTime
    // of 0.
    if (TimeStamp::GetServerNow() >= record->endTime) return info;
    info.saleEndTime = uint32_t(record->endTime);
    if (event && event->EndTime != 0) info.saleEndTime = std::min(info.saleEndTime, event->EndTime);
    return info;
}

// ---- Buying ----

bool CanBuyProduct(const Table::tb_Shop& row, PurchaseCheck mode) {
    if (!SavedShopBuyRecord::CanBuy(row) || (row.ReqStar > 0 && UserData::GetStarCount() < row.ReqStar)) return false;
    const int payItem = Items::GetIdOfGoodsType(row.ShopGoodsType); // 0: money, or nothing.
    return mode == PurchaseCheck::List || payItem == 0 || RewardManager::GetCount(payItem) >= row.Price;
}

// A skin is useful only when its character is owned and the skin isn't. A skin that is missing or
// inactive in the table is not useful; products of other categories are.
bool IsSkinProductUseful(const Table::tb_Shop& row) {
    if (row.ShopCategoryType != ShopCategoryType::Skin) return true;
    const auto* skin = Table::Character.TryGetActiveCharacterById(row.TargetId);
    return skin && UserData::SavedCharacter::IsOwned(skin->ReferenceId) &&
           !UserData::SavedCharacter::SkinExist(skin->ReferenceId, skin->Id);
}

bool CanShowProductBadge(const Table::tb_Shop& row, PurchaseCheck mode) {
    return CanBuyProduct(row, mode) && IsSkinProductUseful(row);
}

namespace {
RewardLines Grant(const Table::tb_Shop& row, int count, MorvLogType logType) {
    const LogKey key = ClientLogManager::NewKey(logType, RewardTableType::Shop, row.Id);
    return RewardManager::GiveReward(row.DataGroupType, row.TargetId, count, logType, key);
}

// Coupon is checked first, so a coupon product is logged as one whatever it is paid with.
MorvLogType GetGrantLogType(const Table::tb_Shop& row) {
    if (row.ShopCategoryType == ShopCategoryType::Coupon) return MorvLogType::Coupon;
    const bool isPaidWithMoney =
        row.ShopGoodsType == ShopGoodsType::Cash || row.ShopCategoryType == ShopCategoryType::Gold;
    return isPaidWithMoney ? MorvLogType::InappPurchase : MorvLogType::ShopBuyGet;
}

void Pay(const Table::tb_Shop& row) {
    // Cash isn't held by the game, so there is nothing to take from the player's goods.
    if (row.ShopGoodsType == ShopGoodsType::Cash) return;
    constexpr auto logType = MorvLogType::ShopBuyPay;
    const LogKey key = ClientLogManager::NewKey(logType, RewardTableType::Shop, row.Id);
    RewardManager::SpendShopGoods(row.ShopGoodsType, row.Price, logType, key);
}

// Joins the caller's transaction logic through a result: an empty list means that nothing was
// given or that the changes weren't stored.
RewardLines GrantProduct(const Table::tb_Shop& row) {
    RewardLines lines;
    const bool isStored = UserData::Transaction([&] {
        // Compares addresses, so the row must be the table's own object; a copy of the heart
        // product would be granted by its TargetCount instead of the heart maximum.
        const bool isHearts = &row == Table::Shop.GetHeartProduct();
        lines = Grant(row, isHearts ? RewardManager::GetMaxHeart() : row.TargetCount, GetGrantLogType(row));
        if (lines.empty()) return; // A product that gives nothing costs nothing.
        const auto* bonus = SavedBaseData::GetShopBonusRecordForUnpaid(row.Id);
        const bool hasBonus = bonus != nullptr;
        if (hasBonus) {
            // Copied before the grant, so that UpdateEnd doesn't depend on the bonus pointer after
            // other data has changed.
            const std::string key = bonus->key;
            Append(lines, Grant(row, bonus->bonusCount, MorvLogType::ShopBuyBonus));
            SavedBaseData::UpdateEnd(key);
        }
        Pay(row);
        ClientLogManager::WriteShopPurchaseLog(row.Id, 2, lines, hasBonus);
        SavedShopBuyRecord::AddShopBuyRecord(row.Id, GetProductEventId(row), row.GetTab());
    });
    // The lines may already be filled when storing fails, so they are dropped then.
    return isStored ? lines : RewardLines();
}

UserData::RowMap<&DeliveredPurchaseDB::OrderId> deliveredPurchases;
}

RewardLines GrantPurchasedProduct(const Table::tb_Shop& row) {
    if (CanBuyProduct(row, PurchaseCheck::Buy)) return GrantProduct(row);
    Log::Error("product {} can't be bought now", row.Id);
    return {};
}

// Nullopt means that the order wasn't delivered and stays open. An empty list means that it had
// been delivered before, and a filled one holds the goods given now.
std::optional<RewardLines> DeliverPurchaseOrder(const PMPurchaseOrder& order,
                                                std::vector<std::string>& deliveredOrders) {
    Log::Debug("purchase {} of {}", order.orderid(), order.purchasedate());
    // Only the last item of the order counts. An order without items, or with an id that isn't a
    // number, ends below without a product.
    const auto productId = order.items().empty() ? std::nullopt : Text::ParseInt(order.items().rbegin()->productid());
    const auto* row = productId ? Table::Shop.TryGetShopById(*productId) : nullptr;
    // A pass also needs a table row for the current group, else there is no pass to deliver.
    if (!row || (row->ShopCategoryType == ShopCategoryType::Pass &&
                 !Table::Pass.TryGetPassByGroup(Passes::GetCurrentGroup()))) {
        Log::Debug("purchase {} names no product that can be delivered", order.orderid());
        return std::nullopt;
    }
    RewardLines lines;
    const bool isStored = UserData::Transaction([&] {
        // Remembered with the goods: the service asks again when the answer was lost.
        if (!deliveredPurchases.Add({order.orderid(), TimeStamp::GetServerNow()})) return;
        lines = GrantProduct(*row);
        if (lines.empty())
            throw std::runtime_error("the product gives nothing"); // The order stays open, and is tried again.
        ConsumePendingRecord(row->Id);
    });
    if (!isStored) return std::nullopt;
    // Only after storing: an order reported too early would be closed without its goods.
    deliveredOrders.push_back(order.orderid());
    return lines;
}

// ---- The bonus on first purchases ----

bool IsBonusActive(ShopCategoryType category) {
    const auto* event = GetBonusEvent(category);
    const auto& products = GetBonusProducts(category);
    if (!event || products.empty() || !IsAtLeastStage(ConstKey::ShopBonusOpenStage)) return false;
    const int limit = TableManager::GetConstInt(ConstKey::ShopBonusLimit);
    return std::ranges::none_of(products, [&](const Table::tb_Shop* row) {
        const auto* record = SavedShopBuyRecord::GetSavedShopBuyRecord(row->Id);
        return record && record->eventUniqueId == event->UniqueId && record->clientCount >= limit;
    });
}

bool IsBonusActiveForProduct(int productId) {
    const auto* row = Table::Shop.TryGetShopById(productId);
    return row && IsBonusActive(row->ShopCategoryType);
}

// Asks the event manager for the event and takes its Group as the category. The closing second
// still counts as open, and IsBonusActive must agree as well, so a used-up bonus closes the event
// for this player.
bool IsBonusEventOpen() {
    const auto event = ServerEventManager::GetServerEventByKind(ServerEventKind::BonusShop);
    return event && IsAtLeastStage(ConstKey::ShopBonusOpenStage) &&
           int64_t(event->CloseTime) >= TimeStamp::GetServerNow() && IsBonusActive(ShopCategoryType(event->Group));
}

int GetBonusEventGroup() {
    const auto event = ServerEventManager::GetServerEventByKind(ServerEventKind::BonusShop);
    return event ? event->Group : 0;
}
}
