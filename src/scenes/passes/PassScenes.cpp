/*
 * Runs the screens of both kinds of season pass: a trail of rewards with a medal gauge, and a shop
 * with daily, weekly and monthly quests. PassScene checks the held pass, stores its group and
 * selects a tab, which reaches the derived ShowTab; it also reacts to purchases, a new day and the
 * end of the season. Each derived scene receives quests in a coroutine kept in receive_, which
 * locks input while medals fly. Interrupt has to undo those locks whenever a sequence is cut
 * short. The trail claims a quest after the flight, the shop before it.
 */
#include "scenes/passes/PassScenes.h"
#include "core/SoundManager.h"
#include "engine/animation/Movers.h"
#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Scrolling.h"
#include "rules/events/SyncDataEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/passes/PassClaims.h"
#include "rules/passes/PassState.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/QuestRules.h"
#include "rules/shop/ShopManager.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/PassCells.h"
#include "scenes/passes/PassGauge.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/passes/PassStall.h"
#include "scenes/passes/PassTrack.h"
#include "stage/FxManager.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "ui/PopupScene.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/RewardResults.h"
#include "ui/ScreenHelpers.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UITab.h"
#include "ui/UITimer.h"
#include "userdata/UserData.h"
#include "util/AssetManager.h"
#include "util/TimeStamp.h"

DESCRIBED(PassScene)
DESCRIBED(QelPassScene)
DESCRIBED(BattlePassScene)

namespace {
// Shared by the medal's movement, the wait for it and the effect's lifetime, so the landing effect
// starts just as the medal arrives.
constexpr float FlightSeconds = 0.35f;
constexpr RemainRewardType RemainTypes[] = {RemainRewardType::PassQuestDaily, RemainRewardType::PassQuestWeekly,
                                            RemainRewardType::PassQuestMonthly}; // by the tab of their quests

}

void PassScene::StartWith(const SceneParam* param) {
    SetSceneActive(true);
    // A scene that is started again may still have a sequence under way, so that is stopped and
    // its locks undone before anything is set up.
    Interrupt();
    const auto* held = ServerData::GetPassSyncData();
    const auto* pass = held ? Table::Pass.TryGetPassByGroup(held->eventGroup) : nullptr;
    if (!pass) return CloseScene();
    // Named with its class on purpose: the battle pass's own version only hides a button, while a
    // pass that has already ended must close the scene and open the popup for either kind.
    if (ServerData::IsPassEndedUnrewarded()) return PassScene::OnTimeOver();
    const bool hasTrail = GameUtil::IsQelPassGroup(pass->Group);
    const bool hasContent = hasTrail ? Table::PassReward.TryGetPassRewardsByGroup(pass->Group) != nullptr
                                     : QuestManager::GetQuestGroup(pass->Group) != nullptr;
    if (!hasContent || hasTrail != (GetSceneType() == SceneType::QelPass)) return CloseScene();
    ShopManager::RebuildGoodsLists();
    QuestProgressUpdater::RefreshCategories();
    // The group and the day come before SelectTab, since ShowTab draws the pages with them.
    group_ = pass->Group;
    day_ = TimeStamp::GetDayOfWeek();
    look->ShowGroup(group_);
    labelTitle->SetText(Say(pass->Title));
    uITimer->StartTimer(unsigned(held->endTime), {this, &PassScene::OnTimeOver});
    uiTab->ClearSelection();
    // Also gives the battle pass's counter its starting numbers, from which CountUp later counts
    // on.
    ShowCoins();
    uiTab->SelectTab(param ? param->Value1 : int(GetFirstTab()));
    Refresh();
}

void PassScene::OnShown() {
    EventBus::AddListenerWithEvent<ShopPurchasedEvent>({this, &PassScene::OnPurchased});
}

void PassScene::OnHidden() {
    EventBus::RemoveListenerWithEvent<ShopPurchasedEvent>({this, &PassScene::OnPurchased});
    uITimer->StopTimer();
    // Interrupt comes before the general stop because it also releases the scrolling and input
    // that a stopped sequence would have left locked.
    Interrupt();
    StopAllSequences();
}

