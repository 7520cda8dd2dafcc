/*
 * Keeps the lists of what is on sale, by tab, by popup group and by product, and starts the time
 * windows of offers when something happens in play. The queries go through lists.Built(), which
 * rebuilds the lists when the stored data or the server's second has changed since the last build.
 * A play result starts windows in the shop rules, and the next query then picks up the change. The
 * marks for new and free products are derived from the same lists.
 */
#include "rules/shop/ShopManager.h"
#include "engine/base/Log.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopRules.h"
#include "tables/Names.h"
#include "tables/Shop.h"
#include "tables/TableManager.h"
#include "userdata/RowCache.h"
#include "userdata/UserData.h"
#include "util/EventBus.h"
#include "util/GameEvents.h"
#include "util/TimeStamp.h"

DESCRIBED(ShopManager)

using UserData::SavedShopBuyRecord;

namespace {
using Products = ShopManager::Products;

// Holds pointers to table rows, so it must be told to forget when those rows are loaded again. The
// display models are filled on demand and, unlike the other maps, aren't emptied by a build.
class ShopLists final : UserData::RowCache {
public:
    std::map<ShopTab, Products> tabs;
    std::map<int, ShopSaleInfo> infos;
    std::map<int, Products> groups;
    std::map<int, ShopPackageDisplay> displays;

    // Built anew if anything may have added or ended an offer since.
    ShopLists& Built() {
        // A query made during a build gets the lists as far as they are filled, instead of
        // starting a second build inside the first.
        if (isBuilding_ || builtAt_ == Now()) return *this;
        isBuilding_ = true; // Building asks for sale infos.
        Build();
        isBuilding_ = false;
        builtAt_ = Now(); // Afterwards, since building also stores what is new.
        return *this;
    }
    void Forget() override {
        // The pair goes back to 0 and 0, which no real server time matches, so the next query
        // builds anew. The displays have to be emptied here, since Build leaves them alone.
        builtAt_ = {};
        isBuilding_ = false;
        displays.clear();
    }

private:
    void Build();
    void Add(const Table::tb_Shop& row, std::optional<ShopSaleInfo> info);
    void AddStandingProducts();

