/*
 * Runs the frame from its clearing to the effects that treat it as one picture. BeginFrame makes
 * the shared programs and targets once there is a context, and Stop frees them. Blur and
 * HelpToTellColors first copy the frame, since OpenGL can't read a picture while it draws into it,
 * and then cover the whole target with a shader. The effects get their state from ReadyEffects and
 * leave it changed for whatever is drawn next.
 */
#include "engine/render/Graphics.h"
#include "engine/render/Gl.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Texture.h"

namespace Graphics {
namespace {
// Also written as 7 in the blur shader: its array and its loop must change with this.
constexpr int Weights = 7; // The middle and one side of the blur.

const char* const blurShader = R"(
uniform sampler2D picture;
uniform vec2 next;
uniform float weights[7];
in vec2 uv;
out vec4 result;
void main() {
    result = texture(picture, uv) * weights[0];
    for (int i = 1; i < 7; ++i)
        result += (texture(picture, uv + next * float(i)) + texture(picture, uv - next * float(i))) * weights[i];
})";

const char* const copyShader = R"(
uniform sampler2D picture;
in vec2 uv;
out vec4 result;
void main() { result = texture(picture, uv); })";

const char* const fadingShader = R"(
uniform sampler2D picture;
uniform float alpha;
in vec2 uv;
out vec4 result;
void main() { result = texture(picture, uv) * alpha; })";

const char* const colorShader = R"(
uniform sampler2D picture;
uniform mat3 colors;
in vec2 uv;
out vec4 result;
void main() { result = vec4(colors * texture(picture, uv).rgb, 1.0); })";

struct Effects {
    Gl::Program blur{Gl::EverywhereShader, blurShader};
    Gl::Program copy{Gl::EverywhereShader, copyShader};
    Gl::Program fading{Gl::EverywhereShader, fadingShader};
    Gl::Program colors{Gl::EverywhereShader, colorShader};
    Gl::Target keptPictures[2], whole, smaller[4], between;
    int kept = 0; // The picture that ShowKept shows; the next one goes into the other.
    const Gl::Target* blurred = nullptr;
    GLuint corners = 0; // An empty vertex array: the shader makes the corners.

    Effects() { glGenVertexArrays(1, &corners); }
};

int width = 0, height = 0;
std::unique_ptr<Effects> effects;

// Blending is off so that a pass replaces what its target held; ShowKept turns it on again after
// this call.
Effects& ReadyEffects() {
    glBindVertexArray(effects->corners);
    glDisable(GL_BLEND);
    return *effects;
}

struct ColorMatrix {
    float m[3][3]; // [row][column].

    ColorMatrix Plus(const ColorMatrix& b, float factor) const {
        ColorMatrix sum = *this;
        for (int i = 0; i < 9; ++i) sum.m[i / 3][i % 3] += b.m[i / 3][i % 3] * factor;
        return sum;
    }
};
constexpr ColorMatrix Identity{{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}};

// For eyes without one kind of cones: what they can't tell goes into what they can. Found by trying, so that the two of
// the five fruits that are most alike to such an eye become several times as different, while greys stay as they are.
constexpr ColorMatrix ForLackOfRed{{{0.46f, 0.14f, 0.4f}, {-0.81f, 1.55f, 0.26f}, {-0.15f, -0.27f, 1.42f}}};
constexpr ColorMatrix ForLackOfGreen{{{1.02f, 0.13f, -0.15f}, {-0.05f, 1.6f, -0.55f}, {-0.42f, 0.86f, 0.56f}}};
constexpr ColorMatrix ForLackOfBlue{{{1.46f, -0.1f, -0.36f}, {-0.08f, 1.62f, -0.54f}, {0.07f, 0.46f, 0.47f}}};
// For an eye that sees only light and dark: greys that spread the five fruits from dark to light.
constexpr ColorMatrix HueAsLight{{{1, 0.05f, -0.05f}, {1, 0.05f, -0.05f}, {1, 0.05f, -0.05f}}};

// Mixes the plain picture with the help. At 0.55 the first entry of ForLackOfRed becomes 0.45 +
// 0.55 * 0.46 = 0.703. Rows that sum to 1 still do so, which keeps greys as they are.
ColorMatrix Part(const ColorMatrix& help, float strength) {
    return Identity.Plus(Identity, -strength).Plus(help, strength);
}

ColorMatrix MatrixFor(ColorBlindMode vision) {
    constexpr float weak = 0.55f; // The sight that is left of the weak cones.
    switch (vision) {
    case ColorBlindMode::Normal: break;
    case ColorBlindMode::Protanopia: return ForLackOfRed;
    case ColorBlindMode::Protanomaly: return Part(ForLackOfRed, weak);
    case ColorBlindMode::Deuteranopia: return ForLackOfGreen;
    case ColorBlindMode::Deuteranomaly: return Part(ForLackOfGreen, weak);
    case ColorBlindMode::Tritanopia: return ForLackOfBlue;
    case ColorBlindMode::Tritanomaly: return Part(ForLackOfBlue, weak);
    case ColorBlindMode::Achromatopsia: return HueAsLight;
    case ColorBlindMode::Achromatomaly: return Part(HueAsLight, weak);
    }
    return Identity;
}

// Draws into the target chosen before. Uniforms belong to the program, so those set before this
// call still hold.
void Draw(const Gl::Program& program, const Gl::Target& from) {
    program.Use();
    from.Bind(0);
    Gl::DrawEverywhere();
}
}

void Start() {
    // Goes up with each start, so a target from an earlier context never takes a new one for its
    // own.
    static int lastContext = 0;
    Gl::Context = ++lastContext;
}

