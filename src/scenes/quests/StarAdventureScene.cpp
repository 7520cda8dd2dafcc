/*
 * Shows the trail of steps beside a gauge that grows as stars are used, with the missions that use
 * them. A claim passes through Claim and OnClaimed; for a mission, ShowProgress then flies stars
 * from the counter to the end of the gauge, and ShowSpentStars brings the screen in line with the
 * user data. If the missions differ by then, ChangeMissionList swaps the cells. The shown star
 * count and the place of the gauge are kept apart from the user data, because they lag behind it
 * while stars fly. Init must run before StartWith, since it counts the steps.
 */
#include "scenes/quests/StarAdventureScene.h"
#include "core/SoundManager.h"
#include "engine/animation/Movers.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/Scrolling.h"
#include "rules/goods/RewardRules.h"
#include "rules/quests/QuestRules.h"
#include "rules/quests/SavedStarAdventure.h"
#include "rules/stages/PlayState.h"
#include "tables/StarAdventure.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/PopupScene.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/RewardResults.h"
#include "ui/ScreenLayout.h"
#include "userdata/UserData.h"
#include "util/PoolManager.h"

DESCRIBED(StarAdventureScene)
DESCRIBED(PopupStarAdventureGuide)

namespace {
constexpr float MilestoneEdgeOffset = 125; // Between each end of the gauge and the stone beside it.
// A larger price still flies at most this many, and each star then stands for several.
constexpr int MostStarsInAir = 10;
constexpr float StarPause = 0.1f, MissionPause = 0.1f, ChangePause = 0.2f;
constexpr std::string_view RewardTitle = "STARS_REWARD", MissionsTitle = "STARS_MISSIONS", EndTitle = "STARS_END";
constexpr std::string_view CloseSound = "popup-close", StarSound = "star-1", MissionSound = "page";
constexpr std::string_view FlyingStar = "Star_Fly",
                           Landing = "Money_Land"; // Without a star, which would stay behind as the gauge grows.

RewardStateType StateOf(const Table::tb_StarAdventure& row) {
    return UserData::SavedStarAdventure::GetRewardState(row.Id);
}
// ShowProgress waits on this before it lets the missions change, so that the swap doesn't play
// behind a reward.
bool IsRewardShown() {
    using enum PopupId;
    constexpr std::array popups{RewardResult, RewardSelectPiece, PurchaseSkinInfo, RewardCharacter};
    return RewardResults::IsRunning() || std::ranges::any_of(popups, PopupScene::IsActive);
}
}

Camera* StarAdventureScene::GetCamera() {
    const StarAdventureScene* screen = GetInstance();
    return screen ? screen->MainCamera.Get() : nullptr;
}

void StarAdventureScene::Init() {
    SceneSingleton::Init();
    stepCount_ = int(Table::StarAdventure.Steps.size());
    // The stones are one cell apart, so there is one gap fewer than there are stones. Five steps
    // in cells 200 wide give 200 * 4 + 2 * 125 = 1050.
    const float length = achieveItemGrid->GetGrid().cellWidth * float(stepCount_ - 1) + 2 * MilestoneEdgeOffset;
    spriteMaxGauge->SetWidth(int(length));
    achieveItemGrid->Init(stepCount_, 0, {this, &StarAdventureScene::FillStep});
    // Once the player drags the trail, no step is sought any more. Otherwise OnScreenChanged would
    // pull the trail back.
    achieveItemGrid->GetScrollView()->onDragStarted.Add({this, [this] { soughtIndex_ = -1; }});
}

void StarAdventureScene::StartWith(const SceneParam* param) {
    SetSceneActive(true);
    if (stepCount_ == 0) return Log::Error("star adventure: expected steps, found none");
    for (const auto& object : {objLeftMove, objRightMove, objGaugeEffect}) object->SetActive(false);
    isMissionListAnimating = false;
    // The cells now match the current missions, so a ShowSpentStars that follows finds no
    // difference and doesn't start ChangeMissionList.
    BuildMissionList(true);
    ShowNow();
    // The parameter is an index into the steps, not the Id of a step.
    StartSequence(start_, MoveToStart(param ? param->value1 : GetPendingIndex()));
}