void PassScene::OnEachFrame() {
    // Group 0 means that StartWith hasn't accepted a pass yet. If the day turns during an
    // animation, day_ keeps the old value, so the check succeeds in the first frame after the
    // scene is idle again.
    if (group_ == 0 || day_ == TimeStamp::GetDayOfWeek() || IsBusy() || ServerData::IsPassEndedUnrewarded()) return;
    day_ = TimeStamp::GetDayOfWeek();
    QuestProgressUpdater::RefreshCategories();
    ShowTab(uiTab->CurrentIndex());
    Refresh();
}

void PassScene::OnTimeOver() {
    const int group = ServerData::GetPassSyncDataGroup();
    // Calls SceneController's version directly: the battle pass's CloseScene would open the same
    // popup itself, and it would then be opened twice.
    SceneController::CloseScene();
    PassPopups::OpenUnavailable(group);
}

void PassScene::OnPurchased(ShopPurchasedEvent& event) {
    const auto* row = Table::Shop.TryGetShopById(event.ShopId);
    // Other purchases are reported here as well, and only those of the pass category change this
    // screen.
    if (!row || row->ShopCategoryType != ShopCategoryType::Pass) return;
    Refresh();
    ShowCoins(); // it brings medals too
    OnPassPurchased();
}

void PassScene::Refresh() {
    const bool isPurchased = ServerData::IsHeldPassPurchased();
    objPurchaseNormal->SetActive(!isPurchased);
    objPurchaseComplete->SetActive(isPurchased);
    RefreshBadges();
}

void PassScene::RefreshBadges() {
    uiTab->SetReddot(Rewards, HasReward());
    uiTab->SetReddot(Quests, HasQuestReward());
}

void PassScene::OnChangedTab(int index) {
    objRewards->SetActive(index == Rewards);
    objQuests->SetActive(index == Quests);
    // A negative index is passed on too, so each ShowTab has to cope with no page being chosen.
    ShowTab(index);
}

void PassScene::GrantRemaining(RemainRewardType type) {
    if (!ServerData::HasRemainReward(type)) return;
    const auto lines = ServerData::ClaimRemainRewards(type);
    if (!lines || lines->empty()) return;
    // The counter is brought up to date before the popup opens, so the medals just granted are
    // already in it.
    ShowCoins();
    RewardManager::OpenRewardResultDefault(Say(PassText::PastTitle), lines->front().type, lines->front().id, *lines,
                                           {});
}

bool PassScene::ClaimQuest(const Table::tb_Quest& row) {
    return bool(GameUtil::ClaimReward(GameUtil::ClaimOf(row),
                                      {row.DataGroupType, row.RewardId, GameUtil::GetPassQuestRewardCount(row)}));
}

// Nobody waits for the medal itself: what can't be seen arrives all the same.
Sequence PassScene::FlyCoin(Vector3 from, Vector3 to) {
    const Vector3 start = effects->ToLocal(from), end = effects->ToLocal(to);
    const FxRef coin = FxManager::PlayFx(PassFx::CoinFlies, {.parent = effects,
                                                             .position = start,
                                                             .layer = SortingLayer::UIFx,
                                                             .lifetime = FlightSeconds + 1,
                                                             .sprites = {AssetManager::LoadSprite("Items/PassCoin")}});
    // The curve is bent by a point with the end's x and the start's height. Between (2, 1) and (8,
    // 5) that is (8, 1), so the medal first moves sideways and then towards the counter.
    if (coin)
        BezierMover::BeginWithControlPoints(coin->GetObject(), FlightSeconds, start, {end.x, start.y, start.z}, end, {},
                                            [coin] { FxManager::StopFx(coin); });
    co_await Seconds(FlightSeconds);
    FxManager::PlayFx(PassFx::CoinLands, {.parent = effects, .position = end, .layer = SortingLayer::UIFx});
}

// ---- Buttons ----

bool PassScene::ProcessEsc() {
    // The key counts as handled even while an animation runs; it just doesn't close the scene
    // then.
    if (!IsBusy()) CloseScene();
    return true;
}
void PassScene::OnClicked_Exit() {
    if (IsBusy()) return;
    SoundManager::PlaySound(PassSound::Close);
    CloseScene();
}
void PassScene::OnClicked_Tab(int index) {
    if (IsBusy()) return;
    SoundManager::PlayButtonSound();
    uiTab->SelectTab(index);
}
void PassScene::OnClicked_Guide() {
    SoundManager::PlayButtonSound();
    PassPopups::OpenGuide();
}
void PassScene::OnClicked_Purchase() {
    SoundManager::PlayButtonSound();
    if (!ServerData::IsHeldPassPurchased()) PassPopups::OpenSalesPitch(group_, {});
}

