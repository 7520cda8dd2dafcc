#include "engine/render/Texture.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/device/Screen.h"
#include "engine/render/Gl.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Frame.h"

DESCRIBED(Texture)

namespace {
using Clock = std::chrono::steady_clock;

// Until then a frame may wait for pictures that are new to it. The others follow in the next ones.
constexpr auto MostOfAFrame = std::chrono::milliseconds(6);
Clock::time_point frameStart, latest;
const bool takesPart = (Frame::AddStep(FramePhase::Input, [] { frameStart = Clock::now(); }), true);
size_t uploads = 0, missing = 0; // Counted in each frame.

// Each texel is the mean of four.
Image Halved(const Image& whole) {
    Image half(std::max(whole.width / 2, 1), std::max(whole.height / 2, 1));
    constexpr uint32_t everySecond = 0x00ff00ff, roundUp = 0x00020002;
    const int right = whole.width > 1 ? 1 : 0;
    for (int y = 0; y < half.height; ++y) {
        const uint8_t* above = whole.At(0, y * 2);
        const uint8_t* below = whole.At(0, std::min(y * 2 + 1, whole.height - 1));
        uint8_t* to = half.At(0, y);
        for (int x = 0; x < half.width; ++x) {
            std::array<uint32_t, 4> texels;
            std::memcpy(&texels[0], above + x * 8, 4), std::memcpy(&texels[1], above + x * 8 + right * 4, 4);
            std::memcpy(&texels[2], below + x * 8, 4), std::memcpy(&texels[3], below + x * 8 + right * 4, 4);
            uint32_t even = roundUp, odd = roundUp; // Two bytes of each, with room for their sum.
            for (const uint32_t texel : texels) even += texel & everySecond, odd += texel >> 8 & everySecond;
            const uint32_t mean = (even >> 2 & everySecond) | (odd >> 2 & everySecond) << 8;
            std::memcpy(to + x * 4, &mean, 4);
        }
    }
    return half;
}

Image OneTexel(uint8_t value) {
    Image image(1, 1);
    std::ranges::fill(image.pixels, value);
    return image;
}
const Texture& Nothing() {
    static const Texture& clear = *new Texture(OneTexel(0));
    return clear;
}

void SetFilters(GLint shrinking) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, shrinking);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}
}

// Pictures are drawn at two texels a pixel and more, so they are shrunk on most screens. Beyond a quarter the room
// between the sprites of an atlas would no longer keep neighbours apart.
//
// Made by ourselves, where the pixels are read: a driver without a graphics card takes many times as long, and lets the
// frame wait for it.
Texture::Levels Texture::MakeLevels(Image image) {
    Levels levels{std::move(image)};
    for (size_t i = 1; i < levels.size(); ++i) levels[i] = Halved(levels[i - 1]);
    return levels;
}

Texture::Texture(Image image) : width_(image.width), height_(image.height) {
    source_ = [image = std::move(image)] { return MakeLevels(image); };
}

Texture::Texture(int width, int height, Source source)
    : width_(width), height_(height), isRead_(true), source_(std::move(source)) {}

Texture::Texture(Distances size) : width_(size.width), height_(size.height), holdsDistances_(true) {}

Texture::~Texture() {
    if (handle_ && context_ == Gl::Context) glDeleteTextures(1, &handle_);
}

void Texture::Update(Image image) {
    width_ = image.width, height_ = image.height;
    source_ = [image = std::move(image)] { return Levels{image}; }; // It is gone too soon to be worth smaller copies.
    uploaded_ = NoLevel;
}

void Texture::Update(int x, int y, int width, int height, const uint8_t* distances) {
    if (!Graphics::IsStarted()) return;
    Bind(0);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RED, GL_UNSIGNED_BYTE, distances);
}

void Texture::Bind(int unit) const {
    if (std::exchange(context_, Gl::Context) != Gl::Context) {
        glGenTextures(1, &handle_);
        uploaded_ = NoLevel;
    }
    const bool isNew = uploaded_ > FirstLevel() && IsAtHand();
    if (!isNew && uploaded_ == NoLevel) {
        CountMissing(1);
        return Nothing().Bind(unit);
    }
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, handle_);
    if (!isNew) return;
    if (holdsDistances_)
        MakeRoom();
    else
        Upload();
}

bool Texture::IsDrawable() const {
    Bind(0);
    return uploaded_ != NoLevel;
}

void Texture::BeginFrame() {
    latest = Content::CompletesAtOnce ? Clock::time_point::max() : frameStart + MostOfAFrame;
    uploads = missing = 0;
}

Clock::time_point Texture::LatestTime() {
    return latest;
}

void Texture::CountMissing(size_t pictures) {
    missing += pictures;
}

bool Texture::WereAllDrawn() {
    return missing == 0;
}

int Texture::FirstLevel() const {
    // A pixel for each unit of the layout.
    const bool halfIsEnough = Screen::Height() <= 720 || Screen::Width() <= 1280;
    return isRead_ && halfIsEnough ? 1 : 0;
}

bool Texture::IsAtHand() const {
    if (!isRead_) return true;
    ReadAhead();
    if (!ahead_.IsDoneBy(latest)) return false;
    return uploads++ == 0 || Clock::now() < latest;
}

void Texture::ReadAhead() const {
    if (uploaded_ <= FirstLevel() || ahead_ || !Graphics::IsStarted()) return;
    ahead_ = Job<Levels>([source = source_, first = FirstLevel()] {
        Levels levels = source();
        for (int i = 0; i < first; ++i) levels[size_t(i)] = {};
        return levels;
    });
}

void Texture::Upload() const try {
    const Job<Levels> ahead = std::exchange(ahead_, {});
    ahead ? Upload(ahead.Get()) : Upload(source_()); // As one argument, all pixels would be copied.
} catch (const std::exception& error) {
    Log::Error("{}; nothing is drawn in its place", error.what());
    Upload(MakeLevels(Image(1, 1)));
}

void Texture::MakeRoom() const {
    const std::vector<uint8_t> outside(size_t(width_) * height_);
    uploaded_ = 0;
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width_, height_, 0, GL_RED, GL_UNSIGNED_BYTE, outside.data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
    SetFilters(GL_LINEAR);
}

void Texture::Upload(const Levels& levels) const {
    uploaded_ = FirstLevel();
    while (levels[size_t(uploaded_)].pixels.empty()) ++uploaded_; // Read for a smaller screen.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    int count = 0;
    for (const Image& level : std::span(levels).subspan(size_t(uploaded_)))
        if (!level.pixels.empty())
            glTexImage2D(GL_TEXTURE_2D, count++, GL_RGBA8, level.width, level.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                         level.pixels.data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, count - 1);
    SetFilters(GL_LINEAR_MIPMAP_NEAREST); // Looks into one size alone: a quarter less work without a graphics card.
}

const Texture& Texture::White() {
    static const Texture& white = *new Texture(OneTexel(255));
    return white;
}
