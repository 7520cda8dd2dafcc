// Reads the pictures and the sound of a video. What is damaged counts as the end.
#pragma once
#include "engine/base/Files.h"
#include "engine/base/Image.h"
#include "engine/device/Mixer.h"

class MediaTrack;

class PictureReader {
public:
    explicit PictureReader(const Bytes& file); // std::runtime_error: no video
    ~PictureReader();
    int Width() const;
    int Height() const;
    double Length() const; // seconds

    // Fetches the picture that is due at this time; false: still the one before.
    bool ReadTo(double time, Image& picture);
    bool HasEnded(double time) const;
    void Rewind();

private:
    void Convert(Image& picture);

    std::unique_ptr<MediaTrack> track_;
    struct Frames;
    std::unique_ptr<Frames> frames_;
};

std::unique_ptr<SampleReader> OpenSoundTrack(const Bytes& file); // none: the video is silent
