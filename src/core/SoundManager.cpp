#include "core/SoundManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"
#include "tables/Sound.h"
#include "util/AssetManager.h"
#include "util/LocalPrefs.h"

DESCRIBED(SoundManager)

namespace {
constexpr int MusicChannels = 3, MaxCopies = 3, DefaultLevel = 3, MaxLevel = 5;
constexpr float FadeSeconds = 0.8f;

const Table::tb_Sound* FindRow(std::string_view key) {
    const auto* row = Table::Sound.TryGetSoundById(key);
    if (!row) Log::Error("Sound table: no row {}", key);
    return row;
}
const Table::tb_Sound* FindRow(const AssetRef<AudioClip>& clip) {
    return clip ? FindRow(clip->Name) : nullptr;
}

// Music that plays once, as an effect.
bool IsJingle(const AudioSource& source) {
    constexpr float shortest = 5; // Seconds.
    return source.Clip() && !source.IsLooping() && source.Clip()->Length() > shortest;
}
}

// ---- Playing ----

void SoundManager::PlaySound(std::string_view key) {
    if (key.empty()) return;
    const auto* row = FindRow(key);
    if (!row) return;
    if (row->IsBgm)
        GetInstance().PlayMusic(*row, false, 0);
    else
        GetInstance().PlayEffect(*row, true);
}
void SoundManager::PlaySoundUnlimited(std::string_view key) {
    if (const auto* row = FindRow(key)) GetInstance().PlayEffect(*row, false);
}
void SoundManager::PlayClip(const AssetRef<AudioClip>& clip) {
    if (const auto* row = FindRow(clip)) GetInstance().PlayEffect(*row, false, clip);
}
void SoundManager::PlayClipLimited(const AssetRef<AudioClip>& clip) {
    if (const auto* row = FindRow(clip)) GetInstance().PlayEffect(*row, true, clip);
}
void SoundManager::PlayButtonSound() {
    PlaySound("button");
}

void SoundManager::PlayEffect(const Table::tb_Sound& row, bool limited, AssetRef<AudioClip> clip) {
    if (isGoingBack) return;
    if (!clip) clip = AssetManager::LoadAsset<AudioClip>(AssetCategory::SoundSfx, row.Id);
    if (!clip || !IsAdmitted(*clip, limited)) return;

    // Copies that start at the same moment would only add up, so each is much softer than the previous one.
    const auto begins = std::ranges::count_if(effects_.list, [&](const Channel& other) {
        return other.source->IsPlaying() && other.source->Clip()->Name == clip->Name && other.source->Time() == 0;
    });
    Channel& channel = FreeEffectChannel();
    StopSequence(channel.fade); // Its last sound may have ended before its fade.
    channel.factor = row.GetVolumeFactor() / float((1 + begins) * (1 + begins));
    channel.source->SetClip(clip);
    channel.source->SetLooping(row.IsLoop);
    channel.source->SetVolume(effects_.volume * channel.factor);
    channel.source->SetMuted(effects_.volume == 0);
    channel.source->Play();
    lastEffect_ = Time::RealNow();
}

bool SoundManager::IsQuiet() {
    constexpr double moment = 0.3; // Seconds.
    return HasNoInstance() || Time::RealNow() - GetInstance().lastEffect_ > moment;
}

bool SoundManager::IsAdmitted(const AudioClip& clip, bool limited) const {
    int copies = 0;
    for (const Channel& channel : effects_.list) {
        if (!channel.source->IsPlaying() || channel.source->Clip()->Name != clip.Name) continue;
        if (channel.source->IsLooping()) return false; // One is enough.
        ++copies;
    }
    return !limited || copies < MaxCopies || SceneLoadingManager::GetMainSceneType() != SceneType::Ingame;
}

SoundManager::Channel& SoundManager::FreeEffectChannel() {
    for (Channel& channel : effects_.list)
        if (!channel.source->IsPlaying()) return channel;
    return AddChannel(effects_, "Effect");
}

void SoundManager::StopLoopSound(std::string_view clipName) {
    if (HasNoInstance()) return;
    for (const Channel& channel : GetInstance().effects_.list)
        if (channel.source->IsLooping() && channel.source->Clip() && channel.source->Clip()->Name == clipName)
            channel.source->Stop();
}

