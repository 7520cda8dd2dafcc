// Work that the service has to do for the player, until it reports it as done.
#pragma once
#include "engine/base/Delegate.h"
#include "protocol/Messages.h"
#include "userdata/SyncDataBase.h"

namespace UserData {
class SyncDataServerWork : public SyncDataBase {
public:
    static constexpr syncDataType Kind = syncDataType::ServerWork;

    int id = 0; // an event number
    serverWorkType workType = serverWorkType::None;
    int eventUniqueId = 0, targetId = 0;
    int state = 0; // 1: done
    int time = 0;
    std::string strId, strValue;
    int value1 = 0;

    SyncDataServerWork() = default;
    explicit SyncDataServerWork(int id);

    static SyncDataServerWork* GetSyncDataServerWork(int id);
    static std::vector<SyncDataServerWork*> GetAllServerWorkInfo();
    static std::vector<SyncDataServerWork*> GetAllRequestServerWorkInfo();
    static SyncDataServerWork* GetGuildPresent(serverWorkType workType, int eventUniqueId, int targetId); // pending
    static SyncDataServerWork& AddServerWork(serverWorkType workType, int eventUniqueId, int targetId,
                                             const std::string& strValue, int value1);
    static void UpdateServerWorkedState(const PMServerWork& report);
    static void AfterWorkWishClear(const PMServerWork& report);

    // For the popup that shows the wish lamp's progress.
    static inline CallbackList<> wishCanceled, wishCleared;

    DESCRIBE(SyncDataServerWork, SyncDataBase, id, workType, eventUniqueId, targetId, state, time, strId, strValue,
             value1)
};
}
