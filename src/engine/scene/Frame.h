// The game frame: 60 a second, whatever the display does, always in the same order.
#pragma once
#include <functional>

enum class FramePhase {
    Input,     // Times are fixed, input is sampled.
    Posted,    // Completed loads, async steps that are due, application notifications.
    FixedStep, // Exactly once a frame, at any time scale.
    Widgets,   // Press, click, drag and the rest.
    EachFrame, // Tweens, movers, springs and momentum run here, too.
    Animation, // Clips, figures and particles; clip events run here.
    Sequences, // Step sequences and delayed calls that are due.
    Late,
    Destruction,
    Layout,  // Anchors, grids and tables marked for repositioning, panels to rebuild.
    Drawing, // Skipped when the display lags or nothing is visible.
    Release, // The memory of the destroyed is freed.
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
float Delta();         // 1/60 s times the scale.
float UnscaledDelta(); // 1/60 s.
double Now();          // Scaled seconds since the start.
double RealNow();      // Frames run ÷ 60.

float Scale(); // 1 unless set; at 0 scaled time stops, but all hooks still run.
void SetScale(float scale);

// For pictures that are compared: whatever moves for ever, or by chance, shows a single moment of it.
inline bool LoopsAreStill = false;

// Seconds are compared with this tolerance, so that 0.25 s are 15 frames.
inline constexpr double Tolerance = 0.0001;
}
