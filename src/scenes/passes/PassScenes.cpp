#include "scenes/passes/PassScenes.h"
#include "core/SoundManager.h"
#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "rules/events/SyncDataEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/passes/PassClaims.h"
#include "rules/passes/PassState.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestRules.h"
#include "rules/shop/ShopManager.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/PassCells.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/shop/ShopCells.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/Shop.h"
#include "tables/TableManager.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/RewardResults.h"
#include "ui/UITab.h"
#include "ui/UITimer.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"

DESCRIBED(PassScene)
DESCRIBED(QelPassScene)
DESCRIBED(BattlePassScene)

void PassScene::StartWith(const SceneParam*) {
    SetSceneActive(true);
    const auto* held = ServerData::GetPassSyncData();
    const auto* pass = held ? Table::Pass.TryGetPassByGroup(held->eventGroup) : nullptr;
    if (!pass) return CloseScene();
    if (ServerData::IsPassEndedUnrewarded()) return OnTimeOver();
    if (GameUtil::IsQelPassGroup(pass->Group) != (GetSceneType() == SceneType::QelPass)) return CloseScene();
    ShopManager::RebuildGoodsLists();
    group_ = pass->Group;
    look->ShowGroup(group_);
    labelTitle->SetText(TableManager::GetLocaleText(pass->Title));
    uITimer->StartTimer(unsigned(held->endTime), {this, &PassScene::OnTimeOver});
    day_ = TimeStamp::GetDayOfWeek();
    GrantQuestsOfYesterday();
    uiTab->SelectTab(Rewards);
    shownCoins_ = RewardManager::GetPassCoin();
    Refresh();
    OnNewCoins();
}

void PassScene::OnShown() {
    EventBus::AddListenerWithEvent<ShopPurchasedEvent>({this, &PassScene::OnPurchased});
}

void PassScene::OnHidden() {
    EventBus::RemoveListenerWithEvent<ShopPurchasedEvent>({this, &PassScene::OnPurchased});
    uITimer->StopTimer();
    StopSequence(count_);
}

void PassScene::OnEachFrame() {
    if (group_ == 0 || day_ == TimeStamp::GetDayOfWeek()) return;
    day_ = TimeStamp::GetDayOfWeek();
    GrantQuestsOfYesterday();
    Refresh();
}

void PassScene::OnTimeOver() {
    const int group = ServerData::GetPassSyncDataGroup();
    CloseScene();
    PassPopups::OpenUnavailable(group);
}

void PassScene::OnPurchased(ShopPurchasedEvent& event) {
    const auto* row = Table::Shop.TryGetShopById(event.ShopId);
    if (row && row->ShopCategoryType == ShopCategoryType::Pass) OnCoinsBrought(); // it brings medals too
}

// ---- What it shows ----

void PassScene::OnChangedTab(int index) {
    objRewards->SetActive(index == Rewards);
    objQuests->SetActive(index == Quests);
    if (index == Quests) ShowQuests();
}

void PassScene::Refresh() {
    ShowRewards();
    if (objQuests->IsActiveSelf()) ShowQuests(); // a list that was never shown doesn't know where its view is
    const bool isPurchased = ServerData::IsHeldPassPurchased();
    objPurchaseNormal->SetActive(!isPurchased);
    objPurchaseComplete->SetActive(isPurchased);
    uiTab->SetReddot(Rewards, HasReward());
    uiTab->SetReddot(Quests, QuestManager::HasPassQuestRewardReady());
    const int coins = RewardManager::GetPassCoin();
    if (coins == shownCoins_) return ShowCoins(coins);
    StopSequence(count_);
    count_ = StartSequence(CountCoins(shownCoins_, coins));
}

void PassScene::ShowQuests() {
    const size_t before = questRows_.size();
    questRows_ = ServerData::GetTodayPassQuests();
    std::erase(questRows_, nullptr);
    if (before == questRows_.size() && before > 0)
        quests->RefreshAll();
    else
        quests->Init(int(questRows_.size()), 0, {this, &PassScene::FillQuest});
}

void PassScene::FillQuest(ReuseScrollItem* cell, int index) {
    auto* quest = cell->Get<UIPassQuest>();
    if (quest && index < int(questRows_.size()))
        quest->Show(*questRows_[size_t(index)], group_, {this, &PassScene::OnCoinsBrought});
}

void PassScene::OnCoinsBrought() {
    Refresh();
    OnNewCoins();
}

void PassScene::GrantQuestsOfYesterday() {
    if (!ServerData::HasRemainReward(RemainRewardType::PassQuestDaily)) return;
    const auto lines = ServerData::ClaimRemainRewards(RemainRewardType::PassQuestDaily);
    if (lines && !lines->empty())
        RewardManager::OpenRewardResultDefault(TableManager::GetLocaleText(PassText::PastTitle), lines->front().type,
                                               lines->front().id, *lines, {});
}

Sequence PassScene::CountCoins(int from, int to) {
    constexpr float Duration = 0.7f;
    for (float time = 0; time < Duration; time += Time::Delta()) {
        ShowCoins(shownCoins_ = from + int(float(to - from) * time / Duration));
        co_await NextFrame();
    }
    ShowCoins(shownCoins_ = to);
}

// ---- Buttons ----

void PassScene::OnClicked_Guide() {
    SoundManager::PlayButtonSound();
    PopupScene::OpenNotify(false, PassText::Guide, PassText::GuideTitle);
}

void PassScene::OnClicked_Purchase() {
    SoundManager::PlayButtonSound();
    if (!ServerData::IsHeldPassPurchased()) PassPopups::OpenSalesPitch(group_, {});
}

// ---- A trail of rewards ----

void QelPassScene::OnHidden() {
    PassScene::OnHidden();
    StopSequence(reveal_);
}

