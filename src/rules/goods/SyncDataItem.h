// The stock of one item, and the running time of one buff.
#pragma once
#include "userdata/SyncDataBase.h"

namespace UserData {
class SyncDataItem : public SyncDataBase {
public:
    static constexpr syncDataType Kind = syncDataType::Item;

    int id = 0;
    int count = 0;
    int etc = 0; // the season, for items that end with it

    SyncDataItem() = default;
    SyncDataItem(int id, int count, int maxCount);

    static SyncDataItem* GetSyncDataItem(int id);
    static std::vector<SyncDataItem*> GetAllItemInfo();
    static int GetItemCount(int id);

    // These answer the change.
    static int AddItemCount(int id, int count, int maxCount, morvLogType logType);
    static int SetItemCount(int id, int count, int maxCount, morvLogType logType);
    static int AddItemCountWithEtc(int id, int count, int maxCount, morvLogType logType, int etc);

    static bool IsResetItem(int itemId);
    static int ResetItem(int itemId, int etc);

    void AddItemCount(int count, int maxCount);
    void SetItemCount(int count, int maxCount);
    void SetEtcValue(int etc);
    int CheckResetItem(int etc); // empties the stock of another season, and answers what it was worth

    void CheckValidation() override;
    void CheckUpdateSyncDataDifference(SyncDataBase& serverData) override;

    DESCRIBE(SyncDataItem, SyncDataBase, id, count, etc)
};

class SyncDataBuff : public SyncDataBase {
public:
    static constexpr syncDataType Kind = syncDataType::Buff;

    int id = 0; // the item that it makes unlimited
    int start = 0, end = 0;

    SyncDataBuff() = default;
    SyncDataBuff(int id, int start, int end);

    static SyncDataBuff* GetSyncDataBuff(int id);
    static std::vector<SyncDataBuff*> GetAllBuffInfo();
    static void AddBuff(int itemId, int minutes);
    static int GetBuffRemainSec(int id);
    static int GetBuffRemainSecWithMargin(int id); // lasts 20 seconds longer, for a play that is being entered
    static int GetBuffEndTime(int id);

    void SetBuffTime(int start, int end);
    void ResetTime(int id = 0);

    void CheckValidation() override;
    void CheckUpdateSyncDataDifference(SyncDataBase& serverData) override;

    DESCRIBE(SyncDataBuff, SyncDataBase, id, start, end)
};
}