void StarAdventureScene::ShowState() {
    for (const auto& cell : missionCells_)
        if (cell) cell->ShowState();
    // A refresh in the middle of a claim, a flight or a swap would move the gauge and the counter
    // to their final values too early.
    if (!rememberedMissionCell_ && !progress_ && !change_) ShowSpentStars(); // Else they are still on their way.
}

Sequence StarAdventureScene::MoveToStart(int index) {
    co_await NextFrame(); // The view gets its size in the first frame.
    achieveItemGrid->GetScrollView()->InvalidateBounds();
    MoveToMilestone(index);
}

void StarAdventureScene::OnScreenChanged() {
    SceneSingleton::OnScreenChanged();
    // A new screen size shifts what is in view, so the last sought step is sought again. After a
    // drag the index is -1, and the trail stays where the player left it.
    if (IsSceneActive() && soughtIndex_ >= 0) StartSequence(start_, MoveToStart(soughtIndex_));
}

bool StarAdventureScene::IsMoving() const {
    // While MoveToStart waits for its first frame the grid is still at rest, so the pending
    // sequence has to count as moving too.
    return start_ || achieveItemGrid->IsMoving();
}

void StarAdventureScene::CloseScene() {
    SoundManager::PlaySound(CloseSound);
    achieveItemGrid->SetScrollPosition(0);
    SceneSingleton::CloseScene();
}

void StarAdventureScene::OnHidden() {
    // ShowProgress and ChangeMissionList lower these flags only when they reach their ends. They
    // are stopped here, so their cleanup has to be done for them.
    isProgressRunning = isMissionListAnimating = false;
    for (auto* effects : {&flyingStars_, &arrivals_})
        for (const FxRef& star : std::exchange(*effects, {})) FxManager::StopFx(star);
    StopAllSequences();
    ScrollView* view = achieveItemGrid->GetScrollView();
    view->momentum = {};
    // ShowProgress may have been stopped after it turned the view off, which would leave the trail
    // impossible to drag.
    view->SetEnabled(true);
}

// ---- Steps ----

void StarAdventureScene::FillStep(ReuseScrollItem* cell, int index) {
    if (auto* step = cell->Get<UIStarAdventureAchieveItem>())
        step->Setup(index < stepCount_ ? Table::StarAdventure.Steps[size_t(index)]->Id : 0, index);
}

// The count serves as an index: with three steps reached, 0 to 2 are behind the player and 3 is
// the next. When all are reached it is one past the last step, which MoveToMilestone clamps.
int StarAdventureScene::GetCurrentIndex() const {
    const auto isReached = [](const auto* step) { return StateOf(*step) != RewardStateType::None; };
    return int(std::ranges::count_if(Table::StarAdventure.Steps, isReached));
}
// If the first two rewards are received and the next two wait, this gives 2, while GetCurrentIndex
// gives 4.
int StarAdventureScene::GetPendingIndex() const {
    const auto& steps = Table::StarAdventure.Steps;
    const auto waits = [](const auto* step) { return StateOf(*step) == RewardStateType::Achieved; };
    const auto pending = std::ranges::find_if(steps, waits);
    return pending == steps.end() ? GetCurrentIndex() : int(pending - steps.begin());
}

void StarAdventureScene::MoveToMilestone(int index) {
    // Needs at least one step, because std::clamp doesn't allow an upper bound of -1 below the
    // lower bound of 0.
    const int last = stepCount_ - 1;
    soughtIndex_ = index = std::clamp(index, 0, last);
    // The first and last steps ask for the margin that the gauge has beyond its outer stones, so
    // that its ends can be seen as well.
    achieveItemGrid->MoveToIndexWithMargin(index, {index == 0 || index == last ? MilestoneEdgeOffset : 0, 0});
}

