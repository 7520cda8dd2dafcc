/*
 * Draws the trail of a pass and lights up the steps that were reached but not yet seen. The number
 * of the last step seen is kept in LocalPrefs and shared by both types: the trail raises it step
 * by step, and each cell compares its own step with it to decide whether it is lit. Setup loads
 * the rows, and ShowState then either redraws the cells or starts the reveal. The reveal and the
 * running light are sequences that exclude each other, so the light is stopped before a reveal
 * starts.
 */
#include "scenes/passes/PassTrack.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/events/PassState.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/passes/PassRewards.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/PassCells.h"
#include "scenes/passes/PassScene.h"
#include "scenes/passes/UIAnimationController.h"
#include "tables/Pass.h"
#include "tables/TableManager.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "ui/UISlotItemTooltip.h"
#include "util/LocalPrefs.h"

DESCRIBED(UIPassStep)
DESCRIBED(UIPassTrack)

namespace {
constexpr float GlintAt = 1.3f, ShineStartsAt = 0.16f, ShineEndsAt = 1.2f; // Seconds in their clips.
constexpr float FastSpeed = 3.5f;
constexpr float RevealSeconds = 0.85f;
constexpr int MostOneByOne = 4;
constexpr float SlotScale = 1.15f; // Of a reward on the trail; friends are larger.

// One number serves for whichever pass is on, with no group stored beside it. ShowState of the
// trail lowers it when it is ahead of the medals.
int GetSeen() {
    return LocalPrefs::GetQelPassSeenRewardLevel();
}
}

// ---- A step ----

bool UIPassStep::IsLast() const {
    return row_ && row_->NextId == 0;
}

// Needs row_, so Show must have run. With step 4 seen, step 5 stays dark even if the medals
// suffice, until RevealStep stores 5. The check of the medals keeps steps dark while the stored
// number is still that of a pass that was further on.
bool UIPassStep::IsUnlocked() const {
    return row_->Step <= GetSeen() && RewardManager::GetPassCoin() >= row_->GoalCount;
}

void UIPassStep::Show(const Table::tb_PassReward& row) {
    row_ = &row;
    look->ShowGroup(row.Group);
    // The first row stands for the pass itself, so the row with Step 2 is labelled 1.
    if (labelStep) labelStep->SetText(std::to_string(row.Step - 1));
    if (animation) {
        // Cells are reused for other rows, so the clips of the previous row are reset first. A lit
        // step then takes the end of its Gauge clip at once, without playing it.
        animation->ResetClips();
        if (IsUnlocked()) {
            animation->Play(Gauge);
            animation->Finish();
            if (IsLast() && Passes::IsHeldPurchased()) animation->Play(PurchaseIdle);
        }
    }
    ShowState();
}

void UIPassStep::ShowState() {
    if (stone && !IsLast())
        stone->SetSpriteName(Passes::GetSpriteName(row_->Group, IsUnlocked() ? "Step_Reached" : "Step"));
    // The lock also stays on after the purchase until the trail has played its unlocking, and on
    // the last step until that is lit.
    SetShown(objLock, !Passes::IsHeldPurchased() || Passes::IsUnlockDue() || (IsLast() && !IsUnlocked()));
    for (const PassSide side : {PassSide::Free, PassSide::Paid}) ShowSide(side);
}

void UIPassStep::ShowSide(PassSide which) {
    const bool isPaid = which == PassSide::Paid;
    const Side& side = isPaid ? paid : free;
    if (!side.slot) return SetShown(side.done, isPaid && Passes::IsHeldPurchased()); // The pass's cell.
    const auto [type, id, count] = row_->GetReward(which);
    side.cell->GetObject()->SetActive(type != DataGroupType::None);
    if (type == DataGroupType::None) return;
    side.slot->SetItemWithTooltip(type, id, count, TooltipArrow::UpLeft,
                                  GetObject()->GetAbove<PassScene>()->MainCamera);
    // A friend gets 1.15 + 0.2 = 1.35 here.
    const float size = type == DataGroupType::Character ? SlotScale + 0.2f : SlotScale;
    if (labelStep)
        side.slot->GetObject()->SetLocalScale({size, size, 1}); // The first and the last have their own room.

    const bool isReceived = Passes::IsRewardReceived(row_->Id, which);
    const bool isReady = IsUnlocked() && !isReceived; // Without the pass, a tap on a paid one says what it requires.
    const bool isBright = isReady && (!isPaid || Passes::IsHeldPurchased());
    side.cell->SetSpriteName(Passes::GetSpriteName(row_->Group, isReceived ? "CellDone"
                                                                : isBright ? "CellReady"
                                                                : isPaid   ? "CellPaid"
                                                                           : "Cell"));
    side.claim->SetActive(isReady);
    side.done->SetActive(isReceived);
}

