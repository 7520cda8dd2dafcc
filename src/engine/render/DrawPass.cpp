#include "engine/render/DrawPass.h"
#include "engine/content/Content.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "engine/render/DrawList.h"
#include "engine/render/Gl.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Texture.h"
#include "engine/render/VideoPictures.h"
#include "engine/scene/Frame.h"

namespace {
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

float BlurOf(const Camera& camera) { // Pixels.
    return CameraBlur::RadiusFor(camera) * float(Screen::Height()) / 720;
}

// All that the last camera with a blur covers.
struct Background {
    const Camera* camera = nullptr;
    float blur = 0;
    int width = Screen::Width(), height = Screen::Height(), context = Gl::Context;
    bool operator==(const Background&) const = default;

    static Background Find() {
        Background last;
        for (const Camera* camera : Camera::All())
            if (const float blur = BlurOf(*camera); blur > 0) last.camera = camera, last.blur = blur;
        return last;
    }
};

// A blurred background is redrawn at half the rate, which nobody notices: without a graphics card it costs more than
// the rest of the frame.
bool ShowsAgain(const Background& background) {
    static Background drawn;
    static int drawnIn = 0;
    const bool isSame = background.camera && background == drawn && drawnIn == Time::FrameNumber() - 1;
    const bool showsAgain = isSame && Texture::WereAllDrawn();
    drawn = background;
    drawnIn = showsAgain ? 0 : Time::FrameNumber();
    return showsAgain;
}

struct {
    float depth = 0; // The depth of the camera that is gone.
    double since = 0, seconds = 0;
    double Left() const { return seconds > 0 ? 1 - (Time::RealNow() - since) / seconds : 0; } // A share.
} fading;
int lastDrawn = 0; // Frame.

void DrawFrame() {
    if (!Graphics::IsStarted()) return;
    lastDrawn = Time::FrameNumber();
    DrawPass::BeforeCameras()();
    const double left = fading.Left();
    bool isFading = left > 0;
    const auto showFading = [&] { // Over what its camera stood over, and below the others.
        if (std::exchange(isFading, false)) Graphics::ShowKept(float(left));
    };
    const Background background = Background::Find();
    bool isShown = !isFading && ShowsAgain(background);
    Graphics::BeginFrame(Screen::Width(), Screen::Height(), Color::Black);
    if (isShown) Graphics::ShowBlurredAgain();
    for (const Camera* camera : Camera::All()) {
        if (camera->depth > fading.depth) showFading();
        if (!isShown) {
            DrawCamera(*camera);
            Graphics::Blur(BlurOf(*camera));
        }
        isShown &= camera != background.camera;
    }
    showFading();
    Graphics::HelpToTellColors(ColorBlindFilter::PresentMode());
    if (!Content::CompletesAtOnce) Gl::Program::PrepareNext();
}

constexpr int AfterHooks = 10; // Drawing comes after all other hooks of its step.
const bool takesPart = (Frame::AddStep(FramePhase::Drawing, DrawFrame, AfterHooks), true);
}

void DrawPass::FadeOut(const Camera& camera, const Camera* above, float seconds) {
    constexpr int longestPause = 4; // Frames since it was last drawn. After more, it isn't visible.
    if (!camera.IsActiveAndEnabled() || Time::FrameNumber() - lastDrawn > longestPause) return;
    const float left = float(fading.Left());
    const bool isBelow = camera.depth < fading.depth;
    Graphics::KeepPicture([&] {
        if (left > 0 && !isBelow) Graphics::ShowKept(left);
        DrawCamera(camera);
        if (left > 0 && isBelow) return Graphics::ShowKept(left); // Nothing above that one was seen.
        if (above) DrawCamera(*above);
    });
    fading = {left > 0 ? std::min(camera.depth, fading.depth) : camera.depth, Time::RealNow(), seconds};
}

bool DrawPass::IsFading() {
    return fading.Left() > 0;
}

CallbackList<>& DrawPass::BeforeCameras() {
    static auto& list = *new CallbackList<>;
    return list;
}
