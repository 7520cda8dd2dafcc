// Stands in for the game service where it would announce events: the runs of all events follow from a schedule in the
// content, without end, and reach the player's state by the way that the service's messages would take.
#pragma once
#include "engine/base/Reflect.h"

namespace LocalSchedule {
// One event that comes again and again.
struct Entry {
    int contentId = 0;
    int64_t key = 0;         // 0: that of the content
    std::vector<int> groups; // each run takes the next group
    std::string firstDay;    // "2026-01-07", 00:00 UTC
    int days = 0;            // length of a run
    int everyDays = 0;       // days from the start of one run to that of the next
    DESCRIBE_RECORD(Entry, void, contentId, key, groups, firstDay, days, everyDays)
};
struct Entries {
    std::vector<Entry> events;
    std::vector<Entry> titles = {}; // the title dresses up for them, from the next start on: group 1, or any other
    DESCRIBE_RECORD(Entries, void, events, titles)
};

void Feed(const Entries& schedule); // announces all present runs, now and at each new day
void Feed();                        // the schedule of the game
void FeedSoon();                    // again, once what happens now is done
void ConfirmBlocks();               // the service has seen all changes, purchases among them
}
