/*
 * Shows one shop tab at a time and keeps its product list, the tabs' dots and the bonus timers in
 * step. StartWith and OnChange_Tab set tab_, then ShowPage prepares that tab's list; ShowState
 * fetches the tab's products into products_, which FillCell, GetProductTransform and
 * ConfirmProducts read. Since products_ holds what tab_ last showed, a tab that is left must be
 * confirmed before either of them changes.
 */
#include "scenes/shop/ShopScene.h"
#include "core/SoundManager.h"
#include "rules/events/ServerEventManager.h"
#include "rules/shop/RefundRules.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "scenes/shop/Names.h"
#include "scenes/shop/PurchasePopups.h"
#include "scenes/shop/ShopCells.h"
#include "tables/Shop.h"
#include "ui/PopupScene.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/UIMoney.h"
#include "ui/UITab.h"
#include "ui/UITimer.h"
#include "userdata/UserData.h"

DESCRIBED(ShopScene)

void ShopScene::StartWith(const SceneParam* param) {
    SetSceneActive(true);
    uiMoney->ResetForScene(SceneType::Shop);
    for (const GoodsType goods : {GoodsType::Gold, GoodsType::Diamond, GoodsType::SummonTicket})
        uiMoney->ShowCurrency(goods, false);
    objRefundJp->SetActive(Shop::IsRefundNoticeRegion());
    // The first value is clamped to a real tab, so -1 opens tab 0. Setting tab_ before SelectTab
    // makes OnChange_Tab return early if a change is raised, and ShowPage below runs in either
    // case.
    tab_ = param ? ShopTab(std::clamp(param->value1, 0, int(ShopTab::Max) - 1)) : ShopManager::GetFirstTab();
    uiTab->SelectTab(int(tab_)); // Raises no change if the tab is selected already.
    ShowPage(param ? param->value2 : 0);
}

void ShopScene::OnShown() {
    SoundManager::InterruptMusic(ShopSound::Music);
}
void ShopScene::OnHidden() {
    SoundManager::ResumeMusic();
}

std::optional<SceneParam> ShopScene::GetEscapeParam() const {
    // Matches the first value that StartWith reads. The tab is kept, the product index isn't.
    return SceneParam{int(tab_)};
}

void ShopScene::CloseScene() {
    SoundManager::PlaySound(ShopSound::Close);
    ConfirmProducts();
    SceneSingleton::CloseScene();
}

// ---- Tabs ----

void ShopScene::OnChange_Tab(int index) {
    if (ShopTab(index) == tab_) return;
    // Must come before tab_ and products_ change, or the products of the new tab would be
    // confirmed unseen.
    ConfirmProducts();
    tab_ = ShopTab(index);
    ShowPage(0);
}

void ShopScene::ShowPage(int firstProduct) {
    // All pages are hidden before one is shown: tabs can share a page, and hiding the others
    // afterwards could hide the shared one again.
    for (const Page& page : arrayShopTab) page.object->SetActive(false);
    const Page& page = arrayShopTab.at(size_t(tab_));
    page.object->SetActive(true);
    page.list->Init(0, 0, {this, &ShopScene::FillCell});
    ShowNow();
    // Both 0 and the -1 of a product that wasn't found leave the list at its start.
    if (firstProduct > 0) page.list->MoveToIndex(firstProduct);
}

void ShopScene::ShowState() {
    // No tab has been chosen yet, and Max would be out of range for arrayShopTab.
    if (tab_ == ShopTab::Max) return;
    products_ = ShopManager::GetProducts(tab_);
    // products_ must be replaced before the count is set, since FillCell looks cells up in it by
    // index.
    arrayShopTab.at(size_t(tab_)).list->SetCount(int(products_.size()));
    labelNoGoods->SetActive(products_.empty());
    ShowBonusEvent();
    for (int i = 0; i < int(ShopTab::Max); ++i) uiTab->SetReddot(i, ShopManager::HasNewProductsInTab(ShopTab(i)));
}

