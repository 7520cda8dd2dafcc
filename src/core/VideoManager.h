// Plays a video over everything that a camera draws.
#pragma once
#include "engine/device/VideoPlayer.h"
#include "util/MonoSingleton.h"

class Camera;

class VideoManager : public MonoSingleton<VideoManager> {
public:
    struct Options {
        bool stopAtEnd = false; // false: the last picture stays.
        bool loop = false;
        VideoFit fit = VideoFit::Inside;
        Color barColor = Color::Black;
        Action onPrepared = {}; // Called when the first picture is ready.
    };
    // A missing or broken video ends at once.
    static void Play(std::string_view name, Camera* camera, const Action& onFinished, const Options& options);
    static void Pause();
    static void Reset();
    static VideoPlayer* GetPlayer(); // Null when nothing was played yet.

private:
    void SetUp();
    void OnClipEnd();
    Sequence TellWhenPrepared(Action onPrepared);

    Ref<VideoPlayer> player_;
    bool stopAtEnd_ = false;
    Action onFinished_;
    SequenceRef prepared_;
    DESCRIBE(VideoManager, MonoSingleton<VideoManager>)
};
