/*
 * Runs a pass screen with a reward trail and a list of daily quests. Receiving a quest starts a
 * coroutine that locks the list, flies a coin from the cell to the gauge, claims the quest and
 * waits for the gauge to settle. The get button goes by the coin count and by whether the pass is
 * purchased: it answers with a popup or a hint, or claims the repeated reward.
 */
#include "scenes/passes/QelPassScene.h"
#include "core/SoundManager.h"
#include "core/StateWatch.h"
#include "engine/render/Camera.h"
#include "rules/events/PassState.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedRemainReward.h"
#include "rules/passes/PassRewards.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestRules.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/PassCells.h"
#include "scenes/passes/PassGauge.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/passes/PassTrack.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/Say.h"
#include "ui/PopupScene.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/RewardResults.h"
#include "ui/UIBaseTooltip.h"
#include "util/TimeStamp.h"

DESCRIBED(QelPassScene)

bool QelPassScene::IsBusy() const {
    return PassScene::IsBusy() || track->IsBusy() || gauge->IsAnimating();
}
bool QelPassScene::HasReward() const {
    return Passes::HasRewardToReceive();
}
bool QelPassScene::HasQuestReward() const {
    return Quests::HasRewardToReceive();
}
RemainRewardType QelPassScene::GetRemainType() const {
    return RemainRewardType::PassQuestDaily;
}

void QelPassScene::OpenTab(int index) {
    GrantRemaining(); // First, since new steps wait until its popup has closed.
    if (index == Rewards) track->Setup(group_);
}

void QelPassScene::ShowTab(int index) {
    if (index != Quests) return;
    std::vector<const Table::tb_Quest*> rows;
    // Both end slots are included, and the weekday picks the quest for each slot.
    for (int slot = Passes::BaseSlot; slot <= Passes::LastDailySlot; ++slot)
        rows.push_back(Passes::GetQuestBySlot(TimeStamp::GetDayOfWeek(), slot));
    ListQuests(std::move(rows));
}

void QelPassScene::OnReceive(UIPassQuest* cell) {
    if (!IsBusy()) StartSequence(receive_, Receive(cell));
}

// The reward is granted when the medal arrives: one that is cut short can be claimed again.
Sequence QelPassScene::Receive(Ref<UIPassQuest> cell) {
    constexpr float flashSeconds = 0.2f, stampSeconds = 0.3f;
    // Bound before the first wait, so the claim below is for this quest even if the cell has been
    // given another row by then.
    const Table::tb_Quest& row = *cell->Row();
    quests->GetScrollView()->SetEnabled(false);
    cell->HideButton();
    PlayLanding(cell->RewardPlace());
    co_await Seconds(flashSeconds);
    // Only daily quests are stamped, so their coin leaves after 0.2 + 0.3 = 0.5 seconds, and that
    // of other quests after 0.2.
    if (row.QuestCategoryType == QuestCategoryType::PassDaily) {
        cell->PlayReceived();
        co_await Seconds(stampSeconds);
    }
    co_await FlyCoin(cell->RewardPlace(), gauge->CoinPlace());
    // Claimed before the gauge is refreshed, so that the gauge can count the new coins.
    ClaimQuest(row);
    gauge->ShowState();
    while (gauge->IsAnimating()) co_await NextFrame();
    quests->GetScrollView()->SetEnabled(true);
    StateWatch::ShowAgain();
}

void QelPassScene::OnClicked_Get() {
    SoundManager::PlayButtonSound();
    const int coins = RewardManager::GetPassCoin();
    const auto* next = Passes::GetRewardStepForPoints(group_, coins);
    if (!next) return;
    // With a final goal of 100, a purchased pass opens the tickets popup at 99 coins and claims
    // repeats from 100 on. Without a purchase, the hint depends on whether the step found has a
    // successor.
    if (Passes::IsHeldPurchased())
        return coins < Table::PassReward.GetFinalGoalCountByGroup(group_) ? PassPopups::OpenTickets() : ClaimRepeats();
    if (next->NextId != 0) return PopupScene::ShowToast(Say(PassText::MoreMedals));
    UIBaseTooltip::ShowText(gauge->GetObject(), MainCamera, TooltipArrow::DownLeft, Say(PassText::BeyondLast));
}

void QelPassScene::ClaimRepeats() {
    const auto* pass = Table::Pass.TryGetPassByGroup(group_);
    const int times = Passes::GetRepeatRewardCount();
    if (!pass || times == 0) return;
    // All repeats go into one claim: a count of 50 due 3 times is a single line of 150.
    const auto lines =
        Rewards::ClaimReward(Rewards::ClaimOfRepeats(*pass),
                             {pass->RepeatDataGroupType, pass->RepeatRewardId, pass->RepeatRewardCount * times});
    if (lines)
        RewardResults::OpenDefault(Say(PassText::RepeatTitle), pass->RepeatDataGroupType, pass->RepeatRewardId, *lines,
                                   {});
}