void StarAdventureScene::MoveToMilestoneById(int stepId) {
    const auto& steps = Table::StarAdventure.Steps;
    const auto found = std::ranges::find(steps, stepId, &Table::tb_StarAdventure::Id);
    // An unknown Id leaves the trail where it is.
    if (found != steps.end()) MoveToMilestone(int(found - steps.begin()));
}

void StarAdventureScene::OnFixedStep() {
    // The arrows lead back to the player's place on the trail. At most one is shown, and none
    // while that place is in view.
    const bool isInView = ScreenLayout::IsInView(MainCamera, objMyStarPos);
    const bool isToTheRight = MainCamera->GetObject()->Position().x <= objMyStarPos->Position().x;
    objRightMove->SetActive(!isInView && isToTheRight);
    objLeftMove->SetActive(!isInView && !isToTheRight);
}

void StarAdventureScene::OnClicked_LeftMove() {
    objLeftMove->SetActive(false);
    MoveToMilestone(GetCurrentIndex());
}
void StarAdventureScene::OnClicked_RightMove() {
    objRightMove->SetActive(false);
    MoveToMilestone(GetCurrentIndex());
}
void StarAdventureScene::OnClicked_Guide() {
    PopupScene::Show(PopupId::StarAdventureGuide);
}

// ---- The gauge ----

float StarAdventureScene::Segment::PlaceOf(float usedStars) const {
    // For a segment that begins at star 10, is 20 stars long, starts at 325 and is 200 wide, 15
    // stars lie at 325 + 200 * 5 / 20 = 375. A segment without stars gives its end, which avoids a
    // division by zero.
    return stars > 0 ? start + width * (usedStars - float(firstStar)) / float(stars) : start + width;
}
int StarAdventureScene::Segment::StarsAt(float place) const {
    // The inverse of PlaceOf: in the same segment, 375 gives 10 + 50 * 20 / 200 = 15. Rounding
    // matters, since a sum of small float steps may end just below a whole star.
    return firstStar + int(std::nearbyint((place - start) * float(stars) / width));
}

// Reads currentStep_, which ShowSpentStars must have set before.
StarAdventureScene::Segment StarAdventureScene::GetSegment() const {
    const auto& steps = Table::StarAdventure.Steps;
    const auto index = std::ranges::find(steps, currentStep_) - steps.begin();
    // No stone lies before the first one, so its segment covers just the edge, from 0 to 125. The
    // segment of the second step starts at 125 and is one cell wide.
    if (index == 0) return {0, currentStep_->Point, 0, MilestoneEdgeOffset};
    const int before = steps[size_t(index - 1)]->Point;
    const float cell = achieveItemGrid->GetGrid().cellWidth;
    return {before, currentStep_->Point - before, cell * float(index - 1) + MilestoneEdgeOffset, cell};
}

void StarAdventureScene::RefreshUsedStars() {
    const int used = UserData::GetUsedStarCount();
    ShowUsedStars(used, used < 1 ? 0 : GetSegment().PlaceOf(float(used)));
}

void StarAdventureScene::ShowUsedStars(int stars, float place) {
    // Stars beyond the last step would lead past the end of the gauge.
    gaugePlace_ = std::min(place, float(spriteMaxGauge->Width()));
    labelCurStar->SetText(std::to_string(stars));
    tableCurStar->RepositionNow();
    // Below 1 the whole-number width would be 0, so the sprite is hidden. The markers still move,
    // since the arrows and the flying stars depend on them.
    spriteCurGauge->SetEnabled(gaugePlace_ >= 1);
    spriteCurGauge->SetWidth(int(gaugePlace_));
    for (const auto& marker : {objMyStarPos, objGaugeEffect}) marker->SetLocalPosition({gaugePlace_, 0, 0});
}

void StarAdventureScene::DecreaseShownStars(int count) {
    // The user data already has the final count, and the shown one may not fall below it: with 20
    // shown and 13 left, a decrease of 10 stops at 13.
    shownAvailableStars_ = std::max(shownAvailableStars_ - count, PlayState::GetAvailableStarCount());
    labelCurStarCount->SetText(std::to_string(shownAvailableStars_));
    // Stars may leave faster than the icon's motion ends, so each one restarts it.
    twPosStarIcon->ResetToStart();
    twPosStarIcon->PlayForward();
}

