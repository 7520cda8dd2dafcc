#include "engine/render/Texture.h"
#include "engine/render/Gl.h"
#include "engine/render/Graphics.h"

DESCRIBED(Texture)

namespace {
// Pictures are drawn at two texels a pixel and more, so they are shrunk on most screens. Beyond a quarter the room
// between the sprites of an atlas would no longer keep neighbours apart.
constexpr int lastMipmap = 2;

void SetFilters(GLint shrinking) {
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, shrinking);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}
}

Texture::Texture(Image image) : width_(image.width), height_(image.height) {
    source_ = [image = std::move(image)] { return image; };
}

Texture::Texture(int width, int height, Source source) : width_(width), height_(height), source_(std::move(source)) {}

Texture::Texture(Distances size) : width_(size.width), height_(size.height), holdsDistances_(true) {}

Texture::~Texture() {
    if (handle_ && context_ == Gl::context) glDeleteTextures(1, &handle_);
}

void Texture::Update(Image image) {
    width_ = image.width, height_ = image.height;
    source_ = [image = std::move(image)] { return image; };
    isUploaded_ = false;
}

void Texture::Update(int x, int y, int width, int height, const uint8_t* distances) {
    if (!Graphics::IsStarted()) return;
    Bind(0);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RED, GL_UNSIGNED_BYTE, distances);
}

void Texture::Bind(int unit) const {
    if (std::exchange(context_, Gl::context) != Gl::context) {
        glGenTextures(1, &handle_);
        isUploaded_ = false;
    }
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, handle_);
    if (std::exchange(isUploaded_, true)) return;
    if (holdsDistances_)
        MakeRoom();
    else
        Upload(source_());
}

void Texture::MakeRoom() const {
    const std::vector<uint8_t> outside(size_t(width_) * height_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width_, height_, 0, GL_RED, GL_UNSIGNED_BYTE, outside.data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
    SetFilters(GL_LINEAR);
}

void Texture::Upload(const Image& image) const {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 image.pixels.data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, lastMipmap);
    glGenerateMipmap(GL_TEXTURE_2D);
    SetFilters(GL_LINEAR_MIPMAP_LINEAR);
}

const Texture& Texture::White() {
    static const Texture& white = *new Texture([] {
        Image image(1, 1);
        std::fill(image.pixels.begin(), image.pixels.end(), uint8_t(255));
        return image;
    }());
    return white;
}
