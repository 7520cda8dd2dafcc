#include "core/ScreenOrientationManager.h"
#include "core/StateWatch.h"
#include "engine/widgets/WidgetRoot.h"
#include "util/GameEvents.h"

DESCRIBED(ScreenOrientationManager)

void ScreenOrientationManager::Init() {
    MakePersistent();
    AllowLandscape();
    seen_ = Seen::Now();
}

void ScreenOrientationManager::AllowLandscape() {
    Screen::AllowRotations({.landscapeLeft = true, .landscapeRight = true});
}

void ScreenOrientationManager::OnLateFrame() {
    if (std::exchange(seen_, Seen::Now()) != seen_) UpdateAnchors();
}

void ScreenOrientationManager::UpdateAnchors() {
    ScreenOrientationManager& manager = GetInstance();
    if (!manager.change_) manager.StartSequence(manager.change_, manager.ApplyScreenChange());
}

Sequence ScreenOrientationManager::ApplyScreenChange() {
    co_await NextFrame();
    WidgetRoot::ReanchorAll();
    EventBus::GetEvent<ScreenChangedEvent>().Raise();
    StateWatch::ShowAgain();
}