// ---- Claims ----

void StarAdventureScene::ReceiveRewardWithResult(int rowId, const Action& onDone) {
    const auto* row = Table::StarAdventure.TryGetActiveStarAdventureById(rowId);
    // Without the screen or an active row nothing is claimed, and onDone doesn't run.
    if (StarAdventureScene* screen = GetInstance(); screen && row) screen->Claim(*row, true, onDone);
}

void StarAdventureScene::OnRewardMissionSlot(MissionCell* slot) {
    StarAdventureScene* screen = GetInstance();
    // A second mission would overwrite the remembered cell while the charms of the first are still
    // being shown.
    if (!screen || screen->IsCharacterPartRewardPending()) return;
    // Remembered before the claim, so that a ShowState in the meantime leaves the gauge and the
    // counter alone.
    screen->rememberedMissionCell_ = slot;
    const auto& row = *slot->Row();
    // A special reward opens the results first, and the cell plays its clip after them. Others
    // play it as soon as the claim succeeds.
    const bool isSpecial = Rewards::IsSpecialKind(row.DataGroupType, row.RewardId);
    const auto state = isSpecial ? MissionCell::AniState::RewardCharacterPart : MissionCell::AniState::RewardNormal;
    screen->Claim(row, isSpecial, {slot, [slot, state] {
                                       if (slot->GetObject()->IsActive()) slot->PlayState(state); // It may be gone.
                                   }});
}

bool StarAdventureScene::IsCharacterPartRewardPending() const {
    const auto* row = rememberedMissionCell_ ? rememberedMissionCell_->Row() : nullptr;
    return row && Rewards::IsCharacterPart(row->DataGroupType, row->RewardId);
}

void StarAdventureScene::Claim(const Table::tb_StarAdventure& row, bool showsResult, const Action& onDone) {
    // Must be read before ClaimReward takes the price. ShowProgress gets the number of stars from
    // the difference: 20 before and 13 after make 7.
    shownAvailableStars_ = PlayState::GetAvailableStarCount(); // The new stars fly from here.
    const auto rewards =
        Rewards::ClaimReward(Rewards::ClaimOf(row), {row.DataGroupType, row.RewardId, row.RewardCount});
    // During a flight ShowProgress controls where the trail is, and a move would shift the gauge
    // away from the stars' targets.
    if (row.IsStepRow() && !progress_) MoveToMilestoneById(row.Id);
    if (!rewards) {
        // A failed claim forgets its mission, or ShowState would hold back its refresh from then
        // on. onDone doesn't run.
        rememberedMissionCell_ = nullptr;
        return;
    }
    const Action done{this, [this, isMission = row.MissionGroupId != 0, onDone] { OnClaimed(isMission, onDone); }};
    if (showsResult)
        RewardResults::OpenDefault(TableManager::GetLocaleText(RewardTitle), row.DataGroupType, row.RewardId, *rewards,
                                   done);
    else
        done();
}

void StarAdventureScene::OnClaimed(bool isMission, const Action& onDone) {
    // Cleared before onDone, so that the next mission can be chosen and ShowState may refresh
    // again.
    rememberedMissionCell_ = nullptr;
    if (isMission && IsSceneActive()) {
        // Another mission may be claimed while stars still fly. Only the sequence is stopped; the
        // stars stay in flyingStars_, and the new run counts them in.
        StopSequence(progress_);
        StartSequence(progress_, ShowProgress());
    }
    onDone();
}

// ---- Stars fly into the gauge ----

