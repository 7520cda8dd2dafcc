#include "scenes/passes/PassStall.h"
#include "engine/render/Camera.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "scenes/shop/ShopCells.h"
#include "tables/Shop.h"
#include "ui/ReuseScrollListGrid.h"

DESCRIBED(UIPassStall)

void UIPassStall::Show(int passGroup, bool isOver, Camera* camera, const Action& onBought) {
    group_ = passGroup;
    isOver_ = isOver;
    camera_ = camera;
    onBought_ = onBought;
    Refresh();
}

void UIPassStall::Refresh() {
    const size_t before = rows_.size();
    const Table::tb_Shop* alone = nullptr;
    rows_.clear();
    for (const auto* row : Table::Shop.GetPassshopProducts()) {
        if (row->Group != group_ || (!isOver_ && !UserData::SavedShopBuyRecord::IsAvailable(*row))) continue;
        if (row->DataGroupType == DataGroupType::Character)
            alone = row;
        else
            rows_.push_back(row);
    }
    skin->GetObject()->SetActive(alone);
    if (alone) skin->SetProduct(alone, {this, &UIPassStall::OnBought});
    labelNoGoods->SetActive(rows_.empty());
    if (before == rows_.size())
        products->RefreshAll();
    else
        products->Init(int(rows_.size()), 0, {this, &UIPassStall::FillProduct});
}

void UIPassStall::OnBought() {
    onBought_();
    Refresh();
}

void UIPassStall::FillProduct(ReuseScrollItem* cell, int index) {
    auto* item = cell->Get<PopupEventShopGridUnit>();
    if (!item || index >= int(rows_.size())) return;
    item->SetProduct(rows_[size_t(index)], {this, &UIPassStall::OnBought});
    item->SetCamera(camera_);
}
