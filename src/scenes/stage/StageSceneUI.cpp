/*
 * Fills, places and moves the widgets around the board of a stage. BuildHud prepares them for the
 * current stage and ends in ShowState, which reads the stage number, boosters and sound settings
 * again and fits the groups to the screen. Goal counts, turns and points then arrive through
 * setters, while the handlers for options and leaving ask StageScene whether it is playable before
 * they act. For the end there are wreaths, a banner and the fever panel; their running sequences
 * are kept in fields, so that a skip can stop them halfway.
 */
#include "scenes/stage/StageSceneUI.h"
#include "board/StageMissionManager.h"
#include "board/views/ActionNames.h"
#include "board/views/ObjectActionList.h"
#include "board/views/StageMainBoard.h"
#include "core/GameManager.h"
#include "core/SoundManager.h"
#include "engine/animation/Clip.h"
#include "engine/animation/Movers.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/StageMap.h"
#include "scenes/stage/Names.h"
#include "scenes/stage/StageBackground.h"
#include "scenes/stage/StageHudWidgets.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/UIInGameItem.h"
#include "scenes/stage/UIMissionInfo.h"
#include "tables/ItemIngame.h"
#include "tables/Say.h"
#include "ui/FxManager.h"
#include "ui/Icons.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/ScreenLayout.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"
#include "util/PoolManager.h"
#include "util/PopupId.h"

DESCRIBED(StageSceneUI)

namespace {
constexpr std::string_view BonusBegins = "BonusBegins", BonusGrows = "BonusGrows", OptionsFold = "OptionsFold";
constexpr float NumberSeconds = 0.7f;      // Seconds until a number flies.
constexpr Vector3 NumberBend{200, 300, 0}; // Bends the way of the number.
constexpr float MissionWidth = 54;
constexpr float GoalStep = 0.25f; // Seconds from wreath to wreath when all goals are done.
constexpr float MainWidth = 192, MissionsWidth = 246, BoostersWidth = 264; // As in the template.
constexpr float ArrowsHeight = 270;                                        // With the room above them.
constexpr float PlateHeight = 252, DialHeight = -179;                      // For stages that show a score.
}

// ---- Set-up ----

void StageSceneUI::OnCreated() {
    SceneSingleton::OnCreated();
    for (const auto& button : buttonGravity) button->Setup(button->Direction);
    // Slots stay hidden until BuildMissions finds a goal for them.
    for (const auto& mission : arrayMissionInfo) mission->GetObject()->SetActive(false);
    SetScoreItemActive(false);
}

// Goals, turns and points aren't among it: they count when what brings them has arrived.
void StageSceneUI::ShowState() {
    ShowStageNumber();
    for (const auto& button : boosterItem) button->ShowState();
    FitToScreen();
    // Both pictures of a pair read the same setting with opposite signs, so one of the two shows.
    // The same goes for the effects below.
    SetShown(objMusicOn, !LocalPrefs::IsBGMuted());
    SetShown(objMusicOff, LocalPrefs::IsBGMuted());
    SetShown(objSFXOn, !LocalPrefs::IsEffectMuted());
    SetShown(objSFXOff, LocalPrefs::IsEffectMuted());
}

