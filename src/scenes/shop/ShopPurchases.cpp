/*
 * Carries a purchase from the player's wish to its result. BuyProduct turns some products away,
 * asks the player where a question is needed, and leads to Buy, which checks the offer, stores the
 * goods in a transaction and passes them to ShowResult. When the price can't be paid,
 * TellWhatIsMissing points to the shop or names the lack. The variables at the top remember what
 * was wanted, so that BuyAgain can take it up later.
 */
#include "scenes/shop/ShopPurchases.h"
#include "core/SceneLoadingManager.h"
#include "engine/scene/Async.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/RewardTexts.h"
#include "rules/goods/SavedChoice.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/ShopRules.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/shop/Names.h"
#include "scenes/shop/PurchasePopups.h"
#include "scenes/shop/ShopWays.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace {
using Row = const Table::tb_Shop*;

// Holds one product for each place: a later failure at the same place replaces the earlier one.
// BuyAgain takes the entry out when it tries again.
std::map<ShopEntryType, int> tooDear; // Products, by the place where they were wanted.
// Shared by all places, so it belongs to the latest product of a category that is asked for again.
Action onBoughtAgain;
// 0 stands for none. BuySkinProduct sets it, and a completed purchase of any product clears it.
int wantedCostume = 0; // A product.

bool NeedsNoQuestion(const Table::tb_Shop& row) {
    const auto is = [&](ShopCategoryType category) { return row.ShopCategoryType == category; };
    // With 40 medals and a price of 50 there is nothing to confirm, so Buy runs at once and gets
    // to say what is missing.
    const bool lacksMedals = row.ShopGoodsType == ShopGoodsType::Passcoin && RewardManager::GetPassCoin() < row.Price;
    return lacksMedals || row.Price == 0 || row.ShopGoodsType == ShopGoodsType::Eventcoin ||
           is(ShopCategoryType::Playreward) ||
           (is(ShopCategoryType::Heart) && PopupScene::IsActive(PopupId::HeartPocket)) ||
           (is(ShopCategoryType::Nheart) && PopupScene::IsActive(PopupId::NightHeartPocket));
}

// ---- What is missing ----

ShopEntryType WayOf(ShopCategoryType category) {
    // The result is also the key in tooDear, so BuyAgain must be called with the same place to
    // find the product.
    switch (category) {
    case ShopCategoryType::Skin: return ShopEntryType::Character;
    case ShopCategoryType::Ingame: return ShopEntryType::IngameItem;
    case ShopCategoryType::Starter: return ShopEntryType::StartItem;
    case ShopCategoryType::Dice: return ShopEntryType::DiceEvent;
    case ShopCategoryType::Heart: return ShopEntryType::HeartPocket;
    case ShopCategoryType::Nheart: return ShopEntryType::NightHeartPocket;
    case ShopCategoryType::Towerticket: return ShopEntryType::TowerTicketPocket;
    case ShopCategoryType::Occupyticket: return ShopEntryType::OccupyTicketPocket;
    case ShopCategoryType::Passcoin: return ShopEntryType::BattlePassTicketPocket;
    default: return ShopEntryType::Lobby;
    }
}

// These are wanted in the middle of something else.
bool IsAskedForAgain(ShopCategoryType category) {
    // WayOf gives each of these three a place of its own, so they don't overwrite each other in
    // tooDear.
    return category == ShopCategoryType::Ingame || category == ShopCategoryType::Starter ||
           category == ShopCategoryType::Dice;
}

void TellWhatIsMissing(const Table::tb_Shop& row) {
    if (SceneLoadingManager::IsSceneShown(SceneType::Character)) ShopPurchases::ClearPendingSkinProduct();
    const bool isGold = row.ShopGoodsType == ShopGoodsType::Gold;
    if (isGold || row.ShopGoodsType == ShopGoodsType::Diamond) {
        const ShopEntryType way = WayOf(row.ShopCategoryType);
        // Noted before the popup opens, since the player may go from there to the shop.
        if (IsAskedForAgain(row.ShopCategoryType)) tooDear[way] = row.Id;
        return ShopWays::OpenNotEnoughGoodsPopup(isGold ? ShopTab::Gold : ShopTab::Diamond, way, row.Price, 0);
    }
    // Prices other than gold, diamonds and medals are counted as items, so the notice can name the
    // item and the shortfall.
    if (row.ShopGoodsType != ShopGoodsType::Passcoin)
        return ShopPurchases::TellMissing(Items::GetIdOfGoodsType(row.ShopGoodsType), row.Price);
    // Missing medals lead to the guide, except for a character wanted outside the BattlePass
    // scene, which gets a plain notice.
    if (row.DataGroupType != DataGroupType::Character || SceneLoadingManager::IsSceneShown(SceneType::BattlePass))
        return PassPopups::OpenGuide();
    PopupScene::OpenNotice(NoticeId::NotEnoughPassCoins);
}

// ---- The thanks ----