    static std::pair<int, int> Now() { return {UserData::Database().CountChanges(), TimeStamp::GetServerNow()}; }
    std::pair<int, int> builtAt_;
    bool isBuilding_ = false;
};
ShopLists lists;

std::optional<ShopTab> TabOf(const Table::tb_Shop& row) {
    // The tables count tabs from 1, the enum from 0: tab 1 is the first, and tab 0 gives none.
    const int tab = row.GetTab() - 1;
    return tab < 0 || tab >= int(ShopTab::Max) ? std::nullopt : std::optional(ShopTab(tab));
}

void ShopLists::Build() {
    tabs.clear(), infos.clear(), groups.clear();
    // Comes first because Add asks for the period events, both for availability and for the sale
    // info.
    Shop::RebuildPeriodEvents();
    for (const ShopSaleInfo& info : Shop::BuildSaleInfos())
        if (const auto* row = Table::Shop.TryGetShopById(info.shopId)) Add(*row, info);
    // Follows the sale infos because Add ignores a product it already has, so the infos from above
    // win.
    AddStandingProducts();

    const auto byOrder = [](const Table::tb_Shop* row) { return std::tuple(row->Order, row->Id); };
    const auto boughtLast = [&](const Table::tb_Shop* row) {
        // False sorts before true, so what can still be bought comes first and the order of the
        // rows applies within each half. The id makes the order definite when two rows share a
        // place.
        return std::tuple(!SavedShopBuyRecord::CanBuy(*row), row->Order, row->Id);
    };
    for (const ShopTab tab : {ShopTab::Package, ShopTab::Skin}) std::ranges::sort(tabs[tab], {}, boughtLast);
    for (const ShopTab tab : {ShopTab::Diamond, ShopTab::Gold}) std::ranges::sort(tabs[tab], {}, byOrder);
}

// Enters a product once and only if it is available; without a sale info it makes one from the
// product's period event.
void ShopLists::Add(const Table::tb_Shop& row, std::optional<ShopSaleInfo> info) {
    if (infos.contains(row.Id) || !SavedShopBuyRecord::IsAvailable(row)) return;
    if (!info) info = Shop::BuildSaleInfo(Shop::GetPeriodEvent(row.Id), row);
    infos[row.Id] = *info;
    if (row.PopupGroup != 0) {
        groups[row.PopupGroup].push_back(&row);
        // Products of a popup group appear only in their group, except special ones, which are
        // listed among the packages as well.
        if (row.ShopCategoryType != ShopCategoryType::Special) return;
    }
    const auto tab = row.PopupGroup != 0 ? ShopTab::Package : TabOf(row);
    if (!tab || tab == ShopTab::Item) return; // The tab for items shows its whole category.
    const bool isOver = !row.Alltime && int64_t(info->saleEndTime) <= TimeStamp::GetServerNow();
    // Skins that are over or not active in the shop leave the tab, but their info stays and
    // TryGetSaleInfo still finds it.
    if (tab == ShopTab::Skin && (!row.IsActiveInShop || isOver)) return;
    tabs[*tab].push_back(&row);
}

// Products that a stage has unlocked for good, and those whose time isn't over.
void ShopLists::AddStandingProducts() {
    // Creates the missing records first, so that the loop over all records below already finds
    // these products. Each is created once, since an existing record rules it out.
    UserData::Transaction([] {
        for (const auto* row : Table::Shop.GetStageLevelProducts())
            if (row->AutoPopup == 0 && row->CloseHours < 1 && row->LimitType == SellLimitType::None &&
                !SavedShopBuyRecord::GetSavedShopBuyRecord(row->Id) && Shop::AreUnlockTriggersMet(*row) &&
                Shop::AreSubTriggersMet(*row))
                SavedShopBuyRecord::CreateShopBuyRecord(row->Id, 0, row->GetTab(), false);
    });
    for (const auto* record : SavedShopBuyRecord::GetAllRecords()) {
        const auto* row = Table::Shop.TryGetShopById(record->id);
        if (!row)
            Log::Debug("the player has bought product {}, which has no row", record->id);
        else if (!row->Alltime)
            Add(*row, {});
    }
}

// Only the gold and item tabs mark new products. A product needs a record to be new, so one that
// never got a record isn't marked.
bool IsNewProduct(int productId, std::optional<ShopTab> tab) {
    const auto* row = Table::Shop.TryGetShopById(productId);
    const auto own = row ? TabOf(*row) : std::nullopt;
    // Also covers an unknown product: it has no tab, so the row is not null from here on.
    if (own != ShopTab::Gold && own != ShopTab::Item) return false;
    return (!tab || tab == own) && row->IsActive && row->IsActiveInShop &&
           SavedShopBuyRecord::GetSavedShopBuyRecord(productId) && SavedShopBuyRecord::IsAvailable(*row) &&
           !SavedShopBuyRecord::IsConfirmed(productId);
}

bool HasNew(std::optional<ShopTab> tab) {
    return std::ranges::any_of(lists.Built().infos, [&](const auto& entry) { return IsNewProduct(entry.first, tab); });
}

// Finds the first tab, in the order of the enum, with a product that costs nothing and can be
// bought now. The item tab is never found, because Add keeps it out of the map.
std::optional<ShopTab> FindFreeProduct() {
    const auto isWaiting = [](const Table::tb_Shop* row) {
        return row->Price == 0 && SavedShopBuyRecord::CanBuy(*row);
    };
    for (const auto& [tab, products] : lists.Built().tabs)
        if (std::ranges::any_of(products, isWaiting)) return tab;
    return {};
}
}

// ---- Life ----

void ShopManager::Init() {
    MakePersistent();
    Listen();
}

void ShopManager::Listen() {
    // Listen runs again each time the main scene is left; without the removal the handler would be
    // added twice and would start each window twice.
    EventBus::RemoveListenerWithEvent<PlayResultEvent>(&ShopManager::OnPlayResult);
    EventBus::AddListenerWithEvent<PlayResultEvent>(&ShopManager::OnPlayResult);
}

void ShopManager::OnMainSceneLeft(SceneType next) {
    Listen();
    if (next == SceneType::Title) lists.Forget(); // The title loads all rows again.
}

