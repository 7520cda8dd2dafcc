// Work that the service has to do for the player, until it reports it as done.
#pragma once
#include "protocol/Messages.h"
#include "userdata/SavedBlock.h"

namespace UserData {
// One request, identified while pending by its type, event and target together. The id tells
// requests apart for the service, which names it in its report.
class SavedServerWork : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::ServerWork;

    int id = 0; // An event number.
    ServerWorkType workType = ServerWorkType::None;
    int eventUniqueId = 0, targetId = 0;
    int state = 0; // 1: done.
    // Server time at which the work was requested.
    int time = 0;
    std::string strId, strValue;
    int value1 = 0;

    // Leaves the key empty; the constructor below derives it from the id.
    SavedServerWork() = default;
    explicit SavedServerWork(int id);

    static SavedServerWork* GetSavedServerWork(int id);
    static std::vector<SavedServerWork*> GetAllServerWorkInfo();
    static std::vector<SavedServerWork*> GetAllRequestServerWorkInfo();
    static SavedServerWork* GetGuildPresent(ServerWorkType workType, int eventUniqueId, int targetId); // Pending.
    // Returns the pending work with the same type, event and target if there is one, and otherwise
    // a new one.
    static SavedServerWork& AddServerWork(ServerWorkType workType, int eventUniqueId, int targetId,
                                          const std::string& strValue, int value1);
    static void UpdateServerWorkedState(const PMServerWork& report);
    static void AfterWorkWishClear(const PMServerWork& report);

    DESCRIBE(SavedServerWork, SavedBlock, id, workType, eventUniqueId, targetId, state, time, strId, strValue, value1)
};
}
