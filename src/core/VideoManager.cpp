#include "core/VideoManager.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "util/AssetManager.h"

DESCRIBED(VideoManager)

void VideoManager::SetUp() {
    if (player_) return;
    GetObject()->GetOrAdd<AudioListener>(); // The first film plays before there are sounds.
    auto* source = GetObject()->Add<AudioSource>();
    source->playOnCreation = false;
    player_ = GetObject()->Add<VideoPlayer>();
    player_->playOnCreation = false;
    player_->audioSource = source;
    player_->onEnded.Add({this, &VideoManager::OnClipEnd});
}

void VideoManager::Play(std::string_view name, Camera* camera, const Action& onFinished, const Options& options) {
    const auto clip = AssetManager::LoadResource<VideoClip>(fmt::format("Video/{}", name));
    if (!clip) return onFinished();
    VideoManager& manager = GetInstance();
    manager.SetUp();
    manager.stopAtEnd_ = options.stopAtEnd;
    manager.onFinished_ = onFinished;
    VideoPlayer& player = *manager.player_;
    player.Stop();
    player.clip = clip;
    player.targetCamera = camera;
    player.isLooping = options.loop;
    player.fit = options.fit;
    player.barColor = options.barColor;
    player.audioSource->SetVolume(SoundManager::MusicVolumeOfSettings());
    if (options.onPrepared) manager.StartSequence(manager.prepared_, manager.TellWhenPrepared(options.onPrepared));
    player.Play();
}

Sequence VideoManager::TellWhenPrepared(Action onPrepared) {
    co_await Until([this] { return player_->IsPrepared(); });
    onPrepared();
}

void VideoManager::OnClipEnd() {
    if (player_->isLooping) return;
    if (stopAtEnd_) player_->Stop();
    std::exchange(onFinished_, {})();
}

void VideoManager::Pause() {
    if (auto* player = GetPlayer()) player->Pause();
}
void VideoManager::Reset() {
    auto* player = GetPlayer();
    if (!player) return;
    player->isLooping = false;
    player->Stop();
}
VideoPlayer* VideoManager::GetPlayer() {
    return HasNoInstance() ? nullptr : GetInstance().player_.Get();
}
