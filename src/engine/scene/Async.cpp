/*
 * Keeps suspended functions in `pauses` until a later frame in which their time has come, when
 * RunDue resumes them. A function that finishes hands its waiters to `awakened`, and RunDue
 * resumes those right after the step that ended it, in the same frame. The waiting functions at
 * the end are loops around RealPause that also look at the cancel token.
 */
#include "engine/scene/Async.h"
#include "engine/scene/AsyncSteps.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"

namespace {
using Coroutine = std::coroutine_handle<>;

struct Pause {
    Coroutine coroutine;
    int frame; // The frame in which the wait began.
    double dueTime;
};
std::vector<Pause>& pauses = *new std::vector<Pause>;
std::vector<Coroutine>& awakened = *new std::vector<Coroutine>; // Their waits are over.

// Until the next frame, and at least this many milliseconds of real time.
struct RealPause {
    int ms = 0;
    bool await_ready() const noexcept { return false; }
    void await_suspend(Coroutine coroutine) const {
        pauses.push_back({coroutine, Time::FrameNumber(), Time::RealNow() + ms / 1000.0 - Time::Tolerance});
    }
    void await_resume() const noexcept {}
};

void ThrowIfCancelled(const CancelToken& token) {
    if (token.IsCancelled()) throw CancelledError();
}
}

void AsyncSteps::RunDue() {
    const auto isDue = [](const Pause& pause) {
        return Time::FrameNumber() > pause.frame && Time::RealNow() >= pause.dueTime;
    };
    const auto firstWaiting = std::stable_partition(pauses.begin(), pauses.end(), isDue);
    const std::vector<Pause> due(pauses.begin(), firstWaiting);
    // Removed before any of them is resumed, because a resumed coroutine may pause again and
    // append to `pauses`; `due` is a copy for the same reason.
    pauses.erase(pauses.begin(), firstWaiting);
    for (const Pause& pause : due) {
        pause.coroutine.resume();
        // A resumed waiter may finish and append its own waiters, so the loop goes by index and
        // resumes through a copy of the handle.
        for (size_t i = 0; i < awakened.size(); ++i) Coroutine(awakened[i]).resume();
        awakened.clear();
    }
}

void Async::State::Finish() {
    isOver = true;
    awakened.insert(awakened.end(), waiting.begin(), waiting.end());
    waiting.clear();
}

// Runs when the last holder of the state lets go. Rethrowing is the way to learn the type of the
// stored error.
Async::State::~State() {
    if (!error || isErrorKnown) return;
    try {
        std::rethrow_exception(error);
    } catch (const CancelledError&) { // A cancelled task has no waiters.
    } catch (...) {
        LogCaughtError(nullptr, "an asynchronous step");
    }
}

void Async::await_resume() const {
    if (!state_->error) return;
    // Marked before the throw, or ~State would also log an error that a waiter has received.
    state_->isErrorKnown = true;
    std::rethrow_exception(state_->error);
}

CancelToken CancelSource::Token() const {
    CancelToken token;
    token.state_ = state_;
    return token;
}

Async NextFrameAsync(CancelToken token) {
    // One pause is enough to change the frame, so a token cancelled during that pause goes
    // unnoticed.
    for (const int start = Time::FrameNumber(); Time::FrameNumber() == start;) {
        ThrowIfCancelled(token);
        co_await RealPause();
    }
}

Async WaitUntilAsync(Condition condition, int stepMs, CancelToken token) {
    while (!condition()) {
        ThrowIfCancelled(token);
        co_await RealPause{stepMs};
    }
}

Async DelayAsync(int ms, CancelToken token) {
    const double due = Time::RealNow() + ms / 1000.0 - Time::Tolerance;
    // 250 ms take 15 frames: 15/60 reaches the 0.2499 s that are asked for, 14/60 does not. With 0
    // ms it completes at once, without a look at the token.
    while (Time::RealNow() < due) {
        co_await RealPause();
        ThrowIfCancelled(token);
    }
}
