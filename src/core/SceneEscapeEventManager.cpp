/*
 * Keeps a stack of the screens that others were opened over, and unwinds it one entry at a time.
 * Open loads the new screen first and changes the stack only if that succeeds; then it leaves the
 * old screen and starts the new one. GoBack loads the screen of the top entry, and Return pops the
 * entry, starts the screen with the stored parameter and runs the stored callback. Once the stack
 * is empty, the current screen is None again.
 */
#include "core/SceneEscapeEventManager.h"
#include "core/GameManager.h"
#include "core/PopupHost.h"
#include "core/ShopDoor.h"
#include "core/SoundManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Guard.h"
#include "rules/events/PassState.h"
#include "userdata/Records.h"
#include "util/TimeStamp.h"

DESCRIBED(SceneEscapeEventManager)

SceneType SceneEscapeEventManager::CurrentScene() {
    return HasNoInstance() ? SceneType::None : GetInstance().current_;
}
bool SceneEscapeEventManager::HasHistory() {
    return !HasNoInstance() && !GetInstance().history_.empty();
}
// Hides no screen and runs none of the stored callbacks; they are dropped with their entries.
void SceneEscapeEventManager::ClearHistory() {
    if (HasNoInstance()) return;
    GetInstance().current_ = SceneType::None;
    GetInstance().history_.clear();
    ShopDoor::Get().ResetEntryType();
}

void SceneEscapeEventManager::Open(SceneType moveScene, std::optional<SceneParam> startParam,
                                   const Action& escapeCallback) {
    // Asked before anything closes or hides, so that the entry describes the screen as the player
    // leaves it.
    const auto* left = SceneLoadingManager::GetController(GameManager::GetCurrentSceneType());
    Open(moveScene, startParam, left ? left->GetEscapeParam() : std::nullopt, escapeCallback);
}

void SceneEscapeEventManager::Open(SceneType moveScene, std::optional<SceneParam> startParam,
                                   std::optional<SceneParam> escapeParam, const Action& escapeCallback) {
    const SceneType from = GameManager::GetCurrentSceneType();
    if (PopupHost* popups = PopupHost::Get()) popups->CloseAll();
    GameManager::SetStoredSceneCamerasEnabled(true);
    if (moveScene == from) return Enter(moveScene, startParam); // It is there already: there is no way back to itself.

    // If the load is refused because another is pending, this never runs and the history stays as
    // it was.
    SceneLoadingManager::LoadSceneTemplate(moveScene, [=](SceneLoadResult result) {
        if (result == SceneLoadResult::Failed) return;
        SceneEscapeEventManager& manager = GetInstance();
        // A screen that was opened from the friends goes back only to them.
        if (from == SceneType::Character) manager.history_.clear();
        // With the history [Lobby] and Character left for another screen, the clearing above makes
        // it [Character] instead of [Lobby, Character].
        manager.history_.push_back({from, escapeParam, escapeCallback});
        manager.current_ = moveScene;
        Leave(from);
        manager.Enter(moveScene, startParam);
    });
}

void SceneEscapeEventManager::Leave(SceneType scene) {
    SceneController* controller = SceneLoadingManager::GetController(scene);
    if (!controller) return;
    // The stage stays active under the new screen and is only told of it. Enter skips it too, so a
    // return doesn't start it anew.
    if (scene == SceneType::Ingame) return controller->OnScreenOpenedAbove();
    controller->SetSceneActive(false);
    controller->SetBlur(false);
}

void SceneEscapeEventManager::Enter(SceneType scene, const std::optional<SceneParam>& param) {
    if (scene == SceneType::Ingame) return;
    if (auto* controller = SceneLoadingManager::GetController(scene))
        controller->StartWith(param ? &*param : nullptr);
    else
        Log::Error("screen {}: can't be started, since its template has no controller", EnumText(scene));
}

void SceneEscapeEventManager::GoBack() {
    SceneEscapeEventManager& manager = GetInstance();
    if (manager.history_.empty()) {
        manager.current_ = SceneType::None;
        return;
    }
    // A copy, since Return removes the original and still needs its scene, parameter and callback
    // afterwards.
    const Entry entry = manager.history_.back();
    if (entry.scene == SceneType::BattlePass && !IsPassOpen()) return manager.LeaveClosedPass();

    SceneController* lobby = SceneLoadingManager::GetController(SceneType::Lobby);
    if (entry.scene != SceneType::Lobby && lobby && lobby->IsSceneActive()) lobby->SetSceneActive(false);
    // Holds for Return as well, because the load and its callback run to their end within the next
    // call.
    SoundManager::isGoingBack = true;
    SceneLoadingManager::LoadSceneTemplate(entry.scene, [entry](SceneLoadResult result) {
        if (result != SceneLoadResult::Failed) GetInstance().Return(entry);
    });
    SoundManager::isGoingBack = false; // Needed too when the load was refused.
}

void SceneEscapeEventManager::Return(const Entry& entry) {
    // Popped before the callback runs, which may open another screen and push an entry of its own.
    history_.pop_back();
    current_ = entry.scene;
    // The code that opened the other screen waits for the callback, even if this one fails to start.
    Guarded(SceneLoadingManager::GetController(entry.scene), "the return to a screen",
            [&] { Enter(entry.scene, entry.param); });
    Guarded(entry.callback.Target(), "what follows the return to a screen", [&] { entry.callback(); });
    // Checked last: if the callback has opened another screen, the history isn't empty and that
    // screen stays current.
    if (history_.empty()) current_ = SceneType::None;
}

bool SceneEscapeEventManager::IsPassOpen() {
    const auto* pass = Passes::GetCurrentEvent();
    // Closed from CloseTime on: with a CloseTime of 1000 it is open at 999 and closed at 1000.
    // Without a current pass it counts as closed.
    return pass && TimeStamp::GetServerNow() < int64_t(pass->CloseTime);
}

// The pass ended while its player was in the shop, or with a friend that it had brought.
void SceneEscapeEventManager::LeaveClosedPass() {
    if (auto* lobby = SceneLoadingManager::GetController(SceneType::Lobby))
        lobby->StartWith(nullptr);
    else
        Log::Error("the pass is over and the lobby is not loaded: nothing to return to");
    ClearHistory();
}