// Undoes what an earlier end may have left (groups moved out, fever panel, banner, skip button)
// and fills the HUD from IngameState and the stage. The StageScene must exist by now, as its
// shownTurns are read without a check.
void StageSceneUI::BuildHud() {
    ResetHudTweens();
    BuildMissions();
    SetTurnCount(StageScene::GetInstance()->shownTurns);

    const bool isOccupy = IngameState::CurrentType == IngameType::Occupy;
    uiScoreInfo->GetObject()->SetActive(IngameState::IsNormalType());
    if (IngameState::IsNormalType() && IngameState::GetStageMap()) {
        const StageSetupData& setup = IngameState::GetStageMap()->SetupData;
        uiScoreInfo->Setup(setup.StarScore1, setup.StarScore2, setup.StarScore3);
    }
    if (uiOccupyScoreInfo) {
        uiOccupyScoreInfo->GetObject()->SetActive(isOccupy);
        if (isOccupy) uiOccupyScoreInfo->Setup(IngameState::Foothold, 0);
    }
    if (uiRunningRankScoreInfo) uiRunningRankScoreInfo->GetObject()->SetActive(false);
    // A stage without a score gets a shorter plate: 252 - 60 = 192. The dial rises by half the
    // difference, from -179 to -149, to stay in proportion.
    const float noScore = IngameState::IsNormalType() || isOccupy ? 0 : 60; // The height of the score.
    sheetMain->SetHeight(Maths::Round(PlateHeight - noScore));
    dial->SetLocalPosition({dial->LocalPosition().x, DialHeight + noScore / 2, 0});
    SetScoreItemActive(false);

    BuildBoosters();
    ApplyModeDecor();
    ApplyAllowedGravity();
    ShowOptions(false);
    SetShown(objFeverSkip, false);
    SetShown(aniLevelClear, false);
    ShowState();
}

// Narrow boards and wide screens leave room for larger groups. In upright windows they stand above and below the board.
void StageSceneUI::FitToScreen() {
    const auto upright = StageMainBoard::FitUpright();
    const auto fit = [&](SceneObject& group, float room, float largest) {
        // Outside upright windows the scale is the room divided by the group's width in the
        // template, held between 1 and the group's limit. With 240 units on the left groupMain
        // gets 240 / 192 = 1.25; with 300 it would get 1.56 and is cut to 1.35. An upright window
        // gives all groups the same hudScale and ignores both arguments.
        const float scale = upright ? upright->hudScale : Maths::Clamp(room, 1.0f, largest);
        group.SetLocalScale({scale, scale, 1});
    };
    const auto [left, right] = StageMainBoard::GetRoomBeside();
    const Rect screen = ScreenLayout::GetAdjustedSafeArea();
    fit(*groupMain, left / MainWidth, 1.35f);
    fit(*groupMissions, right / MissionsWidth, 1.3f);
    fit(*groupBoosters, right / BoostersWidth, 1.2f);
    // The arrows go by the shape of the screen instead of the room beside the board: 16:9 gives 1,
    // 2:1 gives 1.125, and from about 2.13:1 on the limit of 1.2 holds.
    fit(*groupGravity, screen.width / screen.height * 9 / 16, 1.2f);
    fit(*groupOptions, 1, 1);
    fit(*aniLevelClear->GetObject(), 1, 1);
    // This must follow the fitting of groupOptions, whose scale it takes. That scale is hudScale
    // in upright windows and 1 otherwise.
    PlaceGravity(upright.has_value(), groupOptions->LocalScale().x);
    // Beside the tools if the board comes down so far that it leaves no room above them.
    const bool isBeside = upright && !upright->HasFriend();
    objFeverSkip->SetLocalPosition(isBeside ? Vector3{-350, 62, 0} : Vector3{-130, 138, 0});
    FxManager::FitAll();
}

// Between the turns and the goals, or below the goals.
void StageSceneUI::PlaceGravity(bool isUpright, float scale) {
    constexpr Vector2 middle{128, 26}; // From the middle of the arrows to where the group is pinned.
    pinGravity->side = isUpright ? Pivot::Top : Pivot::Right;
    // At scale 1 this is (-27, -135) + (128, 26) = (101, -109). The whole offset is multiplied, so
    // the arrows keep their place between groups that grow by the same scale.
    pinGravity->offset =
        isUpright ? (Vector2{(MainWidth - MissionsWidth) / 2, -ArrowsHeight / 2} + middle) * scale : Vector2();
    pinGravity->UpdateNow();
    for (const auto& tween : tweenHud) { // Each group leaves by the nearest edge.
        constexpr float way = 320;
        const bool isAtTop = isUpright && tween->GetObject() == groupGravity;
        // The sign of the old target tells left from right and survives repeated calls, since only
        // the length is written anew. The gravity group has x = 0 after an upright layout and
        // counts as right, which is the side it is pinned to once the window is wide again.
        tween->to = (isAtTop ? Vector3{0, way, 0} : Vector3{tween->to.x < 0 ? -way : way, 0, 0}) * scale;
    }
}

