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
    Clear();
    onClick_ = onClick;
    id_ = id;
    endTime_ = endTime;
    spriteIcon->SetSpriteName(icon);
    objReddot->SetActive(showReddot);
    const bool isOver = int64_t(endTime) < TimeStamp::GetServerNow();
    CountdownTimer* countdown = isOver ? nullptr : TimerManager::GetTimer(countdownKey);
    ShowCompleted(!countdown);
    if (!countdown) return;
    countdownKey_ = countdownKey;
    countdown->RegisterTickCallback({this, &UIHudUnit::OnTick});
}

void UIHudUnit::ShowCompleted(bool isCompleted) {
    labelTime->GetObject()->SetActive(!isCompleted);
    labelComplete->GetObject()->SetActive(isCompleted);
}

void UIHudUnit::OnTick(int64_t remaining) {
    if (remaining < 1) {
        Clear();
        return ShowCompleted(true);
    }
    const Color normal = Color::FromBytes(254, 241, 118), warning = Color::FromBytes(240, 96, 96);
    using enum RemainTimeFormat;
    labelTime->SetText(Texts::FormatRemainTimeClock(remaining, {DH, HM, MS, S}));
    labelTime->SetColor(Texts::PickRemainTimeColor(remaining, normal, warning));
}

void UIHudUnit::Clear() {
    const std::string key = std::exchange(countdownKey_, {});
    if (key.empty() || TimerManager::HasNoInstance()) return;
    if (CountdownTimer* countdown = TimerManager::GetTimer(key))
        countdown->UnregisterTickCallback({this, &UIHudUnit::OnTick});
}

void UIHudUnit::OnClicked_HUD() {
    SoundManager::PlayButtonSound();
    onClick_(id_, endTime_);
}
