/*
 * Presents a cleared stage step by step: the stars pop up, the continue button follows, and a
 * click lets gold fly into the money bar or asks for open choices before the popup closes. Setup
 * gathers the stage's rewards, the album item and the friend's rewards in rewardLines_, and later
 * steps find their units by position in that list. The money bar shows the amount from before the
 * win until CountGold refreshes it.
 */
#include "scenes/stage/PopupStageClearReward.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/base/Format.h"
#include "engine/render/Atlas.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/plays/StageClear.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/StageBackground.h"
#include "scenes/stage/StageFriend.h"
#include "ui/FigureObject.h"
#include "ui/FxManager.h"
#include "ui/Icons.h"
#include "ui/PopupResultUnit.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "ui/UIMoney.h"

DESCRIBED(PopupStageClearReward)

namespace {
// Three stars start after 0.7333, 0.9333 and 1.1333 seconds.
constexpr float FirstStar = 0.7333f, StarStep = 0.2f, StarSeconds = 0.3f; // Seconds.
constexpr float FirstCoin = 0.37f, CoinStep = 0.02f, ContinueSeconds = 0.25f;
constexpr int Coins = 5;
// Overshoots to 1.25 at 60% of the time and then settles at 1. Over StarSeconds the peak comes
// after 0.18 seconds.
const Curve Bounce{{{0, 0, 3, 3}, {0.6f, 1.25f, 0, 0}, {1, 1, 0, 0}}};
}

void PopupStageClearReward::Setup(const StageClearResult& result) {
    const bool isNormal = IngameState::CurrentType == IngameType::Normal;
    // Without this, a popup object that is shown again would ignore its continue button.
    isClosing_ = false;
    rewardLines_ = result.rewards;
    goldBefore_ = result.goldBefore;
    SoundManager::FadeOutMusic();
    SoundManager::PlaySound("fanfare");

    objResultScore->SetActive(isNormal);
    objRewardStar->SetActive(isNormal);
    spriteMode->GetObject()->SetActive(!isNormal); // The mark is where stages with a score have their stars.
    spriteMode->SetSpriteName("Marks/Mode_" + GetModeName());
    labelScoreValue->SetText(Text::Format("{0:N0}", result.score));
    if (result.albumId) rewardLines_.push_back({DataGroupType::Item, result.albumId, 1});
    // These must stay at the end, because ShowRewards finds them by counting back from there.
    for (const RewardInfo& reward : IngameState::Outcome.abilityRewards) rewardLines_.push_back(reward);
    ShowRewards();

    figure_ = ShowFriendOnPopup(transCharacterPos, CharacterAniState::Side_Happy_L);
    ShowStars(isNormal ? result.stars : 0, result.isSkipped);
    PlayOpenTween();
    if (UIMoney* bar = PopupScene::GetMoneyBar()) bar->ShowGoldCount(goldBefore_); // The rest has yet to fly in.
}

void PopupStageClearReward::ShowRewards() {
    // With five lines of which two are the friend's, own is 3 and the marks go to units 3 and 4.
    const size_t own =
        rewardLines_.size() - IngameState::Outcome.abilityRewards.size(); // The friend's rewards come last.
    // Lines beyond the last unit stay in the list but are not shown. Each unit needs a mark at the
    // same index.
    for (size_t i = 0; i < rewardItem.size(); ++i) {
        const bool isShown = i < rewardLines_.size();
        rewardItem[i]->GetObject()->SetActive(isShown);
        if (isShown) rewardItem[i]->SetRewardInfo(rewardLines_[i], true);
        friendMark[i]->GetObject()->SetActive(false);
    }
    if (own < rewardLines_.size()) StartSequence(MarkFriendsRewards(own));
}

Sequence PopupStageClearReward::MarkFriendsRewards(size_t first) {
    co_await Seconds(0.3);
    for (size_t i = first; i < std::min(rewardLines_.size(), friendMark.size()); ++i) {
        friendMark[i]->GetObject()->SetActive(true);
        Icons::ShowCharacter(IngameState::GetModeSkinId(), friendMark[i]);
    }
    SoundManager::PlaySound("reward");
}

