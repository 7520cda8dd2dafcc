// The items that the player took into the stage, or bought on its way.
#pragma once
#include "engine/base/Delegate.h"

class IngameItemManager {
public:
    void ApplyScoreRateItem();
    void ApplyStartItems(const Action& callback); // none chosen: calls back at once
    bool HasUnplacedItems() const;
    bool IsPurchasePhase = false; // the play goes on with turns that were bought
};
