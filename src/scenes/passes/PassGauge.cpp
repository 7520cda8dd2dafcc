/*
 * Shows how the medals of the held pass advance from step to step, and past the last one towards
 * the repeated reward. Read turns an amount of medals into a reading without touching the widgets,
 * and Show draws one. ShowState draws at once when medals were spent or are seen for the first
 * time, but starts a count when there are more than shown_. That count runs as one sequence in
 * count_, and while it does, ShowState leaves the gauge to it.
 */
#include "scenes/passes/PassGauge.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "rules/events/PassState.h"
#include "rules/goods/RewardManager.h"
#include "rules/passes/PassRewards.h"
#include "scenes/passes/Names.h"
#include "tables/Pass.h"
#include "tables/Say.h"
#include "ui/PopupScene.h"

DESCRIBED(UIPassGauge)

namespace {
constexpr float SlideSeconds = 0.3f;
}

UIPassGauge::Reading UIPassGauge::Read(int coins) {
    const int group = Passes::GetSavedGroup();
    // Without a step for these medals the empty reading is returned, whose goal of 0 also keeps
    // the bar empty.
    const auto* next = Passes::GetRewardStepForPoints(group, coins);
    if (!next) return {};
    const auto* before = Table::PassReward.TryGetPassRewardById(next->PreId);
    // The step shown is the last one reached, and the value counts from its medals. With steps at
    // 100 and 250, 180 medals give 80 of 150.
    Reading reading{.step = next->Step - 1, .start = before ? before->GoalCount : 0, .end = next->GoalCount};
    reading.value = coins - reading.start;
    // The last step is the one without a NextId. It is a goal only for owners of the pass, as
    // Flag. From its medals on they get Coin, which counts the surplus towards the repeated
    // reward. Others stay at None.
    if (next->NextId != 0 || (Passes::IsHeldPurchased() && coins < next->GoalCount)) {
        reading.state = next->NextId != 0 ? Number : Flag;
        reading.goal = reading.end - reading.start;
    } else if (Passes::IsHeldPurchased()) {
        const auto* pass = Table::Pass.TryGetPassByGroup(group);
        reading.state = Coin;
        reading.value = coins - reading.end;
        reading.goal = pass ? pass->RepeatReqPoint : 0;
    }
    return reading;
}

void UIPassGauge::Show(const Reading& reading, int value) {
    for (size_t i = 0; i < arrayObjState.size(); ++i) arrayObjState[i]->SetActive(int(i) == reading.state);
    labelCurStep->SetText(std::to_string(reading.step));
    gauge->SetValue(reading.goal > 0 ? std::clamp(float(value) / float(reading.goal), 0.0f, 1.0f) : 0);
    labelProgress->SetText(reading.goal > 0 ? Say(PassText::Progress, value, reading.goal)
                                            : Text::Format("{0:N0}", value));
    const auto* pass = Table::Pass.TryGetPassByGroup(Passes::GetSavedGroup());
    labelGoldCount->SetText(std::to_string(pass ? pass->RepeatRewardCount : 0));
    // The dot appears once the surplus pays for at least one repeated reward.
    objGoldReddot->SetActive(reading.state == Coin && reading.goal > 0 && value >= reading.goal);
}

void UIPassGauge::ShowState() {
    if (count_) return;
    const int coins = RewardManager::GetPassCoin();
    // shown_ starts at INT32_MAX and returns to it when the gauge is hidden, so the first amount
    // seen is never greater and is drawn at once.
    if (coins > shown_) return StartSequence(count_, CountUp());
    shown_ = coins;
    const Reading reading = Read(coins);
    Show(reading, reading.value);
}

Sequence UIPassGauge::CountUp() {
    while (PopupScene::GetOpenPopupCount() > 0) co_await NextFrame(); // Which may sell more of them.
    // Read only after the popups have closed, so medals bought in them join the same count.
    const int before = std::exchange(shown_, RewardManager::GetPassCoin());
    co_await Count(before, shown_);
    StateWatch::ShowAgain();
}

// Fills up to the next step, counts the steps that were reached, and then begins anew for the one after them.
Sequence UIPassGauge::Count(int from, int to) {
    constexpr float stepSeconds = 0.05f, mostSeconds = 0.3f;
    const Reading before = Read(from), after = Read(to);
    Show(before, before.value);
    if (before.state == None || before.state == Coin)
        co_await Slide(before, after.value);
    else {
        // The label already names the target while the bar still fills. With steps at 100 and 250,
        // going from 60 to 180 shows 80 of 150 as the bar runs from 60 to 100 of 100. It then
        // starts again at 0 and fills to 80.
        const int start = before.step == after.step ? before.start : before.end;
        labelProgress->SetText(
            Say(PassText::Progress, std::clamp(to - start, 0, after.end - start), after.end - start));
        co_await Fill(before.value, std::min(to - before.start, before.goal), before.goal);
        const int steps = after.step - before.step;
        // Each step takes 0.05 seconds, up to 0.3 in all: 4 steps take 0.2, 10 take 0.3. With no
        // step gained the loop is skipped, so nothing is divided by 0.
        const float duration = std::min(float(steps) * stepSeconds, mostSeconds);
        for (float time = 0; time < duration; time += Time::Delta()) {
            labelCurStep->SetText(std::to_string(before.step + int(float(steps) * time / duration)));
            co_await NextFrame();
        }
        labelCurStep->SetText(std::to_string(after.step));
        if (to >= before.end) reached->Play();
        // Only a further ordinary step is filled anew. The other states are drawn by Show at the
        // end.
        if (to > before.end && after.state == Number) {
            labelProgress->SetText(Say(PassText::Progress, after.value, after.goal));
            gauge->SetValue(0);
            if (after.value > 0) co_await Fill(0, after.value, after.goal);
        }
        while (reached->IsPlaying()) co_await NextFrame();
    }
    Show(after, after.value);
}

Sequence UIPassGauge::Fill(int from, int to, int goal) {
    for (float time = 0; time < SlideSeconds; time += Time::Delta()) {
        gauge->SetValue(Maths::Lerp(float(from), float(to), time / SlideSeconds) / float(goal));
        co_await NextFrame();
    }
    // The loop ends before the full time is drawn, so the exact end is set here and given a frame
    // to be seen.
    gauge->SetValue(float(to) / float(goal));
    co_await NextFrame();
}

// The bar takes as long where it gets full.
Sequence UIPassGauge::Slide(Reading reading, int to) {
    const auto partOf = [&](int value) {
        return reading.goal > 0 ? std::min(float(value) / float(reading.goal), 1.0f) : 0;
    };
    for (float time = 0; time < SlideSeconds; time += Time::Delta()) {
        Show(reading, reading.value + int(float(to - reading.value) * time / SlideSeconds));
        // Replaces what Show has just set from whole medals, so that the bar moves smoothly
        // between them.
        gauge->SetValue(Maths::Lerp(partOf(reading.value), partOf(to), time / SlideSeconds));
        co_await NextFrame();
    }
}

// Shows on a keyboard how the gauge counts, and then the player's own medals again.
void UIPassGauge::OnEachFrame() {
    if (Input::IsKeyDown(Key::L)) StartSequence(count_, CountSample());
}

Sequence UIPassGauge::CountSample() {
    constexpr int sample = 850;
    // Count doesn't touch shown_, so the player's own amount is still known afterwards.
    co_await Count(0, sample);
    co_await Seconds(1);
    StateWatch::ShowAgain();
}
