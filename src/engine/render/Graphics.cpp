#include "engine/render/Graphics.h"
#include "engine/render/Gl.h"

namespace Graphics {
namespace {
constexpr int weights = 7; // of the middle and of one side of the blur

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

const char* const colorShader = R"(
uniform sampler2D picture;
uniform mat3 colors;
in vec2 uv;
out vec4 result;
void main() { result = vec4(colors * texture(picture, uv).rgb, 1.0); })";

struct Effects {
    Gl::Program blur{Gl::EverywhereShader, blurShader};
    Gl::Program copy{Gl::EverywhereShader, copyShader};
    Gl::Program colors{Gl::EverywhereShader, colorShader};
    Gl::Target whole, smaller[4], between;
    GLuint corners = 0; // an empty vertex array: the shader makes the corners

    Effects() { glGenVertexArrays(1, &corners); }
};

int width = 0, height = 0;
std::unique_ptr<Effects> effects;

Effects& ReadyEffects() {
    if (!effects) effects = std::make_unique<Effects>();
    glBindVertexArray(effects->corners);
    glDisable(GL_BLEND);
    return *effects;
}

struct ColorMatrix {
    float m[3][3]; // [row][column]

    ColorMatrix operator*(const ColorMatrix& b) const {
        ColorMatrix product{};
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 3; ++column)
                for (int i = 0; i < 3; ++i) product.m[row][column] += m[row][i] * b.m[i][column];
        return product;
    }
    ColorMatrix Plus(const ColorMatrix& b, float factor) const {
        ColorMatrix sum = *this;
        for (int i = 0; i < 9; ++i) sum.m[i / 3][i % 3] += b.m[i / 3][i % 3] * factor;
        return sum;
    }
};
constexpr ColorMatrix identity{{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}}};

// What an eye without one kind of cones sees (Machado, Oliveira and Fernandes, 2009).
constexpr ColorMatrix withoutRed{{{0.152f, 1.053f, -0.205f}, {0.115f, 0.786f, 0.099f}, {-0.004f, -0.048f, 1.052f}}};
constexpr ColorMatrix withoutGreen{{{0.367f, 0.861f, -0.228f}, {0.280f, 0.673f, 0.047f}, {-0.012f, 0.043f, 0.969f}}};
constexpr ColorMatrix withoutBlue{{{1.256f, -0.077f, -0.179f}, {-0.078f, 0.931f, 0.148f}, {0.005f, 0.691f, 0.304f}}};
// Where to put the difference that such an eye misses.
constexpr ColorMatrix intoGreenAndBlue{{{0, 0, 0}, {0.7f, 1, 0}, {0.7f, 0, 1}}};
constexpr ColorMatrix intoRedAndGreen{{{1, 0, 0.7f}, {0, 1, 0.7f}, {0, 0, 0}}};
// For an eye that sees only light and dark: spreads the five colours of the chips evenly from dark to light, and leaves
// greys as they are.
constexpr ColorMatrix hueAsLight{{{0.75f, -0.04f, -0.71f}, {0.75f, -0.04f, -0.71f}, {0.75f, -0.04f, -0.71f}}};

ColorMatrix Correction(const ColorMatrix& seen, const ColorMatrix& into, float strength) {
    return identity.Plus(into * identity.Plus(seen, -1), strength);
}

ColorMatrix MatrixFor(ColorBlindMode vision) {
    constexpr float weak = 0.55f; // these cones are there, but see less
    switch (vision) {
    case ColorBlindMode::Normal: break;
    case ColorBlindMode::Protanopia: return Correction(withoutRed, intoGreenAndBlue, 1);
    case ColorBlindMode::Protanomaly: return Correction(withoutRed, intoGreenAndBlue, weak);
    case ColorBlindMode::Deuteranopia: return Correction(withoutGreen, intoGreenAndBlue, 1);
    case ColorBlindMode::Deuteranomaly: return Correction(withoutGreen, intoGreenAndBlue, weak);
    case ColorBlindMode::Tritanopia: return Correction(withoutBlue, intoRedAndGreen, 1);
    case ColorBlindMode::Tritanomaly: return Correction(withoutBlue, intoRedAndGreen, weak);
    case ColorBlindMode::Achromatopsia: return identity.Plus(hueAsLight, 1);
    case ColorBlindMode::Achromatomaly: return identity.Plus(hueAsLight, weak);
    }
    return identity;
}

void Draw(const Gl::Program& program, const Gl::Target& from) {
    program.Use();
    from.Bind(0);
    Gl::DrawEverywhere();
}
}

void Start() {
    static int lastContext = 0;
    Gl::context = ++lastContext;
}

void Stop() {
    effects.reset();
    Gl::context = 0;
}

bool IsStarted() {
    return Gl::context > 0;
}

void BeginFrame(int newWidth, int newHeight, Color background) {
    width = newWidth, height = newHeight;
    Gl::drawCalls = 0;
    if (!IsStarted()) return;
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
    return Gl::drawCalls;
}

void Blur(float radius) {
    if (!IsStarted() || radius <= 0) return;
    Effects& ready = ReadyEffects();
    // A wide blur is made on a smaller copy: each is half of the one before, so that no pixel is skipped.
    int level = 0;
    Gl::Target* picture = &ready.smaller[0];
    picture->Resize(width / 2, height / 2);
    Gl::CopyFrame(*picture);
    float sigma = radius / 4; // the radius reaches over two deviations
    for (; sigma > 2.5f && level < 3; sigma /= 2) {
        Gl::Target& half = ready.smaller[++level];
        half.Resize(picture->Width() / 2, picture->Height() / 2);
        half.DrawInto();
        Draw(ready.copy, *picture);
        picture = &half;
    }

    float weight[weights], sum = 0;
    for (int i = 0; i < weights; ++i) {
        weight[i] = std::exp(-float(i * i) / (2 * sigma * sigma));
        sum += i ? 2 * weight[i] : weight[i];
    }
    for (float& w : weight) w /= sum;
    ready.blur.Use();
    glUniform1fv(ready.blur.At("weights"), weights, weight);

    ready.between.Resize(picture->Width(), picture->Height());
    ready.between.DrawInto();
    glUniform2f(ready.blur.At("next"), 1 / float(picture->Width()), 0);
    Draw(ready.blur, *picture);
    picture->DrawInto();
    glUniform2f(ready.blur.At("next"), 0, 1 / float(picture->Height()));
    Draw(ready.blur, ready.between);

    Gl::DrawIntoFrame();
    Draw(ready.copy, *picture);
}

void HelpToTellColors(ColorBlindMode vision) {
    if (!IsStarted() || vision == ColorBlindMode::Normal) return;
    Effects& ready = ReadyEffects();
    ready.whole.Resize(width, height);
    Gl::CopyFrame(ready.whole);
    Gl::DrawIntoFrame();
    ready.colors.Use();
    const ColorMatrix colors = MatrixFor(vision);
    glUniformMatrix3fv(ready.colors.At("colors"), 1, GL_TRUE, &colors.m[0][0]);
    Draw(ready.colors, ready.whole);
}

Image ReadFrame() {
    Image image(width, height);
    if (!IsStarted()) return image;
    std::vector<uint8_t> upwards(image.pixels.size());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, upwards.data());
    const size_t row = size_t(width) * 4;
    for (int y = 0; y < height; ++y)
        std::copy_n(upwards.data() + size_t(height - 1 - y) * row, row, image.pixels.data() + size_t(y) * row);
    for (size_t i = 3; i < image.pixels.size(); i += 4) image.pixels[i] = 255;
    return image;
}
}
