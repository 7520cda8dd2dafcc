/*
 * Shows one package with the time it has left, and moves on to another when that time is over.
 * Setup keeps the product and the callback, and ShowState may call Setup again with a new product.
 */
#include "scenes/shop/PopupStagePackageUnit.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopRules.h"
#include "rules/stages/IngameState.h"
#include "scenes/shop/ShopCells.h"
#include "tables/Shop.h"
#include "ui/UITimer.h"
#include "util/TimeStamp.h"

DESCRIBED(PopupStagePackageUnit)

void PopupStagePackageUnit::Setup(const Table::tb_Shop* product, const Action& completed) {
    product_ = product;
    completed_ = completed;
    GetObject()->SetActive(product);
    if (product) ShowNow();
}

void PopupStagePackageUnit::ShowState() {
    if (!product_) return;
    const auto* record = UserData::SavedShopBuyRecord::GetSavedShopBuyRecord(product_->Id);
    // Without a record the end is 0 and the timer is hidden, yet the card still shows. A record
    // that has run out hands over to the next offer, or hides the card when there is none.
    const int end = record ? record->GetWindowEnd(*product_) : 0;
    if (record && end <= TimeStamp::GetServerNow())
        return Setup(Shop::FindContinueOfferGoods(IngameState::CurrentType), completed_);
    card->SetShownEnd(end);
    card->SetProduct(product_, completed_);
    time->GetObject()->SetActive(record);
    if (record) time->StartTimer(unsigned(end));
}
