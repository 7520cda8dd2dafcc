/*
 * Shows the time left until an end time, or a completed mark. Setup stores the values and draws
 * once; ShowState works out the rest anew from the server's time. The timer is looked up only in
 * Setup, so isCounting_ stays as it was found until Clear or the next Setup.
 */
#include "ui/UIHudUnit.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "tables/Texts.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"

DESCRIBED(UIHudUnit)

void UIHudUnit::Setup(std::string_view icon, int id, unsigned endTime, bool showReddot, std::string_view countdownKey,
                      const Clicked& onClick) {
    onClick_ = onClick;
    id_ = id;
    endTime_ = endTime;
    isCounting_ = TimerManager::GetTimer(countdownKey);
    spriteIcon->SetSpriteName(icon);
    objReddot->SetActive(showReddot);
    ShowNow();
}

void UIHudUnit::ShowState() {
    // The signed 64-bit type lets a passed end go below zero: 1000 at time 1060 gives -60, which
    // counts as completed.
    const int64_t remaining = isCounting_ ? int64_t(endTime_) - TimeStamp::GetServerNow() : 0;
    labelTime->GetObject()->SetActive(remaining > 0);
    labelComplete->GetObject()->SetActive(remaining <= 0);
    const Color normal = Color::FromBytes(254, 241, 118), warning = Color::FromBytes(240, 96, 96);
    using enum RemainTimeFormat;
    labelTime->SetText(Texts::FormatRemainTimeClock(remaining, {DH, HM, MS, S}));
    labelTime->SetColor(Texts::PickRemainTimeColor(remaining, normal, warning));
}

void UIHudUnit::OnClicked_HUD() {
    SoundManager::PlayButtonSound();
    onClick_(id_, endTime_);
}
