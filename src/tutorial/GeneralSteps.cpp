// Steps that any lesson may use.
#include "core/SceneLoadingManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Controls.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/CharacterLists.h"
#include "rules/passes/WishLamps.h"
#include "rules/plays/StageRules.h"
#include "rules/quests/SavedStarAdventure.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "scenes/lobby/StageButtonInfo.h"
#include "scenes/lobby/WorldMapPopups.h"
#include "scenes/lobby/ZoneInfo.h"
#include "scenes/rewards/PopupRewardCharacter.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tutorial/FindableObjects.h"
#include "tutorial/Steps.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialTouch.h"
#include "ui/BasePopup.h"
#include "ui/FxManager.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/Parsing.h"

using namespace TutorialSteps;
using Pointer = TutorialScene::Pointer;

// ---- What steps share ----

UIFindableObject* TutorialSteps::FindTarget(TutorialTarget target) {
    // The registry may still know a target whose object is switched off, and steps must not point
    // at that. The steps here take null as a reason to do nothing and let the lesson go on.
    UIFindableObject* found = FindableObjectRegistry::Get(target);
    return found && found->GetObject()->IsActive() ? found : nullptr;
}

// Makes a whole cell the target while the tap goes to its button. The cell must have a Widget, and
// a Button below it unless the caller passes one.
UIFindableObject* TutorialSteps::MakeTarget(const SceneObject* cell, Button* button) {
    if (!button) button = cell->GetBelow<Button>();
    // The button may already carry a findable, so size and centre are set on each call and replace
    // whatever it held.
    auto* target = button->GetObject()->GetOrAdd<UIFindableButton>();
    const Rect box = cell->Get<Widget>()->LocalBox();
    target->SetSize({box.width, box.height});
    // The findable sits on the button, so the middle of the cell goes through world space into the
    // button's own. The size is not converted, which fits as long as the two share a scale.
    target->SetCenter(button->GetObject()->ToLocal(cell->ToWorld(Vector3(box.Center()))).XY());
    return target;
}

Sequence TutorialSteps::WaitForTap() {
    // The flag must be raised before this is awaited. If it is already down, there is nothing to
    // wait for and the focus is cleared without a tap.
    co_await Until([] { return !Overlay().isWaitingInput; });
    Overlay().ClearFocus();
}

Sequence TutorialSteps::PointAt(UIFindableObject* target, Words words, Pointer pointer, bool onTargetOnly,
                                DimHoleShape shape) {
    // Without a target no tap could follow, so the step ends here instead of holding up the
    // lesson.
    if (!target) co_return;
    Overlay().CutTargetHole(target, shape, DimHoleEnd::Tap);
    Overlay().ShowFocusMessage(target, words.messageKey, words.characterName, words.position, words.offsetX,
                               words.offsetY);
    Overlay().WaitForTap(target, pointer, onTargetOnly);
    co_await WaitForTap();
}

// Marks several targets at once, and a press on one of them ends the step for all, since they
// share one flag. It raises that flag itself because it does not go through Overlay().WaitForTap.
// The list must hold no null, as each target is dereferenced.
Sequence TutorialSteps::LetChoose(std::vector<UIFindableObject*> targets, bool onTargetOnly) {
    Overlay().isWaitingInput = true;
    Overlay().isScreenTapBlocked = onTargetOnly;
    for (UIFindableObject* target : targets) {
        // The press runs after this loop, when its target may be gone, so it keeps a Ref and tests
        // it. The flag falls first, so the wait ends even then.
        const auto press = [target = Ref(target), onTargetOnly] {
            Overlay().isWaitingInput = false;
            if (target && onTargetOnly) target->InvokeEvents();
        };
        Overlay().CutTargetHole(target, DimHoleShape::Rect, DimHoleEnd::Tap);
        Overlay().AddTargetMarker(target->GetObject(), TutorialScene::GetCameraOf(target->GetObject()),
                                  target->GetFocus(), TutorialTargetMarkType::Arrow, press);
    }
    co_await WaitForTap();
}