Sequence StarAdventureScene::ShowProgress() {
    ScrollView* view = achieveItemGrid->GetScrollView();
    view->Press(false); // A drag would stop the list before it shows the player's place.
    view->SetEnabled(false);
    // The targets are computed from world positions, so the trail has to come to rest before the
    // first star leaves.
    if (!ScreenLayout::IsInView(MainCamera, objMyStarPos)) MoveToMilestone(GetCurrentIndex());
    while (IsMoving()) co_await NextFrame();

    isProgressRunning = true;
    labelCurStarCount->SetText(std::to_string(shownAvailableStars_));
    SoundManager::PlaySound(StarSound);
    const Segment segment = GetSegment();
    const int spent = std::max(shownAvailableStars_ - PlayState::GetAvailableStarCount(), 0);
    // Stars of an earlier claim use up part of the limit: with 4 in the air and 7 spent, 6 new
    // ones fly.
    const int inAir = int(flyingStars_.size()), stars = std::min(spent, std::max(MostStarsInAir - inAir, 0));
    const float goal = segment.PlaceOf(float(UserData::GetUsedStarCount()));
    // All stars in the air share the way that is left, old and new alike. From 100 to a goal of
    // 200, with 4 flying and 6 to come, each moves the gauge by 10, and the first new one aims at
    // 140.
    gaugeStep_ = inAir + stars > 0 ? (goal - gaugePlace_) / float(inAir + stars) : 0;
    // Each star flies to where the gauge ends when it arrives.
    const float first = gaugePlace_ + gaugeStep_ * float(inAir);
    // Keeps the usual distance to the last star of the earlier claim.
    if (inAir > 0) co_await Seconds(StarPause);
    for (int i = 0; i < stars; ++i) {
        // The division drops the remainder: 25 stars spent on 10 flying ones take off 2 each, 20
        // in all.
        DecreaseShownStars(spent / stars);
        FlyStar(transformEffect->ToLocal(objMyStarPos->Parent()->ToWorld({first + gaugeStep_ * float(i), 0, 0})));
        co_await Seconds(StarPause);
    }
    // Takes off what the division left over, or the whole price if the air was already full.
    // DecreaseShownStars stops at the true count.
    if (shownAvailableStars_ > PlayState::GetAvailableStarCount()) DecreaseShownStars(spent);
    while (!flyingStars_.empty()) co_await NextFrame();
    constexpr float longestArrival = 1; // Seconds; an effect may never end.
    for (float time = 0; time < longestArrival && IsArriving(); time += Time::Delta()) co_await NextFrame();
    arrivals_.clear();
    isProgressRunning = false;
    objGaugeEffect->SetActive(false);
    while (IsRewardShown()) co_await NextFrame();
    // Only now does currentStep_ advance. Until here every star was measured in the segment in
    // which the flight began.
    ShowSpentStars();
    MoveToMilestone(GetCurrentIndex());
    view->SetEnabled(true);
}

void StarAdventureScene::FlyStar(Vector3 target) {
    const Vector3 from = transformEffect->ToLocal(twPosStarIcon->GetObject()->Position());
    const FxRef star = FxManager::PlayFx(FlyingStar, {.parent = transformEffect, .position = from});
    if (!star) return OnStarArrived(star); // Without an effect the star arrives at once.
    flyingStars_.push_back(star);
    // The control point is straight above or below the target at the icon's height, so the star
    // leaves sideways and bends towards the gauge.
    BezierMover::BeginWithControlPoints(star->GetObject(), duration, from, {target.x, from.y, 0}, target, fxCurve,
                                        {this, [this, star] { OnStarArrived(star); }});
}

void StarAdventureScene::OnStarArrived(const FxRef& star) {
    std::erase(flyingStars_, star);
    FxManager::StopFx(star);
    // Read before ShowUsedStars moves the marker, so the landing plays where the star was sent.
    const Vector3 end = transformEffect->ToLocal(objMyStarPos->Position());
    if (FxInstance* arrival = FxManager::PlayFx(Landing, {.parent = transformEffect, .position = end}))
        arrivals_.emplace_back(arrival);
    const Segment segment = GetSegment();
    const float place = gaugePlace_ + gaugeStep_;
    const int used = UserData::GetUsedStarCount();
    // The number follows the gauge but may not pass the stars really used. The inner min keeps the
    // lower bound from exceeding the upper one, as std::clamp requires.
    ShowUsedStars(std::clamp(segment.StarsAt(place), std::min(segment.firstStar, used), used), place);
    objGaugeEffect->SetActive(true);
}