void StageSceneUI::BuildMissions() {
    for (const auto& slot : arrayMissionInfo) slot->GetObject()->SetActive(false);
    const auto& missions = StageMissionManager::GetMissions();
    const float scale = missions.size() < arrayMissionInfo.size() ? 1.25f : 1; // Four goals need more room.
    for (const MissionInfo& mission : missions) {
        // A goal without a slot or a type is passed over. The cast turns a negative index into a
        // huge number, so one comparison covers both ends of the range.
        if (size_t(mission.index) >= arrayMissionInfo.size() || mission.missionType == MissionType::Invalid) continue;
        UIMissionInfo& slot = *arrayMissionInfo[size_t(mission.index)];
        slot.GetObject()->SetActive(true);
        slot.GetObject()->SetLocalScale({scale, scale, 1});
        slot.Setup(mission);
    }
    // The cells grow with the slots: 54 * 1.25 = 67.5 before rounding. Slots must be switched on
    // and the width set before RepositionNow lays them out.
    gridMission->cellWidth = Maths::Round(MissionWidth * scale);
    gridMission->GetObject()->SetActive(true);
    gridMission->RepositionNow();
    // ShowFeverPanel returns at once while objFever is on, so it has to be off again before the
    // next bonus.
    SetShown(objFever, false);
}

void StageSceneUI::ShowStageNumber() {
    labelStageId->SetText(
        Say(StageText::Number, Stages::GetShownNumber(IngameState::CurrentType, UserData::GetCurrentStageId())));
}

void StageSceneUI::BuildBoosters() {
    const int stageId = UserData::GetCurrentStageId();
    // A null list means no restriction, as in stage types other than Normal. Then the start stage
    // of the item alone decides.
    const auto* offered =
        IngameState::CurrentType == IngameType::Normal ? GameManager::GetItemListForLevel(false, stageId) : nullptr;
    for (size_t i = 0; i < boosterItem.size(); ++i) {
        const int itemId = Boosters::GetIngameIdBySlot(int(i));
        const auto* row = Table::ItemIngame.TryGetItemIngameById(itemId);
        const int lockStage = row ? row->StartStageID : 0;
        const bool isOffered = !offered || std::ranges::find(*offered, itemId) != offered->end();
        // With a StartStageID of 12 the slot is locked in stage 11 and open from stage 12 on,
        // provided the list offers the item. An item without a row has lock stage 0 and isn't held
        // back by it.
        boosterItem[i]->Setup(int(i), itemId, isOffered && stageId >= lockStage, false, lockStage);
    }
}

void StageSceneUI::ApplyModeDecor() {
    const bool isOccupy = IngameState::CurrentType == IngameType::Occupy; // Fields are marked by how hard they are.
    for (SpriteWidget* mark : {spriteMode.Get(), spriteGravityMode.Get()})
        mark->SetSpriteName("Marks/Mode_" + (isOccupy ? GetDifficultyName() : GetModeName()));
}

SceneObject* StageSceneUI::GetTurnCountTransform() const {
    return labelTurnCount->GetObject();
}
SceneObject* StageSceneUI::GetMissionSlotTransform(int index) const {
    return size_t(index) < arrayMissionInfo.size() ? arrayMissionInfo[size_t(index)]->GetObject() : nullptr;
}

