#include "scenes/stage/StageScene.h"
#include "engine/base/Log.h"

DESCRIBED(StageScene)

struct StageScene::Objects {};
StageScene::StageScene() = default;
StageScene::~StageScene() = default;
void StageScene::OnCreated() {
    SceneSingleton::OnCreated();
}
void StageScene::OnEachFrame() {}
void StageScene::OnLateFrame() {}
bool StageScene::ProcessEsc() {
    return false;
}
void StageScene::OnScreenOpenedAbove() {}
Sequence StageScene::Preload() {
    NOT_BUILT();
    co_return;
}
void StageScene::OnStageStart() {
    NOT_BUILT();
}
void StageScene::StartHintTimer() {
    NOT_BUILT();
}
void StageScene::StopHintTimer() {
    NOT_BUILT();
}
