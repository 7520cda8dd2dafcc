/*
 * Reads the system clock, or the source that Follow has put in its place, and counts ticks from
 * year 1 instead of 1970.
 */
#include "engine/base/Clock.h"

namespace Clock {
namespace {
std::function<Moment()> source;
constexpr int64_t TicksUntil1970 = 621'355'968'000'000'000;
}

Moment Now() {
    return source ? source() : std::chrono::time_point_cast<Moment::duration>(std::chrono::system_clock::now());
}

int64_t NowInTicks() {
    return TicksUntil1970 + Now().time_since_epoch().count();
}

void Follow(std::function<Moment()> next) {
    source = std::move(next);
}
}