// The text and the reference are taken by value because the sequence goes on after the caller's
// arguments are gone. The number grows in, stands for NumberSeconds, then flies for the duration
// of the NumberFlight action; a caller that waits for the end goes on when it has landed. Without
// a target nothing is shown and the sequence ends at once.
Sequence StageSceneUI::FlyNumber(std::string text, Ref<SceneObject> target, int itemId) {
    const UseRef<SceneObject> number =
        target ? PoolManager::SpawnAsset(AssetCategory::UI, "FlyingNumber", panelFX) : nullptr;
    if (!number) co_return; // The number counts all the same.
    number->GetBelow<Label>()->SetText(text);
    SceneObject* icon = number->FindChild("icon");
    icon->SetActive(itemId != 0);
    if (itemId != 0) Icons::ShowItem(itemId, icon->Get<SpriteWidget>());
    SoundManager::PlaySound("turn-bonus");
    TweenScale::Begin(number, 0.25f, {0.3f, 0.3f, 1}, {1, 1, 1});
    co_await Seconds(NumberSeconds);
    const ObjectAction* flight = ObjectActionList::GetSelfNamedAction(ActionName::NumberFlight);
    // Number and target are checked again, as either may have gone during the wait. Without the
    // action the number vanishes where it stands.
    if (number && target && flight) {
        // The target hangs elsewhere in the scene, so its position is converted to the coordinates
        // of panelFX, in which the number moves.
        const Vector3 start = number->LocalPosition(), end = panelFX->ToLocal(target->Position());
        BezierMover::BeginWithControlPoints(number, flight->Duration, start, start + NumberBend, end,
                                            flight->AnimCurve);
        // The action's options hold the final scale (vector 1) and the delay before shrinking
        // (float 0).
        auto* shrink = TweenScale::Begin(number, flight->Duration, flight->GetOptionVector(1));
        shrink->delay = flight->GetOptionFloat(0);
        shrink->curve = flight->AnimCurve;
        SoundManager::PlaySound("swap");
        co_await Seconds(flight->Duration);
        SoundManager::PlaySound("count");
    }
    PoolManager::Despawn(number);
}

// ---- Goals, turns and points ----

void StageSceneUI::UpdateMissionCount(const MissionInfo& mission, GoalCount count) {
    if (size_t(mission.index) >= arrayMissionInfo.size()) return;
    UIMissionInfo& goal = *arrayMissionInfo[size_t(mission.index)];
    const bool wasTicked = goal.IsTicked();
    goal.UpdateCount(mission, count);
    // Comparing before and after gives one wreath at the moment the goal is reached, not one for
    // every later count. The goal that completes the stage gets none here, because CheerGoals goes
    // round all shown goals.
    if (!wasTicked && goal.IsTicked() && !StageMissionManager::AreAllMissionsComplete()) Wreathe(goal);
}
void StageSceneUI::Wreathe(const UIMissionInfo& goal) {
    wreaths_.emplace_back(FxManager::PlayFx("Goal_Reached", {.parent = goal.GetIcon(), .layer = SortingLayer::UIFx}));
}

// Shows the count and warns while turns are low and goals are still open. With a threshold of 5
// the colour changes at 5, the sound plays, and the effect runs from 5 down to 1 and stops at 0.
void StageSceneUI::SetTurnCount(int turns) {
    labelTurnCount->SetText(std::to_string(turns));
    const int threshold = StageScene::GetInstance()->GetLowTurnThreshold();
    const bool isLow = turns <= threshold && !StageMissionManager::AreAllMissionsComplete();
    labelTurnCount->SetColor(isLow ? StageColor::LowTurns : StageColor::Turns);
    // The exchange stands last, so the flag is set only when the threshold is met exactly.
    // Reaching it again after added turns brings back the colour and the effect, but not the
    // sound.
    if (isLow && turns == threshold && !std::exchange(isLowTurnWarned_, true))
        SoundManager::PlaySound(StageSound::LowTurns);
    SceneObject* dial = labelTurnCount->GetObject()->Parent();
    // The handle is emptied as the effect stops, which lets the next low count start a new one.
    // While it is held no second effect is laid over the first.
    if (!isLow || turns == 0)
        FxManager::StopFx(std::exchange(lowTurnFx_, {}));
    else if (!lowTurnFx_)
        lowTurnFx_ = FxManager::PlayFx("Turn_Low", {.parent = dial, .layer = SortingLayer::UIFx});
}
void StageSceneUI::HopTurnCount() {
    TweenScale::Begin(labelTurnCount->GetObject(), 0.25f, {1.3f, 1.3f, 1}, {1, 1, 1})->method = Easing::EaseOut;
}

