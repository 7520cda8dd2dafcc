// A picture on the graphics card, where it goes when it is first drawn.
#pragma once
#include "engine/base/Image.h"
#include "engine/base/Math.h"
#include "engine/base/Reflect.h"
#include <functional>

class Texture : public Asset {
public:
    using Source = std::function<Image()>;

    explicit Texture(Image image);
    // The pixels are asked for only when they are to be drawn: without a screen, never.
    Texture(int width, int height, Source source);
    ~Texture() override;

    int Width() const { return width_; }
    int Height() const { return height_; }
    void Update(Image image); // another picture of any size, as for the frames of a video

    // Distances to the edge of a shape instead of colours: one byte a texel, 128 on the edge, more inside.
    struct Distances {
        int width, height;
    };
    explicit Texture(Distances size);
    void Update(int x, int y, int width, int height, const uint8_t* distances);
    bool HoldsDistances() const { return holdsDistances_; }

    // For the drawing code.
    void Bind(int unit) const;
    static const Texture& White();

private:
    void Upload(const Image& image) const;
    void MakeRoom() const;

    int width_ = 0, height_ = 0;
    bool holdsDistances_ = false;
    Source source_;
    mutable bool isUploaded_ = false;
    mutable uint32_t handle_ = 0;
    mutable int context_ = 0; // to which the handle belongs

    DESCRIBE(Texture, Asset)
};
