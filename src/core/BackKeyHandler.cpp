/*
 * Turns the release of Escape into one call of HandleBackKey, which asks the receivers in turn and
 * stops at the first whose OnBackKey returns true.
 */
#include "core/BackKeyHandler.h"
#include "core/GameManager.h"
#include "core/PopupHost.h"
#include "core/SceneLoadingManager.h"
#include "core/SceneSingleton.h"
#include "engine/device/Input.h"

DESCRIBED(BackKeyHandler)

void BackKeyHandler::OnEachFrame() {
    if (Input::IsKeyUp(Key::Escape)) HandleBackKey();
}

void BackKeyHandler::HandleBackKey() {
    if (SceneLoadingManager::IsChangingScene()) return; // The coming screen isn't ready for it.
    if (SceneLoadingManager::IsSceneShown(SceneType::Tutorial) &&
        SceneLoadingManager::GetController(SceneType::Tutorial)->OnBackKey())
        return;
    if (PopupHost* popups = PopupHost::Get(); popups && popups->OnBackKey()) return;
    // GetCurrentSceneType already prefers a screen that lies over the lobby or a play, and falls
    // back to the main one.
    if (auto* shown = SceneLoadingManager::GetController(GameManager::GetCurrentSceneType())) shown->OnBackKey();
}
