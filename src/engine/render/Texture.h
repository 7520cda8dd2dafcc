// A picture on the graphics card, where it goes when it is first drawn.
#pragma once
#include "engine/base/Image.h"
#include "engine/base/Reflect.h"
#include "engine/base/Workers.h"
#include <array>

class Texture : public Asset {
public:
    // A picture, and its copies of half and a quarter of its size, which are drawn where it is shrunk.
    using Levels = std::array<Image, 3>;
    static Levels MakeLevels(Image image);
    using Source = std::function<Levels()>; // Must be safe on any thread.

    explicit Texture(Image image);
    // The pixels are asked for only when they are to be drawn: without a screen, never. In a window no frame waits long
    // for them: until they are there, nothing is drawn in their place.
    Texture(int width, int height, Source source);
    void ReadAhead() const; // Lets a worker read what will be drawn soon.
    ~Texture() override;

    int Width() const { return width_; }
    int Height() const { return height_; }
    void Update(Image image); // Another picture of any size, as for the frames of a video.

    // Distances to the edge of a shape instead of colours: one byte a texel, 128 on the edge, more inside.
    struct Distances {
        int width, height;
    };
    explicit Texture(Distances size);
    void Update(int x, int y, int width, int height, const uint8_t* distances);
    bool HoldsDistances() const { return holdsDistances_; }

    // For the drawing code.
    void Bind(int unit) const;
    bool IsDrawable() const; // False while its pixels are being read.
    static const Texture& White();
    static void BeginFrame();
    static bool WereAllDrawn(); // In the last frame.
    // A frame waits until then for the work of other threads; the rest follows in a later one.
    static std::chrono::steady_clock::time_point LatestTime();
    static void CountMissing(size_t pictures);

private:
    int FirstLevel() const;
    bool IsAtHand() const;
    void Upload() const;
    void Upload(const Levels& levels) const;
    void MakeRoom() const;

    int width_ = 0, height_ = 0;
    bool holdsDistances_ = false, isRead_ = false; // Read: from a file.
    Source source_;
    mutable Job<Levels> ahead_;
    mutable int uploaded_ = NoLevel; // The largest level on the graphics card.
    static constexpr int NoLevel = std::tuple_size_v<Levels>;
    mutable uint32_t handle_ = 0;
    mutable int context_ = 0; // The graphics context that holds the texture.

    DESCRIBE(Texture, Asset)
};
