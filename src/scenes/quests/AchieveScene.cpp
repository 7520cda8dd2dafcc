/*
 * Lists the current step of each achievement chain under the open tab and plays the claiming of a
 * reward. A tab change sets up the list, ShowState refreshes counts and rows, and FillSlot binds a
 * row to a quest from questIds_. A tap reaches OnReceive, which claims first and then starts
 * ShowReceived for the show. While that sequence, receive_, is running, the rows are not rebuilt
 * and no second claim is accepted; at its end it rebuilds the list itself.
 */
#include "scenes/quests/AchieveScene.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/RewardRules.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestRules.h"
#include "rules/quests/SavedQuest.h"
#include "scenes/quests/UIReward.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "ui/Icons.h"
#include "ui/RewardResults.h"
#include "ui/TextColors.h"
#include "ui/UIAnimations.h"
#include "ui/UISlotItem.h"
#include "ui/UISlotItemTooltip.h"
#include "ui/UITab.h"

DESCRIBED(UISlotAchieve)
DESCRIBED(AchieveScene)

namespace {
constexpr std::string_view CloseSound = "popup-close", ReceiveSound = "select";
constexpr std::string_view DoneText = "QUESTS_DONE", RewardTitle = "QUESTS_REWARD";

RewardStateType StateOf(int questId) {
    return UserData::SavedQuest::GetQuestState(questId);
}
// Claimable quests come first, completed ones last.
bool ComesBefore(int questId, int otherId) {
    // Pairs compare by rank, then by id. A claimable quest 30 gives (0, 30) and stands before an
    // unfinished quest 5 with (1, 5); a received quest 2 with (2, 2) comes after both.
    const auto rank = [](int id) {
        const RewardStateType state = StateOf(id);
        return state == RewardStateType::Achieved ? 0 : state == RewardStateType::Received ? 2 : 1;
    };
    return std::pair(rank(questId), questId) < std::pair(rank(otherId), otherId);
}
}

// ---- A row ----

void UISlotAchieve::Setup(int questId, Camera* camera) {
    row_ = Table::Quest.TryGetActiveQuestById(questId);
    // An id without an active quest leaves the old look but a null row, and OnReceive ignores a
    // slot without a row.
    if (!row_) return;
    Icons::Show(spriteIcon, "Icons", row_->Icon);
    labelTitle->SetText(fmt::format("{} ({}/{})", QuestManager::GetQuestDescription(questId), row_->Step,
                                    QuestManager::GetChainLength(questId)));
    slotItem->SetItemWithTooltip(row_->DataGroupType, row_->RewardId, row_->RewardCount, TooltipArrow::DownRight,
                                 camera, SlotLook::Boxes);
    const RewardStateType state = StateOf(questId);
    // Only the end of a chain is shown as done. A received step that has a successor goes on below
    // and appears as a Normal row.
    if (state == RewardStateType::Received && !QuestManager::HasNextStep(questId, row_->Step)) return ShowDone();
    const auto* record = UserData::SavedQuest::GetSavedAchieveQuest(row_->QuestConditionType, row_->ConnectId);
    const int value = record ? record->value : 0;
    // The divisor is at least 1, so a goal of 0 can't divide by zero. A value of 150 for a goal of
    // 100 gives 1.5, cut to a full bar, while the label still reads 150/100.
    sliderProgress->SetValue(std::clamp(float(value) / float(std::max(row_->QuestGoalCount, 1)), 0.0f, 1.0f));
    labelProgress->SetText(Text::Format("{0:N0}/{1:N0}", value, row_->QuestGoalCount));
    ShowState(state == RewardStateType::Achieved ? SlotState::Achieve : SlotState::Normal);
}

