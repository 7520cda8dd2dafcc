// Step sequences: coroutines hosted by a component, resumed once a frame.
//
//     Sequence StageHud::CountDown(int from) {
//         for (int left = from; left > 0; --left) {
//             ShowTurns(left);
//             co_await Seconds(1);
//         }
//     }
//     StartSequence(countDown, CountDown(3));
//
// Parameters are passed by value, the body is no lambda with captures, and lambdas inside a co_await expression capture
// only numbers and handles (see Condition.h). Every wait suspends, also for 0 seconds or a condition that already
// holds; only a wait for a sequence that is already over continues at once.
#pragma once
#include "engine/base/Recycled.h"
#include "engine/scene/Condition.h"
#include <coroutine>
#include <exception>
#include <memory>
#include <utility>

struct SequenceTask; // One started sequence: its host, its wait and its innermost coroutine.

// Empty as soon as the sequence is over: ended, stopped, or died with its host.
class SequenceRef {
public:
    SequenceRef() = default;
    SequenceRef(std::nullptr_t) {}
    explicit operator bool() const;
    friend bool operator==(const SequenceRef& a, std::nullptr_t) { return !a; }
    friend bool operator==(const SequenceRef& a, const SequenceRef& b) { return a.task_ == b.task_; }

private:
    friend struct SequenceAccess;
    std::shared_ptr<SequenceTask> task_;
};

struct NextFrame {};
struct Seconds { // Scaled game time.
    explicit Seconds(double seconds) : seconds(seconds) {}
    double seconds;
};
struct Frames { // Waits for this many frames.
    explicit Frames(int count) : count(count) {}
    int count;
};
struct Until { // Tested once a frame.
    explicit Until(Condition condition) : condition(std::move(condition)) {}
    Condition condition;
};

class [[nodiscard]] Sequence {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Sequence(Sequence&& other) noexcept : coroutine_(std::exchange(other.coroutine_, nullptr)) {}
    Sequence& operator=(Sequence&&) = delete;
    ~Sequence();

private:
    friend struct SequenceAccess;
    explicit Sequence(Handle coroutine) : coroutine_(coroutine) {}
    Handle coroutine_;
};

// The wait itself is written into the task, where the frame's sequence pass finds it.
struct SequenceWait {
    bool isOver = false;
    bool await_ready() const noexcept { return isOver; }
    void await_suspend(std::coroutine_handle<>) const noexcept {}
    void await_resume() const noexcept {}
};

// co_await Other(…): runs inline, stops with the outer sequence, and passes its error on. Which coroutine runs next is
// left to the task's own loop, so that a long row of inner sequences takes no stack.
struct InnerSequence {
    explicit InnerSequence(Sequence sequence) : sequence(std::move(sequence)) {}
    bool await_ready() const noexcept { return false; }
    void await_suspend(Sequence::Handle outer) noexcept;
    void await_resume() const;
    Sequence sequence;
};

struct Sequence::promise_type {
    SequenceTask* task = nullptr;
    Handle outer;
    std::exception_ptr error;

    static void* operator new(size_t size) { return Recycled::Take(size); }
    static void operator delete(void* coroutine, size_t size) { Recycled::Give(coroutine, size); }
    Sequence get_return_object() { return Sequence(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct End {
        bool await_ready() const noexcept { return false; }
        void await_suspend(Handle ended) const noexcept; // The outer one continues at once.
        void await_resume() const noexcept {}
    };
    End final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    SequenceWait await_transform(NextFrame);
    SequenceWait await_transform(Seconds wait);
    SequenceWait await_transform(Frames wait);
    SequenceWait await_transform(Until wait);
    SequenceWait await_transform(const SequenceRef& other);
    InnerSequence await_transform(Sequence inner) { return InnerSequence(std::move(inner)); }
};
