#include "core/SoundManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"
#include "rules/events/NoticeSeenTracker.h"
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

float MusicVolumeOfSettings() {
    return LocalPrefs::IsBGMuted() ? 0 : SoundManager::VolumeFromLevel(LocalPrefs::GetMusicLevel());
}
float EffectVolumeOfSettings() {
    return LocalPrefs::IsEffectMuted() ? 0 : SoundManager::VolumeFromLevel(LocalPrefs::GetEffectLevel());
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
        GetInstance().PlayEffect(*row, true, nullptr);
}
void SoundManager::PlaySoundUnlimited(std::string_view key) {
    if (const auto* row = FindRow(key)) GetInstance().PlayEffect(*row, false, nullptr);
}
void SoundManager::PlayClip(const AssetRef<AudioClip>& clip) {
    if (!clip) return;
    if (const auto* row = FindRow(clip->Name)) GetInstance().PlayEffect(*row, false, clip);
}
void SoundManager::PlayClipLimited(const AssetRef<AudioClip>& clip) {
    if (!clip) return;
    if (const auto* row = FindRow(clip->Name)) GetInstance().PlayEffect(*row, true, clip);
}
void SoundManager::PlayButtonSound() {
    PlaySound("button");
}

void SoundManager::PlayEffect(const Table::tb_Sound& row, bool limited, const AssetRef<AudioClip>& given) {
    if (rollbackProcess) return;
    const auto clip = given ? given : AssetManager::LoadAsset<AudioClip>(AssetCategory::SoundSfx, row.Id);
    if (!clip || !IsAdmitted(*clip, limited)) return;

    // Copies that begin in one moment only add up: each is softer than the one before.
    const auto begins = std::ranges::count_if(effects_.list, [&](const Channel& other) {
        return other.source->IsPlaying() && other.source->Clip()->Name == clip->Name && other.source->Time() == 0;
    });
    Channel& channel = FreeEffectChannel();
    channel.factor = row.GetVolumeFactor() / float(1 + begins);
    channel.source->SetClip(clip);
    channel.source->SetLooping(row.IsLoop);
    channel.source->SetVolume(effects_.volume * channel.factor);
    channel.source->SetMuted(effects_.volume == 0);
    channel.source->Play();
}