// Called by its name from ShopWays, as is SelectDiamondTab, so a new name must be changed there
// and in DESCRIBE too.
void ShopScene::SelectGoldTab() {
    uiTab->SelectTab(int(ShopTab::Gold));
}
void ShopScene::SelectDiamondTab() {
    uiTab->SelectTab(int(ShopTab::Diamond));
}

void ShopScene::FillCell(ReuseScrollItem* cell, int index) {
    if (auto* item = cell->Get<UIShopBaseItem>(); item && index < int(products_.size()))
        item->SetProduct(products_[size_t(index)]);
}

SceneObject* ShopScene::GetProductTransform(int shopId) {
    const auto* row = Table::Shop.TryGetShopById(shopId);
    // The row counts tabs from 1, so 1 becomes index 0 and 0 means no tab. The switch has to come
    // before the search, which only looks through the products of the open tab.
    if (row && row->GetTab() > 0) uiTab->SelectTab(row->GetTab() - 1);
    const auto found = std::ranges::find(products_, shopId, &Table::tb_Shop::Id);
    if (tab_ == ShopTab::Max || found == products_.end()) return nullptr;
    ReuseScrollListGrid& list = *arrayShopTab.at(size_t(tab_)).list;
    const int index = int(found - products_.begin());
    // A cell may not exist while it is out of view, so the list is scrolled by share first: index
    // 3 of 7 products gives 3 / 6, the middle.
    if (!list.GetItemByIndex(index)) list.SetScrollPosition(float(index) / float(products_.size() - 1));
    const auto* cell = list.GetItemByIndex(index);
    if (!cell) return nullptr;
    constexpr float margin = 76; // For its badge, and the edge where the view fades out.
    const float end = cell->GetObject()->LocalPosition().x + float(cell->GetWidget()->Width()) / 2 + margin;
    // How far the cell's right edge lies beyond the view. A cell at 900 that is 200 wide ends at
    // 1076 with the margin; if the view ends at 1000, the content moves left by 76.
    const float hidden = end - float(list.GetScrollOffset() + list.GetViewLength());
    if (hidden > 0) list.GetScrollView()->MoveRelative({-hidden, 0, 0});
    return cell->GetObject();
}

void ShopScene::ConfirmProducts() {
    // One transaction covers the whole tab, and products confirmed earlier aren't written again.
    UserData::Transaction([this] {
        for (const auto* row : products_)
            if (!UserData::SavedShopBuyRecord::IsConfirmed(row->Id))
                UserData::SavedShopBuyRecord::SetConfirmed(row->Id);
    });
}

void ShopScene::ShowBonusEvent() {
    using enum ShopCategoryType;
    const auto event = ServerEventManager::GetServerEventByKind(ServerEventKind::BonusShop);
    // The event is only read while it is open. Otherwise None matches neither timer, and both are
    // hidden.
    const ShopCategoryType more = Shop::IsBonusEventOpen() ? ShopCategoryType(event->Group) : None;
    for (const auto& [timer, category] : {std::pair(timerDiamonds, Diamond), {timerGold, Gold}}) {
        timer->GetObject()->SetActive(more == category);
        if (more == category) timer->StartTimer(event->CloseTime);
    }
    objBonusEvent->SetActive((tab_ == ShopTab::Diamond && more == Diamond) || (tab_ == ShopTab::Gold && more == Gold));
}

void ShopScene::OnClicked_ShopNotify() {
    SoundManager::PlayButtonSound();
    if (auto* popup = PopupScene::Open<PopupNotifyShop>(PopupId::NotifyShop, {}, true)) popup->Show();
}

void ShopScene::OnClicked_Refund() {
    SoundManager::PlayButtonSound();
    if (auto* popup = PopupScene::Open<PopupNotification>(PopupId::Notification, {}, true))
        popup->SetupLocale(ShopText::RefundTitle, ShopText::Refund);
}