void ShopManager::OnPlayResult(PlayResultEvent& result) {
    // Windows start at the time of the result, not at the time it is handled.
    const int now = result.TimeStamp;
    switch (result.Kind) {
    case PlayResultKind::None: return;
    case PlayResultKind::ContinueFailure: Shop::StartContinueGoodsWindows(ShopContinueMode(result.Value), now); break;
    case PlayResultKind::BuyGoods:
        // A purchase can open offers in two ways: the bought row names its successor, and other
        // products may name this one as their condition.
        if (const auto* bought = Table::Shop.TryGetShopById(result.Value); bought && bought->NextShopId != 0)
            Shop::StartGoodsWindowById(bought->NextShopId, now);
        Shop::StartBuyPrevGoodsWindows(result.Value, now);
        break;
    case PlayResultKind::StageLevel: Shop::StartStageLevelGoodsWindows(now); break;
    case PlayResultKind::PlayGame: Shop::StartUnlockTypeGoodsWindows(ShopUnlockTriggerType::LeagueTry, now); break;
    }
}

// ---- What is on sale ----

int ShopManager::GetOpenStage() {
    return TableManager::GetConstInt(ConstKey::ShopOpenStage);
}
bool ShopManager::IsShopUnlocked() {
    // Reaching the stage is enough: with 10 as the opening stage, a highest stage of 10 unlocks
    // the shop.
    return UserData::GetMaxStageId() >= GetOpenStage();
}

ShopManager::Products ShopManager::GetProducts(ShopTab tab) {
    // The item tab comes straight from the table, without the availability checks of the others.
    // The result is a copy, so a later rebuild doesn't change it.
    return tab == ShopTab::Item ? Table::Shop.GetItemProducts() : lists.Built().tabs[tab];
}

// Nothing means that the product isn't on offer at the moment, which callers can use as the test
// for that.
std::optional<ShopSaleInfo> ShopManager::TryGetSaleInfo(int productId) {
    const auto& infos = lists.Built().infos;
    const auto found = infos.find(productId);
    return found == infos.end() ? std::nullopt : std::optional(found->second);
}

const ShopPackageDisplay& ShopManager::GetDisplayModel(const Table::tb_Shop& row) {
    const auto known = lists.displays.find(row.Id);
    // A model is made once per product and kept; the reference stays valid across rebuilds until
    // the lists are told to forget.
    return known != lists.displays.end() ? known->second
                                         : lists.displays.emplace(row.Id, ShopPackageDisplay(row)).first->second;
}

// Searches all rows of the shop, whether on sale or not, so callers have to check availability
// themselves. Among packages only special ones are opened, and both their main and their bonus
// rewards count.
ShopManager::Products ShopManager::GetProductsForCharacter(int characterId) {
    Products products;
    const auto gives = [&](const Table::tb_Shop& row) {
        if (row.DataGroupType == DataGroupType::Character) return row.TargetId == characterId;
        if (row.ShopCategoryType != ShopCategoryType::Special) return false;
        const auto& display = GetDisplayModel(row);
        const auto isIt = [&](const auto& reward) {
            return reward.dataGroupType == DataGroupType::Character && reward.rewardId == characterId;
        };
        return std::ranges::any_of(display.mainRewards, isIt) || std::ranges::any_of(display.bonusRewards, isIt);
    };
    for (const auto& [id, row] : Table::Shop.GetRows())
        if (gives(row)) products.push_back(&row);
    return products;
}

std::vector<int> ShopManager::GetPopupGroupIds() {
    std::vector<int> ids;
    for (const auto& [id, products] : lists.Built().groups) ids.push_back(id);
    return ids;
}

ShopManager::Products ShopManager::GetPopupGroupProducts(int groupId) {
    const auto& groups = lists.Built().groups;
    const auto found = groups.find(groupId);
    return found == groups.end() ? Products() : found->second;
}

bool ShopManager::HasNewProductsInTab(ShopTab tab) {
    return HasNew(tab) || FindFreeProduct() == tab;
}
bool ShopManager::HasNewProducts() {
    // While the shop is locked nothing is reported, even if a free product is waiting.
    return IsShopUnlocked() && (HasNew({}) || FindFreeProduct());
}
ShopTab ShopManager::GetFirstTab() {
    // Opens the shop where something free can be taken, otherwise at the gold.
    return FindFreeProduct().value_or(ShopTab::Gold);
}
