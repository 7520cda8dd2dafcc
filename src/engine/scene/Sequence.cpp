/*
 * Runs coroutines as tasks hosted by components: Start runs a body at once up to its first wait,
 * and RunDue resumes those whose wait is over. Each co_await writes its wait into the task and
 * returns to Run, which resumes the innermost coroutine for as long as one asks to go on. A live
 * task stands in two lists, the global one in order of start and the chain of its host's object. A
 * started sequence is destroyed in Free, never while it runs: Stop then leaves a flag for Run or
 * IsDue.
 */
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"
#include "engine/scene/SceneAccess.h"
#include "engine/scene/SequenceTask.h"
#include <limits>

namespace {
// No frame number gets this far: the task rests until End of the other one gives it a new wait.
constexpr int64_t Never = std::numeric_limits<int64_t>::max();

using Tasks = std::vector<std::shared_ptr<SequenceTask>>;
Tasks& tasks = *new Tasks; // In the order of their start.
// Tasks whose wait for another one ended during the pass; they run right after it.
Tasks& awakened = *new Tasks;
bool isPassRunning = false;

bool IsLive(const SequenceTask& task) {
    return task.state == SequenceTask::State::Live;
}
}

// ---- Inside the coroutines ----

Sequence::~Sequence() {
    // Null after a move or once Start has taken the coroutine. An inner sequence lives in the
    // frame of its outer one, so destroying the root destroys the whole row.
    if (coroutine_) coroutine_.destroy();
}

void InnerSequence::await_suspend(Sequence::Handle outer) noexcept {
    SequenceTask& task = *outer.promise().task;
    auto& promise = SequenceAccess::Promise(sequence);
    // The waits of the inner coroutine go into the same task, so its promise needs it before the
    // first resume.
    promise.task = &task;
    promise.outer = outer;
    task.innermost = SequenceAccess::Coroutine(sequence);
    task.goesOn = true;
}

void InnerSequence::await_resume() const {
    // The error appears at the co_await of the outer body, which can catch it there.
    if (const auto error = SequenceAccess::Promise(sequence).error) std::rethrow_exception(error);
}

void Sequence::promise_type::End::await_suspend(Handle ended) const noexcept {
    const auto& promise = ended.promise();
    // The root has no outer one: goesOn stays false, and Run finds the root done.
    if (!promise.outer) return;
    promise.task->innermost = promise.outer;
    promise.task->goesOn = true;
}

// Whatever it waits for, a sequence is looked at again in the next frame at the earliest.
SequenceWait SequenceTask::Wait(int64_t frames, double seconds, std::optional<Condition> until) {
    // In frame 10, Frames(3) is due in frame 13 and Frames(0) in 11. All three parts are set, so
    // nothing of an earlier wait remains.
    dueFrame = Time::FrameNumber() + std::max<int64_t>(frames, 1);
    dueTime = Time::Now() + seconds - Time::Tolerance;
    condition = std::move(until);
    return {};
}

SequenceWait Sequence::promise_type::await_transform(NextFrame) {
    return task->Wait(1);
}

SequenceWait Sequence::promise_type::await_transform(Seconds wait) {
    return task->Wait(1, wait.seconds);
}

SequenceWait Sequence::promise_type::await_transform(Frames wait) {
    return task->Wait(wait.count);
}

SequenceWait Sequence::promise_type::await_transform(Until wait) {
    return task->Wait(1, 0, std::move(wait.condition));
}

SequenceWait Sequence::promise_type::await_transform(const SequenceRef& other) {
    if (!other) return {.isOver = IsLive(*task)}; // A stopped one does not even pass this.
    // An earlier time or condition may still stand in this task, but IsDue looks at the frame
    // first.
    SequenceAccess::Task(other)->waiting.push_back(task->shared_from_this());
    task->dueFrame = Never;
    return {};
}

// ---- Starting and stopping ----

SequenceRef::operator bool() const {
    return task_ && IsLive(*task_);
}

void SequenceAccess::Start(Component& host, SequenceRef& keeper, Sequence sequence) {
    SceneObject& object = *host.GetObject();
    // The body has not begun yet, so a refused sequence is simply destroyed with the parameter.
    if (!SceneAccess::CanHostSequences(host)) {
        keeper = nullptr;
        return Log::Warning("{}: {} starts nothing while its object is inactive", object.Path(), host.GetType().name);
    }
    const auto task = std::allocate_shared<SequenceTask>(Recycled::Allocator<SequenceTask>());
    task->root = task->innermost = std::exchange(sequence.coroutine_, nullptr);
    task->root.promise().task = task.get();
    task->host = &host;
    task->next = std::exchange(object.tasks_, task.get());
    if (task->next) task->next->previous = task.get();
    tasks.push_back(task);
    // Set before the first run, so that the body can already find itself through the keeper.
    keeper.task_ = task;
    Run(*task);
}

