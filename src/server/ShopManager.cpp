#include "server/ShopManager.h"
#include "engine/base/Log.h"

void ShopManager::ResetEntryType() {
    NOT_BUILT();
}
