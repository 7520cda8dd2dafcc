/*
 * Runs the tabs of the pass scene and plays what a claimed quest brings. OnReceive claims before
 * anything moves, so UserData already holds the new totals while shownCoins_ and shownWaiting_
 * still hold the old ones; ShowReceived and FlyMore let these catch up frame by frame through
 * ShowCounts. The references receive_ and unlock_ keep a second sequence of the same kind from
 * starting. ShowQuests needs a chosen page in questTab, which OpenTab provides by selecting the
 * first.
 */
#include "scenes/passes/BattlePassScene.h"
#include "core/SoundManager.h"
#include "core/StateWatch.h"
#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "rules/events/PassState.h"
#include "rules/goods/RewardTexts.h"
#include "rules/goods/SavedRemainReward.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/SavedQuest.h"
#include "rules/shop/RefundRules.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/PassCells.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/passes/PassStall.h"
#include "tables/Quest.h"
#include "tables/Say.h"
#include "ui/PopupScene.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UITab.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"

DESCRIBED(BattlePassScene)

namespace {
constexpr RemainRewardType RemainTypes[] = {RemainRewardType::PassQuestDaily, RemainRewardType::PassQuestWeekly,
                                            RemainRewardType::PassQuestMonthly}; // In the order of questTab.

// A tenth of the way, so a large gain takes about as long as a small one: 0 to 100 goes by 10 in
// ten frames, 0 to 14 by 1 in fourteen. The floor of 1 matters for small gains: 3 would round to a
// step of 0, and the counting loops would never end.
int GetCountStep(int from, int to) { // Medals that are added in a frame.
    return std::max(1, int(std::nearbyint(float(to - from) * 0.1f)));
}
}

std::optional<SceneParam> BattlePassScene::GetEscapeParam() const {
    // Carries the number of the open tab.
    return SceneParam{uiTab->CurrentIndex()};
}

bool BattlePassScene::HasQuestReward() const {
    return QuestManager::HasPassQuestRewardReady();
}

void BattlePassScene::Interrupt() {
    PassScene::Interrupt();
    StopSequence(unlock_);
    // ShowReceived switches input off and gives it back only near its end, so a break in between
    // must not leave it off.
    SetCameraEventSystemsEnabled(true);
}

void BattlePassScene::OnClicked_Exit() {
    SoundManager::PlaySound(PassSound::Close);
    CloseScene();
}

void BattlePassScene::CloseScene() {
    // Asked before the base closes the scene, so that the answer doesn't depend on what closing
    // changes. A group of 0 means that no popup follows.
    const int group = Passes::IsEndedUnrewarded() ? Passes::GetSavedGroup() : 0;
    PassScene::CloseScene();
    if (group != 0) PassPopups::OpenUnavailable(group);
}

RemainRewardType BattlePassScene::GetRemainType() const {
    const int page = questTab->CurrentIndex();
    // With no page chosen, as on tabs other than the quests, the index is negative and must not
    // reach the table.
    return page < 0 ? RemainRewardType::None : RemainTypes[page];
}

void BattlePassScene::OpenTab(int index) {
    if (index == Rewards) stall->Setup(group_, MainCamera);
    // Other tabs are left without a chosen page, and the quests begin at the first page each time
    // they are opened.
    questTab->ClearSelection();
    if (index == Quests) questTab->SelectTab(0);
}

void BattlePassScene::ShowTab(int index) {
    ShowCounts(UserData::GetPassCoin(), UserData::GetPassCoinBase());
    buttonGet->SetActive(!IsOver() && !Shop::IsRefundRuleMode());
    if (index == Quests) ShowQuests();
}

// ---- Its quests ----

void BattlePassScene::OnChangedQuests(int index) {
    // A cleared selection has no page to show.
    if (index < 0) return;
    quests->SetScrollPosition(0);
    // Granted before the redraw, so that the list is painted from the state after it.
    GrantRemaining();
    ShowNow();
}

void BattlePassScene::ShowQuests() {
    ShowBaseQuest();
    const QuestGroup& group = *QuestManager::GetQuestGroup(group_);
    const int page = questTab->CurrentIndex();
    labelHelp->SetText(Say(fmt::format("{}{}", PassText::QuestHelp, page)));
    // In the same order as RemainTypes, since page counts into both.
    const std::vector<int>* lists[] = {&group.dailyQuestIds, &group.weeklyQuestIds, &group.monthlyQuestIds};
    std::vector<const Table::tb_Quest*> rows;
    for (const int id : *lists[page])
        if (const auto* row = Table::Quest.TryGetActiveQuestById(id)) rows.push_back(row);
    // Achieved ranks 0, Received 2 and any other state 1; the id settles ties, so the order is the
    // same at each redraw. Quests 7 received, 3 open and 9 achieved are listed as 9, 3, 7.
    const auto rank = [](const Table::tb_Quest* row) { // Claimable rewards come first.
        const auto state = UserData::SavedQuest::GetQuestState(row->Id);
        const int order = state == RewardStateType::Achieved ? 0 : state == RewardStateType::Received ? 2 : 1;
        return std::pair(order, row->Id);
    };
    std::ranges::sort(rows, {}, rank);
    ListQuests(std::move(rows));
    // The first page also carries the mark for rewards of the type Pass, which have no page of
    // their own.
    for (int i = 0; i < int(std::size(RemainTypes)); ++i)
        questTab->SetReddot(i, QuestManager::HasPassTabRewardReady(RemainTypes[i]) ||
                                   (i == 0 && QuestManager::HasPassTabRewardReady(RemainRewardType::Pass)));
    // Every redraw comes by here while the unlocking is due, so a sequence that already runs must
    // not be started again.
    if (Passes::IsUnlockDue() && !unlock_) StartSequence(unlock_, Unlock());
}

