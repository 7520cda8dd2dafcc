// One started sequence, for the sources of this folder. It points at its innermost coroutine, so that stopping it is a
// flag; the tasks of one object are chained, so that hiding it does not search the others.
#pragma once
#include "engine/scene/Sequence.h"
#include <cstdint>
#include <vector>

class Component;
class SceneObject;

struct SequenceTask : std::enable_shared_from_this<SequenceTask> {
    enum class State : uint8_t { Live, Ended, Stopped };

    State state = State::Live;
    bool isRunning = false;
    bool goesOn = false; // The innermost coroutine changed, and runs at once.

    // The wait is over when the frame and the time have come and the condition, if there is one, holds.
    int64_t dueFrame = 0;
    double dueTime = 0;
    std::optional<Condition> condition;
    SequenceWait Wait(int64_t frames, double seconds = 0, std::optional<Condition> until = {});

    Sequence::Handle root, innermost;
    Component* host = nullptr;                          // There as long as the task is live.
    SequenceTask *next = nullptr, *previous = nullptr;  // Neighbours in the object's list of tasks.
    std::vector<std::shared_ptr<SequenceTask>> waiting; // Tasks that wait for this one to end.
};

struct SequenceAccess {
    static void Start(Component& host, SequenceRef& keeper, Sequence sequence);
    static void Stop(SequenceTask& task);
    static void StopAll(SceneObject& object);
    // Stops what is hosted there and passes the test.
    static void StopIf(SceneObject& object, const std::function<bool(const SequenceTask&)>& test);
    static void RunDue();

    static Sequence::promise_type& Promise(const Sequence& sequence) { return sequence.coroutine_.promise(); }
    static Sequence::Handle Coroutine(const Sequence& sequence) { return sequence.coroutine_; }
    static const std::shared_ptr<SequenceTask>& Task(const SequenceRef& ref) { return ref.task_; }

private:
    static bool IsDue(SequenceTask& task, int64_t frame, double now);
    static void Run(SequenceTask& task);
    static void End(SequenceTask& task);
    static void Unchain(SequenceTask& task);
    static void Free(SequenceTask& task);
};
