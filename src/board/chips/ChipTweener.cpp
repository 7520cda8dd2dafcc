/*
 * Runs timed motions on its object from one list of tasks for all channels. Add enables the
 * component, and each late frame then counts down delays, applies every task that is due through
 * Step and takes the ended ones out before calling back. A frame that finds no tasks disables it
 * again.
 */
#include "board/chips/ChipTweener.h"
#include "engine/scene/Frame.h"

DESCRIBED(ChipTweener)

void ChipTweener::Add(TweenChannel channel, Motion motion) {
    tasks_.push_back({std::move(motion), channel});
    SetEnabled(true);
}

void ChipTweener::Stop(TweenChannel channel, bool callsBack) {
    Action last;
    std::erase_if(tasks_, [&](Task& task) {
        if (task.channel != channel) return false;
        if (task.finished) last = std::move(task.finished);
        return true;
    });
    // Called after the erasing, so that the callback may add or stop tasks. The root stays where
    // the stopped motion left it.
    if (callsBack) last();
}

bool ChipTweener::IsRunning(TweenChannel channel) const {
    return std::ranges::any_of(tasks_, [&](const Task& task) { return task.channel == channel; });
}

void ChipTweener::OnLateFrame() {
    if (tasks_.empty()) return SetEnabled(false); // The next task switches it on again.
    bool hasScaled = false;
    for (Task& task : tasks_) {
        task.delay -= Time::Delta();
        if (task.delay > Time::Tolerance) continue;
        task.elapsed = std::min(task.elapsed + Time::Delta(), task.duration);
        if (task.channel == TweenChannel::Scale && !std::exchange(hasScaled, true)) onScaleFrame();
        // A duration of 0 jumps straight to the end instead of dividing by zero.
        Step(task, task.duration > 0 ? task.elapsed / task.duration : 1);
    }
    // Callbacks may begin and stop others.
    std::vector<Task> ended;
    std::erase_if(tasks_, [&](Task& task) {
        // The delay is tested too, or a task of duration 0 would count as over before it began.
        const bool isOver = task.delay <= Time::Tolerance && task.elapsed >= task.duration;
        if (isOver) ended.push_back(std::move(task));
        return isOver;
    });
    for (size_t i = 0; i < ended.size(); ++i) {
        ended[i].finished();
        const TweenChannel channel = ended[i].channel;
        const bool isLast = std::none_of(ended.begin() + int(i) + 1, ended.end(),
                                         [&](const Task& task) { return task.channel == channel; });
        // Says nothing if a callback has just begun a new task on this channel.
        if (isLast && !IsRunning(channel)) onChannelDone(channel);
    }
}

void ChipTweener::Step(Task& task, float part) {
    SceneObject& root = *GetObject();
    const float value = task.curve.keys.empty() ? part : task.curve.Evaluate(part);
    switch (task.channel) {
    case TweenChannel::Position: {
        const Vector3 offset = (task.to - task.from) * std::clamp(value, -1.f, 1.f);
        // Swaps the task's earlier share for the new one: going from offset 2 to 3 moves the root
        // by 1, whatever other moves have added.
        root.SetLocalPosition(root.LocalPosition() - task.offset + offset);
        task.offset = offset;
        break;
    }
    case TweenChannel::Rotation: {
        const Vector3 angles = task.from + (task.to - task.from) * std::clamp(value, 0.f, 1.f);
        root.SetLocalRotation(Quaternion::FromEuler(angles));
        break;
    }
    case TweenChannel::Value:
        task.onValue(task.from.x + (task.to.x - task.from.x) * std::clamp(value, 0.f, 1.f));
        break;
    // Not clamped, so a curve may overshoot: from 1 to 2, a value of 1.2 gives 2.2.
    default: applyScale(task.from * (1 - value) + task.to * value);
    }
}