// ---- A trail of rewards ----

bool QelPassScene::IsBusy() const {
    // The track, the gauge and the medal sequence animate independently, so each is asked.
    // Closing, changing tabs, receiving and the new day all wait for this.
    return track->IsBusy() || gauge->IsAnimating() || receive_;
}
bool QelPassScene::HasReward() const {
    return GameUtil::HasPassRewardToReceive();
}
bool QelPassScene::HasQuestReward() const {
    return GameUtil::HasCurrentQuestRewardToReceive();
}
void QelPassScene::ShowCoins() {
    gauge->ShowCoins(RewardManager::GetPassCoin());
}
void QelPassScene::Interrupt() {
    // Receive disables scrolling at its start and enables it near its end. Stopped in between, it
    // never gets there, so the list would stay locked without the next line.
    StopSequence(receive_);
    quests->GetScrollView()->SetEnabled(true);
}

void QelPassScene::ShowTab(int index) {
    // Rewards left from past days are granted before the page is drawn, whichever tab is chosen,
    // so the page already includes them.
    if (index >= 0) GrantRemaining(RemainRewardType::PassQuestDaily);
    if (index == Rewards) track->Setup(group_, MainCamera, {this, &QelPassScene::RefreshBadges});
    if (index == Quests) ShowQuests();
}

void QelPassScene::OnPassPurchased() {
    // On the quest page nothing needs to be done, since the track is set up afresh when its tab is
    // chosen.
    if (uiTab->CurrentIndex() == Rewards) track->OnPurchased();
}

void QelPassScene::ShowQuests() {
    constexpr int Slots = 6;
    // The first time the count goes from 0 to 6 and the list is built. Later it stays at 6, so the
    // existing cells are only refilled.
    const size_t before = questRows_.size();
    questRows_.clear();
    for (int slot = 1; slot <= Slots; ++slot)
        questRows_.push_back(ServerData::GetPassQuestBySlot(TimeStamp::GetDayOfWeek(), slot));
    if (before == questRows_.size())
        quests->RefreshAll();
    else
        quests->Init(int(questRows_.size()), 0, {this, &QelPassScene::FillQuest});
}

void QelPassScene::FillQuest(ReuseScrollItem* cell, int index) {
    if (auto* quest = cell->Get<UIPassQuest>(); quest && index < int(questRows_.size()))
        quest->Show(questRows_[size_t(index)], group_, {this, &QelPassScene::OnReceive});
}

void QelPassScene::OnReceive(UIPassQuest* cell) {
    if (!IsBusy()) StartSequence(receive_, Receive(cell));
}

// It is granted when the medal arrives: what is cut short can still be received.
Sequence QelPassScene::Receive(Ref<UIPassQuest> cell) {
    constexpr float StampSeconds = 0.3f;
    // The row is taken from the cell once, at the start. Scrolling is then locked so that the cell
    // isn't given another quest while the medal flies from it.
    const Table::tb_Quest& row = *cell->Row();
    quests->GetScrollView()->SetEnabled(false);
    if (row.QuestCategoryType == QuestCategoryType::PassDaily) {
        cell->PlayReceived();
        co_await Seconds(StampSeconds);
    }
    co_await FlyCoin(cell->RewardPlace(), gauge->CoinPlace());
    // Read right before the claim, so the gauge runs from the old count to the new one, for
    // instance from 40 to 50 for a quest worth 10.
    const int before = RewardManager::GetPassCoin();
    ClaimQuest(row);
    gauge->AnimateCoins(before, RewardManager::GetPassCoin());
    RefreshBadges();
    while (gauge->IsAnimating()) co_await NextFrame{};
    // Scrolling returns only after the gauge has stopped. Until this sequence ends receive_ is
    // set, so no second quest can be received in the meantime.
    quests->GetScrollView()->SetEnabled(true);
    ShowQuests();
}

