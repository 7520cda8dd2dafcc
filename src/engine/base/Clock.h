// The device's clock, in UTC. Nothing asks for the device's time zone. Game time is Time in engine/scene/Frame.h.
#pragma once
#include <chrono>
#include <functional>

namespace Clock {
using Moment = std::chrono::sys_time<std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>>;

Moment Now();
int64_t NowInTicks(); // 100 ns since the beginning of year 1.

// Another clock from now on, for tests and for runs that must repeat; an empty one brings the device's back.
void Follow(std::function<Moment()> source);
}
