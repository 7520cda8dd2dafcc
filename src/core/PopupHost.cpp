/*
 * Hands out the popup host only while the popup scene is marked as loaded.
 */
#include "core/PopupHost.h"
#include "core/SceneLoadingManager.h"

PopupHost* PopupHost::Get() {
    return SceneLoadingManager::isPopupSceneLoaded ? current.Get() : nullptr;
}
