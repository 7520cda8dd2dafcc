// The drawing of a frame.
#pragma once
#include "engine/base/Delegate.h"

namespace DrawPass {
// Runs in each frame that is drawn, before the first camera.
CallbackList<>& BeforeCameras();
}
