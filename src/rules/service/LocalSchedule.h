// Announces events in place of the game service. A schedule in the content repeats them for ever, and they reach the
// player's state the same way as the service's messages would.
#pragma once
#include "engine/base/Reflect.h"

namespace LocalSchedule {
// An event that is repeated.
struct Entry {
    int contentId = 0;
    int64_t key = 0;         // 0: that of the content.
    std::vector<int> groups; // Each run takes the next group.
    std::string firstDay;    // "2026-01-07", 00:00 UTC.
    int days = 0;            // Length of a run.
    int everyDays = 0;       // Days from the start of one run to that of the next.
    DESCRIBE_RECORD(Entry, void, contentId, key, groups, firstDay, days, everyDays)
};
struct Entries {
    std::vector<Entry> events;
    std::vector<Entry> titles = {}; // The title dresses up for them, from the next start on: group 1, or any other.
    DESCRIBE_RECORD(Entries, void, events, titles)
};

void Feed(const Entries& schedule); // Announces all present runs, now and at each new day.
void Feed();                        // The schedule of the game.
void ConfirmBlocks();               // The service has seen all changes, purchases among them.
}