void QelPassScene::OnClicked_Get() {
    SoundManager::PlayButtonSound();
    const int coins = RewardManager::GetPassCoin();
    const auto* next = GameUtil::GetPassRewardStepForPoints(group_, coins);
    // Without a step for the present medals, or during an animation, the button does nothing
    // beyond its sound.
    if (!next || IsBusy()) return;
    if (ServerData::IsHeldPassPurchased()) {
        // Owners at or beyond the final goal claim the repeated reward, others are offered more
        // medals. With a final goal of 100, a player with 99 medals gets the popup and one with
        // 100 gets the claim.
        if (coins >= Table::PassReward.GetFinalGoalCountByGroup(group_)) return ClaimRepeats();
        // The count from before the popup is captured by value, so the callback can let the gauge
        // run from there to whatever the player has then.
        return PassPopups::OpenTickets({this, [this, coins] {
                                            gauge->AnimateCoins(coins, RewardManager::GetPassCoin());
                                            RefreshBadges();
                                            if (uiTab->CurrentIndex() == Rewards) track->PlayProgress();
                                        }});
    }
    // Without the pass there is only advice: a toast while further steps follow, and a tooltip at
    // the gauge once the last step is reached.
    if (next->NextId != 0) return PopupScene::ShowToast(Say(PassText::MoreMedals));
    if (auto* tooltip = GameUtil::SpawnTooltip(false, gauge->GetObject())) {
        tooltip->SetupText(MainCamera, E_TooltipArrowType::UpRight, Say(PassText::BeyondLast));
        PopupScene::ShowTooltip(tooltip);
    }
}

void QelPassScene::ClaimRepeats() {
    const auto* pass = Table::Pass.TryGetPassByGroup(group_);
    const int times = ServerData::GetRepeatRewardCount();
    // Nothing is claimed or shown while no repeat has been earned.
    if (!pass || times == 0) return;
    // All open repeats are claimed in one go: with 50 per repeat and 3 repeats due, a single claim
    // for 150 is made.
    const auto lines =
        GameUtil::ClaimReward(GameUtil::ClaimOfRepeats(*pass),
                              {pass->RepeatDataGroupType, pass->RepeatRewardId, pass->RepeatRewardCount * times});
    if (!lines) return;
    RewardManager::OpenRewardResultDefault(Say(PassText::RepeatTitle), pass->RepeatDataGroupType, pass->RepeatRewardId,
                                           *lines, {});
    ShowCoins();
}

// ---- A shop ----

std::optional<SceneParam> BattlePassScene::GetEscapeParam() const {
    // StartWith takes its parameter as the tab to select, so the present tab is handed over in
    // that form.
    return SceneParam{uiTab->CurrentIndex()};
}

bool BattlePassScene::HasQuestReward() const {
    return QuestManager::HasPassQuestRewardReady();
}

void BattlePassScene::Interrupt() {
    StopSequence(receive_);
    // Both sequences can hold locks: receiving a quest turns off input for the cameras, and
    // unlocking the quests turns off scrolling. They are stopped first and the locks released
    // afterwards, so neither can set one again.
    StopSequence(unlock_);
    quests->GetScrollView()->SetEnabled(true);
    SetCameraEventSystemsEnabled(true);
}

void BattlePassScene::CloseScene() {
    // The player may stay after the end, so the ended pass is dealt with on leaving. Its group is
    // read before the scene closes, and 0 stands for a pass that needs no popup.
    const int group = ServerData::IsPassEndedUnrewarded() ? ServerData::GetPassSyncDataGroup() : 0;
    PassScene::CloseScene();
    if (group != 0) PassPopups::OpenUnavailable(group);
}
void BattlePassScene::OnTimeOver() { // what it shows can still be looked at
    button_Get->SetActive(false);
}

void BattlePassScene::ShowTab(int index) {
    // The exchange stores the present group and yields the previous one, so the flag is set only
    // when the group changes. From 0 to 7, a pass that is already bought counts as seen and plays
    // no unlocking; from 7 to 8 the flag becomes false, and a bought pass plays it. A further call
    // with 8 leaves the flag alone.
    if (const int before = std::exchange(unlockGroup_, group_); before != group_) // at the first look all is known
        isUnlockShown_ = before == 0 && ServerData::IsHeldPassPurchased();
    // OnTimeOver hides this button, so it has to be brought back when a page is shown.
    button_Get->SetActive(true);
    if (index == Rewards) stall->Show(group_, false, MainCamera, {this, &BattlePassScene::ShowCoins});
    if (index != Quests) return;
    questTab->ClearSelection();
    questTab->SelectTab(0);
}

// ---- Its quests ----

