#include "scenes/passes/PassGauge.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "rules/goods/RewardManager.h"
#include "rules/passes/PassRules.h"
#include "rules/passes/PassState.h"
#include "scenes/passes/Names.h"
#include "tables/Pass.h"
#include "tables/Say.h"

DESCRIBED(UIPassGauge)

UIPassGauge::Reading UIPassGauge::Read(int coins) {
    const int group = Passes::GetSavedGroup();
    const auto* next = Passes::GetRewardStepForPoints(group, coins);
    if (!next) return {};
    const auto* before = Table::PassReward.TryGetPassRewardById(next->PreId);
    const int start = before ? before->GoalCount : 0, span = next->GoalCount - start;
    if (next->NextId != 0) return {Number, next->Step - 1, coins - start, span};
    if (!Passes::IsHeldPurchased()) return {None, 0, coins - start, 0};
    if (coins < next->GoalCount) return {Flag, 0, coins - start, span};
    const auto* pass = Table::Pass.TryGetPassByGroup(group);
    return {Coin, 0, coins - next->GoalCount, pass ? pass->RepeatReqPoint : 0};
}

void UIPassGauge::Show(const Reading& reading, int value) {
    for (size_t i = 0; i < arrayObjState.size(); ++i) arrayObjState[i]->SetActive(int(i) == reading.state);
    labelCurStep->SetText(std::to_string(reading.step));
    gauge->SetValue(reading.goal > 0 ? std::clamp(float(value) / float(reading.goal), 0.0f, 1.0f) : 0);
    labelProgress->SetText(reading.goal > 0 ? Say(PassText::Progress, value, reading.goal)
                                            : Text::Format("{0:N0}", value));
    const auto* pass = Table::Pass.TryGetPassByGroup(Passes::GetSavedGroup());
    labelGoldCount->SetText(std::to_string(pass ? pass->RepeatRewardCount : 0));
    objGoldReddot->SetActive(reading.state == Coin && reading.goal > 0 && value >= reading.goal);
}

void UIPassGauge::ShowCoins(int coins) {
    StopSequence(count_);
    const Reading reading = Read(coins);
    Show(reading, reading.value);
}

void UIPassGauge::AnimateCoins(int from, int to) {
    ShowCoins(from);
    if (from != to) StartSequence(count_, Count(from, to));
}

Sequence UIPassGauge::Count(int from, int to) {
    constexpr float stepSeconds = 0.05f, mostSeconds = 0.3f;
    const Reading before = Read(from);
    Reading after = Read(to);
    if (before.state == after.state && before.step == after.step)
        co_await Slide(before, after.value);
    else {
        co_await Slide(before, before.goal);
        reached->Play();
        const int steps = after.state == Number ? after.step - before.step : 0;
        const float duration = std::min(float(steps) * stepSeconds, mostSeconds);
        for (float time = 0; time < duration; time += Time::Delta()) {
            labelCurStep->SetText(std::to_string(before.step + int(float(steps) * time / duration)));
            co_await NextFrame();
        }
        const int value = std::exchange(after.value, 0);
        co_await Slide(after, value);
        while (reached->IsPlaying()) co_await NextFrame();
    }
    const Reading end = Read(to);
    Show(end, end.value);
}

Sequence UIPassGauge::Slide(Reading reading, int to) {
    constexpr float duration = 0.3f;
    for (float time = 0; time < duration; time += Time::Delta()) {
        Show(reading, reading.value + int(float(to - reading.value) * time / duration));
        co_await NextFrame();
    }
    Show(reading, to);
}

// Shows on a keyboard how the gauge counts, and then the player's own medals again.
void UIPassGauge::OnEachFrame() {
    if (!Input::IsKeyDown(Key::L)) return;
    ShowCoins(0);
    StartSequence(count_, CountSample());
}

Sequence UIPassGauge::CountSample() {
    constexpr int sample = 850;
    co_await Count(0, sample);
    co_await Seconds(1);
    const Reading own = Read(RewardManager::GetPassCoin());
    Show(own, own.value);
}
