/*
 * Functions for server events and their rewards, each running NOT_BUILT().
 */
#include "server/ServerEventManager.h"
#include "engine/base/Log.h"

namespace ServerEventManager {
std::optional<ServerEventDB> GetServerEventByKind(ServerEventKind /*kind*/) {
    NOT_BUILT();
    // No value. The event is returned by value, so there is no pointer to keep.
    return {};
}
bool HasEventRewards() {
    NOT_BUILT();
    return {};
}
void ClearEventRewards() {
    NOT_BUILT();
}
}