// The name of the effect is taken by value because a coroutine can outlive its caller: PlayEffect
// returns the sequence, and a reference into its data could dangle.
Sequence TutorialSteps::PlayEffectAt(TutorialTarget name, std::string effectName, float seconds) {
    const auto* target = FindTarget(name);
    if (!target) co_return;
    // The target and the overlay may be seen by different cameras. The place is therefore carried
    // from one to the other, and then into the overlay's local space, since the effect becomes its
    // child.
    const Vector3 place = TutorialScene::ToOverlay(
        target->GetObject()->Position(), TutorialScene::GetCameraOf(target->GetObject()), *Overlay().MainCamera);
    const FxRef effect = FxManager::PlayFx(effectName, {.parent = Overlay().GetObject(),
                                                        .position = Overlay().GetObject()->ToLocal(place),
                                                        .layer = SortingLayer::UIFx,
                                                        .lifetime = seconds});
    if (effect && !effect->IsLooping()) co_await Seconds(effect->Lifetime());
    FxManager::StopFx(effect);
}

namespace {
// ---- Waiting ----

struct TutorialWaitSecondData {
    float Seconds = 0;
    DESCRIBE_RECORD(TutorialWaitSecondData, void, Seconds)
};
Sequence WaitSecond(TutorialWaitSecondData data) {
    co_await Seconds(data.Seconds);
}

// A popup can be open and still be moving: a character is being revealed, or the world map is
// sliding. A popup with neither component counts as still.
bool IsRevealing(const BasePopup* popup) {
    if (const auto* reveal = popup->Get<PopupRewardCharacter>()) return reveal->IsRevealPlaying();
    const auto* map = popup->Get<PopupWorldmap>();
    return map && map->IsSliding();
}
struct TutorialWaitPopupData {
    ::PopupId PopupId = ::PopupId::None;
    DESCRIBE_RECORD(TutorialWaitPopupData, void, PopupId)
};
Sequence WaitPopup(TutorialWaitPopupData data) {
    const PopupId kind = data.PopupId;
    // At night with no stage left to clear, the lesson is skipped here instead of waiting for the
    // start popup.
    if (kind == PopupId::StageStart && UserData::IsNightMode() && !Stages::HasNightToClear())
        co_return Lessons::Get().SkipTutorial(true);
    // Being open is not enough. While a popup still tweens or reveals, its widgets are not yet at
    // their final places, and a later step would point at the wrong spot.
    const auto isReady = [kind] {
        const auto* popup = PopupScene::GetOpenPopup<BasePopup>(kind);
        return popup && !popup->IsOpenTweenPlaying() && !IsRevealing(popup);
    };
    co_await TutorialManager::WaitFor(isReady, true);
}

struct TutorialWaitSceneData {
    ::SceneType SceneType = ::SceneType::None;
    DESCRIBE_RECORD(TutorialWaitSceneData, void, SceneType)
};
Sequence WaitScene(TutorialWaitSceneData data) {
    const SceneType scene = data.SceneType;
    co_await TutorialManager::WaitFor([scene] { return SceneLoadingManager::IsSceneShown(scene); });
    co_await NextFrame();
}

// Does nothing outside the lobby. Inside it, the dim is lifted while the zone comes in and then
// put back as it was, so a script that had no dim does not gain one.
Sequence WaitZoneLoading() {
    if (!SceneLoadingManager::IsSceneShown(SceneType::Lobby)) co_return;
    const bool wasDimmed = Overlay().IsDimShown();
    Overlay().SetDimActive(false);
    co_await TutorialManager::WaitFor([] {
        // Both instances are asked for again at each check, since either may still be null while
        // the lobby comes up.
        const auto* lobby = LobbyScene::GetInstance();
        const auto* hud = LobbySceneUI::GetInstance();
        return lobby && lobby->currentZoneInfo && hud && !hud->IsZoneTransitionPlaying();
    });
    co_await Seconds(0.2);
    Overlay().SetDimActive(wasDimmed);
}

// ---- Speaking ----

// Named alike, but for the upper edge.
TutorialMessagePivot PivotAt(TutorialMessagePosition position) {
    if (position == TutorialMessagePosition::Up) return TutorialMessagePivot::Top;
    // A position whose text is no pivot's name yields Max, the value that Message also reads as no
    // pivot given.
    return ParseEnum<TutorialMessagePivot>(EnumText(position)).value_or(TutorialMessagePivot::Max);
}
Sequence Message(TutorialMessageData data) {
    // A pivot given in the data wins; only Max is filled in from the position.
    if (data.Pivot == TutorialMessagePivot::Max) data.Pivot = PivotAt(data.Position);
    Overlay().ShowMessage(data);
    if (data.IsWaitTouch) {
        Overlay().WaitForTapAnywhere();
        co_await WaitForTap();
    }
    // Tap and time add up: with both set, the seconds start after the tap. With neither, the
    // script moves on while the message is still up.
    co_await Seconds(data.WaitSeconds);
    // Any value other than 1 leaves the message standing for the steps that follow, until
    // something such as MessageClose hides it.
    if (data.IsAutoClose == 1) Overlay().HideMessage();
}

Sequence MessageClose() {
    Overlay().HideMessage();
    // There is nothing to wait for, but without this keyword the function would not be a coroutine
    // and would have no Sequence to return.
    co_return;
}

// ---- The dim ----

struct TutorialActiveDimData {
    int IsActive = 0;
    DESCRIBE_RECORD(TutorialActiveDimData, void, IsActive)
};
// Only 1 switches the dim on; any other number switches it off.
Sequence ActiveDim(TutorialActiveDimData data) {
    Overlay().SetDimActive(data.IsActive == 1);
    co_return;
}

Sequence ClearDimRect() {
    Overlay().ClearDimHoles();
    co_return;
}

// ---- Pointing ----

struct TutorialFocusRectData {
    TutorialTarget Target = TutorialTarget::None;
    DESCRIBE_RECORD(TutorialFocusRectData, void, Target)
};
Sequence FocusRect(TutorialFocusRectData data) {
    if (auto* target = FindTarget(data.Target)) Overlay().CutTargetHole(target, DimHoleShape::Rect, DimHoleEnd::Dim);
    co_return;
}

// Differs from FocusRect only in the DimHoleEnd that it passes. Neither waits for a tap, so the
// script goes straight on to its next step.
Sequence FocusObject(TutorialFocusRectData data) {
    if (auto* target = FindTarget(data.Target)) Overlay().CutTargetHole(target, DimHoleShape::Rect, DimHoleEnd::Tap);
    co_return;
}

struct TutorialFocusTargetData {
    TutorialGuideKind GuideKind = TutorialGuideKind::None;
    TutorialTarget Target = TutorialTarget::None;
    std::string MessageKey, CharacterName;
    // 1 is passed on as onTargetOnly; any other number counts as no.
    int IsTargetTouch = 0;
    TutorialArrowDirection ArrowDirection = TutorialArrowDirection::Bottom;
    int MessageOffsetX = 0, MessageOffsetY = 0;
    float GuideScale = 1;
    TutorialMessagePosition MessagePosition = TutorialMessagePosition::Center;
    DESCRIBE_RECORD(TutorialFocusTargetData, void, GuideKind, Target, MessageKey, CharacterName, IsTargetTouch,
                    ArrowDirection, MessageOffsetX, MessageOffsetY, GuideScale, MessagePosition)
};
// Only reshapes the fields for PointAt, which does the work and also covers a missing target. The
// data has no offsets for the guide, so these are 0.
Sequence FocusTarget(TutorialFocusTargetData data) {
    const Words words{data.MessageKey, data.CharacterName, data.MessagePosition, data.MessageOffsetX,
                      data.MessageOffsetY};
    const Pointer pointer{data.GuideKind, data.ArrowDirection, 0, 0, data.GuideScale};
    co_await PointAt(FindTarget(data.Target), words, pointer, data.IsTargetTouch == 1);
}

struct TutorialClickTargetData {
    TutorialTarget Target = TutorialTarget::None;
    TutorialGuideKind GuideKind = TutorialGuideKind::None;
    int GuideOffsetX = 0, GuideOffsetY = 0;
    DESCRIBE_RECORD(TutorialClickTargetData, void, Target, GuideKind, GuideOffsetX, GuideOffsetY)
};
// The player first reads the popups that cover the target.
Sequence WaitUntilUncovered(TutorialTarget name) {
    const auto* target = FindTarget(name);
    // A target inside a popup is not waited for: its own popup counts as open, so the count could
    // not reach 0 while the target is there to be tapped.
    if (target && !target->GetObject()->GetAbove<BasePopup>())
        co_await TutorialManager::WaitFor([] { return PopupScene::GetOpenPopupCount() == 0; });
}
Sequence TargetClick(TutorialClickTargetData data) {
    co_await WaitUntilUncovered(data.Target);
    // Looked up only after the wait, in which the target may have appeared, gone or been switched
    // off.
    auto* target = FindTarget(data.Target);
    if (!target) co_return;
    const Pointer pointer{data.GuideKind, TutorialArrowDirection::Max, data.GuideOffsetX, data.GuideOffsetY};
    Overlay().WaitForTap(target, pointer, true);
    co_await WaitForTap();
}
Sequence DimTargetClick(TutorialClickTargetData data) {
    // TargetClick waits in the same way, but the dim and its hole come before that call. Without
    // this wait they would appear while the player is still reading a popup.
    co_await WaitUntilUncovered(data.Target);
    Overlay().SetDimActive(true);
    if (auto* target = FindTarget(data.Target)) Overlay().CutTargetHole(target, DimHoleShape::Rect, DimHoleEnd::Dim);
    co_await TargetClick(data);
}

struct TutorialFocusZoneData {
    TutorialGuideKind GuideKind = TutorialGuideKind::None;
    std::string MessageKey, CharacterName;
    DESCRIBE_RECORD(TutorialFocusZoneData, void, GuideKind, MessageKey, CharacterName)
};
constexpr int FriendOnButton = 120; // Height of an animal on its stage.
// The box covers the button together with the animal on it. A height of 204 around a middle of 34
// runs from -68 to 136 in the button's own y, so it reaches further to one side.
constexpr Vector2 ButtonWithFriend{116, 204}, MiddleWithFriend{0, 34};
int GetNextStage() {
    // The remainder takes the night offset off the id: if the offset were 1000, stage 1012 would
    // give 12.
    if (UserData::IsNightMode()) return IngameState::NightStageId % Stages::NightIdOffset;
    const int current = UserData::GetCurrentStageId();
    // The following stage is taken only if it is the highest one. With a current stage of 11, a
    // maximum of 12 gives 12, while 11 or 15 gives 11.
    return UserData::GetMaxStageId() == current + 1 ? current + 1 : current;
}
Sequence FocusZone(TutorialFocusZoneData data) {
    const LobbyScene* lobby = LobbyScene::GetInstance();
    // The lobby, its zone or the button may be missing, and in each case the step ends without
    // pointing at anything.
    auto* button = lobby && lobby->currentZoneInfo ? lobby->currentZoneInfo->GetStageButton(GetNextStage()) : nullptr;
    if (!button) co_return;
    auto* target = button->GetObject()->GetOrAdd<UIFindableButton>();
    target->SetSize(ButtonWithFriend);
    target->SetCenter(MiddleWithFriend);
    const bool hasArrow =
        data.GuideKind == TutorialGuideKind::Arrow_Vertical || data.GuideKind == TutorialGuideKind::Arrow_Horizontal;
    const auto place = hasArrow ? TutorialMessagePosition::TopRight : TutorialMessagePosition::Up;
    const Words words{data.MessageKey, data.CharacterName, place, 0, FriendOnButton};
    const Pointer pointer{data.GuideKind, TutorialArrowDirection::Right, 0, 0, 0.7f};
    co_await PointAt(target, words, pointer, true, DimHoleShape::Round);
}

// ---- The script itself ----

struct TutorialJumpConditionData {
    // A relative count. One below zero leads back, so a script can repeat its steps for as long as
    // the condition holds.
    int JumpCount = 0;
    TutorialJumpCondition Condition = TutorialJumpCondition::None;
    std::string ConditionValue;
    DESCRIBE_RECORD(TutorialJumpConditionData, void, JumpCount, Condition, ConditionValue)
};
// As many as can help there, three at most; or they are on their way.
bool AreWishFriendsChosen() {
    const auto isBurning = [](const WishLamp& lamp) { return !lamp.rewarded; };
    if (std::ranges::any_of(WishLamps::GetAll(), isBurning)) return true;
    // An owned character helps if its active row names an ability aimed at the lamp. A missing row
    // or ability counts as no help.
    const auto isHelper = [](int id) {
        const auto* row = Table::Character.TryGetActiveCharacterById(id);
        const auto* ability = row ? Table::CharacterAbility.TryGetCharacterAbilityById(row->Ability) : nullptr;
        return ability && Abilities::GetTarget(ability->Type) == AbilityTargetType::Lamp;
    };
    const auto& lamp = UserData::GetWishLampDB();
    const std::array chosen{lamp.CharacterId0, lamp.CharacterId1, lamp.CharacterId2};
    const auto helpers = std::ranges::count_if(Characters::GetOwnedIds(), isHelper);
    // With five helpers owned three slots must be filled, with two helpers two, and with none the
    // condition holds at once. It counts filled slots, whoever fills them.
    return std::ranges::count_if(chosen, [](int id) { return id != 0; }) >= std::min<ptrdiff_t>(helpers, 3);
}
// Decides whether JumpCondition jumps. The value is text from the script, and each condition reads
// it in its own way or not at all.
bool Holds(TutorialJumpCondition condition, const std::string& value) {
    const int number = Parsing::ParseIntOrZero(value);
    switch (condition) {
    case TutorialJumpCondition::StarAdventureRewarded:
        return UserData::SavedStarAdventure::GetRewardState(number) == RewardStateType::Received;
    // The comparison is strict: a value of 10 holds from the 11th used star on.
    case TutorialJumpCondition::UsedStarCount: return number < UserData::GetUsedStarCount();
    // Compares the two instead of testing the mode, so a script can also ask for day by giving a
    // false value.
    case TutorialJumpCondition::IsNightMode: return Parsing::ParseBool(value) == UserData::IsNightMode();
    case TutorialJumpCondition::AlreadySelectWishLamp: return AreWishFriendsChosen();
    case TutorialJumpCondition::TutorialCompleted: return Tutorials::IsTutorialCompleted(number);
    // None and conditions without a case do not hold, so the script goes on without a jump.
    default: return false;
    }
}
Sequence JumpCondition(TutorialJumpConditionData data) {
    if (!Holds(data.Condition, data.ConditionValue)) co_return;
    if (data.JumpCount < 0) co_await NextFrame(); // A loop of steps that never wait must not block the game.
    TutorialManager::JumpOver(data.JumpCount);
}

Sequence Reward() {
    TutorialManager::GrantReward();
    co_return;
}

struct TutorialPlayEffectData {
    TutorialTarget Target = TutorialTarget::None;
    std::string EffectName;
    DESCRIBE_RECORD(TutorialPlayEffectData, void, Target, EffectName)
};
Sequence PlayEffect(TutorialPlayEffectData data) {
    // Hands back the sequence of PlayEffectAt instead of awaiting it, and leaves the seconds at
    // their default.
    return PlayEffectAt(data.Target, data.EffectName);
}

// For steps that only allow a popup to open: the step's list says which.
Sequence LetPopupOpen() {
    co_await NextFrame();
}
struct TutorialOpenHelpPopupData {
    TutorialHelpPopupType HelpPopupType = TutorialHelpPopupType::None;
    DESCRIBE_RECORD(TutorialOpenHelpPopupData, void, HelpPopupType)
};
Sequence OpenHelpPopup(TutorialOpenHelpPopupData) {
    return LetPopupOpen();
}

struct TutorialSkipData {
    int TargetTutorialId = 0;
    DESCRIBE_RECORD(TutorialSkipData, void, TargetTutorialId)
};
// The id comes from the script, so it can name a lesson other than the one that is running.
Sequence TutorialSkip(TutorialSkipData data) {
    Lessons::Get().FinishTutorial(data.TargetTutorialId, false);
    co_return;
}
}

