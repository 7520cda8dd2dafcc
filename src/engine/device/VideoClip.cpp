/*
 * Opens the film to learn its size, its length and whether it has sound, then drops the readers;
 * the clip keeps the bytes, to be decoded again for playing.
 */
#include "engine/device/VideoClip.h"
#include "engine/content/AssetKind.h"
#include "engine/device/Media.h"

DESCRIBED(VideoClip)

static const AssetKind videos(
    VideoClip::StaticType(), ".webm", [](const AssetFile& file) { return VideoClip::Read(file.bytes); },
    [] { Films(); });

std::shared_ptr<VideoClip> VideoClip::Read(const Bytes& file) {
    const auto pictures = Films().openPictures(file);
    auto clip = std::make_shared<VideoClip>();
    clip->file_ = file;
    clip->width_ = pictures->Width(), clip->height_ = pictures->Height();
    clip->length_ = float(pictures->Length());
    if (!Films().openSoundTrack(file)) return clip;
    auto sound = std::make_shared<AudioClip>();
    // In pairs: 2.5 seconds are 120,000.
    sound->length_ = std::llround(pictures->Length() * Mixer::Rate);
    sound->open_ = [file] { return Films().openSoundTrack(file); };
    clip->sound_ = std::move(sound);
    return clip;
}