void StageSceneUI::AddScore(int points) {
    if (IngameState::IsNormalType()) uiScoreInfo->AddScore(points);
    if (IngameState::CurrentType == IngameType::Occupy && uiOccupyScoreInfo) uiOccupyScoreInfo->AddScore(points);
    // BuildHud switches this panel off, so it counts only if something has switched it on since.
    if (uiRunningRankScoreInfo && uiRunningRankScoreInfo->GetObject()->IsActive())
        uiRunningRankScoreInfo->AddScore(points);
}
void StageSceneUI::FillStars() {
    uiScoreInfo->FillUp();
}

SceneObject* StageSceneUI::GetScoreBoosterTarget() const {
    return aniScoreItem ? aniScoreItem->GetObject() : nullptr;
}
void StageSceneUI::SetScoreItemActive(bool on) {
    // Without the widget the score panels keep their colours as well.
    if (!aniScoreItem) return;
    aniScoreItem->GetObject()->SetActive(on);
    if (on) aniScoreItem->Play(BonusBegins);
    uiScoreInfo->SetBoostColours(on);
    if (uiOccupyScoreInfo) uiOccupyScoreInfo->SetBoostColours(on);
}
float StageSceneUI::GetScoreItemClipLength(bool intro) const {
    const ClipState* clip = aniScoreItem ? aniScoreItem->Find(intro ? BonusBegins : BonusGrows) : nullptr;
    return clip ? clip->Length() : 0;
}
void StageSceneUI::ShowScoreBonus(int percent) {
    if (!aniScoreItem) return;
    // The old sum must be written before the new percent is added. A bonus of 10 and then one of 5
    // shows 0 and 10 first, then 10 and 15.
    labelScoreBoosterDP->SetText(Say(StageText::Bonus, scoreBonus_));
    scoreBonus_ += percent;
    labelScoreBoosterDefault->SetText(Say(StageText::Bonus, scoreBonus_));
    // The sum equals the percent just added when it was 0 before. So the first bonus brings the
    // widget in, and later ones play the growing clip.
    if (scoreBonus_ == percent)
        SetScoreItemActive(true);
    else
        aniScoreItem->Play(BonusGrows);
}

// ---- Gravity ----

UIStageGravityButton* StageSceneUI::GetGravityButton(Direction direction) const {
    for (const auto& button : buttonGravity)
        if (button->Direction == direction) return button;
    return nullptr;
}

void StageSceneUI::SetGravitySelection(Direction direction, bool pending) {
    for (const auto& button : buttonGravity)
        button->SetState(button->Direction != direction ? GravityButtonState::Normal
                         : pending                      ? GravityButtonState::StandBy
                                                        : GravityButtonState::Select);
}

// The words of the maps: "L,R,T,B".
void StageSceneUI::ApplyAllowedGravity() {
    // Directions are bits, and each letter found in the map's text adds its own. "L,R" gives Left
    // | Right, and the arrows for Top and Bottom are locked.
    allowedGravity_ = Direction::Invalid;
    const std::string allowed = IngameState::GetGravityKind();
    constexpr std::pair<char, Direction> words[] = {
        {'L', Direction::Left}, {'R', Direction::Right}, {'T', Direction::Top}, {'B', Direction::Bottom}};
    for (const auto& [word, direction] : words)
        if (allowed.find(word) != std::string::npos) allowedGravity_ = Direction(int(allowedGravity_) | int(direction));
    for (const auto& button : buttonGravity) IsGravityAllowed(button->Direction) ? button->Unlock() : button->Lock();
    SetGravitySelection(Board::GetGravityDirection(), false); // The selection shows how chips fall, allowed or not.
    // Without a turn to make the arrows are hidden.
    groupGravity->SetActive(int(allowedGravity_) & ~int(Board::GetGravityDirection()));
}
bool StageSceneUI::IsGravityAllowed(Direction direction) const {
    return int(allowedGravity_) & int(direction);
}

