#include "tutorial/TutorialScene.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "tutorial/TutorialManager.h"
#include "ui/ScreenHelpers.h"

DESCRIBED(TutorialScene)

void TutorialScene::ClearCopies() {
    NOT_BUILT();
}

Vector3 TutorialScene::ToOverlay(Vector3 place, const Camera* seenBy, const Camera& overlay) {
    return seenBy ? overlay.ViewportToWorld(seenBy->WorldToViewport(place)) : place;
}

void TutorialScene::KeepMessageOnScreen(Vector3 position, Label* label, const SpriteWidget* box, int headRoom) {
    const Rect safe = GameUtil::GetSafeAreaInCameraUnits(MainCamera);
    const int x = int(position.x), y = int(position.y);
    const int left = x + box->leftSide.absolute, right = x + label->Width() + box->rightSide.absolute;
    const int bottom = y + box->bottomSide.absolute - label->Height(), top = y + box->topSide.absolute + headRoom;
    const auto wayBack = [](int low, int high, float first, float last) {
        return low < int(first) ? int(first) - low : high > int(last) ? int(last) - high : 0;
    };
    position.x += float(wayBack(left, right, safe.x, safe.Right()));
    position.y += float(wayBack(bottom, top, safe.y, safe.Top()));
    label->GetObject()->SetLocalPosition(position);
}

bool TutorialScene::ProcessEsc() {
    if (TutorialManager::IsPlaying)
        NOT_BUILT();
    else
        SetSceneActive(false);
    return false;
}
