/*
 * Opens the season passes' screen, switches between its two pages, notices a change of day or
 * season, and draws quests and flying medals, while derived scenes decide what the pages hold.
 * StartWith checks the saved pass, stores its group and selects a tab; OnChangedTab lets the
 * derived scene open that page, and ShowState redraws the whole from the saved state. The shared
 * group_ is the season on show, and receive_ is the running medal sequence, which holds back the
 * redraw while it lasts. A pass that has ended leads through LeaveEnded to the popup that settles
 * it.
 */
#include "scenes/passes/PassScene.h"
#include "core/SoundManager.h"
#include "engine/animation/Movers.h"
#include "engine/base/Log.h"
#include "engine/render/Atlas.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedRemainReward.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/QuestRules.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/PassCells.h"
#include "scenes/passes/PassPopups.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/Say.h"
#include "ui/FxManager.h"
#include "ui/Icons.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/RewardResults.h"
#include "ui/UITab.h"
#include "ui/UITimer.h"
#include "util/TimeStamp.h"

DESCRIBED(PassScene)

void PassScene::Init() {
    SceneController::Init();
    quests->Init(0, 0, {this, &PassScene::FillQuest});
}

void PassScene::StartWith(const SceneParam* param) {
    SetSceneActive(true);
    Interrupt();
    const auto* held = Passes::GetSaved();
    const auto* pass = Passes::GetSavedRow();
    if (!pass || held->CheckRewarded()) return CloseScene(); // No season runs.
    if (Passes::IsEndedUnrewarded()) return LeaveEnded();
    const bool hasTrail = Passes::IsQelGroup(pass->Group);
    // A trail needs reward steps and the other kind needs a quest group. A pass without them, or
    // one whose kind doesn't match this scene's type, closes the scene before group_ is touched.
    const bool hasContent = hasTrail ? Table::PassReward.TryGetPassRewardsByGroup(pass->Group) != nullptr
                                     : QuestManager::GetQuestGroup(pass->Group) != nullptr;
    if (!hasContent) Log::Debug("pass {}: expected {}, found none", pass->Group, hasTrail ? "steps" : "quests");
    if (!hasContent || hasTrail != (GetSceneType() == SceneType::QelPass)) return CloseScene();
    BeginDay();
    // Has to be set before a tab is selected, because the quest cells and IsOver read it.
    group_ = pass->Group;
    look->ShowGroup(group_);
    Icons::ShowCharacter(pass->TrialCharacterId, spriteGuest);
    uITimer->StartTimer(unsigned(held->endTime), {});
    uiTab->ClearSelection();
    if (hasTrail) SoundManager::PlayButtonSound(); // As if the player had chosen its first tab.
    uiTab->SelectTab(param ? param->value1 : int(GetFirstTab()));
}

void PassScene::Interrupt() {
    StopSequence(receive_);
    quests->GetScrollView()->SetEnabled(true);
}

void PassScene::ShowState() {
    // A fair that is to be settled keeps its stall until the player leaves it.
    if (IsOver() && (Passes::IsQelGroup(group_) || !Passes::IsEndedUnrewarded())) return LeaveEnded();
    if (receive_) return; // Medals that are on their way aren't counted yet.
    // The stored day end differs from the current one as soon as the day turns, so a screen left
    // open starts the new day here. During an animation dayEnd_ keeps its old value, and a later
    // ShowState tries again. BeginDay stores the new value, so the grant runs once per change.
    if (dayEnd_ != TimeStamp::GetTomorrowStart() && !IsOver() && !IsBusy()) {
        BeginDay();
        GrantRemaining();
    }
    labelTitle->SetText(Say(Table::Pass.TryGetPassByGroup(group_)->Title));
    const bool isPurchased = Passes::IsHeldPurchased();
    objPurchaseNormal->SetActive(!isPurchased);
    objPurchaseComplete->SetActive(isPurchased);
    uiTab->SetReddot(Rewards, HasReward());
    uiTab->SetReddot(Quests, HasQuestReward());
    ShowTab(uiTab->CurrentIndex());
}

// ---- Its time ----