bool IsThanked(const Table::tb_Shop& row, const RewardLines& lines) {
    // The order of the tests matters: a daily offer with a daily limit is refused first, and
    // Special is thanked whatever it brought. The rest need an item as their first line and a
    // category that is not quiet. The lines must not be empty, which Buy makes sure of before it
    // calls ShowResult.
    if (row.LimitType == SellLimitType::Daily && row.ShopCategoryType == ShopCategoryType::Daily) return false;
    if (row.ShopCategoryType == ShopCategoryType::Special) return true;
    constexpr ShopCategoryType quiet[] = {ShopCategoryType::Ingame, ShopCategoryType::Starter,
                                          ShopCategoryType::Passshop, ShopCategoryType::Eventshop,
                                          ShopCategoryType::Stepreward};
    return lines.front().type == DataGroupType::Item &&
           std::ranges::find(quiet, row.ShopCategoryType) == std::end(quiet);
}

// Includes the popups of passes, because PresentRewards must wait for those as well.
bool IsThanksOpen() {
    return PopupScene::IsActive(PopupId::PurchaseComplete) || PopupScene::IsActive(PopupId::PurchaseBattlePass) ||
           PopupScene::IsActive(PopupId::QelPassPurchase);
}

// Whether the gifts deserve a look of their own.
bool IsPresented(const Table::tb_Shop& row, const RewardLines& lines) {
    // Independent of the thanks for most categories: a costume is presented in any case, while
    // goods of the Item category are presented only if no thanks were due.
    switch (row.ShopCategoryType) {
    case ShopCategoryType::Skin:
    case ShopCategoryType::Daily:
    case ShopCategoryType::Season:
    case ShopCategoryType::Playreward:
    case ShopCategoryType::Passshop:
    case ShopCategoryType::Eventshop: return true;
    case ShopCategoryType::Item: return !IsThanked(row, lines); // The thanks show everything that was in a box.
    case ShopCategoryType::Special: return row.DataGroupType == DataGroupType::Character;
    case ShopCategoryType::Stepreward:
        return Rewards::IsPackageItem(row.DataGroupType, row.TargetId) || row.DataGroupType == DataGroupType::Character;
    default: return false;
    }
}

// Once the thanks are closed. A result asks for whom its charms are; where there is none, they are handed out alone.
Async PresentRewards(Row row, RewardLines lines, bool hasChoice) {
    // The row pointer and the lines are taken by value, because the caller has long returned when
    // this goes on.
    co_await WaitUntilAsync([] { return !IsThanksOpen(); });
    const auto form = row->ShopCategoryType == ShopCategoryType::Skin ? RewardResultFormType::InAppPurchase
                                                                      : RewardResultFormType::Default;
    const bool isBox = Rewards::IsPackageItem(row->DataGroupType, row->TargetId);
    if (IsPresented(*row, lines))
        RewardResults::Open(form, std::string(isBox ? ShopText::RewardTitle : ShopText::Thanks), "", row->DataGroupType,
                            row->TargetId, std::move(lines), true, {});
    else if (hasChoice)
        RewardResults::AskForChoices("", "", {});
}

void ShowResult(Row row, const RewardLines& lines, bool hasChoice, const Action& bought) {
    if (row->ShopCategoryType == ShopCategoryType::Pass)
        PassPopups::OpenPurchased(row->Group);
    else if (IsThanked(*row, lines))
        if (auto* popup = PopupScene::Open<PopupPurchaseComplete>(PopupId::PurchaseComplete, {}, true))
            popup->Setup(row, Rewards::MergeLines(lines));
    // Runs while the thanks may still be open and before the gifts are presented, so the action
    // must not count on either being over.
    bought();
    if (row->ShopCategoryType != ShopCategoryType::Ingame && row->ShopCategoryType != ShopCategoryType::Starter)
        PresentRewards(row, lines, hasChoice);
}

void Buy(Row row, const Action& bought) {
    if (!Shop::IsGoodsOnSale(*row, TimeStamp::GetServerNow())) {
        PopupScene::OpenNotice(NoticeId::ProductNotOnSale);
        return;
    }
    // The List check comes before the Buy check so that a sold-out product is reported as such.
    // What fails only at the second one is treated as a price that can't be paid.
    if (!Shop::CanBuyProduct(*row, PurchaseCheck::List)) {
        PopupScene::OpenNotify(ShopText::SoldOut, ShopText::SoldOutTitle);
        return;
    }
    if (!Shop::CanBuyProduct(*row, PurchaseCheck::Buy)) return TellWhatIsMissing(*row);

    RewardLines lines;
    // Counted before the goods are granted, so that only new choices matter: 2 before and 3 after
    // means that this purchase brought one, while 2 and 2 means that the waiting ones are older.
    const size_t choices = UserData::GetPendingChoices().size();
    const bool isStored = UserData::Transaction([&] {
        // Asked once and kept, so that adding and removing the record stay paired. The record is
        // there just while the goods are granted.
        const bool hasBonus = Shop::IsBonusActiveForProduct(row->Id);
        if (hasBonus) UserData::SavedBaseData::AddShopBonusRecord(row->Id);
        lines = Shop::GrantPurchasedProduct(*row);
        if (hasBonus) UserData::SavedBaseData::RemoveShopBonusRecord(row->Id);
    });
    // A grant without lines counts as failed too; IsThanked relies on there being a first line.
    if (!isStored || lines.empty()) {
        PopupScene::OpenNotify(ShopText::Failed, ShopText::FailedTitle);
        return;
    }
    ShowResult(row, lines, UserData::GetPendingChoices().size() > choices, bought);
    ShopPurchases::ClearPendingSkinProduct();
}

