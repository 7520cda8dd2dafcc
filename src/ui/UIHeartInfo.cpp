#include "ui/UIHeartInfo.h"
#include "core/GameManager.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "rules/goods/Buffs.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/SavedChoice.h"
#include "tables/Names.h"
#include "tables/Texts.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/PopupId.h"
#include "util/TimerManager.h"

DESCRIBED(UIHeartInfo)

struct UIHeartInfo::Hearts {
    int buff;
    std::string_view timer; // The timer of the buff.
    int (*count)();
    bool (*areFull)();
    int64_t (*refillTicks)();
    void (*refill)();
};

const UIHeartInfo::Hearts& UIHeartInfo::GetHearts() const {
    using namespace RewardManager;
    static constexpr Hearts day{FixedItemId::Heart, TimerManager::KeyHeartBuff,   GetHeart,
                                IsHeartFull,        GetHeartRefillRemainingTicks, ApplyHeartRefill};
    static constexpr Hearts night{FixedItemId::NHeart, TimerManager::KeyNHeartBuff,   GetNHeart,
                                  IsNHeartFull,        GetNHeartRefillRemainingTicks, ApplyNHeartRefill};
    return isNight_ ? night : day;
}

UIHeartInfo::Look UIHeartInfo::GetLook() const {
    if (isNight_)
        return {objNightHeart, objNHeartInfinity, labelNightHeartCount, labelNightHeartTime, labelNHeartInfinityTime};
    return {objNormal, objInfinity, labelHeartCount, labelHeartTime, labelInfinityTime};
}

void UIHeartInfo::ShowState(const SceneObject* shown) {
    for (SceneObject* state : {objNormal.Get(), objInfinity.Get(), objNightHeart.Get(), objNHeartInfinity.Get()})
        state->SetActive(state == shown);
}

void UIHeartInfo::Refresh() {
    StopAllSequences();
    StopFollowing();
    objHeart->SetActive(true);
    isNight_ = UserData::IsNightMode();
    const Hearts& hearts = GetHearts();
    RewardManager::GetBuffTimer(hearts.buff) ? ShowEndless() : ShowCounted();
}

// ---- Without end ----

void UIHeartInfo::ShowEndless() {
    ShowState(GetLook().endless);
    TimerManager::GetTimer(GetHearts().timer)->RegisterTickCallback({this, &UIHeartInfo::OnEndlessTick});
}

void UIHeartInfo::OnEndlessTick(int64_t remaining) {
    if (remaining > 0) return GetLook().endlessTime->SetText(Texts::FormatClock(remaining));
    StopFollowing();
    ShowCounted();
}

void UIHeartInfo::StopFollowing() {
    if (TimerManager::HasNoInstance()) return;
    for (std::string_view key : {TimerManager::KeyHeartBuff, TimerManager::KeyNHeartBuff})
        if (CountdownTimer* timer = TimerManager::GetTimer(key))
            timer->UnregisterTickCallback({this, &UIHeartInfo::OnEndlessTick});
}

// ---- Counted ----

void UIHeartInfo::ShowCounted() {
    ShowState(GetLook().counted);
    GetLook().count->SetText(std::to_string(GetHearts().count()));
    ShowRefillTime();
    if (!GetHearts().areFull() && IsActiveAndEnabled()) StartSequence(WaitForRefill());
}

void UIHeartInfo::ShowRefillTime() {
    constexpr int ticksPerMillisecond = 10'000;
    const std::chrono::milliseconds rest(GetHearts().refillTicks() / ticksPerMillisecond);
    if (GetHearts().areFull())
        Texts::SetLocaleText(GetLook().time, LocaleKey::HeartsFull);
    else
        GetLook().time->SetText(Texts::FormatClockSpan(rest));
}

Sequence UIHeartInfo::WaitForRefill() {
    while (true) {
        co_await Seconds(1);
        if (GetHearts().areFull()) co_return;
        if (GetHearts().refillTicks() < 1) GetHearts().refill(); // The change refreshes all, and stops this.
        ShowRefillTime();
    }
}

// ---- The rest ----

void UIHeartInfo::RefreshHelpCount() {
    const size_t gifts = UserData::SavedHeartPocket::GetAllHeartPocket().size();
    labelHelpCount->SetText(std::to_string(gifts));
    labelHelpCount->GetObject()->SetActive(gifts > 0 && !UserData::IsNightMode());
}

void UIHeartInfo::RefreshTexts() {
    if (GetLook().counted->IsActiveSelf() && GetHearts().areFull()) ShowRefillTime();
}

void UIHeartInfo::OnShown() {
    RewardManager::HeartChanged.Add({this, &UIHeartInfo::Refresh});
    RewardManager::NHeartChanged.Add({this, &UIHeartInfo::Refresh});
    RewardManager::HeartPocketChanged.Add({this, &UIHeartInfo::RefreshHelpCount});
    GameManager::RegisterLanguageChanged({this, &UIHeartInfo::RefreshTexts});
}

void UIHeartInfo::OnHidden() {
    StopFollowing();
    RewardManager::HeartChanged.Remove({this, &UIHeartInfo::Refresh});
    RewardManager::NHeartChanged.Remove({this, &UIHeartInfo::Refresh});
    RewardManager::HeartPocketChanged.Remove({this, &UIHeartInfo::RefreshHelpCount});
    GameManager::UnregisterLanguageChanged({this, &UIHeartInfo::RefreshTexts});
}

void UIHeartInfo::OnClicked_Add() {
    SoundManager::PlayButtonSound();
    PopupScene::Show(isNight_ ? PopupId::NightHeartPocket : PopupId::HeartPocket);
}
