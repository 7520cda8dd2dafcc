#include "scenes/stage/StageScene.h"
#include "engine/base/Log.h"

DESCRIBED(StageScene)

void StageScene::StartHintTimer() {
    NOT_BUILT();
}
void StageScene::StopHintTimer() {
    NOT_BUILT();
}
