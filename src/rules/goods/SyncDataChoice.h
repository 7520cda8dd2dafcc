// What the player was given but has not used yet: parts for a character still to be picked, and hearts from friends.
#pragma once
#include "userdata/SyncDataBase.h"

namespace UserData {
class SyncDataChoice : public SyncDataBase {
public:
    static constexpr syncDataType Kind = syncDataType::Choice;

    int id = 0; // an event number
    int itemId = 0;
    int itemCount = 0, remainItemCount = 0;
    int where = 0; // the morvLogType of the grant

    SyncDataChoice() = default;
    SyncDataChoice(int itemId, int itemCount, morvLogType where);

    static SyncDataChoice* GetSyncDataChoice(int id);
    static std::vector<SyncDataChoice*> GetAllChoiceInfo();

    void SetRewarded(int characterId, int giveItemCount);

    void CheckUpdateSyncDataDifference(SyncDataBase& serverData) override;

    DESCRIBE(SyncDataChoice, SyncDataBase, id, itemId, itemCount, remainItemCount, where)
};

class SyncDataHeartPocket : public SyncDataBase {
public:
    static constexpr syncDataType Kind = syncDataType::HeartPocket;

    int id = 0;                  // an event number
    std::string accountId, name; // of the sender
    int received = 0;
    int AddTime = 0;
    int character = 0; // of the sender

    SyncDataHeartPocket() = default;
    SyncDataHeartPocket(std::string accountId, std::string name);

    static SyncDataHeartPocket* GetSyncDataHeartPocket(int id);
    static std::vector<SyncDataHeartPocket*> GetAllHeartPocket();
    static void ReceiveHeartFromPocket(int id);
    static void ReceiveAutoHeartFromPocket(const std::vector<int>& ids); // as many as there is room for
    static void RemoveHeartFromPocket(int id);
    static bool CheckHeartPocketReddot();

    void CheckUpdateSyncDataDifference(SyncDataBase& serverData) override;

    DESCRIBE(SyncDataHeartPocket, SyncDataBase, id, accountId, name, received, AddTime, character)
};
}
