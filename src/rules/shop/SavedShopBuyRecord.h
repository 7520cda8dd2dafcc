// How often a product was bought in its running sale, and when it is on sale.
#pragma once
#include "userdata/SavedBlock.h"
#include <optional>

namespace Table {
struct tb_Shop;
}

namespace UserData {
class SavedShopBuyRecord : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Shopbuyrecord;

    int id = 0;
    int popup = 0;   // 1: its popup was shown.
    int confirm = 0; // 1: the player has seen it.
    int clientCount = 0, serverCount = 0;
    int eventUniqueId = 0; // The run that the counts belong to.
    int tab = 0;
    int time = 0; // The last purchase.
    int endTime = 0, startTime = 0;

    SavedShopBuyRecord() = default;
    explicit SavedShopBuyRecord(int id);

    static SavedShopBuyRecord* GetSavedShopBuyRecord(int shopId);
    static std::vector<SavedShopBuyRecord*> GetAllRecords();
    static void AddShopBuyRecord(int shopId, int eventId, int tab); // Counts a purchase.
    static void CreateShopBuyRecord(int shopId, int eventId, int tab, bool isInitialize);
    static bool SetPassShopBuyRecord(int shopId, int targetCount);
    static bool SetShopBuyRecord(int contentId, int shopId, int targetCount);

    static void ProcessCheckReset(const Table::tb_Shop& row); // Stores the beginning of a new run.
    static bool IsAvailable(const Table::tb_Shop& row);       // Whether it is offered at all.
    static bool CanBuy(const Table::tb_Shop& row);
    static bool CheckEndState(const Table::tb_Shop& row, int time);
    int GetWindowEnd(const Table::tb_Shop& row) const; // Long ago for a window that began while the clock was ahead.
    static bool IsConfirmed(int shopId);
    static void SetConfirmed(int shopId);
    static bool IsPopuped(int shopId);
    static void SetPopuped(int shopId);
    static void SetEndTime(int shopId, int time);
    static void SetStartTime(int shopId, int time);

    void ResetRecord(int eventUniqueId);
    int GetEventUniqueId() const { return eventUniqueId; }

    void UpdateServerSeqToDB(int serverSeq) override;
    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedShopBuyRecord, SavedBlock, id, popup, confirm, clientCount, serverCount, eventUniqueId, tab, time,
             endTime, startTime)

private:
    struct Counts { // A new run counts from 0, even before that is stored.
        int clientCount = 0, time = 0, windowEnd = 0;
    };
    static std::optional<int> FindNewRun(const Table::tb_Shop& row);
    static std::optional<Counts> GetCounts(const Table::tb_Shop& row);
    static SavedShopBuyRecord& FindOrCreate(int shopId);
    void AddShopBuyRecordData(int eventId, int tab);
    void SetShopBuyRecordData(int eventId, int count, int tab);
    static bool SetCountInRun(int run, int shopId, int targetCount);
    void Set(int SavedShopBuyRecord::*field, int value);
};
}
