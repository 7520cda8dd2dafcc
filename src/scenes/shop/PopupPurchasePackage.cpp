/*
 * Shows a group's products under one shared end time, as a single card or as a list. SetupSingle
 * goes through SetupMultiple, which keeps the group, the products and the end, starts the timer
 * and marks the products as shown. ShowState then paints the group's looks and fills the single
 * card, or gives the list its count so that FillCell can fill the cells. CleanUp empties the list
 * and decides which products count as confirmed.
 */
#include "scenes/shop/PopupPurchasePackage.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "scenes/shop/ShopCells.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "tables/ShopPopupGroup.h"
#include "ui/Icons.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/UITimer.h"
#include "userdata/UserData.h"

DESCRIBED(PopupPurchasePackage)

void PopupPurchasePackage::SetupSingle(int groupId, const Table::tb_Shop& product, unsigned endTime) {
    // The address of the row is kept, not a copy, so the row must live until CleanUp.
    SetupMultiple(groupId, {&product}, endTime);
}

void PopupPurchasePackage::SetupMultiple(int groupId, const std::vector<const Table::tb_Shop*>& products,
                                         unsigned endTime) {
    group_ = Table::ShopPopupGroup.TryGetShopPopupGroupById(groupId);
    // An unknown group or an empty list closes the popup before a product is kept or marked.
    if (!group_ || products.empty()) return OnClose();
    products_ = products;
    endTime_ = endTime;
    const bool isEndless = endTime == 0, isAlone = products.size() == 1;
    timer->GetObject()->SetActive(!isEndless);
    // A time that has already passed can close the popup from within StartTimer, so IsOpen is
    // asked before the products are marked.
    if (!isEndless) timer->StartTimer(endTime, {this, &BasePopup::OnDefaultClose});
    if (!IsOpen()) return; // The offer was over.
    UserData::Transaction([&] {
        for (const auto* product : products) UserData::SavedShopBuyRecord::SetPopuped(product->Id);
    });
    packageSingleUnit->GetObject()->SetActive(isAlone);
    objList->SetActive(!isAlone);
    // The list learns here how to fill a cell; the number of cells follows from SetCount in
    // ShowState.
    if (!isAlone) multiplePackageUnit->Init(0, 0, {this, &PopupPurchasePackage::FillCell});
    PlayOpenTween();
}

void PopupPurchasePackage::ShowState() {
    labelPackageName->SetText(Say(group_->TitleLocale));
    Icons::Show(spriteTitle, group_->TitleAtlas, group_->TitleName);
    Icons::Show(spriteBg, group_->BodAtlas, group_->BodName);
    Icons::Show(spriteInBod, group_->SingleInBodAtlas, group_->SingleInBodName);
    Icons::Show(spriteDeco, group_->DecoAtlas, group_->DecoName);
    UIShopPackageItem::ShowBackdrop(*textureBod, group_->BgName);
    for (const auto& desc : labelDescs) {
        desc->SetText(Say(group_->DescLocale));
        // A colour that can't be parsed leaves the label with the one it has, and the same goes
        // for the outline.
        if (const auto color = Color::Parse(group_->DescTextColor)) desc->SetColor(*color);
        if (const auto edge = Color::Parse(group_->DescOutlineColor)) desc->SetOutline(*edge);
    }
    if (products_.size() == 1)
        Show(*packageSingleUnit, products_.front());
    else
        multiplePackageUnit->SetCount(int(products_.size()));
}

void PopupPurchasePackage::FillCell(ReuseScrollItem* cell, int index) {
    // The cast holds as long as the list's cells are made from a UIShopPackageItem.
    Show(*static_cast<UIShopPackageItem*>(cell), products_[size_t(index)]);
}

void PopupPurchasePackage::Show(UIShopPackageItem& card, const Table::tb_Shop* product) {
    card.SetShownEnd(endTime_);
    card.SetProduct(product);
}

void PopupPurchasePackage::CleanUp() {
    multiplePackageUnit->Clear(); // A filled list would show old products in the next popup.
    // Taken out first, so products_ is empty for the next set-up. After a set-up that closed early
    // the list is empty and the loop marks nothing.
    const auto products = std::exchange(products_, {});
    if (products.size() == 1) return; // It is still new on its shelf.
    UserData::Transaction([&] {
        for (const auto* product : products) UserData::SavedShopBuyRecord::SetConfirmed(product->Id);
    });
}
