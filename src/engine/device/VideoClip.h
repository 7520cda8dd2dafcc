// A video in any form that FFmpeg reads; decoded while it plays.
#pragma once
#include "engine/base/Files.h"
#include "engine/device/AudioClip.h"

class VideoClip : public Asset {
public:
    // std::runtime_error when it is no video. A truncated one plays as far as it goes.
    static std::shared_ptr<VideoClip> Read(const Bytes& file);

    int Width() const { return width_; } // Pixels.
    int Height() const { return height_; }
    float Length() const { return length_; }                    // Seconds.
    const AssetRef<AudioClip>& Sound() const { return sound_; } // Empty for a silent video.

private:
    friend class VideoPlayer;
    Bytes file_;
    int width_ = 0, height_ = 0;
    float length_ = 0;
    AssetRef<AudioClip> sound_;

    DESCRIBE(VideoClip, Asset)
};
