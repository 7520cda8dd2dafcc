// The drawing of a frame.
#pragma once
#include "engine/base/Delegate.h"

class Camera;

namespace DrawPass {
// Runs in each frame that is drawn, before the first camera.
CallbackList<>& BeforeCameras();

// The picture of this camera stays for a moment and fades, though its objects may go at once. So does what another one,
// if any, shows over it. Cameras that go together fade as one picture.
void FadeOut(const Camera& camera, const Camera* above, float seconds);
bool IsFading();
}
