// Says when frames are due: 60 a second, whatever the display does.
#pragma once
#include <algorithm>

class Pace {
public:
    static constexpr double FrameTime = 1.0 / 60;
    static constexpr int MostAtOnce = 5; // Four that are not drawn, and one that is.

    void Restart(double now) { next_ = now; }

    // Frames to run now. What is late by more than can be made up for is dropped.
    int Take(double now) {
        const int due = now < next_ ? 0 : int(std::min((now - next_) / FrameTime, 1e6)) + 1;
        const int taken = std::min(due, MostAtOnce);
        next_ += due * FrameTime;
        return taken;
    }
    double Wait(double now) const { return std::max(0.0, next_ - now); } // Seconds until the next frame.

private:
    double next_ = 0;
};