// The seen step must be stored before this, or ShowState would draw the cell dark again.
// RevealStep keeps that order.
void UIPassStep::PlayReached(float speed) {
    if (!animation) return ShowState();
    animation->Play(Gauge, {this, &UIPassStep::ShowState});
    animation->SetSpeed(speed);
}
void UIPassStep::PlayGlint() {
    if (!animation || IsLast() || !IsUnlocked()) return;
    ShowState(); // A clip that is skipped raises no event.
    animation->Finish();
    animation->Play(Gauge);
    animation->SetTime(GlintAt);
}
void UIPassStep::PlayUnlock() {
    if (animation && !IsLast()) animation->Play(Unlock, {this, &UIPassStep::ShowState});
}
void UIPassStep::PlayShine() {
    if (!animation) return;
    animation->Play(Idle);
    animation->SetTime(ShineStartsAt);
}
// A cell that isn't paused was not lit by the light, or has been finished since, and is left
// alone.
void UIPassStep::EndShine() {
    if (!animation || !animation->IsPaused()) return;
    animation->SetTime(ShineEndsAt);
    animation->Resume();
}
// Checks for Idle so that a Gauge or Unlock clip under way is not cut short.
void UIPassStep::StopShine() {
    if (animation && animation->GetCurrentClipName() == PassClip::Idle) animation->Finish();
}

// The keys are events of the clips, and unknown ones are ignored. The pause is what holds a cell
// lit until EndShine resumes it.
void UIPassStep::OnRecvAnimationEv(std::string_view key) {
    if (key == "refresh")
        ShowState();
    else if (key == "sound" &&
             animation->GetCurrentTime() < GlintAt) // A glint begins later in the clip, and is silent.
        SoundManager::PlaySound(PassSound::Step);
    else if (key == "pause")
        animation->Pause();
}

void UIPassStep::Claim(PassSide which) {
    const bool isPaid = which == PassSide::Paid;
    const Side& side = isPaid ? paid : free;
    SoundManager::PlayButtonSound();
    // Asked before the other conditions, so that a tap without the pass gets an answer instead of
    // nothing.
    if (isPaid && !Passes::IsHeldPurchased())
        return PopupScene::ShowToast(TableManager::GetLocaleText(PassText::NeedsPass));
    const auto* screen = GetObject()->GetAbove<PassScene>();
    if (!row_ || !side.claim || !IsUnlocked() || !screen || screen->IsBusy()) return;
    const auto reward = row_->GetReward(which);
    const auto lines = Rewards::ClaimReward(Rewards::ClaimOf(*row_, which), reward);
    // Without a result nothing was claimed, so neither stamp nor window appears.
    if (!lines) return;
    if (!Rewards::IsSpecialKind(reward.type, reward.id)) return Passes::PlayStamp(side.done);
    const auto title = isPaid && IsLast() ? PassText::LastRewardTitle : PassText::RewardTitle;
    RewardResults::OpenDefault(TableManager::GetLocaleText(title), reward.type, reward.id, *lines, {});
}

void UIPassStep::OnClicked_GetFree() {
    Claim(PassSide::Free);
}
void UIPassStep::OnClicked_GetPurchase() {
    Claim(PassSide::Paid);
}
void UIPassStep::OnClicked_Pass() {
    // Called by name, as the method is private in PassScene. The text must match the name listed
    // in its DESCRIBE.
    if (auto* screen = GetObject()->GetAbove<SceneController>()) screen->CallMethod("OnClicked_Purchase");
}

// ---- The trail ----

void UIPassTrack::Setup(int group) {
    group_ = group;
    rows_.clear();
    if (const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(group)) rows_ = *rows;
    std::vector<ReuseTableItemInfo> cells;
    // Picks the kind of cell: 0 for the first row, 2 for the last, 1 for those between. A single
    // row counts as the first.
    for (const auto* row : rows_) cells.emplace_back(row->PreId == 0 ? 0 : row->NextId == 0 ? 2 : 1);
    table->Clear();
    table->Init(std::move(cells), {this, &UIPassTrack::GetRowLength}, {this, &UIPassTrack::Fill});
    ShowNow();
    // Steps count from 1 and rows from 0. A reveal that has just begun scrolls the list itself, so
    // the jump is left out then.
    if (const int step = Passes::GetFocusStep(); step > 0 && !reveal_) table->JumpToIndex(step - 1);
    StartShine();
}

