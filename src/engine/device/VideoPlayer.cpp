/*
 * Shows a clip's pictures by a clock of its own, time_, which runs on unscaled time, and leaves
 * the sound to audioSource. Play opens a reader, OnEachFrame fetches what is due, and End rewinds
 * or drops the reader. A reader that outlives Pause lets Play continue.
 */
#include "engine/device/VideoPlayer.h"
#include "engine/base/Log.h"
#include "engine/device/Media.h"
#include "engine/scene/Frame.h"

DESCRIBED(VideoPlayer)

VideoPlayer::VideoPlayer() = default;
// Here, since the header only declares PictureReader and unique_ptr needs the whole type to delete
// it.
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::Play() {
    if (!IsActiveAndEnabled()) return;
    // Play during playback starts over, and so does a clip that was exchanged during the pause.
    const bool goesOn = !isPlaying_ && reader_ && opened_ == clip;
    isPlaying_ = true;
    if (!goesOn) return Open();
    if (audioSource) audioSource->Resume();
}

// The first picture is there when the call returns. Without one, the next frame reports the end.
void VideoPlayer::Open() {
    opened_ = clip;
    time_ = 0;
    reader_.reset();
    if (!clip) return;
    try {
        reader_ = Films().openPictures(clip->file_);
        if (!reader_->ReadTo(0, picture_)) throw std::runtime_error("expected pictures, found none that is whole");
        ++pictureNumber_;
        PlaySound();
    } catch (const std::exception& error) {
        Log::Error("video {}: {}", clip->Address, error.what());
        reader_.reset();
    }
}

void VideoPlayer::PlaySound() {
    if (!audioSource) return;
    audioSource->SetClip(opened_->Sound());
    audioSource->Play();
}

void VideoPlayer::Pause() {
    isPlaying_ = false;
    if (reader_ && audioSource) audioSource->Pause();
}

void VideoPlayer::Stop() {
    isPlaying_ = false;
    if (reader_ && audioSource) audioSource->Stop();
    reader_.reset();
    picture_ = {};
}

void VideoPlayer::OnShown() {
    if (playOnCreation) Play();
}

void VideoPlayer::OnHidden() {
    Stop();
}

void VideoPlayer::OnEachFrame() {
    if (!isPlaying_) return;
    time_ += Time::UnscaledDelta();
    if (reader_ && reader_->ReadTo(time_, picture_)) ++pictureNumber_;
    if (!reader_ || reader_->HasEnded(time_)) End();
}

void VideoPlayer::End() {
    if (reader_ && isLooping) {
        time_ = 0;
        reader_->Rewind();
        PlaySound();
    } else {
        isPlaying_ = false;
        reader_.reset();
    }
    // Last, so that a callback may call Play again without End undoing it.
    onEnded();
}
