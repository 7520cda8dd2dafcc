#include "ui/PopupScene.h"
#include "engine/base/Log.h"

void PopupScene::CloseAllPopups() {
    NOT_BUILT();
}
void PopupScene::RelocalizeOpenPopups() {
    NOT_BUILT();
}
bool PopupScene::ProcessEsc() {
    NOT_BUILT();
    return false;
}
