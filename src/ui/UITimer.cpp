/*
 * Shows the time left until a moment of server time, then swaps the two labels and runs the action
 * once. StartTimer stores the end and draws at once, and later calls of ShowState carry on from
 * there.
 */
#include "ui/UITimer.h"
#include "engine/widgets/Label.h"
#include "tables/Texts.h"
#include "ui/Parts.h"
#include "util/TimeStamp.h"

DESCRIBED(UITimer)

namespace {
constexpr Color LastMinutes = Color::FromRgb(0xffb65c);
}

void UITimer::StartTimer(unsigned end, const Action& onComplete) {
    end_ = end;
    onComplete_ = onComplete;
    ShowNow();
}

void UITimer::ShowState() {
    if (!end_) return;
    // Signed 64-bit, so a moment that has passed gives a negative number instead of wrapping: 100
    // - 130 is -30, which counts as over.
    const int64_t remaining = int64_t(*end_) - TimeStamp::GetServerNow();
    const bool isOver = remaining <= 0;
    SetShown(labelTime, !isOver);
    SetShown(labelComplete, isOver);
    if (isOver) {
        end_ = {}; // The action may start the next one.
        return std::exchange(onComplete_, {})();
    }
    if (!labelTime) return;
    using enum RemainTimeFormat;
    labelTime->SetColor(Texts::PickRemainTimeColor(remaining, Color::White, LastMinutes));
    labelTime->SetText(Texts::FormatRemainTimeClock(remaining, {DH, HM, MS, S}));
}