// Without medals the next season takes its place at once.
bool PassScene::IsOver() const {
    return Passes::IsEndedUnrewarded() || Passes::GetCurrentGroup() != group_;
}

void PassScene::LeaveEnded() {
    // The group is read before the scene goes, as the popup needs it. Naming SceneController's
    // CloseScene keeps a derived CloseScene from running here.
    const int group = Passes::GetSavedGroup();
    SceneController::CloseScene();
    PassPopups::OpenUnavailable(group);
}

void PassScene::BeginDay() {
    dayEnd_ = TimeStamp::GetTomorrowStart();
    QuestProgressUpdater::RefreshCategories();
}

// ---- Its pages ----

void PassScene::OnChangedTab(int index) {
    objRewards->SetActive(index == Rewards);
    objQuests->SetActive(index == Quests);
    // With a negative index no tab is chosen: both pages are hidden by now and nothing is opened.
    if (index < 0) return;
    OpenTab(index);
    ShowNow();
}

void PassScene::GrantRemaining() {
    const RemainRewardType type = GetRemainType();
    if (!Passes::HasRemainReward(type)) return;
    const auto lines = Passes::ClaimRemainRewards(type);
    // A claim without a result, or with an empty one, opens no popup. The first line supplies the
    // popup's type and id, so the list must not be empty.
    if (lines && !lines->empty())
        RewardResults::OpenDefault(Say(PassText::PastTitle), lines->front().type, lines->front().id,
                                   Rewards::MergeLines(*lines), {});
}

// ---- Quests ----

void PassScene::ListQuests(std::vector<const Table::tb_Quest*> rows) {
    // The rows are replaced before the count is set, because FillQuest looks them up by index and
    // an index beyond the list throws.
    questRows_ = std::move(rows);
    quests->SetCount(int(questRows_.size()));
}

void PassScene::FillQuest(ReuseScrollItem* cell, int index) {
    cell->Get<UIPassQuest>()->Show(questRows_.at(size_t(index)), group_, {this, &PassScene::OnReceive});
}

bool PassScene::ClaimQuest(const Table::tb_Quest& row) {
    return bool(Rewards::ClaimReward(Rewards::ClaimOf(row),
                                     {row.DataGroupType, row.RewardId, Passes::GetQuestRewardCount(row)}));
}

// It takes as long when no medal can be drawn, since callers wait for this.
Sequence PassScene::FlyCoin(Vector3 from, Vector3 to) {
    constexpr float flightSeconds = 0.35f;
    const Vector3 start = effects->ToLocal(from), end = effects->ToLocal(to);
    // The effect may live 1.35 seconds for a flight of 0.35, so the mover's end stops it and not
    // its lifetime in mid-air.
    const FxRef coin = FxManager::PlayFx(PassFx::CoinFlies, {.parent = effects,
                                                             .position = start,
                                                             .layer = SortingLayer::UIFx,
                                                             .lifetime = flightSeconds + 1,
                                                             .sprites = {FindSprite("Items/PassCoin")}});
    // The middle point takes its x from the end and its height from the start: from (0, 0) to (4,
    // 6) it is (4, 0), so the medal sets off sideways and then turns to its target.
    if (coin)
        BezierMover::BeginWithControlPoints(coin->GetObject(), flightSeconds, start, {end.x, start.y, start.z}, end, {},
                                            [coin] { FxManager::StopFx(coin); });
    co_await Seconds(flightSeconds);
    PlayLanding(to);
}

void PassScene::PlayLanding(Vector3 place) {
    FxManager::PlayFx(PassFx::CoinLands,
                      {.parent = effects, .position = effects->ToLocal(place), .layer = SortingLayer::UIFx});
}

// ---- Buttons ----

bool PassScene::OnBackKey() {
    // Goes through the virtual exit handler, so a derived scene that changes the button changes
    // the back key with it.
    OnClicked_Exit();
    return true;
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
    if (!Passes::IsHeldPurchased()) OpenOffer();
}
// A pass that is over isn't sold any more.
void PassScene::OpenOffer() {
    IsOver() ? CloseScene() : PassPopups::OpenSalesPitch(group_);
}
