// Purchases that the service still has to deliver.
#pragma once
#include "engine/base/Reflect.h"

struct ShopPendingRecord {
    int ShopId = 0;
    std::string GoodsKey;
    int PaddingCount = 0; // deliveries to come
    bool IsEnd = false;
    DESCRIBE(ShopPendingRecord, void, ShopId, GoodsKey, PaddingCount, IsEnd)
};
struct ShopPendingRecordList {
    std::vector<ShopPendingRecord> ListShopPandingRecords;
    DESCRIBE(ShopPendingRecordList, void, ListShopPandingRecords)
};

namespace RewardManager {
void LoadPendingShopRecords();
void SavePendingShopRecords();
void ClearPendingShopRecords(); // read again with the next question
void ConsumePendingShopRecord(int shopId);
bool IsShopPurchasePending(int shopId);
}
