/*
 * Drops all listeners but keeps the channels, so references from GetEvent stay valid.
 */
#include "util/EventBus.h"

DESCRIBED(EventBus)

void EventBus::ClearAllEvents() {
    if (HasNoInstance()) return;
    for (const auto& [type, channel] : GetInstance().channels_) channel->Clear();
}
