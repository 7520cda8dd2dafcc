// Products that are offered together.
#pragma once
#include "ui/BasePopup.h"

namespace Table {
struct tb_Shop;
}

class PopupPurchasePackage : public BasePopup {
public:
    void SetupSingle(int groupId, const Table::tb_Shop& product, unsigned endTime);
    void SetupMultiple(int groupId, const std::vector<const Table::tb_Shop*>& products, unsigned endTime);

    PopupId GetPopupId() const override { return PopupId::PurchasePackage; }
    DESCRIBE(PopupPurchasePackage, BasePopup)
};
