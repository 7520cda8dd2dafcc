// The game frame: 60 a second, whatever the display does, always in the same order.
#pragma once
#include <functional>

enum class FramePhase {
    Input,     // times are fixed, input is sampled
    Posted,    // completed loads, async steps that are due, application notifications
    FixedStep, // exactly once a frame, at any time scale
    Widgets,   // press, click, drag and the rest
    EachFrame, // tweens, movers, springs and momentum run here, too
    Animation, // clips, figures and particles; clip events run here
    Sequences, // step sequences and delayed calls that are due
    Late,
    Destruction,
    Layout,  // anchors, grids and tables marked for repositioning, panels to rebuild
    Drawing, // left out when the display is behind, or nobody looks
    Release, // the memory of the destroyed is freed
};

namespace Frame {
// Layers above take part in the frames: steps of one phase run in ascending order, then as they were added. The hooks
// of components and the sequences have order 0.
void AddStep(FramePhase phase, std::function<void()> step, int order = 0);

void Run(bool draw = true);
// Runs in the next Posted phase, in the order posted. May be called from any thread.
void Post(std::function<void()> work);

// Call the hooks of all active components at once, since no further frame may follow.
void NotifyFocus(bool hasFocus);
void NotifyPaused(bool isPaused);
void NotifyQuit();
}

// Times as game code reads them: fixed for the whole frame and counted in frames, so that one seed gives one game.
namespace Time {
int FrameNumber();
float Delta();         // 1/60 s times the scale
float UnscaledDelta(); // 1/60 s
double Now();          // scaled seconds since the start
double RealNow();      // frames run ÷ 60

float Scale(); // 1 unless set; at 0 scaled time stands still and all hooks still run
void SetScale(float scale);

// Seconds are compared with this tolerance, so that 0.25 s are 15 frames.
inline constexpr double Tolerance = 0.0001;
}