void UIPassTrack::ShowState() {
    // A running reveal changes the cells itself and asks for another ShowState at its end.
    if (reveal_ || rows_.empty()) return;
    // If 12 was stored and the medals now reach step 3, 3 is stored, and later steps can light up
    // again.
    if (const int reached = Passes::GetReachedStep(group_, RewardManager::GetPassCoin()); reached < GetSeen()) {
        LocalPrefs::SetQelPassSeenRewardLevel(reached); // Another pass has begun.
        table->RefreshAll();
    }
    ForEachInView([](UIPassStep& step) { step.ShowState(); });
    // An unlocking that is due starts the sequence even when no new step was reached.
    if (GetRevealable() <= GetSeen() && !Passes::IsUnlockDue()) return;
    StopShine();
    StartSequence(reveal_, Reveal());
}

int UIPassTrack::GetRowLength(int, int, ReuseTableItem* original) {
    return original->GetWidget()->Width();
}

void UIPassTrack::Fill(ReuseTableItem* cell, int index) {
    if (auto* step = cell->Get<UIPassStep>()) step->Show(*rows_[size_t(index)]);
}

void UIPassTrack::OnShown() {
    ReuseScrollList* view = table->GetDragScrollView();
    view->AddDragMovedListener({this, &UIPassTrack::OnDragMove});
    view->onStoppedMoving.Add({this, &UIPassTrack::StartShine});
}

void UIPassTrack::OnHidden() {
    ReuseScrollList* view = table->GetDragScrollView();
    view->RemoveDragMovedListener({this, &UIPassTrack::OnDragMove});
    view->onStoppedMoving.Remove({this, &UIPassTrack::StartShine});
    // Reveal switches scrolling off and turns it on again near its end, which it doesn't get to if
    // it is cut short.
    view->SetEnabled(true);
    StopShine();
}

template <class F> void UIPassTrack::ForEachInView(F act) {
    const auto cells = table->GetActiveRows();
    for (const auto& cell : cells)
        if (auto* step = cell ? cell->Get<UIPassStep>() : nullptr) act(*step);
}

// ---- New steps light up ----

int UIPassTrack::GetRevealable() const {
    const int reached = Passes::GetReachedStep(group_, RewardManager::GetPassCoin());
    // With 30 rows and enough medals for all, this is 29 without the pass and 30 with it, so the
    // purchase makes the last step due.
    return Passes::IsHeldPurchased() ? reached : std::min(reached, int(rows_.size()) - 1);
}

Sequence UIPassTrack::Reveal() {
    while (PopupScene::GetOpenPopupCount() > 0) co_await NextFrame();
    table->GetScrollView()->SetEnabled(false);
    // Without the pass, last can be one less than reached. With 30 rows, 27 seen and 30 reached,
    // steps 28 and 29 light up, then the view moves on to 30 and leaves it dark.
    const int first = GetSeen(), last = GetRevealable();
    const int reached = Passes::GetReachedStep(group_, RewardManager::GetPassCoin()); // The view goes there, too.
    table->JumpToIndex(first - 1);
    co_await NextFrame();
    if (Passes::IsUnlockDue()) {
        ForEachInView([](UIPassStep& step) { step.PlayUnlock(); });
        // Stored before the wait, so an interruption during that second doesn't leave it unset.
        // The refresh afterwards redraws the locks.
        LocalPrefs::SetQelPassPaidRevealShown(true);
        co_await Seconds(1);
        table->RefreshAll();
    }

    // From step 3 to 7 is four steps, which go one by one. From 3 to 8 is five, and the short cut
    // is taken if the row of step 8 is out of view.
    if (reached - first > MostOneByOne && table->IsRowOutOfView(reached - 1, 1))
        co_await RevealEnds(reached, last);
    else
        for (int step = first + 1; step <= reached; ++step) {
            co_await MoveTo(step - 1, 0);
            if (step > last) break;
            RevealStep(step, 1);
            co_await Seconds(RevealSeconds);
        }
    ForEachInView([](UIPassStep& step) { step.PlayGlint(); });
    co_await Seconds(1);
    table->GetScrollView()->SetEnabled(true);
    // StartShine would refuse here, as reveal_ is still set while this sequence runs.
    if (!Passes::IsHeldPurchased()) StartSequence(shine_, Shine());
    StateWatch::ShowAgain();
}

