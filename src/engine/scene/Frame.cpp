/*
 * Runs the game frame as a list of steps sorted by phase and order, each guarded so that an
 * exception in one doesn't keep the next from running. Run takes in the steps added since the last
 * frame, then advances the frame number and the scaled time, then calls the steps, so Now() and
 * Delta() hold still throughout a frame. Work posted from other threads passes through `posted`,
 * which has its own lock.
 */
#include "engine/scene/Frame.h"
#include "engine/base/Log.h"
#include "engine/scene/AsyncSteps.h"
#include "engine/scene/Guard.h"
#include "engine/scene/SceneAccess.h"
#include "engine/scene/SequenceTask.h"
#include <mutex>

namespace {
constexpr double FrameSeconds = 1 / 60.0;

int frameNumber = 0;
float scale = 1, frameScale = 1; // frameScale: what the present frame began with.
double now = 0;

struct Step {
    FramePhase phase;
    int order;
    std::function<void()> run;
    bool IsBefore(const Step& other) const { return std::tie(phase, order) < std::tie(other.phase, other.order); }
};

std::mutex postedLock;
std::vector<std::function<void()>>& posted = *new std::vector<std::function<void()>>;

void RunPosted() {
    std::unique_lock lock(postedLock);
    // Swapped out under the lock but run without it, so that work may call Post itself; what it
    // posts waits for the next frame.
    const auto due = std::exchange(posted, {});
    lock.unlock();
    for (const auto& work : due) Guarded(nullptr, "posted work", work);
}

void RunHooks(Component::Hook hook, std::string_view name, void (Component::*method)()) {
    // Repeated before every pass, so that components shown in an earlier phase of this frame get
    // OnFirstFrame before the hook.
    SceneAccess::RunFirstFrames();
    SceneAccess::RunPass(hook, name, [=](Component& component) { (component.*method)(); });
}

std::vector<Step>& Steps() {
    using enum FramePhase;
    // Must be sorted by phase and order as written, since Run finds the place of added steps by
    // binary search.
    static auto& steps = *new std::vector<Step>{
        {Posted, 0, RunPosted},
        {Posted, 0, AsyncSteps::RunDue},
        {FixedStep, 0, [] { RunHooks(Component::FixedStep, "OnFixedStep", &Component::OnFixedStep); }},
        {EachFrame, 0, [] { RunHooks(Component::EachFrame, "OnEachFrame", &Component::OnEachFrame); }},
        {Sequences, 0, SequenceAccess::RunDue},
        {Late, 0, [] { RunHooks(Component::LateFrame, "OnLateFrame", &Component::OnLateFrame); }},
        {Destruction, 0, SceneAccess::DestroyPending},
        {Drawing, 0, [] { RunHooks(Component::BeforeDrawing, "OnBeforeDrawing", &Component::OnBeforeDrawing); }},
        {Release, 0, SceneAccess::FreeDestroyed},
    };
    return steps;
}

// They join when the next frame begins. Layers add theirs at program start, in any order.
std::vector<Step>& AddedSteps() {
    // Made at the first call, so that AddStep works during static initialisation, whichever source
    // file comes first.
    static auto& added = *new std::vector<Step>;
    return added;
}
}

void Frame::AddStep(FramePhase phase, std::function<void()> step, int order) {
    AddedSteps().push_back({phase, order, std::move(step)});
}

void Frame::Run(bool draw) {
    static bool isRunning = false;
    if (isRunning) return Log::Error("a frame can't run within a frame");
    isRunning = true;
    auto& steps = Steps();
    // Steps join here and not in AddStep, because a running step may add another while the loop
    // below walks through `steps`.
    for (Step& added : std::exchange(AddedSteps(), {})) {
        // The place is behind all equals: a step of EachFrame with order 0 comes after the
        // OnEachFrame pass, one with order -1 before it.
        const auto place =
            std::ranges::upper_bound(steps, added, [](const Step& a, const Step& b) { return a.IsBefore(b); });
        steps.insert(place, std::move(added));
    }

    ++frameNumber;
    // Fixed for this frame: a SetScale during it shows in Scale() at once, but in Delta() and
    // Now() only from the next frame.
    frameScale = scale;
    now += FrameSeconds * frameScale;
    for (const Step& step : steps)
        if (draw || step.phase != FramePhase::Drawing) Guarded(nullptr, "a step of the frame", step.run);
    isRunning = false;
}

void Frame::Post(std::function<void()> work) {
    const std::lock_guard lock(postedLock);
    posted.push_back(std::move(work));
}

// The three notifications share the Application bit, so a class that overrides one of the hooks is
// called for the others too, which do nothing in Component.
void Frame::NotifyFocus(bool hasFocus) {
    SceneAccess::RunPass(Component::Application, "OnFocusChanged",
                         [=](Component& component) { component.OnFocusChanged(hasFocus); });
}

void Frame::NotifyPaused(bool isPaused) {
    SceneAccess::RunPass(Component::Application, "OnPaused",
                         [=](Component& component) { component.OnPaused(isPaused); });
}

void Frame::NotifyQuit() {
    SceneAccess::RunPass(Component::Application, "OnQuit", [](Component& component) { component.OnQuit(); });
}

namespace Time {
int FrameNumber() {
    return frameNumber;
}
float Delta() {
    return float(FrameSeconds * frameScale);
}
float UnscaledDelta() {
    return float(FrameSeconds);
}
double Now() {
    return now;
}
// Derived from the count, so rounding errors don't add up; `now` has to be summed, since the scale
// may differ from frame to frame.
double RealNow() {
    return frameNumber * FrameSeconds;
}
float Scale() {
    return scale;
}
void SetScale(float value) {
    scale = value;
}
}