// Until the shop opens, nobody is asked to pay a price that only the shop could help with: what is missing is named.
bool IsToldBeforeShopOpens(Row row) {
    // Buy is called here knowing that its last check will fail, so it only tells the reason and
    // grants nothing. True means that the player has been told and the caller must stop.
    if (ShopManager::IsShopUnlocked() || Shop::CanBuyProduct(*row, PurchaseCheck::Buy)) return false;
    Buy(row, {});
    return true;
}
}

namespace ShopPurchases {
void BuyProduct(const Table::tb_Shop* row, Action bought) {
    if (!row) return;
    // Comes before the other checks, so a product for money never reaches Buy from here.
    if (row->ShopGoodsType == ShopGoodsType::Cash) {
        PopupScene::OpenNotify(ShopText::Money, ShopText::MoneyTitle);
        return;
    }
    if (IsToldBeforeShopOpens(row)) return;
    if (row->ShopCategoryType == ShopCategoryType::Passcoin &&
        !ShopManager::IsShopUnlocked()) // Passes open before the shop.
        return PopupScene::ShowToast(Say(LocaleKey::ShopLocked, ShopManager::GetOpenStage()));
    // Kept before the attempt, because a failure in Buy stores only the product and BuyAgain needs
    // the action as well.
    if (IsAskedForAgain(row->ShopCategoryType)) onBoughtAgain = bought;
    if (NeedsNoQuestion(*row)) return Buy(row, bought);
    if (auto* popup = PopupScene::Open<PopupPurchaseConfirm>(PopupId::PurchaseConfirm)) {
        PopupScene::ShowMoneyGoods(Shop::GetMoneyOf(*row));
        // The action copies the row pointer and the callback, as the popup outlives this call.
        popup->SetupProduct(row, [row, bought] { Buy(row, bought); });
    }
}

void BuySkinProduct(int productId) {
    const auto* row = Table::Shop.TryGetShopById(productId);
    if (!row || IsToldBeforeShopOpens(row)) return;
    if (!ShopManager::IsShopUnlocked())
        return PopupScene::ShowToast(Say(LocaleKey::ShopLocked, ShopManager::GetOpenStage()));
    // Set before the ways part, so the costume is remembered whether the shop opens or the
    // purchase starts here. The sold-out case below forgets it again.
    wantedCostume = productId;
    if (!row->Alltime) return ShopWays::OpenShop(ShopTab::Skin, ShopEntryType::Character, productId);
    if (UserData::SavedShopBuyRecord::CanBuy(*row)) return BuyProduct(row, {});
    PopupScene::OpenNotify(ShopText::SoldOut, ShopText::SoldOutTitle);
    ClearPendingSkinProduct();
}

void BuyAgain(ShopEntryType wantedAt) {
    // extract removes the entry, so each failure is tried again once. If the price is still too
    // high, TellWhatIsMissing puts it back. A product that is no longer in the table gives null,
    // which BuyProduct ignores.
    if (const auto product = tooDear.extract(wantedAt))
        return BuyProduct(Table::Shop.TryGetShopById(product.mapped()), onBoughtAgain);
    const auto* costume = wantedAt == ShopEntryType::Character ? Table::Shop.TryGetShopById(wantedCostume) : nullptr;
    // Costumes that are not Alltime are left out, since BuySkinProduct would only open the shop
    // again for them.
    if (costume && costume->Alltime) BuySkinProduct(costume->Id);
}

void TellMissing(int itemId, int price) {
    // The notice gets the shortfall and not the price: a price of 50 with 30 owned gives 20.
    PopupScene::OpenNotice(
        NoticeId::NotEnoughItem, {}, {},
        {Say(RewardTexts::GetNameKey(DataGroupType::Item, itemId)), price - RewardManager::GetCount(itemId)});
}

void ClearPendingSkinProduct() {
    wantedCostume = 0;
}

void ClosePocketPopups() {
    for (const PopupId pocket : {PopupId::HeartPocket, PopupId::NightHeartPocket})
        // The start popup is below the pocket.
        if (auto* popup = PopupScene::GetOpenPopup<BasePopup>(pocket)) popup->OnClose();
}
}