void UISlotAchieve::ShowState(SlotState state) {
    // Indexed by SlotState: Normal, Achieve, Complete, Received. A new state needs its look at the
    // same place here.
    constexpr std::string_view looks[] = {"Row", "Row_Ready", "Row_Done", "Row"};
    constexpr int toReward = 640, toButton = 430;
    // Every state but Normal may show an object from objState, so the bar and title are made
    // narrower for it.
    const int width = state == SlotState::Normal ? toReward : toButton;
    Get<SpriteWidget>()->SetSpriteName(looks[size_t(state)]);
    sliderProgress->foreground->Get<SpriteWidget>()->SetSpriteName(state == SlotState::Normal ? "Ui/GaugeFill_Leaf"
                                                                                              : "Ui/GaugeFill_Gold");
    sliderProgress->Get<Widget>()->SetWidth(width);
    labelTitle->SetWidth(width);
    labelTitle->SetColor(state == SlotState::Normal || state == SlotState::Achieve ? TextColor::Ink : TextColor::Good);
    // The list has no entry for Normal, hence the shift by one: Complete is 2 and switches on
    // entry 1. Normal is 0, matches none and switches all off.
    for (size_t i = 0; i < objState.size(); ++i) objState[i]->SetActive(i + 1 == size_t(state));
}

void UISlotAchieve::ShowDone() {
    ShowState(SlotState::Complete);
    sliderProgress->SetValue(1);
    labelProgress->SetText(TableManager::GetLocaleText(DoneText));
}

SceneObject* UISlotAchieve::GetRewardIconTransform() const {
    return slotItem->GetObject();
}

// Runs as a part of ShowReceived, which waits for it. The row passes through Received, and the end
// of a chain goes on to Complete with its stamp.
Sequence UISlotAchieve::PlayReceived(bool isLastStep) {
    constexpr float pause = 0.1f;
    ShowState(SlotState::Received);
    co_await Seconds(pause);
    if (isLastStep) {
        ShowState(SlotState::Complete);
        stampAnimation->Play();
        while (stampAnimation->IsPlaying()) co_await NextFrame();
        // Only after the stamp has landed do the full bar and the closing text appear.
        ShowDone();
    } else if (StateOf(row_->Id) == RewardStateType::Achieved)
        co_return; // The next step can be claimed at once.
    if (animationSlot->Play()) co_await Seconds(animationSlot->Clips().front()->Length());
}

// ---- The screen ----

void AchieveScene::StartWith(const SceneParam* param) {
    SetSceneActive(true);
    const auto* quest = param ? Table::Quest.TryGetActiveQuestById(param->value1) : nullptr;
    if (quest) SoundManager::PlayButtonSound(); // As if its tab were tapped.
    // Title types count from 1 and tabs from 0, so type 3 opens tab 2. Without a quest the first
    // tab opens.
    tabAchieves->SelectTab(quest ? int(quest->QuestTitleType) - 1 : 0);
    // Relies on the tab's selection having filled questIds_. The list holds only the step each
    // chain has come to, so for any other step nothing is found and the list isn't moved.
    if (const auto found = std::ranges::find(questIds_, quest ? quest->Id : 0); found != questIds_.end())
        reuseScrollGrid->MoveToIndex(int(found - questIds_.begin()));
}

void AchieveScene::OnHidden() {
    tabAchieves->ClearSelection(); // The next visit then selects again, and fills the list.
}

void AchieveScene::CloseScene() {
    SoundManager::PlaySound(CloseSound);
    // The base is named outright; a plain call would come back to this method without end.
    SceneSingleton::CloseScene();
}

void AchieveScene::OnChangedTab(int index) {
    StopSequence(receive_); // Its row goes.
    // A stopped ShowReceived doesn't reach its own last lines, so the flying reward is hidden and
    // input switched on again here.
    uIReward->GetObject()->SetActive(false);
    SetCameraEventSystemsEnabled(true);
    // With no tab selected the tidying above is still wanted, but there is no list to fill.
    if (index < 0) return;
    reuseScrollGrid->Init(0, 0, {this, &AchieveScene::FillSlot});
    ShowNow();
}

