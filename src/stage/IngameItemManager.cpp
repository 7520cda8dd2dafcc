/*
 * ApplyStartItems calls back before it returns, and HasUnplacedItems is false whatever was applied
 * before.
 */
#include "stage/IngameItemManager.h"
#include "engine/base/Log.h"

void IngameItemManager::ApplyScoreRateItem() {
    NOT_BUILT();
}
void IngameItemManager::ApplyStartItems(const Action& callback) {
    NOT_BUILT();
    callback();
}
bool IngameItemManager::HasUnplacedItems() const {
    return false;
}