// ---- Music ----

void SoundManager::PlayBgmNow(std::string_view key) {
    if (const auto* row = FindRow(key)) GetInstance().PlayMusic(*row, true, 0);
}

void SoundManager::PlayMusicResuming(std::string_view key) {
    const auto* row = FindRow(key);
    if (!row || GetInstance().wanted_ == row->Id) return;
    auto& remembered = GetInstance().remembered_;
    if (remembered.name != row->Id) remembered = {row->Id, 0};
    GetInstance().PlayMusic(*row, false, remembered.time);
}

void SoundManager::RememberMusic() {
    if (!HasNoInstance()) GetInstance().remembered_ = GetInstance().CurrentPlace();
}

void SoundManager::InterruptMusic(std::string_view key) {
    const auto* row = FindRow(key);
    if (!row) return;
    SoundManager& manager = GetInstance();
    const PlaceInMusic place = manager.interrupted_ ? *manager.interrupted_ : manager.CurrentPlace();
    manager.PlayMusic(*row, false, 0);
    manager.interrupted_ = place;
}

void SoundManager::ResumeMusic() {
    if (HasNoInstance() || !GetInstance().interrupted_) return;
    const PlaceInMusic place = *std::exchange(GetInstance().interrupted_, {});
    if (place.name.empty()) return FadeOutMusic(); // It was silent before.
    if (const auto* row = FindRow(place.name)) GetInstance().PlayMusic(*row, false, place.time);
}

SoundManager::PlaceInMusic SoundManager::CurrentPlace() const {
    return {wanted_, music_.list[currentMusic_].source->Time()};
}

void SoundManager::PlayMusic(const Table::tb_Sound& row, bool immediate, float start) {
    interrupted_.reset();
    const auto clip = AssetManager::LoadAsset<AudioClip>(AssetCategory::SoundBgm, row.Id);
    if (!clip) return;
    if (immediate) {
        StopFades();
        for (const Channel& channel : music_.list) channel.source->Stop();
    } else
        FadeOutAll();

    wanted_ = row.Id;
    currentMusic_ = (currentMusic_ + 1) % MusicChannels;
    Channel& channel = music_.list[currentMusic_];
    StopSequence(channel.fade); // The music in this channel may still be fading out.
    channel.factor = row.GetVolumeFactor();
    channel.source->SetClip(clip);
    channel.source->SetLooping(true);
    channel.source->SetTime(std::max(start, 0.f));
    channel.source->SetMuted(music_.volume == 0);
    StartSequence(channel.fade, FadeIn(currentMusic_));
}

void SoundManager::FadeOutMusic() {
    if (HasNoInstance()) return;
    GetInstance().wanted_.clear();
    GetInstance().FadeOutAll();
}

void SoundManager::StopFades() {
    if (HasNoInstance()) return;
    for (Channel& channel : GetInstance().music_.list) GetInstance().StopSequence(channel.fade);
}

void SoundManager::FadeOutAll() {
    StopFades();
    for (Channel& channel : music_.list) {
        if (channel.source->IsPlaying())
            StartSequence(channel.fade, FadeOut(channel.source, FadeSeconds));
        else
            channel.source->Stop(); // Stop also ends a paused one.
    }
    for (Channel& channel : effects_.list)
        if (IsJingle(*channel.source)) FadeOutEffect(channel);
}

void SoundManager::FadeOutEffect(Channel& channel) {
    if (!channel.fade && channel.source->IsPlaying()) StartSequence(channel.fade, FadeOut(channel.source, FadeSeconds));
}

// The list of music channels never changes, and a channel's fade ends with its next one.
Sequence SoundManager::FadeIn(int channel) {
    Channel& music = music_.list[channel];
    music.source->SetVolume(0);
    music.source->Play();
    for (float time = 0; time <= FadeSeconds; time += Time::UnscaledDelta()) {
        music.source->SetVolume(time / FadeSeconds * music_.volume * music.factor);
        co_await NextFrame();
    }
    music.source->SetVolume(music_.volume * music.factor);
}