bool StarAdventureScene::IsArriving() const {
    return std::ranges::any_of(arrivals_, [](const FxRef& arrival) { return bool(arrival); });
}

void StarAdventureScene::ShowSpentStars() {
    shownAvailableStars_ = PlayState::GetAvailableStarCount();
    labelCurStarCount->SetText(std::to_string(shownAvailableStars_));
    // Has to come before RefreshUsedStars, which measures the gauge in the segment of this step.
    currentStep_ = Table::StarAdventure.GetStepForStarCount(UserData::GetUsedStarCount());
    RefreshUsedStars();
    achieveItemGrid->RefreshAll();
    const auto rowOf = [](const auto& cell) { return cell ? cell->Row() : nullptr; };
    // Rows are compared in order. A cell that is gone counts as null, so it also leads to a new
    // list.
    if (std::ranges::equal(missionCells_, Quests::GetCurrentStarAdventureMissions(), {}, rowOf))
        RefreshMissionTitle();
    else
        StartSequence(change_, ChangeMissionList());
}

// ---- Missions ----

void StarAdventureScene::BuildMissionList(bool isShown) {
    // The old cells return to the pool first, so that Spawn can use them again.
    ClearMissionList();
    for (const auto* row : Quests::GetCurrentStarAdventureMissions()) {
        SceneObject* object = PoolManager::Spawn(missionRewardItem, gridMissionReward->GetObject());
        auto* cell = object ? object->Get<MissionCell>() : nullptr;
        if (!cell) return Log::Error("star adventure: expected a template of missions");
        missionCells_.emplace_back(cell);
        cell->Setup(row);
        // ChangeMissionList passes false and brings the cells in one after another itself.
        if (isShown) ShowMission(*cell);
    }
    gridMissionReward->RepositionNow();
    RefreshMissionTitle();
}

bool StarAdventureScene::AreAllMissionsReceived() const {
    // An empty list counts as received too, so a trail without missions gets the title of the end.
    return std::ranges::all_of(
        missionCells_, [](const auto& cell) { return !cell || StateOf(*cell->Row()) == RewardStateType::Received; });
}

// A list that was built stays complete only at the end of the trail.
void StarAdventureScene::RefreshMissionTitle() {
    const auto title = AreAllMissionsReceived() ? EndTitle : MissionsTitle;
    Texts::SetLocaleText(labelMissions, title);
}

void StarAdventureScene::ShowMission(MissionCell& cell) {
    using enum MissionCell::AniState;
    cell.PlayState(StateOf(*cell.Row()) == RewardStateType::Received ? InComplete : InNormal);
}

void StarAdventureScene::ClearMissionList() {
    for (const auto& cell : std::exchange(missionCells_, {})) {
        if (!cell) continue;
        // A pooled cell comes back for another mission, and must not bring along the pose in which
        // its last clip ended.
        cell->ResetLook();
        PoolManager::Despawn(cell->GetObject());
    }
}

Sequence StarAdventureScene::ChangeMissionList() {
    isMissionListAnimating = true;
    SoundManager::PlaySound(MissionSound);
    // Cells may vanish during the pauses, so the size and each cell are checked again on every
    // round.
    for (size_t i = 0; i < missionCells_.size(); ++i) {
        if (missionCells_[i]) missionCells_[i]->PlayState(MissionCell::AniState::Out);
        co_await Seconds(MissionPause);
    }
    // With three missions the old list has 0.3 seconds to leave one by one, and 0.2 more before
    // its cells are despawned.
    co_await Seconds(ChangePause);
    BuildMissionList(false);
    SoundManager::PlaySound(MissionSound);
    for (size_t i = 0; i < missionCells_.size(); ++i) {
        if (missionCells_[i]) ShowMission(*missionCells_[i]);
        co_await Seconds(MissionPause);
    }
    isMissionListAnimating = false;
}
