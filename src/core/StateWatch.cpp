#include "core/StateWatch.h"
#include "core/GameManager.h"
#include "core/PopupHost.h"
#include "core/SceneLoadingManager.h"
#include "engine/device/Settings.h"
#include "engine/scene/Guard.h"
#include "userdata/UserData.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"

DESCRIBED(StateWatch)

StateWatch::Seen StateWatch::Seen::Now() {
    return {UserData::Database().CountChanges(), Settings::CountChanges(), TimerManager::CountEnds(),
            TimeStamp::GetTomorrowStart()};
}

void StateWatch::ShowAgain() {
    GetInstance().seen_ = {};
}

void StateWatch::OnLateFrame() {
    if (!GameManager::IsDataLoaded() || std::exchange(seen_, Seen::Now()) == seen_) return;
    std::vector<Ref<SceneController>> open;
    for (int scene = int(SceneType::Title); scene < int(SceneType::Max); ++scene)
        if (SceneLoadingManager::IsSceneShown(SceneType(scene)))
            for (SceneController* controller : SceneLoadingManager::GetControllers(SceneType(scene)))
                if (controller->GetObject()->IsActive()) open.push_back(controller);
    for (const auto& controller : open)
        if (controller) Guarded(controller, "ShowState", [&] { controller->ShowState(); });
}
