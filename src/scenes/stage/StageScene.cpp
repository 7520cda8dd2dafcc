#include "scenes/stage/StageScene.h"
#include "engine/base/Log.h"

void StageScene::StartHintTimer() {
    NOT_BUILT();
}
void StageScene::StopHintTimer() {
    NOT_BUILT();
}