// Those in view light up quickly, the last ones one by one, and those between them unseen.
Sequence UIPassTrack::RevealEnds(int reached, int last) {
    constexpr float quick = 0.6f, passing = 0.05f, atTheEnd = 0.7f; // Seconds for each step.
    // Read before the loop, since RevealStep raises the stored number and the length of the whole
    // way is needed below.
    const int first = GetSeen();
    for (int step = first + 1; step <= last; ++step) {
        RevealStep(step, FastSpeed);
        if (table->IsRowOutOfView(step - 1, 0)) break;
        co_await Seconds(quick);
    }
    // With 3 seen and 20 reached, if step 6 is the first out of view, the number goes from 6 to
    // 17. The view then travels 17 * 0.05 = 0.85 seconds, and 18 to 20 light up one by one. The
    // maximum keeps the number from falling back.
    LocalPrefs::SetQelPassSeenRewardLevel(std::max(GetSeen(), reached - 3));
    table->RefreshAll();
    co_await MoveTo(GetSeen() - 1, float(reached - first) * passing);
    while (GetSeen() < last) {
        RevealStep(GetSeen() + 1, 1);
        co_await Seconds(GetSeen() == int(rows_.size()) ? atTheEnd : RevealSeconds);
    }
}

Sequence UIPassTrack::MoveTo(int index, float seconds) {
    constexpr float longest = 1.5f; // A touch ends the movement, which then doesn't call back.
    // Set before the list starts to move, so that a callback that comes at once is not
    // overwritten.
    isMoving_ = true;
    const Action done{this, [this] { isMoving_ = false; }};
    if (seconds > 0)
        table->MoveToIndexWithCurve(Curve::Linear(), index, seconds, 0, done);
    else
        table->MoveToIndex(index, done);
    // A movement of 0.85 seconds is waited for at most 2.35, so a missing callback can't hold up
    // the reveal for good.
    for (float left = seconds + longest; isMoving_ && left > 0; left -= Time::Delta()) co_await NextFrame();
}

void UIPassTrack::RevealStep(int step, float speed) {
    // Stored first, because the cell reads it when it redraws. A step without a cell in the list
    // just counts as seen, and Show draws it lit once it scrolls in.
    LocalPrefs::SetQelPassSeenRewardLevel(step);
    auto* row = table->GetRowByDataIndex(step - 1);
    if (auto* cell = row ? row->Get<UIPassStep>() : nullptr) cell->PlayReached(speed);
}

// ---- The light ----

void UIPassTrack::StartShine() {
    // Also runs whenever the list comes to rest, so the old light is ended before a new one
    // begins.
    StopShine();
    if (!reveal_ && !Passes::IsHeldPurchased() && !rows_.empty()) StartSequence(shine_, Shine());
}

void UIPassTrack::StopShine() {
    StopSequence(shine_);
    // The stopped sequence can no longer call EndShine, so cells that are paused in their light
    // are finished here.
    ForEachInView([](UIPassStep& step) { step.StopShine(); });
    tweenPos->GetObject()->SetActive(false);
}

Sequence UIPassTrack::Shine() {
    constexpr float pause = 1, held = 0.9f, rest = 5; // Seconds; the light crosses a view in one.
    while (true) {
        co_await Seconds(pause);
        // Fetched anew in each round, as the list may show other cells by then.
        const auto cells = table->GetActiveRows();
        const float length = float(table->GetViewLength());
        const auto placeOf = [&](const Ref<ReuseTableItem>& cell) {
            return tweenPos->GetObject()->Parent()->ToLocal(cell->GetObject()->Position()).x;
        };
        tweenPos->from.x = placeOf(cells.front());
        tweenPos->to.x = std::max(placeOf(cells.back()), length / 2);
        // Keeps the speed at one view length per second: from -600 to 500 in a view of 1000 takes
        // 1.1 seconds.
        tweenPos->duration = (tweenPos->to.x - tweenPos->from.x) / length;
        tweenPos->GetObject()->SetActive(true);
        tweenPos->ResetToStart();
        tweenPos->PlayForward();
        for (const auto& cell : cells) {
            auto* step = cell ? cell->Get<UIPassStep>() : nullptr;
            if (!step) continue;
            step->PlayShine(); // They light up faster than the light moves.
            // Half the time the light needs for the cell: 0.1 seconds for a width of 200 in a view
            // of 1000.
            co_await Seconds(float(step->GetWidget()->Width()) / 2 / length);
        }
        co_await Seconds(held);
        ForEachInView([](UIPassStep& step) { step.EndShine(); });
        co_await Seconds(rest);
        tweenPos->GetObject()->SetActive(false);
    }
}

void UIPassTrack::OnDragMove(Vector3 move) {
    constexpr int mostBeyondEnds = 200;
    if (move.x == 0) return;
    const int offset = table->GetScrollOffset(), end = table->GetContent()->Width() - table->GetViewLength();
    // With content of 3000 and a view of 1000, end is 2000, and the drag is let go at -200 or
    // 2200.
    if (offset <= -mostBeyondEnds || offset >= end + mostBeyondEnds) table->GetScrollView()->Press(false);
    // The cells shift under the light, whose path was worked out for their old places. It starts
    // again when the list stops.
    StopShine();
}