void BattlePassScene::OnChangedQuests(int index) {
    // No tab is chosen with a negative index, and it must not reach RemainTypes, which is read by
    // position.
    if (index < 0) return;
    GrantRemaining(RemainTypes[index]);
    // The tab's number is appended to the text's key, so each of the three tabs has a help text of
    // its own.
    labelHelp->SetText(Say(fmt::format("{}{}", PassText::QuestHelp, index)));
    ShowQuests();
    quests->SetScrollPosition(0);
    // Set only after the list is filled, because FillQuest plays the unlocking while the flag is
    // still false. Set earlier, it would suppress the animation.
    if (ServerData::IsHeldPassPurchased()) isUnlockShown_ = true;
}

void BattlePassScene::ShowQuests() {
    const auto* group = QuestManager::GetQuestGroup(group_);
    if (!group || questTab->CurrentIndex() < 0) return;
    const Table::tb_Quest* base = Table::Quest.TryGetActiveQuestById(group->BaseQuestId);
    // The base quest stands outside the list and stays the same on each tab; if it isn't active,
    // its cell is hidden.
    baseQuest->GetObject()->SetActive(base);
    if (base) baseQuest->Show(base, group_, {this, &BattlePassScene::OnReceive});

    // The order has to match the tabs and RemainTypes, since the same index picks the list, the
    // past rewards and the badge.
    const std::vector<int>* lists[] = {&group->DailyQuestIds, &group->WeeklyQuestIds, &group->MonthlyQuestIds};
    const size_t before = questRows_.size();
    questRows_.clear();
    for (const int id : *lists[questTab->CurrentIndex()])
        if (const auto* row = Table::Quest.TryGetActiveQuestById(id)) questRows_.push_back(row);
    // Sorts by state first and by id second. If quest 5 is received, 7 can be received and 3 is
    // still open, the order becomes 7, 3, 5.
    const auto rank = [](const Table::tb_Quest* row) { // what can be received stands first
        const auto state = UserData::SyncDataQuest::GetQuestState(row->Id);
        const int order = state == RewardStateType::Achieved ? 0 : state == RewardStateType::Received ? 2 : 1;
        return std::pair(order, row->Id);
    };
    std::ranges::sort(questRows_, {}, rank);
    // With an equal count the cells are refilled in place; switching to a tab with another number
    // of quests builds the list anew.
    if (before == questRows_.size())
        quests->RefreshAll();
    else
        quests->Init(int(questRows_.size()), 0, {this, &BattlePassScene::FillQuest});
    for (int i = 0; i < int(std::size(RemainTypes)); ++i)
        questTab->SetReddot(i, QuestManager::HasPassTabRewardReady(RemainTypes[i]));
}

void BattlePassScene::FillQuest(ReuseScrollItem* cell, int index) {
    auto* quest = cell->Get<UIPassQuest>();
    if (!quest || index >= int(questRows_.size())) return;
    quest->Show(questRows_[size_t(index)], group_, {this, &BattlePassScene::OnReceive});
    if (ServerData::IsHeldPassPurchased() && !isUnlockShown_) quest->PlayUnlock();
}

void BattlePassScene::OnReceive(UIPassQuest* cell) {
    const Table::tb_Quest& row = *cell->Row();
    // The base quest belongs to the bought pass, so without it a tap leads to the offer and claims
    // nothing.
    if (row.QuestCategoryType == QuestCategoryType::PassBase && !ServerData::IsHeldPassPurchased())
        return PassPopups::OpenSalesPitch(group_, {});
    // The reward is claimed before the animation starts, so cutting the animation short costs the
    // player nothing.
    if (!ClaimQuest(row)) return;
    // An earlier animation that is about to be stopped won't reach its own redraw, so the list is
    // brought up to date here first.
    if (receive_) ShowQuests();
    StopSequence(receive_);
    StartSequence(receive_, ShowReceived(cell));
}

