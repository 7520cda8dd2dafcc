#include "scenes/shop/PopupStagePackageUnit.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopRules.h"
#include "rules/stages/IngameState.h"
#include "scenes/shop/ShopCells.h"
#include "tables/Shop.h"
#include "ui/UITimer.h"

DESCRIBED(PopupStagePackageUnit)

void PopupStagePackageUnit::Setup(const Table::tb_Shop* product, const Action& completed) {
    product_ = product;
    completed_ = completed;
    GetObject()->SetActive(product);
    if (!product) return;
    const auto* record = UserData::SavedShopBuyRecord::GetSavedShopBuyRecord(product->Id);
    const int end = record ? record->GetWindowEnd(*product) : 0;
    card->SetShownEnd(end);
    card->SetProduct(product, {this, &PopupStagePackageUnit::OnPurchaseComplete});
    time->GetObject()->SetActive(record);
    if (record) time->StartTimer(unsigned(end), {this, &PopupStagePackageUnit::ShowNext});
}

void PopupStagePackageUnit::ShowNext() {
    Setup(Shop::FindContinueOfferGoods(IngameState::CurrentType), completed_);
}

void PopupStagePackageUnit::OnClicked_Purchase() {
    if (product_) card->OnClicked_Buy();
}

void PopupStagePackageUnit::OnPurchaseComplete() {
    card->SetProduct(product_, {this, &PopupStagePackageUnit::OnPurchaseComplete});
    completed_();
}
