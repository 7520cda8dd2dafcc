// The time that the processor has worked for this thread, or for another clock: other programs don't count.
#pragma once
#include <ctime>

inline double ProcessorMilliseconds(clockid_t clock = CLOCK_THREAD_CPUTIME_ID) {
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}
