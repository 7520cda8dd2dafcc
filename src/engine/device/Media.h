// The pictures and the sound of a video. What is damaged counts as the end.
//
// Decoding them takes 80 libraries, which would double the time of every start. They belong to a module
// (engine/film) that the first video opens.
#pragma once
#include "engine/base/Files.h"
#include "engine/base/Image.h"
#include "engine/device/Mixer.h"

class PictureReader {
public:
    virtual ~PictureReader() = default;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    virtual double Length() const = 0; // Seconds.

    // Fetches the picture that is due at this time. False if it is still the previous one.
    virtual bool ReadTo(double time, Image& picture) = 0;
    virtual bool HasEnded(double time) const = 0;
    virtual void Rewind() = 0;
};

struct FilmDecoder {
    std::unique_ptr<PictureReader> (*openPictures)(const Bytes& file);  // std::runtime_error: no video.
    std::unique_ptr<SampleReader> (*openSoundTrack)(const Bytes& file); // Null result: the video is silent.
};
const FilmDecoder& Films(); // Throws std::runtime_error if the module is missing.
