// Counts down to a moment of server time.
#pragma once
#include "engine/scene/Component.h"

class Label;

class UITimer : public Component {
public:
    // The countdown continues while the timer is hidden, but then its end calls nothing.
    void StartTimer(unsigned end, const Action& onComplete);
    void StopTimer();

    void OnShown() override;
    void OnHidden() override { onComplete_ = {}; }

private:
    static Sequence TimerRoutine(Ref<UITimer> timer, unsigned end);
    bool ShowRemaining(unsigned end); // False when the time is over.

    MaybeRef<Label> labelTime, labelComplete;
    SequenceRef countdown_;
    Action onComplete_;
    DESCRIBE(UITimer, Component, labelTime, labelComplete)
};
