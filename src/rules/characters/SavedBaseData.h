// The block of account-wide values that have no record of their own. It stands among the characters since it also
// proves how friends, costumes and profiles were obtained.
#pragma once
#include "userdata/SavedBlock.h"
#include "userdata/SmallRecords.h"

namespace UserData {
// How a friend, a costume or a part of the player's card was obtained.
struct IdCheck {
    int dataType = 0; // A DataGroupType.
    int id = 0;
    int getType = 0; // A GetType.
    int value = 0;   // The proof: a product, a quest, an event or a number of stars, by getType.
    DESCRIBE_RECORD(IdCheck, void, dataType, id, getType, value)
};

// The bonus of one purchase during a shop bonus event.
struct ShopBonusRecord {
    std::string key;
    int shopId = 0;
    int bonusCount = 0;
    bool isEnd = false; // The bonus was paid out.
    int eventId = 0, time = 0;

    ShopBonusRecord() = default;
    ShopBonusRecord(int shopId, int bonusCount, bool isEnd, int eventId, int time);
    DESCRIBE_RECORD(ShopBonusRecord, void, key, shopId, bonusCount, isEnd, eventId, time)
};

class SavedBaseData : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Basedata;
    static constexpr int FixedId = 1;

    int firstKeepGoingStage = 0, firstHeartBuyStage = 0;
    int guildExperience = 0;
    int nameCount = 0; // Changes of the nickname.
    int towerRepeat = 0, leagueRepeat = 0;
    std::vector<IdCheck> checks;
    std::vector<IdTime> rewardRecords; // The collections that were rewarded.
    std::vector<ShopBonusRecord> shopBonusRecords;
    std::string appsflyerToken;
    std::string shopjson; // The pending shop records.

    SavedBaseData();
    static SavedBaseData& GetSavedBaseData();

    // This and the next one remember the first stage that they are given.
    static void SetFirstKeepgoingStage(int stage);
    static void SetFirstHeartBuyStage(int stage);
    static void SetGuildExperience(int value);
    static void SetShopJson(const std::string& json);
    static std::string GetShopJson();
    static void SetAppsFlyerToken(const std::string& token);
    static std::string GetAppsFlyerToken();
    static void AddNameCount();
    static int GetNameCount();

    static int GetTowerRepeatCount();
    static int AddTowerRepeatCount();
    static void ResetTowerRepeatCount();
    static int GetLeagueRepeatCount();
    static int AddLeagueRepeatCount();
    static void ResetLeagueRepeatCount();

    static void AddToCheckData(DataGroupType type, int tableId, int value);
    static void AddCheck(const IdCheck& check);
    static void ArrangeCheckData(); // Entries from events and shops that lack a proof get their own id as one.

    static bool CheckCollectionRewarded(int collectionId);
    static void SetCollectionRewarded(int collectionId);
    static void ResetCollectionRewarded(int collectionId);
    static void ResetCollectionRewarded();
    static int GetCollectionRewardedCount();

    static std::optional<std::string> AddShopBonusRecord(int shopId); // Nullopt: no bonus event runs for the product.
    static std::string SaveShopBonusRecord(int shopId, int bonusCount, bool isEnd, int eventId, int time);
    static void SetShopBonusRecords(const std::vector<ShopBonusRecord>& records);
    static const std::vector<ShopBonusRecord>& GetShopBonusRecords();
    static std::vector<ShopBonusRecord> GetShopBonusRecords(int shopId, int eventId);
    static const ShopBonusRecord* GetShopBonusRecordForUnpaid(int shopId);
    static bool HasShopBonusRecord(std::string_view key);
    static void UpdateEnd(const std::string& key); // The bonus was paid out.
    static void RemoveShopBonusRecord(int shopId);
    static void RemoveAllShopBonusRecordEnd();

    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedBaseData, SavedBlock, firstKeepGoingStage, firstHeartBuyStage, guildExperience, nameCount,
             towerRepeat, leagueRepeat, checks, rewardRecords, shopBonusRecords, appsflyerToken, shopjson)
};
}