void StageSceneUI::UpdateGravityButtonLock(Direction direction, bool lock) {
    UIStageGravityButton* button = GetGravityButton(direction);
    // The arrow of the current gravity keeps its state as the selected one. Locking works on any
    // other arrow, but unlocking can't open one that the map forbids.
    if (!button || direction == Board::GetGravityDirection()) return;
    if (lock) return button->Lock();
    if (!IsGravityAllowed(direction)) return;
    button->Unlock();
    button->SetState(GravityButtonState::Normal);
}

// ---- Boosters ----

UIInGameBoosterItem* StageSceneUI::GetBoosterButton(int index) const {
    return size_t(index) < boosterItem.size() ? boosterItem[size_t(index)].Get() : nullptr;
}

// ---- The end of a stage ----

void StageSceneUI::CheerGoals() {
    StartSequence(cheerRoutine_, PlayGoalsReached());
}
// Hidden slots cost no time. Four goals take one second, the pause after the last wreath included.
Sequence StageSceneUI::PlayGoalsReached() {
    for (const auto& goal : arrayMissionInfo) {
        if (!goal->GetObject()->IsActive()) continue;
        Wreathe(*goal);
        co_await Seconds(GoalStep);
    }
}

// A banner still running is stopped without calling back, as its callback has just been replaced.
void StageSceneUI::ShowLevelClear(const Action& callback) {
    onLevelClearDone_ = callback;
    StopSequence(levelClearRoutine_);
    StartSequence(levelClearRoutine_, PlayLevelClear());
}
Sequence StageSceneUI::PlayLevelClear() {
    SoundManager::PlaySound(StageSound::Clear);
    // Over the whole screen: the panel of the other effects grows with the board.
    FxManager::PlayFx("Stage_Clear", {.parent = GetObject(), .layer = SortingLayer::UIFx});
    SetShown(aniLevelClear, true);
    if (aniLevelClear && aniLevelClear->Play()) co_await Seconds(aniLevelClear->clip->Length);
    // EndLevelClear stops whatever this field holds. It is emptied first, or the sequence would
    // stop itself before the callback is reached.
    levelClearRoutine_ = nullptr;
    EndLevelClear();
}
void StageSceneUI::EndLevelClear() {
    StopSequence(std::exchange(levelClearRoutine_, nullptr));
    SetShown(aniLevelClear, false);
    // The callback is taken out of the field before it runs, so it is called once per banner, and
    // it may itself show another banner.
    std::exchange(onLevelClearDone_, {})();
}

void StageSceneUI::ShowFeverPanel() {
    if (!objFever || objFever->IsActiveSelf()) return;
    objFever->SetActive(true);
    gridMission->GetObject()->SetActive(false);
    StopSequence(cheerRoutine_); // The player may have skipped it.
    // The cheering is stopped first, since it could add another wreath after the list has been
    // emptied.
    for (const auto& wreath : std::exchange(wreaths_, {})) FxManager::StopFx(wreath);
}
void StageSceneUI::SetFeverCount(int count) {
    feverCount_ = count;
    if (labelFeverCount) labelFeverCount->SetText(std::to_string(count));
}
void StageSceneUI::SetFeverSkipVisible(bool visible) {
    SetShown(objFeverSkip, visible);
}
void StageSceneUI::OnClicked_FeverSkip() {
    SoundManager::PlayButtonSound();
    SkipBonus();
}
void StageSceneUI::SkipBonus() {
    // The bonus decides whether it can be skipped; if not, button and banner stay. Otherwise
    // ending the banner also runs its waiting callback, so the stage goes on at once.
    if (!StageScene::GetInstance()->bonus.Skip()) return;
    SetFeverSkipVisible(false);
    EndLevelClear();
}

