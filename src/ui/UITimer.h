// Counts down to a moment of server time.
#pragma once
#include "core/StateWatch.h"

class Label;

class UITimer : public StateWatch {
public:
    // The countdown continues while the timer is hidden, but then its end calls nothing.
    void StartTimer(unsigned end, const Action& onComplete = {});
    void StopTimer() { end_ = {}; }

    void ShowState() override;
    void OnHidden() override { onComplete_ = {}; }

private:
    MaybeRef<Label> labelTime, labelComplete;
    std::optional<unsigned> end_; // Empty while it stands still.
    Action onComplete_;
    DESCRIBE(UITimer, StateWatch, labelTime, labelComplete)
};
