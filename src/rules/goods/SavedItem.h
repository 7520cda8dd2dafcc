// The stock of one item, and the running time of one buff.
#pragma once
#include "userdata/SavedBlock.h"

namespace UserData {
class SavedItem : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Item;

    int id = 0;
    int count = 0;
    int etc = 0; // The season, for items that end with it.

    SavedItem() = default;
    SavedItem(int id, int count, int maxCount);

    static SavedItem* GetSavedItem(int id);
    static std::vector<SavedItem*> GetAllItemInfo();
    static int GetItemCount(int id);

    // These return by how much the count changed.
    static int AddItemCount(int id, int count, int maxCount, MorvLogType logType);
    static int SetItemCount(int id, int count, int maxCount, MorvLogType logType);
    static int AddItemCountWithEtc(int id, int count, int maxCount, MorvLogType logType, int etc);

    static bool IsResetItem(int itemId);
    static int ResetItem(int itemId, int etc);

    void AddItemCount(int count, int maxCount);
    void SetItemCount(int count, int maxCount);
    void SetEtcValue(int etc);
    int DropOldStock(int etc); // Empties the stock of another season, and returns what it was worth.

    void CheckValidation() override;
    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedItem, SavedBlock, id, count, etc)
};

class SavedBuff : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Buff;

    int id = 0; // The item that the buff makes endless.
    int start = 0, end = 0;

    SavedBuff() = default;
    SavedBuff(int id, int start, int end);

    static SavedBuff* GetSavedBuff(int id);
    static std::vector<SavedBuff*> GetAllBuffInfo();
    static void AddBuff(int itemId, int minutes);
    static int GetBuffRemainSec(int id);
    static int GetBuffEndTime(int id);
    static int GetBuffRemainSecWithMargin(int id); // 20 seconds more than are left, for a play that is being entered.

    void SetBuffTime(int start, int end);
    void ResetTime(int id = 0);

    void CheckValidation() override;
    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedBuff, SavedBlock, id, start, end)
};
}
