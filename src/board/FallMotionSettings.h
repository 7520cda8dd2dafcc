// How fast a chip falls: faster and faster, up to an end speed.
#pragma once

struct ObjectAction;

struct FallMotionSettings {
    FallMotionSettings();

    float cellDuration = 0; // seconds for each cell of a way
    float breakDelay = 0;   // seconds, of a chip that was just reset
    const ObjectAction* speedAction = nullptr;
    float startSpeed = 0, endSpeed = 0;
    float progress = 0; // of the acceleration, up to 1
    float elapsed = 0;  // seconds
    float speed = 0;    // board units in a step of the clock

    void Reset();
    void Advance(float seconds) { SetElapsed(elapsed + seconds); }
    void SetElapsed(float seconds); // chips that fall together keep together by the longest of their times
    void SlowDown();                // after a bump

private:
    void Recompute();
};
