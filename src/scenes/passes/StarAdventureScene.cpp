/*
 * Lets cells reach the star adventure screen's camera without holding the screen: GetCamera looks
 * up the instance at each call and gives null when there is none.
 */
#include "scenes/passes/StarAdventureScene.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"

DESCRIBED(StarAdventureScene)

void StarAdventureScene::ReceiveRewardWithResult(int /*rowId*/, const Action& /*onDone*/) {
    NOT_BUILT();
}
bool StarAdventureScene::IsCharacterPartRewardPending() {
    NOT_BUILT();
    return {};
}
void StarAdventureScene::OnRewardMissionSlot(UIStarAdventureMissionRewardItem* /*slot*/) {
    NOT_BUILT();
}
Camera* StarAdventureScene::GetCamera() {
    const StarAdventureScene* screen = GetInstance();
    return screen ? screen->MainCamera.Get() : nullptr;
}