// The first of the chain has no previous one, so the object's pointer moves on instead. The host
// must still be there.
void SequenceAccess::Unchain(SequenceTask& task) {
    (task.previous ? task.previous->next : task.host->GetObject()->tasks_) = task.next;
    if (task.next) task.next->previous = task.previous;
    task.next = task.previous = nullptr;
}

void SequenceAccess::Stop(SequenceTask& task) {
    if (!IsLive(task)) return;
    task.state = SequenceTask::State::Stopped;
    Unchain(task);
    // A running coroutine must not be destroyed; Run or IsDue frees it when control is back there.
    if (!task.isRunning) Free(task);
}

void SequenceAccess::StopAll(SceneObject& object) {
    while (object.tasks_) Stop(*object.tasks_);
}

void SequenceAccess::StopIf(SceneObject& object, const std::function<bool(const SequenceTask&)>& test) {
    // Collected first, since Stop changes the chain that is being walked.
    std::vector<std::shared_ptr<SequenceTask>> found;
    for (SequenceTask* task = object.tasks_; task; task = task->next)
        if (test(*task)) found.push_back(task->shared_from_this());
    for (const auto& task : found) Stop(*task);
}

void SequenceAccess::Free(SequenceTask& task) {
    task.waiting.clear();
    task.condition.reset();
    std::exchange(task.root, nullptr).destroy();
}

// ---- Running ----

// Goes on to the next wait, or to the end.
void SequenceAccess::Run(SequenceTask& task) {
    task.isRunning = true;
    do {
        task.goesOn = false;
        task.innermost.resume();
    } while (task.goesOn && IsLive(task));
    task.isRunning = false;
    // Read before Free destroys the promise that holds it.
    if (const auto error = task.root.promise().error)
        Guarded(task.host, "a sequence", [&] { std::rethrow_exception(error); });
    if (!IsLive(task)) return Free(task);
    if (task.root.done()) End(task);
}

// A failed one has ended too, for those that wait for it.
void SequenceAccess::End(SequenceTask& task) {
    task.state = SequenceTask::State::Ended;
    Unchain(task);
    for (auto& waiting : std::exchange(task.waiting, {})) {
        // Outside a pass this makes it due in the next frame; during one it still runs in this
        // frame.
        waiting->Wait(1);
        if (isPassRunning) awakened.push_back(std::move(waiting));
    }
    Free(task);
}

bool SequenceAccess::IsDue(SequenceTask& task, int64_t frame, double now) {
    if (frame < task.dueFrame || now < task.dueTime) return false;
    if (!task.condition) return true;
    // Stays true if the condition throws, which ends the sequence.
    bool isOver = false, hasFailed = true;
    task.isRunning = true; // The condition may stop its own sequence.
    Guarded(task.host, "the condition of a sequence", [&] {
        isOver = (*task.condition)();
        hasFailed = false;
    });
    task.isRunning = false;
    if (!IsLive(task)) return Free(task), false;
    if (hasFailed) return End(task), false;
    return isOver;
}

void SequenceAccess::RunDue() {
    const int64_t frame = Time::FrameNumber();
    const double now = Time::Now();
    const size_t count = tasks.size(); // Sequences that start from now on join in the next frame.
    size_t kept = 0;
    isPassRunning = true;
    for (size_t i = 0; i < count; ++i) {
        // The task, not its slot: a start during Run may move the storage of the vector.
        SequenceTask& task = *tasks[i];
        if (IsLive(task) && IsDue(task, frame, now)) Run(task);
        // By index and with a copied pointer, since a woken task that ends adds those that waited
        // for it.
        for (size_t next = 0; next < awakened.size(); ++next)
            if (const auto waiting = awakened[next]; IsLive(*waiting)) Run(*waiting);
        awakened.clear();
        if (!IsLive(task)) continue;
        // Closes the gaps: of three tasks with the second over, the third moves to slot 1, kept
        // becomes 2 and slot 2 is erased.
        if (kept != i) tasks[kept] = std::move(tasks[i]);
        ++kept;
    }
    isPassRunning = false;
    tasks.erase(tasks.begin() + ptrdiff_t(kept), tasks.begin() + ptrdiff_t(count));
}

// ---- What components offer ----

SequenceRef Component::StartSequence(Sequence sequence) {
    // Tests as empty on return if the host was refused or the body ended without a wait.
    SequenceRef started;
    StartSequence(started, std::move(sequence));
    return started;
}

void Component::StartSequence(SequenceRef& keeper, Sequence sequence) {
    SequenceAccess::Start(*this, keeper, std::move(sequence));
}

void Component::StopSequence(const SequenceRef& sequence) {
    if (const auto task = SequenceAccess::Task(sequence)) SequenceAccess::Stop(*task);
}

void Component::StopAllSequences() {
    SequenceAccess::StopIf(*object_, [&](const SequenceTask& task) { return task.host == this; });
}