void StageSceneUI::ResetHudTweens() {
    for (const auto& way : tweenHud) {
        way->ResetToStart();
        way->SetEnabled(false);
    }
}
void StageSceneUI::PlayHudTweens(float duration) {
    const ObjectAction* action = ObjectActionList::GetSelfNamedAction(ActionName::HudMove);
    for (const auto& way : tweenHud) {
        way->duration = duration;
        if (action) way->curve = action->AnimCurve;
        way->PlayForward();
    }
}
// Unlike ResetHudTweens, this doesn't send the groups back to their start.
void StageSceneUI::StopHudTweens() {
    for (const auto& way : tweenHud) way->SetEnabled(false);
}

// ---- Options ----

void StageSceneUI::ShowOptions(bool isOpen) {
    // A call that changes nothing ends here. That lets BuildHud and CheckCloseOption close the
    // options without a click being heard when they are closed already.
    if (std::exchange(isOptionOpen_, isOpen) == isOpen) return;
    SoundManager::PlayButtonSound();
    // A fold still under way would hide the panel at its end, even if it has been opened again in
    // the meantime.
    StopSequence(foldRoutine_);
    objOptionOpen->SetActive(false);
    objOptionOpen->SetActive(true); // Its clip unfolds it on each start.
    if (!isOpen) StartSequence(foldRoutine_, FoldOptions());
}
Sequence StageSceneUI::FoldOptions() {
    auto* player = objOptionOpen->Get<ClipPlayer>();
    // The panel must be active for its clip to play, so it is hidden only after the fold has
    // ended.
    player->Play(OptionsFold);
    while (player->IsPlaying(OptionsFold)) co_await NextFrame();
    objOptionOpen->SetActive(false);
}
void StageSceneUI::CheckCloseOption() {
    ShowOptions(false);
}
void StageSceneUI::OnClicked_OptionOnOff() {
    StageScene* stage = StageScene::GetInstance();
    if (!stage || !stage->IsPlayable()) return;
    // Opening drops a move the player has begun, so that it isn't carried out behind the panel.
    if (!isOptionOpen_) stage->CancelPendingInput();
    ShowOptions(!isOptionOpen_);
}

void StageSceneUI::OnClicked_MusicOnOff() {
    // The setting is read before it changes, so a muted state means that this click switches the
    // music on.
    SoundManager::PlaySound(LocalPrefs::IsBGMuted() ? "toggle-on" : "toggle-off");
    SoundManager::SetMusicMuted(!LocalPrefs::IsBGMuted());
}
void StageSceneUI::OnClicked_SfxOnOff() {
    SoundManager::PlaySound(LocalPrefs::IsEffectMuted() ? "toggle-on" : "toggle-off");
    SoundManager::SetEffectsMuted(!LocalPrefs::IsEffectMuted());
}

void StageSceneUI::OpenExitPopup() {
    const StageScene* stage = StageScene::GetInstance();
    if (!stage || !stage->IsPlayable()) return;
    ShowOptions(false);
    if (PopupScene::Open(PopupId::StageExit, {}, true)) return;
    const auto leave = [] { // The popup is damaged, but the player must be able to leave.
        // The stage is fetched anew when the answer comes, not captured when the question opens.
        // Giving up comes before leaving, while the stage is still there.
        StageScene::GetInstance()->GiveUpByExit();
        StageScene::GetInstance()->LeaveToLobby();
    };
    PopupScene::OpenQuestion(StageText::LeavingCosts, StageText::Leave, leave);
}
