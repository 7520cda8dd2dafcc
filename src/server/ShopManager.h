// Opens the shop and remembers from where.
#pragma once
#include "core/MonoSingleton.h"

class ShopManager : public MonoSingleton<ShopManager> {
public:
    static void ResetEntryType();
    DESCRIBE(ShopManager, MonoSingleton<ShopManager>)
};
