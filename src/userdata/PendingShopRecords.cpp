/*
 * Every function here calls NOT_BUILT and reads no argument; IsShopPurchasePending then returns
 * false, whatever the id.
 */
#include "userdata/PendingShopRecords.h"
#include "engine/base/Log.h"

namespace RewardManager {
void LoadPendingShopRecords() {
    NOT_BUILT();
}
void SavePendingShopRecords() {
    NOT_BUILT();
}
void ClearPendingShopRecords() {
    NOT_BUILT();
}
void ConsumePendingShopRecord(int /*shopId*/) {
    NOT_BUILT();
}
bool IsShopPurchasePending(int /*shopId*/) {
    NOT_BUILT();
    return {};
}
}
