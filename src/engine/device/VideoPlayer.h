// Plays a video in front of everything that a camera draws.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/base/Image.h"
#include "engine/device/AudioSource.h"
#include "engine/device/VideoClip.h"

enum class VideoFit {
    Inside, // The whole picture, with bars beside it.
    Outside // Fills the screen; what reaches beyond it is cut off.
};
DESCRIBE_ENUM(VideoFit, Inside, Outside)

class PictureReader;

class VideoPlayer : public Component {
public:
    AssetRef<VideoClip> clip;
    bool isLooping = false;
    bool playOnCreation = true; // Starts each time the player becomes enabled.
    VideoFit fit = VideoFit::Inside;
    Color barColor = Color::Black;
    MaybeRef<Component> targetCamera;
    MaybeRef<AudioSource> audioSource; // Plays the video's sound; empty: silent.

    CallbackList<> onEnded; // Told each time the end is reached; an error counts as the end.

    void Play();  // Begins at the start, or continues after a pause.
    void Pause(); // The picture stays, as it does at the end.
    void Stop();
    bool IsPlaying() const { return isPlaying_; }
    bool IsPrepared() const { return picture_.width > 0; } // There is a picture to show.

    // For the camera.
    const Image& Picture() const { return picture_; }
    int PictureNumber() const { return pictureNumber_; } // Rises with each new one.

    VideoPlayer();
    ~VideoPlayer() override;
    void OnShown() override;
    void OnEachFrame() override;
    void OnHidden() override;

private:
    void Open();
    void PlaySound();
    void End();

    std::unique_ptr<PictureReader> reader_; // Null if the next Play begins at the start.
    AssetRef<VideoClip> opened_;
    bool isPlaying_ = false;
    double time_ = 0;
    Image picture_;
    int pictureNumber_ = 0;

    DESCRIBE(VideoPlayer, Component, clip, isLooping, playOnCreation, fit, barColor, targetCamera, audioSource)
};