void AchieveScene::ShowState() {
    ShowCounts();
    // The counts may change while a reward is being shown, but new rows would replace the one that
    // is playing.
    if (!receive_) ShowQuests();
}

void AchieveScene::ShowCounts() {
    labelTotalAchieveCount->SetText(
        fmt::format("{}/{}", QuestManager::GetTotalClearedStepCount(), QuestManager::GetTotalQuestCount()));
    for (size_t i = 0; i < labelTabCount.size(); ++i) {
        const auto title = QuestTitleType(i + 1);
        labelTabCount[i]->SetText(
            fmt::format("{}/{}", QuestManager::GetClearedStepCount(title), QuestManager::GetQuestCount(title)));
        tabAchieves->SetReddot(int(i), UserData::HasQuestRewardToReceive(title));
    }
}

void AchieveScene::ShowQuests() {
    questIds_.clear();
    // If the tab has no chains the list stays empty and the count becomes 0.
    if (const auto* chains = QuestManager::GetChainKeys(QuestTitleType(tabAchieves->CurrentIndex() + 1)))
        for (const int chain : *chains) questIds_.push_back(QuestManager::GetCurrentQuestId(chain));
    std::ranges::sort(questIds_, ComesBefore);
    reuseScrollGrid->SetCount(int(questIds_.size()));
}

void AchieveScene::FillSlot(ReuseScrollItem* item, int index) {
    auto* slot = item->Get<UISlotAchieve>();
    if (!slot || index >= int(questIds_.size())) return;
    // Set on every fill, as the list makes and reuses the cells.
    slot->onReceive = {this, &AchieveScene::OnReceive};
    slot->Setup(questIds_[size_t(index)], MainCamera);
}

void AchieveScene::OnReceive(UISlotAchieve* slot) {
    const auto* row = slot->Row();
    if (receive_ || !row) return;
    SoundManager::PlaySound(ReceiveSound);
    const std::string description = QuestManager::GetQuestDescription(row->Id);
    const auto rewards =
        Rewards::ClaimReward(Rewards::ClaimOf(*row), {row->DataGroupType, row->RewardId, row->RewardCount});
    // If the claim yields nothing the row stays as it is, and no show starts.
    if (!rewards) return;
    // Special kinds get a result popup of their own; the others fly from the row in ShowReceived.
    // The popup is opened before the sequence starts, so the sequence finds it running and waits.
    if (Rewards::IsSpecialKind(row->DataGroupType, row->RewardId))
        RewardResults::OpenWithDescription(TableManager::GetLocaleText(RewardTitle), description, row->DataGroupType,
                                           row->RewardId, *rewards, {});
    StartSequence(receive_, ShowReceived(slot, *row));
}

// The slot is held by a UseRef and tested again after each wait, since it can vanish meanwhile.
// The row is a plain reference, so it must outlive the sequence; OnReceive passes one from the
// quest table.
Sequence AchieveScene::ShowReceived(UseRef<UISlotAchieve> slot, const Table::tb_Quest& row) {
    // Taps stay off until the show ends; OnChangedTab switches them on if it is stopped early.
    SetCameraEventSystemsEnabled(false);
    while (RewardResults::IsRunning()) co_await NextFrame();
    if (slot && !Rewards::IsSpecialKind(row.DataGroupType, row.RewardId)) {
        uIReward->GetObject()->SetActive(true);
        uIReward->Play(row.DataGroupType, row.RewardId, row.RewardCount, slot->GetRewardIconTransform(), {});
        while (uIReward->isPlaying) co_await NextFrame();
        uIReward->GetObject()->SetActive(false);
    }
    if (slot) co_await slot->PlayReceived(!QuestManager::HasNextStep(row.Id, row.Step));
    SetCameraEventSystemsEnabled(true);
    // Called directly, because ShowState skips the rows as long as receive_ is set.
    ShowQuests();
    reuseScrollGrid->SetScrollPosition(0); // What can be claimed stands there.
}
