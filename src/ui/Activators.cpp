/*
 * Switches objects on and off by themselves: a reward badge by the player's progress, a hint after
 * idle time, and an object by its platform setting. The hint is a wait over frames that each touch
 * starts anew, and it listens for touches only between OnShown and OnHidden.
 */
#include "ui/Activators.h"
#include "core/SceneLoadingManager.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Label.h"
#include "rules/goods/SavedServerReward.h"
#include "tables/TableManager.h"
#include "ui/Names.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"

DESCRIBED(UIAccountRewardActivator)
DESCRIBED(UIAutoActivator)
DESCRIBED(UIPlatformActivator)

// ---- The reward of the login ----

void UIAccountRewardActivator::ShowState() {
    // On the title scene this is false, and the && below then stops before it reads any user data.
    const bool hasPlayer = SceneLoadingManager::GetMainSceneType() != SceneType::Title;
    objReward->SetActive(hasPlayer && UserData::SavedServerReward::CheckLoginReceived() != RewardStateType::Received &&
                         UserData::GetMaxStageId() >= TableManager::GetConstInt(WidgetConst::LoginRewardStage));
    if (labelRewardCount)
        labelRewardCount->SetText(fmt::format("×{}", TableManager::GetConstInt(WidgetConst::LoginRewardCount)));
}

// ---- Hints ----

void UIAutoActivator::OnShown() {
    EventBus::AddListener<TouchEvent>({this, &UIAutoActivator::Restart});
    Restart();
}

void UIAutoActivator::OnFirstFrame() {
    const int delay = delayConstKey.empty() ? 0 : TableManager::GetConstInt(delayConstKey);
    // An empty key or a constant of 0 keeps the template's delay. A wait that is already running
    // takes the new value, since its loop reads the field at every pass.
    if (delay != 0) delaySeconds = float(delay);
}

void UIAutoActivator::OnHidden() {
    EventBus::RemoveListener<TouchEvent>({this, &UIAutoActivator::Restart});
    objActive->SetActive(false);
}

void UIAutoActivator::Restart() {
    // Without this, an older wait would still show the object at its own time.
    StopAllSequences();
    objActive->SetActive(false);
    StartSequence(WaitForTouch());
}

Sequence UIAutoActivator::WaitForTouch() {
    for (float idle = 0; idle < delaySeconds - Time::Tolerance; idle += Time::Delta()) {
        co_await NextFrame();
        // Counting begins again from 0 here, so the full delay has to pass after the popup closes.
        if (isPopupCheck && PopupScene::GetOpenPopupCount() > 0) idle = 0;
    }
    objActive->SetActive(true);
}

// ---- Devices ----

void UIPlatformActivator::OnCreated() {
    if (platformType == PlatformType::Ios) GetObject()->SetActive(false);
}
