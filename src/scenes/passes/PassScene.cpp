#include "scenes/passes/PassScene.h"
#include "core/SoundManager.h"
#include "engine/animation/Movers.h"
#include "engine/base/Log.h"
#include "engine/render/Atlas.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedRemainReward.h"
#include "rules/passes/PassRewards.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/QuestRules.h"
#include "rules/shop/ShopManager.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/PassCells.h"
#include "scenes/passes/PassPopups.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "ui/FxManager.h"
#include "ui/Icons.h"
#include "ui/RewardResults.h"
#include "ui/UITab.h"
#include "ui/UITimer.h"
#include "util/TimeStamp.h"

DESCRIBED(PassScene)

void PassScene::StartWith(const SceneParam* param) {
    SetSceneActive(true);
    Interrupt();
    const auto* held = Passes::GetSaved();
    const auto* pass = held ? Table::Pass.TryGetPassByGroup(held->eventGroup) : nullptr;
    if (!pass || held->CheckRewarded()) return CloseScene(); // No season runs.
    if (Passes::IsEndedUnrewarded()) return PassScene::OnTimeOver();
    const bool hasTrail = Passes::IsQelGroup(pass->Group);
    const bool hasContent = hasTrail ? Table::PassReward.TryGetPassRewardsByGroup(pass->Group) != nullptr
                                     : QuestManager::GetQuestGroup(pass->Group) != nullptr;
    if (!hasContent) Log::Debug("pass {}: expected {}, found none", pass->Group, hasTrail ? "steps" : "quests");
    if (!hasContent || hasTrail != (GetSceneType() == SceneType::QelPass)) return CloseScene();
    ShopManager::RebuildGoodsLists();
    QuestProgressUpdater::RefreshCategories();
    group_ = pass->Group;
    dayEnd_ = TimeStamp::GetTomorrowStart();
    look->ShowGroup(group_);
    labelTitle->SetText(Say(pass->Title));
    Icons::ShowCharacter(pass->TrialCharacterId, spriteGuest);
    uITimer->StartTimer(unsigned(held->endTime), {this, &PassScene::OnTimeOver});
    uiTab->ClearSelection();
    ShowCoins();
    if (hasTrail) SoundManager::PlayButtonSound(); // As if the player had chosen its first tab.
    uiTab->SelectTab(param ? param->value1 : int(GetFirstTab()));
    Refresh();
}

void PassScene::OnShown() {
    EventBus::AddListenerWithEvent<ShopPurchasedEvent>({this, &PassScene::OnPurchased});
}

void PassScene::OnHidden() {
    EventBus::RemoveListenerWithEvent<ShopPurchasedEvent>({this, &PassScene::OnPurchased});
    uITimer->StopTimer();
    Interrupt();
    StopAllSequences();
}

void PassScene::OnEachFrame() {
    const int dayEnd = TimeStamp::GetTomorrowStart();
    if (group_ == 0 || dayEnd_ == dayEnd || IsBusy() || Passes::IsEndedUnrewarded()) return;
    if (Passes::IsQelGroup(group_) && uiTab->CurrentIndex() == Rewards) return; // The trail has nothing of the day.
    dayEnd_ = dayEnd;
    QuestProgressUpdater::RefreshCategories();
    ShowTab(uiTab->CurrentIndex());
    Refresh();
}

// Without medals the next season takes its place at once.
bool PassScene::IsOver() const {
    return Passes::IsEndedUnrewarded() || Passes::GetCurrentGroup() != group_;
}

void PassScene::OnTimeOver() {
    const int group = Passes::GetSavedGroup();
    SceneController::CloseScene();
    PassPopups::OpenUnavailable(group);
}

void PassScene::OnPurchased(ShopPurchasedEvent& event) {
    const auto* row = Table::Shop.TryGetShopById(event.ShopId);
    if (!row) return;
    // A trail counts bought medals once their popup has closed.
    if (row->ShopCategoryType == ShopCategoryType::Passcoin && !Passes::IsQelGroup(group_)) ShowCoins();
    if (row->ShopCategoryType != ShopCategoryType::Pass) return;
    Refresh();
    ShowCoins(); // A purchase brings medals too.
    OnPassPurchased();
}

void PassScene::Refresh() {
    const bool isPurchased = Passes::IsHeldPurchased();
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
    ShowTab(index);
}

void PassScene::GrantRemaining(RemainRewardType type) {
    if (!Passes::HasRemainReward(type)) return;
    const auto lines = Passes::ClaimRemainRewards(type);
    if (!lines || lines->empty()) return;
    ShowCoins();
    RefreshBadges();
    RewardResults::OpenDefault(Say(PassText::PastTitle), lines->front().type, lines->front().id,
                               Rewards::MergeLines(*lines), {});
}

bool PassScene::ClaimQuest(const Table::tb_Quest& row) {
    return bool(Rewards::ClaimReward(Rewards::ClaimOf(row),
                                     {row.DataGroupType, row.RewardId, Passes::GetQuestRewardCount(row)}));
}

// It takes as long when no medal can be drawn, since callers wait for this.
Sequence PassScene::FlyCoin(Vector3 from, Vector3 to) {
    constexpr float flightSeconds = 0.35f;
    const Vector3 start = effects->ToLocal(from), end = effects->ToLocal(to);
    const FxRef coin = FxManager::PlayFx(PassFx::CoinFlies, {.parent = effects,
                                                             .position = start,
                                                             .layer = SortingLayer::UIFx,
                                                             .lifetime = flightSeconds + 1,
                                                             .sprites = {FindSprite("Items/PassCoin")}});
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
    IsOver() ? CloseScene() : PassPopups::OpenSalesPitch(group_, {});
}
