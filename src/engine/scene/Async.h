// Asynchronous functions without a host: they start at once, and are resumed on the main thread early in a frame. They
// must check their handles after every wait, since anything may have been destroyed in the meantime.
//
//     Async Refresh(Ref<Popup> popup, CancelToken token) {
//         co_await DelayAsync(150, token);
//         if (popup) popup->Refresh();
//     }
#pragma once
#include "engine/scene/Condition.h"
#include <coroutine>
#include <exception>
#include <memory>
#include <stdexcept>
#include <vector>

struct CancelledError : std::runtime_error {
    CancelledError() : std::runtime_error("cancelled") {}
};

class CancelToken { // Stays readable after its source is gone; the default one is never cancelled.
public:
    bool IsCancelled() const { return state_ && *state_; }

private:
    friend class CancelSource;
    std::shared_ptr<const bool> state_;
};

class CancelSource {
public:
    CancelToken Token() const;
    void Cancel() { *state_ = true; }

private:
    std::shared_ptr<bool> state_ = std::make_shared<bool>(false);
};

// Another asynchronous function may wait for one: co_await Other(…), which passes on its error. Without a waiter, an
// error is logged.
class Async {
public:
    struct promise_type;
    bool IsOver() const { return state_->isOver; }

    bool await_ready() const { return IsOver(); }
    void await_suspend(std::coroutine_handle<> waiting) { state_->waiting.push_back(waiting); }
    void await_resume() const;

private:
    struct State {
        bool isOver = false;
        mutable bool isErrorKnown = false;
        std::exception_ptr error;
        std::vector<std::coroutine_handle<>> waiting;
        ~State();
        void Finish();
    };
    explicit Async(std::shared_ptr<State> state) : state_(std::move(state)) {}
    std::shared_ptr<State> state_;
};

struct Async::promise_type {
    std::shared_ptr<State> state = std::make_shared<State>();

    Async get_return_object() { return Async(state); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    std::suspend_never final_suspend() noexcept {
        state->Finish();
        return {};
    }
    void return_void() {}
    void unhandled_exception() { state->error = std::current_exception(); }
};

// Completes once the frame number differs from that at the call. Each round tests the frame first, then the token.
Async NextFrameAsync(CancelToken token = {});
// Tests the condition, then the token, then waits this many milliseconds of real time or for the next frame, and so on.
// A condition that holds completes without suspending, even with a cancelled token.
Async WaitUntilAsync(Condition condition, int stepMs = 0, CancelToken token = {});
Async DelayAsync(int ms, CancelToken token = {}); // A cancelled token ends it in the next frame with CancelledError.
