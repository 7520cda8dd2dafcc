/*
 * Sorts a pass's shop rows into the one on display by itself and the list of the others. ShowState
 * needs the group from Setup and refills rows_, from which the list then fills its cells. The
 * camera from Setup is handed on to each of these cells.
 */
#include "scenes/passes/PassStall.h"
#include "engine/render/Camera.h"
#include "rules/events/PassState.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "scenes/shop/ShopCells.h"
#include "tables/Shop.h"
#include "ui/ReuseScrollListGrid.h"

DESCRIBED(UIPassStall)

void UIPassStall::OnCreated() {
    products->Init(0, 0, {this, &UIPassStall::FillProduct});
}
void UIPassStall::OnShown() {
    products->SetScrollPosition(0);
}

void UIPassStall::Setup(int passGroup, Camera* camera) {
    group_ = passGroup;
    camera_ = camera;
}

void UIPassStall::ShowState() {
    const bool isOver = Passes::IsEndedUnrewarded(); // It still sells everything then.
    // A Character row never enters rows_, so the label for no goods can show beside it. With two
    // such rows, the later one wins.
    const Table::tb_Shop* alone = nullptr;
    rows_.clear();
    for (const auto* row : Table::Shop.GetPassshopProducts()) {
        if (row->Group != group_ || (!isOver && !UserData::SavedShopBuyRecord::IsAvailable(*row))) continue;
        if (row->DataGroupType == DataGroupType::Character)
            alone = row;
        else
            rows_.push_back(row);
    }
    skin->GetObject()->SetActive(alone);
    if (alone) skin->SetProduct(alone, {});
    labelNoGoods->SetActive(rows_.empty());
    // The count comes after rows_ is filled, as FillProduct looks up its index there.
    products->SetCount(int(rows_.size()));
}

void UIPassStall::FillProduct(ReuseScrollItem* cell, int index) {
    auto& item = *cell->Get<PopupEventShopGridUnit>();
    item.SetProduct(rows_.at(size_t(index)), {});
    item.SetCamera(camera_);
}
