/*
 * Gives a copy of the event of a kind that applies now, or nothing. For the pass it is built from
 * the player's saved block if there is one; otherwise it comes from the active events. The list of
 * gathered rewards is queried and emptied here too.
 */
#include "rules/events/ServerEventManager.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"

namespace ServerEventManager {
std::optional<ServerEventDB> GetServerEventByKind(ServerEventKind kind) {
    const auto* pass = kind == ServerEventKind::Pass ? Passes::GetSaved() : nullptr;
    if (!pass) {
        const auto* event = ServerEvents::GetActive(int(kind));
        return event ? std::optional(*event) : std::nullopt;
    }
    // The player's own pass holds until it is settled, even when the next one runs already.
    ServerEventDB event;
    event.Key = event.ContentId = pass->eventId;
    event.UniqueId = pass->id;
    event.StartTime = uint32_t(pass->startTime);
    event.EndTime = uint32_t(pass->endTime);
    event.Group = pass->eventGroup;
    // A block without a close time closes at its end.
    event.CloseTime = uint32_t(pass->closeTime != 0 ? pass->closeTime : pass->endTime);
    return event;
}

bool HasEventRewards() {
    return !ListEventReward.empty();
}

void ClearEventRewards() {
    ListEventReward.clear();
}
}
