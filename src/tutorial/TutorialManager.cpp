/*
 * Starts a lesson when a trigger event finds a due table row, and runs its script as one sequence
 * of steps. The event leads through the loading of the script to Play, whose sequence drives the
 * steps on the TutorialScene overlay. Finishing or skipping saves the result, gives the reward and
 * then ends the lesson, while ending alone saves nothing. Once a completed lesson has ended, a new
 * trigger event is raised, so that another can follow it. current_, steps_ and next_ belong to the
 * running lesson.
 */
#include "tutorial/TutorialManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"
#include "rules/goods/RewardRules.h"
#include "rules/tutorial/SavedTutorial.h"
#include "rules/tutorial/TutorialTriggers.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/Tutorial.h"
#include "tutorial/TutorialScene.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/AssetManager.h"
#include "util/GameEvents.h"
#include "util/PopupId.h"

DESCRIBED(TutorialManager)

namespace {
constexpr double LongestIdleWait = 10, LongestWithoutPopup = 1.5; // Seconds.

// For these triggers RunSteps leaves open popups alone. For the others it closes them before the
// first step.
bool StartsOverPopup(TutorialTrigger trigger) {
    using enum TutorialTrigger;
    return trigger == LevelPopupOpen || trigger == GetZentilLevelPopupOpen || trigger == OverLevelPopupOpen ||
           trigger == GetReward;
}
}

// The comma expression stores the lambda in player and then yields true, so the constant exists
// only for that side effect at program start. The instance is fetched when the lambda is called,
// not here.
const bool TutorialManager::isRegistered_ = (
    player = []() -> Lessons& { return GetInstance(); }, true);

// ---- What starts them ----

void TutorialManager::Init() {
    MakePersistent();
    EventBus::AddListenerWithEvent<TutorialTriggerEvent>({this, &TutorialManager::OnTutorialTrigger});
}

void TutorialManager::OnMainSceneLeft(SceneType) {
    EndTutorial();
    isIntroPlaying = false;
    EventBus::AddListenerWithEvent<TutorialTriggerEvent>({this, &TutorialManager::OnTutorialTrigger});
}

// Events that come during a lesson are dropped. A row whose script can't be loaded is passed over
// for the next due one, but a row that only brings its reward counts as started and ends the
// search.
void TutorialManager::OnTutorialTrigger(TutorialTriggerEvent& event) {
    if (isPlaying) return;
    for (const auto* row : Tutorials::FindDue(event.Trigger, event.TriggerValue))
        if (StartTutorial(*row)) return;
}

// ---- Running ----

bool TutorialManager::StartTutorial(const Table::tb_Tutorial& row) {
    auto steps = TutorialScript::Load(row.ScriptName);
    if (!steps) return false;
    if (steps->empty())
        FinishTutorial(row.Id, false); // It only brings its reward.
    else
        Play(row, std::move(*steps));
    return true;
}

// Only the address of the row is kept, so the row must outlive the lesson.
void TutorialManager::Play(const Table::tb_Tutorial& row, std::vector<TutorialScript::Step> steps) {
    steps_ = std::move(steps);
    current_ = &row;
    next_ = 0;
    isPlaying = true;
    StartSequence(run_, RunScript());
}

// A step that throws ends the lesson without marking it as cleared. The rethrow comes after
// EndTutorial, so the fault doesn't leave isPlaying set.
Sequence TutorialManager::RunScript() {
    std::exception_ptr fault;
    try {
        co_await RunSteps();
    } catch (...) {
        fault = std::current_exception();
    }
    fault ? EndTutorial() : FinishTutorial(current_->Id, false);
    if (fault) std::rethrow_exception(fault);
}

Sequence TutorialManager::RunSteps() {
    co_await NextFrame(); // The tap that started the lesson must not answer it.
    if (!StartsOverPopup(current_->TriggerType)) PopupScene::CloseAllPopups();
    // The index is a member so that JumpOver can move it during a step. At step 3, JumpOver(-1)
    // makes it 2 and the loop's increment runs step 3 again, while JumpOver(1) leaves out step 4.
    for (; next_ < int(steps_.size()); ++next_) {
        co_await WaitFor([] {
            return !SceneLoadingManager::GetInstance().IsSceneTemplateLoading() && !TutorialScene::IsPopupOpen();
        });
        SceneLoadingManager::LoadSceneTemplate(SceneType::Tutorial);
        TutorialScene* scene = TutorialScene::GetInstance();
        if (!scene) throw std::runtime_error("tutorials have no overlay");
        const auto& step = steps_[size_t(next_)];
        // A first step that only waits offers no skip button, even if the lesson can be skipped.
        scene->ShowForTutorial(current_->EnableSkip && (next_ > 0 || !step.onlyWaits));
        // If the lesson doesn't allow skipping, this call does nothing and the step is merely
        // passed over.
        if (step.needsStage && !SceneLoadingManager::IsSceneShown(SceneType::Ingame))
            SkipTutorial(false);
        else
            co_await step.run();
    }
}