bool QelPassScene::HasReward() const {
    return GameUtil::HasPassRewardToReceive();
}

void QelPassScene::ShowRewards() {
    const size_t before = stepRows_.size();
    stepRows_.clear();
    if (const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(group_))
        std::ranges::copy_if(*rows, std::back_inserter(stepRows_), [](const auto* row) { return row->PreId != 0; });
    if (before == stepRows_.size() && before > 0)
        steps->RefreshAll();
    else
        steps->Init(int(stepRows_.size()), 0, {this, &QelPassScene::FillStep});
}

void QelPassScene::FillStep(ReuseScrollItem* cell, int index) {
    auto* step = cell->Get<UIPassStep>();
    if (!step || index >= int(stepRows_.size())) return;
    const auto& row = *stepRows_[size_t(index)];
    step->Show(row, RewardManager::GetPassCoin(), row.Step <= LocalPrefs::GetQelPassSeenRewardLevel(), MainCamera,
               {this, &PassScene::Refresh});
}

void QelPassScene::OnNewCoins() {
    const int reached = GameUtil::GetReachedPassStep(group_, RewardManager::GetPassCoin());
    if (reached < LocalPrefs::GetQelPassSeenRewardLevel()) LocalPrefs::SetQelPassSeenRewardLevel(reached); // a new pass
    if (reached > LocalPrefs::GetQelPassSeenRewardLevel()) {
        if (!reveal_) reveal_ = StartSequence(RevealEach());
    } else if (!reveal_ && !stepRows_.empty())
        steps->MoveToIndex(std::clamp(GameUtil::GetPassFocusStep() - 2, 0, int(stepRows_.size()) - 1));
}

Sequence QelPassScene::RevealEach() {
    for (;;) {
        const int reached = GameUtil::GetReachedPassStep(group_, RewardManager::GetPassCoin());
        const int step = LocalPrefs::GetQelPassSeenRewardLevel() + 1;
        if (step > reached) break;
        const bool isFast = reached - step >= 4;
        const int index = step - 2; // the first isn't listed
        steps->MoveToIndex(index);
        co_await Seconds(isFast ? 0.1 : 0.45);
        LocalPrefs::SetQelPassSeenRewardLevel(step);
        steps->RefreshAll();
        if (auto* cell = steps->GetItemByIndex(index)) cell->Get<UIPassStep>()->PlayReached();
        co_await Seconds(isFast ? 0.1 : 0.4);
    }
}

// ---- Medals ----

void QelPassScene::ShowCoins(int coins) {
    const auto* pass = Table::Pass.TryGetPassByGroup(group_);
    const auto* next = GameUtil::GetPassRewardStepForPoints(group_, coins);
    if (!pass || !next) return;
    const auto* before = Table::PassReward.TryGetPassRewardById(next->PreId);
    const bool isBeyond = coins >= next->GoalCount && ServerData::IsHeldPassPurchased() && pass->RepeatReqPoint > 0;
    const int start = isBeyond ? next->GoalCount : before ? before->GoalCount : 0;
    const int goal = isBeyond ? pass->RepeatReqPoint : next->GoalCount - start;
    const int value = isBeyond ? coins - start : std::clamp(coins - start, 0, goal);
    labelCurStep->SetText(std::to_string(next->Step - 1));
    labelProgress->SetText(Text::Format(TableManager::GetLocaleText(PassText::Progress), value, goal));
    gauge->SetValue(goal > 0 ? std::min(float(value) / float(goal), 1.0f) : 1);
    objGoldReddot->SetActive(isBeyond && value >= goal);
}

void QelPassScene::OnClicked_Get() {
    SoundManager::PlayButtonSound();
    const int lastGoal = Table::PassReward.GetFinalGoalCountByGroup(group_);
    if (ServerData::IsHeldPassPurchased() && RewardManager::GetPassCoin() < lastGoal)
        return PassPopups::OpenTickets({this, &QelPassScene::OnCoinsBrought});
    const auto* pass = Table::Pass.TryGetPassByGroup(group_);
    const int times = pass && ServerData::IsHeldPassPurchased() ? ServerData::GetRepeatRewardCount() : 0;
    if (times == 0) {
        PopupScene::ShowToast(TableManager::GetLocaleText(PassText::MoreMedals), 2);
        return uiTab->SelectTab(Quests);
    }
    const auto lines =
        GameUtil::ClaimReward(GameUtil::ClaimOfRepeats(*pass),
                              {pass->RepeatDataGroupType, pass->RepeatRewardId, pass->RepeatRewardCount * times});
    if (!lines) return;
    RewardManager::OpenRewardResultDefault(TableManager::GetLocaleText(PassText::RepeatTitle),
                                           pass->RepeatDataGroupType, pass->RepeatRewardId, *lines, {});
    Refresh();
}

// ---- A shop ----

void BattlePassScene::ShowRewards() {
    const size_t before = productRows_.size();
    productRows_.clear();
    std::ranges::copy_if(Table::Shop.GetPassshopProducts(), std::back_inserter(productRows_),
                         [this](const auto* row) { return row->Group == group_ && row->IsActive; });
    if (before == productRows_.size() && before > 0)
        products->RefreshAll();
    else
        products->Init(int(productRows_.size()), 0, {this, &BattlePassScene::FillProduct});
}

void BattlePassScene::FillProduct(ReuseScrollItem* cell, int index) {
    if (auto* item = cell->Get<UIShopBaseItem>(); item && index < int(productRows_.size()))
        item->SetProduct(productRows_[size_t(index)], {this, &PassScene::Refresh});
}

void BattlePassScene::ShowCoins(int coins) {
    labelProgress->SetText(Text::Format("{0:N0}", coins));
}
