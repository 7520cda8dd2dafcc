#include "engine/render/DrawPass.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "engine/render/DrawList.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/VideoPictures.h"
#include "engine/scene/Frame.h"

namespace {
constexpr Color background = Color::Black;

// A frame's picture: -1 to 1 on both axes.
Matrix FromEyeOf(const Camera& camera) {
    const Vector2 size = camera.ViewSize();
    return Matrix::From({}, {}, {2 / size.x, 2 / size.y, 1}) *
           Matrix::From({}, camera.GetObject()->Rotation().Inverse(), Vector3::One);
}

void DrawCamera(const Camera& camera) {
    static DrawList& list = *new DrawList;
    list.Begin(camera.GetObject()->Position(), FromEyeOf(camera));
    for (Drawable* drawable : Drawable::All())
        if (camera.Draws(drawable->DrawnObject().Layer())) drawable->Draw(list);
    VideoPictures::Add(list, camera);
    list.End();
}

void DrawFrame() {
    if (!Graphics::IsStarted()) return;
    DrawPass::BeforeCameras()();
    Graphics::BeginFrame(Screen::Width(), Screen::Height(), background);
    for (const Camera* camera : Camera::All()) {
        DrawCamera(*camera);
        Graphics::Blur(CameraBlur::RadiusFor(*camera) * float(Screen::Height()) / 720);
    }
    Graphics::HelpToTellColors(ColorBlindFilter::PresentMode());
}

constexpr int afterHooks = 10; // what runs before an object is drawn
const bool takesPart = (Frame::AddStep(FramePhase::Drawing, DrawFrame, afterHooks), true);
}

CallbackList<>& DrawPass::BeforeCameras() {
    static auto& list = *new CallbackList<>;
    return list;
}
