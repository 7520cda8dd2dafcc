// Plays a video in front of all that a camera draws.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/base/Image.h"
#include "engine/device/AudioSource.h"
#include "engine/device/VideoClip.h"

enum class VideoFit {
    Inside, // the whole picture, with bars beside it
    Outside // fills the screen; what reaches beyond it is cut off
};
DESCRIBE_ENUM(VideoFit, Inside, Outside)

class PictureReader;

class VideoPlayer : public Component {
public:
    AssetRef<VideoClip> clip;
    bool isLooping = false;
    bool playOnCreation = true; // starts each time the player becomes enabled
    VideoFit fit = VideoFit::Inside;
    MaybeRef<Component> targetCamera;
    MaybeRef<AudioSource> audioSource; // plays the video's sound; empty: silent

    CallbackList<> onEnded; // told each time the end is reached; an error counts as the end

    void Play();  // begins at the start, or goes on after a pause
    void Pause(); // the picture stays, as it does at the end
    void Stop();
    bool IsPlaying() const { return isPlaying_; }
    bool IsPrepared() const { return picture_.width > 0; } // there is a picture to show

    // For the camera.
    const Image& Picture() const { return picture_; }
    int PictureNumber() const { return pictureNumber_; } // rises with each new one

    VideoPlayer();
    ~VideoPlayer() override;
    void OnShown() override;
    void OnEachFrame() override;
    void OnHidden() override;

private:
    void Open();
    void PlaySound();
    void End();

    std::unique_ptr<PictureReader> reader_; // null: the next Play begins at the start
    AssetRef<VideoClip> opened_;
    bool isPlaying_ = false;
    double time_ = 0;
    Image picture_;
    int pictureNumber_ = 0;

    DESCRIBE(VideoPlayer, Component, clip, isLooping, playOnCreation, fit, targetCamera, audioSource)
};