Sequence SoundManager::FadeOut(Ref<AudioSource> source, float seconds) {
    const float from = source->Volume();
    for (float time = 0; time <= seconds; time += Time::UnscaledDelta()) {
        source->SetVolume((seconds - time) / seconds * from);
        co_await NextFrame();
    }
    source->Stop();
}

void SoundManager::PauseBgm(bool pause) {
    if (HasNoInstance() || LocalPrefs::IsBGMuted()) return;
    SoundManager& manager = GetInstance();
    AudioSource& source = *manager.music_.list[manager.currentMusic_].source;
    pause ? source.Pause() : source.Resume();
}

void SoundManager::StopAll() {
    if (HasNoInstance()) return;
    FadeOutMusic();
    for (Channel& channel : GetInstance().effects_.list)
        if (channel.source->IsLooping())
            channel.source->Stop();
        else
            GetInstance().FadeOutEffect(channel);
}

// ---- Volumes ----

void SoundManager::Channels::Apply() {
    for (const Channel& channel : list)
        if (!channel.fade) channel.source->SetVolume(volume * channel.factor);
    Mute(false);
}
void SoundManager::Channels::Mute(bool mute) {
    for (const Channel& channel : list) channel.source->SetMuted(mute || volume == 0);
}

float SoundManager::VolumeFromLevel(int level) {
    return std::clamp(float(level) / MaxLevel, 0.f, 1.f);
}
void SoundManager::SetMusicVolumeLevel(int level) {
    LocalPrefs::SetMusicLevel(std::clamp(level, 0, MaxLevel));
}
void SoundManager::SetEffectVolumeLevel(int level) {
    LocalPrefs::SetEffectLevel(std::clamp(level, 0, MaxLevel));
}
void SoundManager::SetMusicVolume(float volume) {
    GetInstance().music_.volume = volume;
    GetInstance().music_.Apply();
}
void SoundManager::SetEffectVolume(float volume) {
    GetInstance().effects_.volume = volume;
    GetInstance().effects_.Apply();
}
void SoundManager::MuteMusic(bool mute) {
    GetInstance().music_.Mute(mute);
}
void SoundManager::MuteEffects(bool mute) {
    GetInstance().effects_.Mute(mute);
}
float SoundManager::MusicVolumeOfSettings() {
    return LocalPrefs::IsBGMuted() ? 0 : VolumeFromLevel(LocalPrefs::GetMusicLevel());
}
float SoundManager::EffectVolumeOfSettings() {
    return LocalPrefs::IsEffectMuted() ? 0 : VolumeFromLevel(LocalPrefs::GetEffectLevel());
}

void SoundManager::SetMusicMuted(bool muted) {
    LocalPrefs::SetBGMuted(muted);
    if (!muted && LocalPrefs::GetMusicLevel() == 0) SetMusicVolumeLevel(DefaultLevel);
    SetMusicVolume(MusicVolumeOfSettings());
}
void SoundManager::SetEffectsMuted(bool muted) {
    LocalPrefs::SetEffectMuted(muted);
    if (!muted && LocalPrefs::GetEffectLevel() == 0) SetEffectVolumeLevel(DefaultLevel);
    SetEffectVolume(EffectVolumeOfSettings());
}

// ---- Life ----

void SoundManager::Init() {
    MakePersistent();
    GetObject()->GetOrAdd<AudioListener>();
    while (music_.list.size() < MusicChannels) AddChannel(music_, "Music");
    SetMusicVolume(MusicVolumeOfSettings());
    SetEffectVolume(EffectVolumeOfSettings());
}

SoundManager::Channel& SoundManager::AddChannel(Channels& channels, std::string_view name) {
    SceneObject* object = SceneObject::Create(fmt::format("{}{}", name, channels.list.size()), GetObject());
    return channels.list.emplace_back(Channel{object->Add<AudioSource>()});
}

void SoundManager::Release() {
    StopAllSequences();
    for (Channels* channels : {&music_, &effects_}) {
        for (const Channel& channel : channels->list) DestroyNow(channel.source->GetObject());
        channels->list.clear();
    }
}