// Ties step types to the functions above, so a new general step needs an entry here as well as its
// function. The entries without a number are those whose functions take no data. LetPopupOpen
// serves two types: directly for TutorialPushPermission, and through OpenHelpPopup.
const std::vector<TutorialScript::StepKind> TutorialScript::GeneralSteps = {
    {Type::WaitSecond, 1, WaitSecond},
    {Type::WaitPopup, 1, WaitPopup},
    {Type::WaitScene, 1, WaitScene},
    {Type::WaitZoneLoading, WaitZoneLoading},
    {Type::Message, 1, Message},
    {Type::MessageClose, MessageClose},
    {Type::ActiveDim, 1, ActiveDim},
    {Type::ClearDimRect, ClearDimRect},
    {Type::FocusRect, 1, FocusRect},
    {Type::FocusObject, 1, FocusObject},
    {Type::FocusTarget, 5, FocusTarget},
    {Type::TargetClick, 2, TargetClick},
    {Type::DimTargetClick, 2, DimTargetClick},
    {Type::FocusZone, 3, FocusZone},
    {Type::JumpCondition, 3, JumpCondition},
    {Type::Reward, Reward},
    {Type::PlayEffect, 2, PlayEffect},
    {Type::TutorialPushPermission, LetPopupOpen},
    {Type::OpenHelpPopup, 1, OpenHelpPopup},
    {Type::TutorialSkip, 1, TutorialSkip},
};