// ---- One star after the other, then the way on ----

void PopupStageClearReward::ShowStars(int count, bool isSkipped) {
    // Ends up as the delay of the last star, which sets when the button comes: three stars give
    // 1.1333 + 0.3 = 1.4333 seconds. With no stars, or a skipped ending, it is 0.3.
    float last = 0;
    for (int i = 0; i < int(arrayStar.size()); ++i) {
        arrayStar[size_t(i)]->SetActive(false);
        if (i >= count) continue;
        last = isSkipped ? 0 : FirstStar + float(i) * StarStep;
        StartSequence(PopStar(i + 1, last));
    }
    objBtnContinue->SetActive(false);
    StartSequence(ShowContinue(last + StarSeconds));
}

// The number counts from 1, as the names of the star sounds do, so the array index is one less.
Sequence PopupStageClearReward::PopStar(int number, float delay) {
    co_await Seconds(delay);
    SceneObject* star = arrayStar[size_t(number - 1)];
    star->SetActive(true);
    FxManager::PlayFx("Ingame_Result_Fly_End", {.parent = GetObject(), .target = star, .layer = SortingLayer::UIFx});
    SoundManager::PlaySound(fmt::format("star-{}", number));
    auto* pop = Tween::Prepare<TweenScale>(star, StarSeconds);
    pop->from = {0, 0, 1};
    pop->to = {1, 1, 1};
    pop->curve = Bounce;
    pop->Launch();
}

Sequence PopupStageClearReward::ShowContinue(float delay) {
    co_await Seconds(delay);
    objBtnContinue->SetActive(true);
    TweenScale::Begin(objBtnContinue, ContinueSeconds, {0.6f, 0.6f, 1}, {1, 1, 1})->method = Easing::EaseOut;
    TweenAlpha::Begin(objBtnContinue, ContinueSeconds, 0, 1);
}

void PopupStageClearReward::OnClicked_Continue() {
    const auto isWaited = [](const auto& unit) {
        return unit->GetObject()->IsActive() && unit->HasPendingReplacement(); // Charms may still turn into gold.
    };
    // The order matters: isClosing_ is set only if no unit is waiting, so a click that comes too
    // early doesn't block the later one. After that, further clicks do nothing.
    if (std::ranges::any_of(rewardItem, isWaited) || std::exchange(isClosing_, true)) return;
    SoundManager::PlayButtonSound();
    if (std::ranges::find(rewardLines_, FixedItemId::Gold, &RewardInfo::id) != rewardLines_.end())
        StartSequence(CountGold());
    else
        RewardResults::AskForChoices("", "", {this, [this] { OnClose(); }});
}

// The gold flies into the money bar, which counts it and pulses as it arrives.
Sequence PopupStageClearReward::CountGold() {
    UIMoney* bar = PopupScene::GetMoneyBar();
    if (!bar || !bar->transGold) {
        OnClose();
        co_return;
    }
    PopupScene::ShowMoneyBar(true, GetParentCamera());
    SoundManager::PlaySound("coin");
    const auto line = std::ranges::find(rewardLines_, FixedItemId::Gold, &RewardInfo::id) - rewardLines_.begin();
    const FxPlace place{.parent = GetObject(),
                        .target = rewardItem[std::min(size_t(line), rewardItem.size() - 1)]->GetObject(),
                        .layer = SortingLayer::UIFx,
                        .sprites = {FindSprite("Items/Gold")}};
    // The coins are children of this popup, so the bar's position has to be converted to its local
    // space.
    const Vector3 to = GetObject()->ToLocal(bar->transGold->Position());
    for (int coin = 0; coin < Coins; ++coin)
        FxManager::PlayBezierFx("Money_Fly", to, FirstCoin + CoinStep * float(coin), place);
    // The bar is refreshed at the time of the first coin, 0.37 seconds; the fifth has 0.45. The
    // popup closes only when the pulse reports its end.
    co_await Seconds(FirstCoin);
    bar->RefreshGold();
    bar->PlayBarPulse({this, [this] { OnClose(); }});
}

void PopupStageClearReward::CleanUp() {
    Figures::Return(figure_);
}
