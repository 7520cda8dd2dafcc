// Plays music and effects by the keys of the Sound table.
#pragma once
#include "engine/device/AudioSource.h"
#include "util/MonoSingleton.h"

namespace Table {
struct tb_Sound;
}

class SoundManager : public MonoSingleton<SoundManager> {
public:
    inline static bool isGoingBack = false; // On the way back, opening effects stay silent.

    // During a stage no more than three copies of an effect sound at once, unless it is played unlimited.
    static void PlaySound(std::string_view key);
    static void PlaySoundUnlimited(std::string_view key);
    static void PlayClip(const AssetRef<AudioClip>& clip); // Unlimited. Its name is the key.
    static void PlayClipLimited(const AssetRef<AudioClip>& clip);
    static void PlayButtonSound();
    static bool IsQuiet(); // True when no effect has begun just now.
    static void StopLoopSound(std::string_view clipName);

    // New music cross-fades with the old. If it changes several times in a row, only the last piece plays.
    static void PlayBgmNow(std::string_view key);        // Stops the music before at once.
    static void PlayMusicResuming(std::string_view key); // Starts where RememberMusic was called.
    static void RememberMusic();
    static void InterruptMusic(std::string_view key); // ResumeMusic continues with what played before.
    static void ResumeMusic();
    static void FadeOutMusic();
    static Sequence FadeOut(Ref<AudioSource> source, float seconds); // For any source; stops it at the end.
    static void StopFades();                                         // What fades stays as loud as it is.
    static void PauseBgm(bool pause);
    static void StopAll(); // Loops at once; all else fades out, for the screen fades, too.

    // ---- Volumes from 0, which is mute, to 1; levels from 0 to 5 as the player sets them ----
    static float VolumeFromLevel(int level);
    static void SetMusicVolumeLevel(int level); // Both are remembered, and change nothing that plays.
    static void SetEffectVolumeLevel(int level);
    static void SetMusicVolume(float volume);
    static float GetMusicVolume() { return GetInstance().music_.volume; }
    static void SetEffectVolume(float volume);
    static void MuteMusic(bool mute); // What plays now; the volumes and settings stay.
    static void MuteEffects(bool mute);
    static float MusicVolumeOfSettings();
    static float EffectVolumeOfSettings();
    static void SetMusicMuted(bool muted); // Both are remembered. Turned on again, level 0 becomes an audible one.
    static void SetEffectsMuted(bool muted);

    void Init() override;
    void Release() override;

private:
    struct Channel {
        Ref<AudioSource> source;
        float factor = 1; // The volume in the sound's row.
        SequenceRef fade = {};
    };
    struct Channels {
        std::vector<Channel> list;
        float volume = 1;
        void Apply();
        void Mute(bool mute);
    };
    struct PlaceInMusic {
        std::string name;
        float time = 0;
    };

    Channel& AddChannel(Channels& channels, std::string_view name);
    void PlayMusic(const Table::tb_Sound& row, bool immediate, float start);
    void PlayEffect(const Table::tb_Sound& row, bool limited, AssetRef<AudioClip> clip = {});
    bool IsAdmitted(const AudioClip& clip, bool limited) const;
    Channel& FreeEffectChannel();
    Sequence FadeIn(int channel);
    void FadeOutAll();
    void FadeOutEffect(Channel& channel);
    PlaceInMusic CurrentPlace() const;

    Channels music_, effects_;
    int currentMusic_ = 0;
    double lastEffect_ = -1; // The time when the last effect began.
    std::string wanted_;     // The music that plays or fades in; empty when there is silence or only a fade-out.
    PlaceInMusic remembered_;
    std::optional<PlaceInMusic> interrupted_; // Without a name: there was silence.

    DESCRIBE(SoundManager, MonoSingleton<SoundManager>)
};
