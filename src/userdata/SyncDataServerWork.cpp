/*
 * Finds no server work: lookups give null, both lists are empty, and a report passed in is left
 * unread. AddServerWork() can't return null, so it hands out one shared object instead;
 * NOT_BUILT() comes first in each body.
 */
#include "userdata/SyncDataServerWork.h"
#include "engine/base/Log.h"

namespace UserData {
SyncDataServerWork::SyncDataServerWork(int /*id*/) {
    NOT_BUILT();
}
SyncDataServerWork* SyncDataServerWork::GetSyncDataServerWork(int /*id*/) {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataServerWork*> SyncDataServerWork::GetAllServerWorkInfo() {
    NOT_BUILT();
    return {};
}
std::vector<SyncDataServerWork*> SyncDataServerWork::GetAllRequestServerWorkInfo() {
    NOT_BUILT();
    return {};
}
SyncDataServerWork* SyncDataServerWork::GetGuildPresent(serverWorkType /*workType*/, int /*eventUniqueId*/,
                                                        int /*targetId*/) {
    NOT_BUILT();
    return {};
}
SyncDataServerWork& SyncDataServerWork::AddServerWork(serverWorkType /*workType*/, int /*eventUniqueId*/,
                                                      int /*targetId*/, const std::string& /*strValue*/,
                                                      int /*value1*/) {
    NOT_BUILT();
    // One object serves all calls, whatever the work type, event or target, so a value written for
    // one target is still there when the next is added.
    static SyncDataServerWork none;
    return none;
}
void SyncDataServerWork::UpdateServerWorkedState(const PMServerWork& /*report*/) {
    NOT_BUILT();
}
void SyncDataServerWork::AfterWorkWishClear(const PMServerWork& /*report*/) {
    NOT_BUILT();
}
}