void TutorialManager::JumpOver(int steps) {
    int& next = GetInstance().next_;
    next += steps;
    if (next < -1) throw std::runtime_error("it jumps to before its first step");
}

Sequence TutorialManager::WaitFor(Condition condition, bool isForPopup) {
    double idleSince = Time::Now();
    while (!condition()) {
        // Loading and open popups restart the clock, so only idle time counts. If the last popup
        // closes at second 20, a wait for a popup gives up after 21.5 and any other wait after 30.
        if (SceneLoadingManager::IsChangingScene() || SceneLoadingManager::GetInstance().IsSceneTemplateLoading() ||
            AssetManager::ContentLoadingCount > 0 || PopupScene::GetOpenPopupCount() > 0)
            idleSince = Time::Now();
        const double idle = Time::Now() - idleSince;
        if (isForPopup && idle > LongestWithoutPopup) { // The player has closed it.
            TutorialManager& lesson = GetInstance();
            if (lesson.next_ + 1 < int(lesson.steps_.size())) lesson.EndTutorial(); // Else it is learnt.
            co_return;
        }
        if (idle > LongestIdleWait) {
            Log::Warning("tutorial {}: step {} waits in vain", GetInstance().current_->ScriptName, GetInstance().next_);
            GetInstance().EndTutorial();
            co_return;
        }
        co_await NextFrame();
    }
}

std::vector<PopupId> TutorialManager::GetAllowedPopups() const {
    std::vector<PopupId> popups{PopupId::WishLampStart, PopupId::StageExit, PopupId::GameExit, PopupId::Notify};
    for (const auto& step : steps_) popups.insert(popups.end(), step.opened.begin(), step.opened.end());
    return popups;
}

// ---- Ending ----

void TutorialManager::GrantReward() {
    GrantReward(*GetInstance().current_);
}

// A claim that is no longer open is left alone, so a step can give the reward before
// FinishTutorial comes to it.
void TutorialManager::GrantReward(const Table::tb_Tutorial& row) {
    const Rewards::Claim claim = Rewards::ClaimOf(row);
    if (claim.isOpen()) Rewards::ClaimReward(claim, {row.DataGroupType, row.RewardId, row.RewardCount});
}

void TutorialManager::FinishTutorial(int id, bool isSkipped) {
    const auto* row = Table::Tutorial.TryGetTutorialById(id);
    if (!row) return;
    // A lesson that isn't running, such as one without steps, is saved and rewarded too, but
    // EndTutorial isn't called for it.
    const bool isCurrent = current_ && current_->Id == id;
    UserData::Transaction([&] {
        isSkipped ? UserData::SavedTutorial::SetSkipClear(id) : UserData::SavedTutorial::SetClear(id);
        GrantReward(*row);
        // After a skip, the steps not yet done may name other lessons to close, and these are
        // marked as cleared too. After a normal finish next_ is already at the end and nothing is
        // left to mark.
        for (int i = next_; isCurrent && i < int(steps_.size()); ++i)
            if (const int closed = steps_[size_t(i)].closedTutorial) UserData::SavedTutorial::SetClear(closed);
    });
    if (isCurrent) EndTutorial();
}

void TutorialManager::SkipTutorial(bool forced) {
    if (isPlaying && current_ && (forced || current_->EnableSkip)) FinishTutorial(current_->Id, true);
}

void TutorialManager::EndTutorial() {
    // Clearing the flag first turns a second or nested call into a no-op.
    if (!std::exchange(isPlaying, false)) return;
    const int id = current_ ? std::exchange(current_, nullptr)->Id : 0;
    steps_.clear();
    StopSequence(std::exchange(run_, {}));
    if (TutorialScene* scene = TutorialScene::GetInstance()) scene->Clear();
    if (StageSceneUI* hud = StageSceneUI::GetInstance()) hud->ApplyAllowedGravity();
    if (Tutorials::IsTutorialCompleted(id)) StartSequence(RaiseCompleted(id));
}

// Waits until the tap or the notice that ended the lesson is over.
Sequence TutorialManager::RaiseCompleted(int id) {
    isFollowUpDue = true;
    do co_await NextFrame();
    while (PopupScene::IsActive(PopupId::Notify));
    // Reset before the event is raised, because that event may start the next lesson at once.
    isFollowUpDue = false;
    EventBus::GetEvent<TutorialTriggerEvent>()
        .SetTrigger(TutorialTrigger::CompleteTutorial)
        .SetTriggerValue(std::to_string(id))
        .Raise();
}

// ---- The intro ----

void TutorialManager::PlayIntro() {
    SceneLoadingManager::LoadSceneTemplate(SceneType::Tutorial);
    TutorialScene* scene = TutorialScene::GetInstance();
    if (!scene) return;
    isIntroPlaying = true;
    scene->PlayIntro([] {
        isIntroPlaying = false;
        const auto* lobby = LobbyScene::GetInstance();
        if (lobby && SceneLoadingManager::IsSceneShown(SceneType::Lobby)) lobby->PlayZoneSound();
    });
}