bool SoundManager::IsAdmitted(const AudioClip& clip, bool limited) const {
    int copies = 0;
    for (const Channel& channel : effects_.list) {
        if (!channel.source->IsPlaying() || channel.source->Clip()->Name != clip.Name) continue;
        if (channel.source->IsLooping()) return false; // one is enough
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
    if (!row) return;
    auto& remembered = GetInstance().remembered_;
    if (remembered.name != row->Id) remembered = {row->Id, 0};
    GetInstance().PlayMusic(*row, false, remembered.time);
}

void SoundManager::RememberMusic() {
    if (HasNoInstance()) return;
    SoundManager& manager = GetInstance();
    const AudioSource& source = *manager.music_.list[manager.currentMusic_].source;
    manager.remembered_ = {source.Clip() ? source.Clip()->Name : "", source.Time()};
}

void SoundManager::PlayMusic(const Table::tb_Sound& row, bool immediate, float start) {
    const auto clip = AssetManager::LoadAsset<AudioClip>(AssetCategory::SoundBgm, row.Id);
    if (!clip) return;
    if (immediate) {
        for (Channel& channel : music_.list) {
            StopSequence(channel.fade);
            channel.source->Stop();
        }
    } else
        FadeOutMusic();

    currentMusic_ = (currentMusic_ + 1) % MusicChannels;
    Channel& channel = music_.list[currentMusic_];
    StopSequence(channel.fade); // of music that was still fading out
    channel.factor = row.GetVolumeFactor();
    channel.source->SetClip(clip);
    channel.source->SetLooping(true);
    channel.source->SetTime(std::max(start, 0.f));
    channel.source->SetMuted(music_.volume == 0);
    StartSequence(channel.fade, FadeIn(currentMusic_));
}

void SoundManager::FadeOutMusic() {
    if (HasNoInstance()) return;
    SoundManager& manager = GetInstance();
    for (int i = 0; i < int(manager.music_.list.size()); ++i) {
        Channel& channel = manager.music_.list[i];
        StopSequence(channel.fade);
        if (channel.source->IsPlaying())
            manager.StartSequence(channel.fade, manager.FadeOut(i));
        else
            channel.source->Stop(); // it may be paused
    }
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

Sequence SoundManager::FadeOut(int channel) {
    Channel& music = music_.list[channel];
    const float from = music.source->Volume();
    for (float time = 0; time <= FadeSeconds; time += Time::UnscaledDelta()) {
        music.source->SetVolume((FadeSeconds - time) / FadeSeconds * from);
        co_await NextFrame();
    }
    music.source->Stop();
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
    for (const Channel& channel : GetInstance().effects_.list) channel.source->Stop();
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
void SoundManager::SetMusicVolume(float volume) {
    GetInstance().music_.volume = volume;
    GetInstance().music_.Apply();
}
void SoundManager::SetEffectVolume(float volume) {
    GetInstance().effects_.volume = volume;
    GetInstance().effects_.Apply();
}
float SoundManager::GetMusicVolume() {
    return GetInstance().music_.volume;
}
void SoundManager::MuteMusic(bool mute) {
    GetInstance().music_.Mute(mute);
}
void SoundManager::MuteEffects(bool mute) {
    GetInstance().effects_.Mute(mute);
}

void SoundManager::SetMuted(bool music, bool muted, bool save) {
    if (save) music ? LocalPrefs::SetBGMuted(muted) : LocalPrefs::SetEffectMuted(muted);
    if (!muted && (music ? LocalPrefs::GetMusicLevel() : LocalPrefs::GetEffectLevel()) == 0) // else it stays silent
        music ? NoticeSeenTracker::SetMusicVolumeLevel(DefaultLevel)
              : NoticeSeenTracker::SetEffectVolumeLevel(DefaultLevel);
    const int level = music ? LocalPrefs::GetMusicLevel() : LocalPrefs::GetEffectLevel();
    const float volume = muted ? 0 : VolumeFromLevel(level);
    music ? SetMusicVolume(volume) : SetEffectVolume(volume);
}

// ---- Life ----

void SoundManager::Init() {
    MakePersistent();
    GetObject()->GetOrAdd<AudioListener>();
    while (music_.list.size() < MusicChannels) AddChannel(music_, "Music");
    SetMusicVolume(MusicVolumeOfSettings());
    SetEffectVolume(EffectVolumeOfSettings());
    LoadClearResultClips();
}

SoundManager::Channel& SoundManager::AddChannel(Channels& channels, std::string_view name) {
    SceneObject* object = SceneObject::Create(fmt::format("{}{}", name, channels.list.size()), GetObject());
    return channels.list.emplace_back(Channel{object->Add<AudioSource>()});
}

void SoundManager::LoadClearResultClips() {
    const auto load = [](std::initializer_list<std::string_view> names) {
        std::vector<AssetRef<AudioClip>> clips;
        for (const auto name : names)
            clips.push_back(AssetManager::LoadAsset<AudioClip>(AssetCategory::SoundSfx, name));
        return clips;
    };
    arrayClearResultStartSfx = load({"fanfare", "goal", "leaf-break"});
    arrayClearResultGetStarSfx = load({"star-1", "star-2"});
    arrayClearResultRewardCoinSfx = load({"coin", "count"});
}

void SoundManager::Release() {
    StopAllSequences();
    for (Channels* channels : {&music_, &effects_}) {
        for (const Channel& channel : channels->list) DestroyNow(channel.source->GetObject());
        channels->list.clear();
    }
}
