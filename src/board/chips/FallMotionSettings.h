// How fast a chip falls: faster and faster, up to an end speed.
#pragma once

struct ObjectAction;

struct FallMotionSettings {
    FallMotionSettings();

    float cellDuration = 0; // Seconds for each cell of a way.
    float breakDelay = 0;   // Seconds; chips get it when they are reset.
    const ObjectAction* speedAction = nullptr;
    float startSpeed = 0, endSpeed = 0;
    float progress = 0; // Part of the acceleration that is over: 0 to 1.
    float elapsed = 0;  // Seconds.
    float speed = 0;    // Board units in each step of the clock.

    void Reset();
    void Advance(float seconds) { SetElapsed(elapsed + seconds); }
    void SetElapsed(float seconds); // Chips that fall together take the longest of their times, and so keep together.
    void SlowDown();

private:
    void Recompute();
};