void BattlePassScene::ShowBaseQuest() {
    const auto* row = Table::Quest.TryGetActiveQuestById(QuestManager::GetQuestGroup(group_)->baseQuestId);
    // Without an active row the cell is hidden.
    baseQuest->GetObject()->SetActive(row);
    if (row) baseQuest->Show(row, group_, {this, &BattlePassScene::OnReceive});
}

void BattlePassScene::OnReceive(UIPassQuest* cell) {
    const Table::tb_Quest& row = *cell->Row();
    if (!Passes::PaysQuest(row)) return OpenOffer();
    // The running sequence is tested before the claim: a tap during the show claims nothing, and
    // so no reward is taken without being shown.
    if (!receive_ && ClaimQuest(row)) StartSequence(receive_, ShowReceived(cell));
}

Sequence BattlePassScene::ShowReceived(Ref<UIPassQuest> cell) {
    constexpr float stampSeconds = 0.2f, pause = 0.1f;
    SetCameraEventSystemsEnabled(false);
    cell->PlayReceived();
    co_await Seconds(stampSeconds);
    SequenceRef more;
    if (cell->Row()->QuestCategoryType == QuestCategoryType::PassBase)
        ShowBaseQuest(); // It begins anew at once.
    else {
        // Runs beside the flight below, a little ahead of it.
        StartSequence(more, FlyMore(cell->MorePlace()));
        co_await Seconds(pause);
    }
    co_await FlyCoin(cell->RewardPlace(), twPosStarIcon->GetObject()->Position());
    // Read only now, after the flight. From 120 shown to 170 held the step is 5, which takes ten
    // frames.
    const int coins = UserData::GetPassCoin(), step = GetCountStep(shownCoins_, coins);
    while (shownCoins_ < coins) {
        // The waiting count is passed on as it is shown, because FlyMore may be raising it in the
        // same frames.
        ShowCounts(std::min(shownCoins_ + step, coins), shownWaiting_);
        twPosStarIcon->ResetToStart();
        twPosStarIcon->PlayForward();
        co_await NextFrame();
    }
    while (more) co_await NextFrame();
    // Input returns only when both flights are over. The redraw then paints from the saved state,
    // whatever the counting has shown.
    SetCameraEventSystemsEnabled(true);
    StateWatch::ShowAgain();
}

// What the bought pass adds comes, too. Else it joins what waits.
Sequence BattlePassScene::FlyMore(Vector3 from) {
    const bool isBought = Passes::IsHeldPurchased();
    // With a bought pass the medals fly to the main count, which ShowReceived raises; the loop
    // below then has work only if the waiting count has grown as well.
    co_await FlyCoin(from, (isBought ? twPosStarIcon->GetObject() : objWaiting.Get())->Position());
    const int waiting = UserData::GetPassCoinBase(), step = GetCountStep(shownWaiting_, waiting);
    while (shownWaiting_ < waiting) {
        ShowCounts(shownCoins_, std::min(shownWaiting_ + step, waiting));
        co_await NextFrame();
    }
}

// What a bought pass adds loses its locks once the player sees it.
Sequence BattlePassScene::Unlock() {
    constexpr float unlockSeconds = 0.5f;
    while (PopupScene::GetOpenPopupCount() > 0) co_await NextFrame();
    // The list holds still while its rows play.
    quests->GetScrollView()->SetEnabled(false);
    for (UIPassQuest* quest : objQuests->GetAllBelow<UIPassQuest>()) quest->PlayUnlock();
    co_await Seconds(unlockSeconds);
    quests->GetScrollView()->SetEnabled(true);
    // Stored last: if Interrupt stops the sequence earlier, the reveal is not marked as shown.
    LocalPrefs::SetQelPassPaidRevealShown(true);
}

// ---- Its medals ----

void BattlePassScene::ShowCounts(int coins, int waiting) {
    // These two are what the screen shows, not what the player holds; the counting loops start
    // from them.
    shownCoins_ = coins;
    shownWaiting_ = waiting;
    labelCoins->SetText(RewardTexts::FormatGoodsCount(ItemType::Passcoin, coins));
    labelWaiting->SetText(Say(PassText::Waiting, waiting));
    objWaiting->SetActive(waiting > 0);
}

void BattlePassScene::OnClicked_Get() {
    SoundManager::PlayButtonSound();
    // Waiting for a purchase is answered with a toast, so the ticket popup opens only for a pass
    // that is held and bought.
    if (!Passes::IsHeldPurchased()) return PopupScene::ShowToast(Say(PassText::TicketsLocked), 1);
    PassPopups::OpenTickets();
}

void BattlePassScene::OnClicked_Tooltip() {
    SoundManager::PlayButtonSound();
    UIBaseTooltip::ShowText(objWaiting, MainCamera, TooltipArrow::Up, Say(PassText::WaitingHelp));
}
