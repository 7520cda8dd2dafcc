// Steps that any tutorial may use.
#include "core/SceneLoadingManager.h"
#include "rules/quests/SyncDataStarAdventure.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "scenes/lobby/StageButtonInfo.h"
#include "scenes/lobby/ZoneInfo.h"
#include "scenes/stage/StageSceneUI.h"
#include "tutorial/FindableObjects.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/TutorialScene.h"
#include "ui/BasePopup.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"

using Pointer = TutorialScene::Pointer;

namespace {
TutorialScene& Overlay() {
    return *TutorialScene::GetInstance();
}

// None: missing, or not to be seen. Its step then does nothing.
UIFindableObject* FindTarget(TutorialTarget target) {
    UIFindableObject* found = FindableObjectRegistry::Get(target);
    return found && found->GetObject()->IsActive() ? found : nullptr;
}

Sequence WaitForTap() {
    co_await Until([] { return !Overlay().IsWaitingInput; });
    Overlay().ClearFocus();
}

// ---- Waiting ----

struct TutorialWaitSecondData {
    float Seconds = 0;
    DESCRIBE_RECORD(TutorialWaitSecondData, void, Seconds)
};
Sequence WaitSecond(TutorialWaitSecondData data) {
    co_await Seconds(data.Seconds);
}

struct TutorialWaitPopupData {
    ::PopupId PopupId = ::PopupId::None;
    DESCRIBE_RECORD(TutorialWaitPopupData, void, PopupId)
};
Sequence WaitPopup(TutorialWaitPopupData data) {
    const PopupId kind = data.PopupId;
    co_await TutorialManager::WaitFor([kind] {
        const BasePopup* popup = PopupScene::GetOpenPopup<BasePopup>(kind);
        return popup && !popup->IsOpenTweenPlaying();
    });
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

Sequence WaitZoneLoading() {
    const bool wasDimmed = Overlay().IsDimShown();
    Overlay().SetDimActive(false);
    co_await TutorialManager::WaitFor([] {
        const auto* lobby = LobbyScene::GetInstance();
        const auto* hud = LobbySceneUI::GetInstance();
        return lobby && lobby->CurrentZoneInfo && hud && !hud->IsZoneTransitionPlaying();
    });
    Overlay().SetDimActive(wasDimmed);
}

// ---- Speaking ----

// Named alike, but for the upper edge.
TutorialMessagePivot PivotAt(TutorialMessagePosition position) {
    if (position == TutorialMessagePosition::Up) return TutorialMessagePivot::Top;
    return ParseEnum<TutorialMessagePivot>(EnumText(position)).value_or(TutorialMessagePivot::Max);
}
Sequence Message(TutorialMessageData data) {
    if (data.Pivot == TutorialMessagePivot::Max) data.Pivot = PivotAt(data.Position);
    Overlay().ShowMessage(data);
    if (data.IsWaitTouch) {
        Overlay().WaitForTapAnywhere();
        co_await WaitForTap();
    }
    co_await Seconds(data.WaitSeconds);
    if (data.IsAutoClose) Overlay().HideMessage();
}

Sequence MessageClose() {
    Overlay().HideMessage();
    co_return;
}

// ---- The dim ----

struct TutorialActiveDimData {
    int IsActive = 0;
    DESCRIBE_RECORD(TutorialActiveDimData, void, IsActive)
};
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
    if (auto* target = FindTarget(data.Target)) Overlay().CutTargetHole(target);
    co_return;
}

struct TutorialFocusTargetData {
    TutorialGuideKind GuideKind = TutorialGuideKind::None;
    TutorialTarget Target = TutorialTarget::None;
    std::string MessageKey, CharacterName;
    int IsTargetTouch = 0;
    TutorialArrowDirection ArrowDirection = TutorialArrowDirection::Bottom;
    int MessageOffsetX = 0, MessageOffsetY = 0;
    float GuideScale = 1;
    TutorialMessagePosition MessagePosition = TutorialMessagePosition::Center;
    DESCRIBE_RECORD(TutorialFocusTargetData, void, GuideKind, Target, MessageKey, CharacterName, IsTargetTouch,
                    ArrowDirection, MessageOffsetX, MessageOffsetY, GuideScale, MessagePosition)
};
Sequence FocusTarget(TutorialFocusTargetData data) {
    auto* target = FindTarget(data.Target);
    if (!target) co_return;
    Overlay().CutTargetHole(target);
    Overlay().ShowFocusMessage(target, data.MessageKey, data.CharacterName, data.MessagePosition, data.MessageOffsetX,
                               data.MessageOffsetY);
    const Pointer pointer{data.GuideKind, data.ArrowDirection, 0, 0, data.GuideScale};
    Overlay().WaitForTap(target, pointer, data.IsTargetTouch == 1);
    co_await WaitForTap();
    Overlay().ClearDimHoles();
}

struct TutorialClickTargetData {
    TutorialTarget Target = TutorialTarget::None;
    TutorialGuideKind GuideKind = TutorialGuideKind::None;
    int GuideOffsetX = 0, GuideOffsetY = 0;
    DESCRIBE_RECORD(TutorialClickTargetData, void, Target, GuideKind, GuideOffsetX, GuideOffsetY)
};
Sequence TargetClick(TutorialClickTargetData data) {
    auto* target = FindTarget(data.Target);
    if (!target) co_return;
    const Pointer pointer{data.GuideKind, TutorialArrowDirection::Max, data.GuideOffsetX, data.GuideOffsetY};
    Overlay().WaitForTap(target, pointer, true);
    co_await WaitForTap();
}
Sequence DimTargetClick(TutorialClickTargetData data) {
    Overlay().SetDimActive(true);
    if (auto* target = FindTarget(data.Target)) Overlay().CutTargetHole(target);
    co_await TargetClick(data);
}

struct TutorialFocusZoneData {
    TutorialGuideKind GuideKind = TutorialGuideKind::None;
    std::string MessageKey, CharacterName;
    DESCRIBE_RECORD(TutorialFocusZoneData, void, GuideKind, MessageKey, CharacterName)
};
constexpr int FriendOnButton = 80; // how high one stands there
constexpr Vector2 ButtonWithFriend{116, 204}, MiddleWithFriend{0, 34};
// The button of the stage that comes next.
Sequence FocusZone(TutorialFocusZoneData data) {
    const LobbyScene* lobby = LobbyScene::GetInstance();
    const int current = UserData::GetCurrentStageId();
    const int top = UserData::IsNightMode() ? UserData::GetMaxStageIdMinusOne() : UserData::GetMaxStageId();
    auto* button = lobby && lobby->CurrentZoneInfo
                       ? lobby->CurrentZoneInfo->GetStageButton(top == current + 1 ? top : current)
                       : nullptr;
    if (!button) co_return;
    auto* target = button->GetObject()->GetOrAdd<UIFindableButton>();
    target->SetSize(ButtonWithFriend);
    target->SetCenter(MiddleWithFriend);
    Overlay().CutTargetHole(target);
    const bool hasArrow =
        data.GuideKind == TutorialGuideKind::Arrow_Vertical || data.GuideKind == TutorialGuideKind::Arrow_Horizontal;
    Overlay().ShowFocusMessage(target, data.MessageKey, data.CharacterName,
                               hasArrow ? TutorialMessagePosition::TopRight : TutorialMessagePosition::Up, 0,
                               FriendOnButton);
    Overlay().WaitForTap(target, {data.GuideKind, TutorialArrowDirection::Right, 0, 0, 0.7f}, true);
    co_await WaitForTap();
    Overlay().ClearDimHoles();
}

// ---- The script itself ----

struct TutorialJumpConditionData {
    int JumpCount = 0;
    TutorialJumpCondition Condition = TutorialJumpCondition::None;
    int ConditionValue = 0;
    DESCRIBE_RECORD(TutorialJumpConditionData, void, JumpCount, Condition, ConditionValue)
};
bool Holds(TutorialJumpCondition condition, int value) {
    using UserData::SyncDataStarAdventure;
    switch (condition) {
    case TutorialJumpCondition::StarAdventureRewarded:
        return SyncDataStarAdventure::CheckAbleReceiveReward(value) == RewardStateType::Received;
    case TutorialJumpCondition::UsedStarCount: return value < UserData::GetUsedStarCount();
    case TutorialJumpCondition::IsNightMode: return (value == 1) == UserData::IsNightMode();
    default: return false;
    }
}
Sequence JumpCondition(TutorialJumpConditionData data) {
    if (Holds(data.Condition, data.ConditionValue)) TutorialManager::JumpOver(data.JumpCount);
    co_return;
}

void RefreshItems() {
    if (auto* hud = StageSceneUI::GetInstance()) hud->RefreshBoosterItems();
}
Sequence Reward() {
    TutorialManager::GrantReward();
    RefreshItems();
    co_return;
}

struct TutorialSkipData {
    int TargetTutorialId = 0;
    DESCRIBE_RECORD(TutorialSkipData, void, TargetTutorialId)
};
Sequence TutorialSkip(TutorialSkipData data) {
    TutorialManager::FinishTutorial(data.TargetTutorialId, false);
    RefreshItems();
    co_return;
}
}

const std::vector<TutorialScript::StepKind> TutorialScript::GeneralSteps = {
    {"WaitSecond", 1, WaitSecond},
    {"WaitPopup", 1, WaitPopup},
    {"WaitScene", 1, WaitScene},
    {"WaitZoneLoading", WaitZoneLoading},
    {"Message", 1, Message},
    {"MessageClose", MessageClose},
    {"ActiveDim", 1, ActiveDim},
    {"ClearDimRect", ClearDimRect},
    {"FocusRect", 1, FocusRect},
    {"FocusObject", 1, FocusRect},
    {"FocusTarget", 5, FocusTarget},
    {"TargetClick", 2, TargetClick},
    {"DimTargetClick", 2, DimTargetClick},
    {"FocusZone", 1, FocusZone},
    {"JumpCondition", 3, JumpCondition},
    {"Reward", Reward},
    {"TutorialSkip", 1, TutorialSkip},
};