Sequence BattlePassScene::ShowReceived(Ref<UIPassQuest> cell) {
    constexpr float StampSeconds = 0.2f, Pause = 0.1f;
    // Input stays off until the last line of this sequence; if it is stopped before, Interrupt or
    // the sequence that follows turns it on again.
    SetCameraEventSystemsEnabled(false);
    cell->PlayReceived();
    co_await Seconds(StampSeconds);
    const Vector3 counter = twPosStarIcon->GetObject()->Position();
    if (cell->Row()->QuestCategoryType != QuestCategoryType::PassBase) {
        // All but the base quest send out a second medal. With the pass it flies to the counter,
        // without it to the waiting medals, whose object is activated first so that there is
        // something to fly to.
        const bool isBought = ServerData::IsHeldPassPurchased();
        objWaiting->SetActive(true);
        // Started on its own and not awaited, so the two medals overlap, the second one setting
        // off 0.1 seconds later.
        StartSequence(FlyCoin(cell->MorePlace(), isBought ? counter : objWaiting->Position()));
        co_await Seconds(Pause);
    }
    co_await FlyCoin(cell->RewardPlace(), counter);
    // The numbers move only after the medal has landed, and the list is sorted anew after that, so
    // the cell keeps its quest throughout the animation.
    co_await CountUp();
    ShowQuests();
    Refresh();
    SetCameraEventSystemsEnabled(true);
}

Sequence BattlePassScene::CountUp() {
    const int coins = UserData::GetPassCoin(), waiting = UserData::GetPassCoinBase();
    // A tenth of the difference per frame, rounded, but at least 1, or a small gain would never
    // arrive. From 0 to 47 the step is 5, which takes ten frames; from 100 to 103 the tenth rounds
    // to 0, so the step is 1 and it takes three.
    const auto stepTo = [](int from, int to) { return std::max(1, int(std::nearbyint(float(to - from) * 0.1f))); };
    const int coinStep = stepTo(shownCoins_, coins), waitingStep = stepTo(shownWaiting_, waiting);
    while (shownCoins_ < coins || shownWaiting_ < waiting) {
        if (shownCoins_ < coins) {
            twPosStarIcon->ResetToStart();
            twPosStarIcon->PlayForward();
        }
        // The minimum stops the count at its target: after 45 comes 47 and not 50. A number that
        // has dropped, such as waiting medals that were paid out, jumps to its new value in the
        // first frame.
        ShowCounts(std::min(shownCoins_ + coinStep, coins), std::min(shownWaiting_ + waitingStep, waiting));
        co_await NextFrame{};
    }
}

void BattlePassScene::OnPassPurchased() {
    // On the other page the flag stays false, so the unlocking is played when the quests are next
    // opened.
    if (uiTab->CurrentIndex() == Quests) StartSequence(unlock_, UnlockQuests());
}

Sequence BattlePassScene::UnlockQuests() {
    constexpr float UnlockSeconds = 0.5f;
    // Set at once, so that cells refilled while the thanks are still on screen don't play the
    // unlocking behind the popup.
    isUnlockShown_ = true;
    quests->GetScrollView()->SetEnabled(false);
    while (PopupScene::IsActive(PopupId::PurchaseBattlePass)) co_await NextFrame{};
    // Runs once the popup is gone, on the cells that exist at that moment. Scrolling has been
    // locked since the start, so they stay in place until the animation is over.
    for (UIPassQuest* quest : objQuests->GetAllBelow<UIPassQuest>()) quest->PlayUnlock();
    co_await Seconds(UnlockSeconds);
    quests->GetScrollView()->SetEnabled(true);
    ShowQuests();
}

// ---- Its medals ----

void BattlePassScene::ShowCoins() {
    ShowCounts(UserData::GetPassCoin(), UserData::GetPassCoinBase());
}
void BattlePassScene::ShowCounts(int coins, int waiting) {
    // What is on display is remembered apart from the saved counts, because CountUp works its way
    // from the one to the other.
    shownCoins_ = coins;
    shownWaiting_ = waiting;
    labelCoins->SetText(Text::Format("{0:N0}", coins));
    labelWaiting->SetText(Say(PassText::Waiting, waiting));
    objWaiting->SetActive(waiting > 0);
}

void BattlePassScene::OnClicked_Get() {
    SoundManager::PlayButtonSound();
    if (!ServerData::IsHeldPassPurchased()) return PopupScene::ShowToast(Say(PassText::TicketsLocked), 1);
    // The medals bought in the popup change both the badges and the counter, so the callback
    // redraws both.
    PassPopups::OpenTickets({this, [this] {
                                 Refresh();
                                 ShowCoins();
                             }});
}

void BattlePassScene::OnClicked_Tooltip() {
    SoundManager::PlayButtonSound();
    auto* tooltip = GameUtil::SpawnTooltip(false, objWaiting);
    if (!tooltip) return;
    tooltip->SetupText(MainCamera, E_TooltipArrowType::Down, Say(PassText::WaitingHelp));
    PopupScene::ShowTooltip(tooltip);
}
