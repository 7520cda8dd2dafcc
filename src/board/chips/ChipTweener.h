// Moves, turns and scales the root of a chip's view, late in each frame. Several moves add up; several scales multiply,
// since each is only handed to the chip.
#pragma once
#include "engine/base/Curve.h"
#include "engine/scene/Component.h"

enum class TweenChannel : int { Invalid = 0, Position = 1, Scale = 2, Rotation = 4, Alpha = 8, Value = 16 };
constexpr TweenChannel operator|(TweenChannel a, TweenChannel b) {
    return TweenChannel(int(a) | int(b));
}
constexpr TweenChannel AllChannels = TweenChannel::Position | TweenChannel::Scale | TweenChannel::Rotation;
constexpr bool HasChannel(TweenChannel all, TweenChannel one) {
    return int(all) & int(one);
}

class ChipTweener : public Component {
public:
    struct Motion {
        Vector3 from, to; // For moves only their difference counts.
        float delay = 0, duration = 0;
        Curve curve; // An empty curve is a straight line.
        Action finished;
        Delegate<void(float)> onValue; // For values, which have only an x.
    };
    void Add(TweenChannel channel, Motion motion);
    void Reset() { tasks_.clear(); } // Without calling back.
    // Ends the tasks of one channel. With callsBack, only the last callback among them runs.
    void Stop(TweenChannel channel, bool callsBack = false);
    bool IsRunning(TweenChannel channel) const;

    Delegate<void(TweenChannel)> onChannelDone; // The last task of the channel has ended.
    Action onScaleFrame;                        // Called before the first scale of each frame.
    Delegate<void(Vector3)> applyScale;

    void OnLateFrame() override;

private:
    struct Task : Motion {
        TweenChannel channel;
        float elapsed = 0;
        Vector3 offset; // The part of the move that the root's position includes now.
    };
    void Step(Task& task, float part);

    std::vector<Task> tasks_;
    DESCRIBE(ChipTweener, Component)
};
