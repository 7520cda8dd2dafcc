#include "scenes/shop/PopupPurchasePackage.h"
#include "engine/base/Log.h"

DESCRIBED(PopupPurchasePackage)

void PopupPurchasePackage::SetupSingle(int, const Table::tb_Shop&, unsigned) {
    NOT_BUILT();
}
void PopupPurchasePackage::SetupMultiple(int, const std::vector<const Table::tb_Shop*>&, unsigned) {
    NOT_BUILT();
}
