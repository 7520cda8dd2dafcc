/*
 * Gives screens their common behaviour: showing, hiding and closing, blur, touches and the placing
 * of anchors. Init collects the anchors once, and each ScreenChangedEvent is answered from that
 * list. CloseScene hides the screen and then either goes back through SceneEscapeEventManager or
 * shows the lobby.
 */
#include "core/SceneSingleton.h"
#include "core/PopupHost.h"
#include "core/SceneEscapeEventManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/WidgetInput.h"
#include "util/GameEvents.h"
#include "util/PoolManager.h"

DESCRIBED(SceneController)

void SceneController::Init() {
    // Cleared first, so that a second Init doesn't enter the anchors twice.
    anchors_.clear();
    for (Anchor* anchor : GetObject()->GetAllBelow<Anchor>(true)) anchors_.push_back(anchor);
    SetBlur(false);
    SetCameraEventSystemsEnabled(true);
    RegisterScreenChanged();
}

// Apart from Init, because the popups must register again after a change of the main screen has
// cleared all events.
void SceneController::RegisterScreenChanged() {
    EventBus::AddListener<ScreenChangedEvent>({this, &SceneController::OnScreenChanged});
}

void SceneController::Release() {
    EventBus::RemoveListener<ScreenChangedEvent>({this, &SceneController::OnScreenChanged});
}

void SceneController::OnDestroyed() {
    Release();
}

Sequence SceneController::Preload() {
    co_return;
}
Sequence SceneController::EnterFromTitle() {
    co_return;
}
void SceneController::StartWith(const SceneParam*) {
    SetSceneActive(true);
}

bool SceneController::OnBackKey() {
    // A controller without a type leaves the key to others.
    if (GetSceneType() == SceneType::None) return false;
    CloseScene();
    return true;
}

void SceneController::SetSceneActive(bool active) {
    // Popups close only when a hidden screen appears. Activating a visible one leaves them open.
    if (PopupHost* popups = PopupHost::Get(); popups && active && !IsSceneActive()) popups->CloseAll();
    GetObject()->SetActive(active);
    ShowAgain(); // It may be set up to show something else.
}

bool SceneController::IsSceneActive() const {
    return GetObject()->IsActiveSelf();
}

void SceneController::CloseScene() {
    // Determined before hiding. There is a way back only if this screen is the current one and the
    // history has an entry.
    const bool hasWayBack =
        SceneEscapeEventManager::CurrentScene() == GetSceneType() && SceneEscapeEventManager::HasHistory();
    SetSceneActive(false); // Hidden first, since the way back may open it again.
    if (hasWayBack) return SceneEscapeEventManager::GoBack();
    SceneEscapeEventManager::ClearHistory();
    SceneController* lobby = SceneLoadingManager::GetController(SceneType::Lobby);
    if (lobby && !lobby->IsSceneActive()) lobby->StartWith(nullptr);
}

// The blur is spawned at its first use and then only switched. Without a camera for it, nothing
// happens.
void SceneController::SetBlur(bool on) {
    if (blurCamera && on && !blurObject_)
        blurObject_ = PoolManager::SpawnAsset(AssetCategory::PostProcess, "Blur", blurCamera->GetObject());
    if (blurObject_) blurObject_->SetActive(on);
}

void SceneController::SetCameraEventSystemsEnabled(bool on) {
    for (const auto& system : arrayCameraEventSystem)
        if (system) system->SetEnabled(on);
}

void SceneController::OnScreenChanged() {
    for (const auto& anchor : anchors_)
        if (anchor) anchor->SetEnabled(true);
    // A screen without a main camera counts as visible if its object is active. Hidden ones only
    // get their anchors enabled.
    if ((!MainCamera || MainCamera->IsEnabled()) && GetObject()->IsActive()) UpdateAnchors();
}

void SceneController::UpdateAnchors() {
    for (const auto& anchor : anchors_)
        if (anchor && anchor->GetObject()->IsActive()) anchor->UpdateNow();
}

void SceneController::SetMainCameraEnabled(bool on) {
    if (!MainCamera) return;
    MainCamera->SetEnabled(on);
    if (on && GetObject()->IsActive()) StartSequence(RefreshAnchorsNextFrame());
}

Sequence SceneController::RefreshAnchorsNextFrame() {
    co_await NextFrame();
    // Asked again, since the screen may have been hidden during the frame.
    if (GetObject()->IsActive()) UpdateAnchors();
}
