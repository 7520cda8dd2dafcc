/*
 * Reads and changes the list of undelivered purchases that is stored as JSON. Each call loads the
 * whole list, and a change writes all of it back.
 */
#include "rules/shop/PendingShopRecords.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Log.h"
#include "rules/characters/SavedBaseData.h"
#include "userdata/UserData.h"

namespace Shop {
namespace {
using Records = std::vector<ShopPendingRecord>;

Records LoadPendingShopRecords() {
    // A text that can't be read as a list gives an empty one, so callers see no pending purchases
    // instead of an error.
    return TryFromJson<ShopPendingRecordList>(UserData::SavedBaseData::GetShopJson())
        .value_or(ShopPendingRecordList())
        .ListShopPandingRecords;
}

void SavePendingShopRecords(const Records& records) {
    const std::string text = ToJson(ShopPendingRecordList{records});
    Log::Debug("pending purchases: {}", text);
    UserData::SavedBaseData::SetShopJson(text);
}
}

bool IsPurchasePending(int shopId) {
    const Records records = LoadPendingShopRecords();
    const auto record = std::ranges::find(records, shopId, &ShopPendingRecord::ShopId);
    return record != records.end() && !record->IsEnd && record->PaddingCount > 0;
}

void ConsumePendingRecord(int shopId) {
    Records records = LoadPendingShopRecords();
    const auto record = std::ranges::find(records, shopId, &ShopPendingRecord::ShopId);
    if (record == records.end()) {
        Log::Debug("no purchase of product {} is pending", shopId);
        return;
    }
    // A count of 3 becomes 2 and the record stays; a count of 1 becomes 0 and all records of this
    // product go, so none is left with nothing to deliver.
    if (--record->PaddingCount < 1) std::erase_if(records, [&](const auto& each) { return each.ShopId == shopId; });
    SavePendingShopRecords(records);
}
}
