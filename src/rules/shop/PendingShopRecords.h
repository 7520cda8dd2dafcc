// Purchases that the service still has to deliver: it keeps them as one text in the base data block.
#pragma once
#include "engine/base/Reflect.h"

struct ShopPendingRecord {
    int ShopId = 0;
    std::string GoodsKey;
    int PaddingCount = 0; // Deliveries that are still to come.
    bool IsEnd = false;
    DESCRIBE_RECORD(ShopPendingRecord, void, ShopId, GoodsKey, PaddingCount, IsEnd)
};
struct ShopPendingRecordList {
    std::vector<ShopPendingRecord> ListShopPandingRecords;
    DESCRIBE_RECORD(ShopPendingRecordList, void, ListShopPandingRecords)
};

namespace Shop {
bool IsPurchasePending(int shopId);
void ConsumePendingRecord(int shopId); // One delivery has come.
}
