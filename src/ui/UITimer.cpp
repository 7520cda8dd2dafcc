#include "ui/UITimer.h"
#include "core/StateWatch.h"
#include "engine/widgets/Label.h"
#include "tables/Texts.h"
#include "ui/Parts.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"

DESCRIBED(UITimer)

namespace {
constexpr Color LastMinutes = Color::FromRgb(0xffb65c);
}

void UITimer::StartTimer(unsigned end, const Action& onComplete) {
    StopTimer();
    onComplete_ = onComplete;
    TimerManager::GetInstance().StartSequence(countdown_, TimerRoutine(this, end)); // Its manager is never hidden.
}

void UITimer::StopTimer() {
    StopSequence(countdown_);
}

Sequence UITimer::TimerRoutine(Ref<UITimer> timer, unsigned end) {
    if (!timer->ShowRemaining(end)) co_return;
    do co_await Seconds(1);
    while (timer && timer->ShowRemaining(end));
    StateWatch::ShowAgain(); // Whatever ends with it.
}

bool UITimer::ShowRemaining(unsigned end) {
    const int64_t remaining = int64_t(end) - TimeStamp::GetServerNow();
    const bool isOver = remaining <= 0;
    SetShown(labelTime, !isOver);
    SetShown(labelComplete, isOver);
    if (isOver) {
        countdown_ = nullptr; // The action may start the next one.
        std::exchange(onComplete_, {})();
        return false;
    }
    if (labelTime) {
        using enum RemainTimeFormat;
        labelTime->SetColor(Texts::PickRemainTimeColor(remaining, Color::White, LastMinutes));
        labelTime->SetText(Texts::FormatRemainTimeClock(remaining, {DH, HM, MS, S}));
    }
    return true;
}

void UITimer::OnShown() {
    if (labelComplete) Texts::LocalizeLabel(labelComplete);
}
