/*
 * Shows one of four states of the hearts: day or night, each counted or unlimited. ShowState reads
 * the mode, lets GetLook pick that mode's widgets, and then writes through them without caring
 * which set it has. A refresh fills the labels of the unlimited state as well as those of the
 * counted one, whichever is active.
 */
#include "ui/UIHeartInfo.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "rules/goods/Buffs.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/SavedChoice.h"
#include "rules/stages/PlayState.h"
#include "tables/Names.h"
#include "tables/Texts.h"
#include "ui/PopupScene.h"
#include "util/PopupId.h"

DESCRIBED(UIHeartInfo)

UIHeartInfo::Look UIHeartInfo::GetLook(bool isNight) const {
    if (isNight)
        return {objNightHeart, objNHeartInfinity, labelNightHeartCount, labelNightHeartTime, labelNHeartInfinityTime};
    return {objNormal, objInfinity, labelHeartCount, labelHeartTime, labelInfinityTime};
}

void UIHeartInfo::ShowState() {
    const bool isNight = PlayState::LobbyNightMode; // Like the map below, also while the player looks at the other one.
    const int endless = RewardManager::GetBuffRemainSec(isNight ? FixedItemId::NHeart : FixedItemId::Heart);
    const Look look = GetLook(isNight);
    const SceneObject* shown = endless > 0 ? look.endless : look.counted;
    // Comparing all four with the chosen one also switches off the state of the other mode after a
    // change between day and night.
    for (SceneObject* state : {objNormal.Get(), objInfinity.Get(), objNightHeart.Get(), objNHeartInfinity.Get()})
        state->SetActive(state == shown);
    look.endlessTime->SetText(Texts::FormatClock(endless));
    look.count->SetText(std::to_string(isNight ? RewardManager::GetNHeart() : RewardManager::GetHeart()));
    ShowRefillTime(look.time, isNight);

    const size_t gifts = UserData::SavedHeartPocket::GetAllHeartPocket().size();
    labelHelpCount->SetText(std::to_string(gifts));
    // labelHelpCount belongs to no look, so the night has to be excluded here.
    labelHelpCount->GetObject()->SetActive(gifts > 0 && !isNight);
}

void UIHeartInfo::ShowRefillTime(Label* label, bool isNight) {
    using namespace RewardManager;
    if (isNight ? IsNHeartFull() : IsHeartFull()) {
        Texts::SetLocaleText(label, LocaleKey::HeartsFull);
        return;
    }
    // A tick is 100 nanoseconds, so 600,000,000 ticks become 60,000 milliseconds, or one minute.
    constexpr int ticksPerMillisecond = 10'000;
    const int64_t ticks = isNight ? GetNHeartRefillRemainingTicks() : GetHeartRefillRemainingTicks();
    label->SetText(Texts::FormatClockSpan(std::chrono::milliseconds(ticks / ticksPerMillisecond)));
}

void UIHeartInfo::OnClicked_Add() {
    SoundManager::PlayButtonSound();
    PopupScene::Show(PlayState::LobbyNightMode ? PopupId::NightHeartPocket : PopupId::HeartPocket);
}