void Stop() {
    // Comes before the number is cleared: a Target deletes its objects only while its own context
    // is the present one.
    effects.reset();
    Gl::Context = 0;
}

bool IsStarted() {
    return Gl::Context > 0;
}

void BeginFrame(int newWidth, int newHeight, Color background) {
    width = newWidth, height = newHeight;
    Gl::DrawCalls = 0;
    if (!IsStarted()) return;
    if (!effects) effects = std::make_unique<Effects>();
    Texture::BeginFrame();
    Gl::DrawIntoFrame();
    glClearColor(background.r, background.g, background.b, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

int Width() {
    return width;
}
int Height() {
    return height;
}
int DrawCalls() {
    return Gl::DrawCalls;
}

void Blur(float radius) {
    if (!IsStarted() || radius <= 0) return;
    Effects& ready = ReadyEffects();
    // A wide blur is made on a smaller copy. Each copy is half as large as the previous one, so that no pixel is
    // skipped.
    int level = 0;
    Gl::Target* picture = &ready.smaller[0];
    picture->Resize(width / 2, height / 2);
    Gl::CopyFrame(*picture);
    // A quarter and not half, since the first copy has already halved all lengths.
    float sigma = radius / 4; // The radius reaches over two deviations.
    // Radius 24: sigma 6 becomes 3, then 1.5, on a copy an eighth as wide as the frame. At 2.5 or
    // less, the six pixels to each side reach over at least 2.4 deviations.
    for (; sigma > 2.5f && level < 3; sigma /= 2) {
        Gl::Target& half = ready.smaller[++level];
        half.Resize(picture->Width() / 2, picture->Height() / 2);
        half.DrawInto();
        Draw(ready.copy, *picture);
        picture = &half;
    }

    float weight[Weights], sum = 0;
    for (int i = 0; i < Weights; ++i) {
        weight[i] = std::exp(-float(i * i) / (2 * sigma * sigma));
        // All but the middle are used on both sides, so they count twice; with a sum of 1 the blur
        // keeps the brightness.
        sum += i ? 2 * weight[i] : weight[i];
    }
    for (float& w : weight) w /= sum;
    ready.blur.Use();
    glUniform1fv(ready.blur.At("weights"), Weights, weight);

    // Two passes, along the rows into `between` and along the columns back, read 13 pixels each
    // instead of 169 for a whole square.
    ready.between.Resize(picture->Width(), picture->Height());
    ready.between.DrawInto();
    glUniform2f(ready.blur.At("next"), 1 / float(picture->Width()), 0);
    Draw(ready.blur, *picture);
    picture->DrawInto();
    glUniform2f(ready.blur.At("next"), 0, 1 / float(picture->Height()));
    Draw(ready.blur, ready.between);

    ready.blurred = picture;
    ShowBlurredAgain();
}

void ShowBlurredAgain() {
    // Needs a Blur that has drawn since the context began, as `blurred` is null until then.
    const Effects& ready = ReadyEffects();
    Gl::DrawIntoFrame();
    Draw(ready.copy, *ready.blurred);
}

std::array<Vector3, 3> ColorHelp(ColorBlindMode vision) {
    const auto& [m] = MatrixFor(vision);
    return {{{m[0][0], m[0][1], m[0][2]}, {m[1][0], m[1][1], m[1][2]}, {m[2][0], m[2][1], m[2][2]}}};
}

void HelpToTellColors(ColorBlindMode vision) {
    if (!IsStarted() || vision == ColorBlindMode::Normal) return;
    Effects& ready = ReadyEffects();
    ready.whole.Resize(width, height);
    Gl::CopyFrame(ready.whole);
    Gl::DrawIntoFrame();
    ready.colors.Use();
    const ColorMatrix colors = MatrixFor(vision);
    // GL_TRUE, because `m` is stored by rows and GLSL keeps matrices by columns.
    glUniformMatrix3fv(ready.colors.At("colors"), 1, GL_TRUE, &colors.m[0][0]);
    Draw(ready.colors, ready.whole);
}

void KeepPicture(const std::function<void()>& draw) {
    if (!IsStarted()) return;
    Effects& ready = ReadyEffects();
    // The other picture is filled, and `kept` changes only after `draw`, so a ShowKept in there
    // doesn't read the picture that is being drawn.
    const int next = 1 - ready.kept;
    Gl::Target& picture = ready.keptPictures[next];
    picture.Resize(width, height);
    Gl::Frame = &picture;
    Gl::DrawIntoFrame();
    // Transparent, so that ShowKept leaves the frame visible where nothing was drawn.
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    draw();
    Gl::Frame = nullptr;
    ready.kept = next;
}

void ShowKept(float alpha) {
    if (!IsStarted()) return;
    const Effects& ready = ReadyEffects();
    glEnable(GL_BLEND);
    // For colours already multiplied by their alpha. The shader scales all four parts: at alpha
    // 0.5 an opaque pixel gives half of itself and half of what is below.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    ready.fading.Use();
    glUniform1f(ready.fading.At("alpha"), alpha);
    Draw(ready.fading, ready.keptPictures[ready.kept]);
}

Image ReadFrame() {
    Image image(width, height);
    if (!IsStarted()) return image;
    std::vector<uint8_t> upwards(image.pixels.size());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, upwards.data());
    const size_t row = size_t(width) * 4;
    // OpenGL's rows run upwards: with a height of 3, row 0 of the image comes from row 2.
    for (int y = 0; y < height; ++y)
        std::copy_n(upwards.data() + size_t(height - 1 - y) * row, row, image.pixels.data() + size_t(y) * row);
    for (size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;
    return image;
}
}
