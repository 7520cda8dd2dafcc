/*
 * Plays a known tone through AudioSource and measures the samples that come out. Sound is started
 * with the caller as its output, so nothing is mixed until Hear asks for it. Two clocks therefore
 * run apart: RunFrames moves the time and the end of a source, while Hear moves the sound itself.
 * Tests that need both call both, and those about loudness first let a short piece pass, as
 * changes are faded.
 */
#include "engine/device/AudioSource.h"
#include "engine/scene/Scene.h"
#include "Sounds.h"
#include <gtest/gtest.h>
#include <SDL.h>

namespace {
// loop.ogg is a tone of 480 Hz: 12 s, going on at 3 s after its end, half as loud as can be. The coding adds a little.
constexpr float StepOfTone = 0.5f * 2 * 3.1416f * 480 / 48000 * 1.25f;

class AudioTest : public testing::Test {
protected:
    void SetUp() override {
        Scenes::Make("sounds");
        Audio::Start(Audio::Output::Caller);
        SceneObject::Create("ears")->Add<AudioListener>();
        Hear(0.05); // Until all is as loud as it shall be.
    }
    void TearDown() override {
        // Goes through a copy, because destroying a root changes the list that Roots shows.
        for (SceneObject* root : std::vector(Scene::Current()->Roots().begin(), Scene::Current()->Roots().end()))
            DestroyNow(root);
        Audio::Stop();
    }
    AudioSource* Add(const AssetRef<AudioClip>& clip) {
        auto* source = SceneObject::Create("source")->Add<AudioSource>();
        source->SetClip(clip);
        return source;
    }
    static AssetRef<AudioClip> Tone() {
        // Decoded once and shared by the tests that play it.
        static const AssetRef<AudioClip> tone = AudioClip::Read(ReadSample("loop.ogg"));
        return tone;
    }
};
}

TEST_F(AudioTest, LoopsWithoutAGapAndStopsWithoutAClick) {
    AudioSource* music = Add(Tone());
    music->SetLooping(true);
    music->SetTime(11);
    music->Play();
    // Starting at 11 s, the end comes after one second and the sound goes on at 3 s, so a bad seam
    // would lie in the middle of what is heard.
    const auto overTheEnd = Hear(2);
    // The steepest step of the tone is 0.5 * 2 * pi * 480 / 48000, about 0.031, and with the
    // allowance about 0.039. A jump at the seam would be larger.
    EXPECT_LT(LargestStep(overTheEnd), StepOfTone);
    EXPECT_GT(Loudest(std::span(overTheEnd).last(1000)), 0.4f);
    RunFrames(120);
    // 120 frames are 2 s: one from 11 to 12, then one from 3 to 4. What Hear took before doesn't
    // count.
    EXPECT_NEAR(music->Time(), 4, 0.001);

    music->Stop();
    const auto ending = Hear(0.1);
    EXPECT_LT(LargestStep(ending), StepOfTone);
    // The fade must be over within 0.1 s and end in true silence.
    EXPECT_EQ(Loudest(std::span(ending).last(1000)), 0);
}

TEST_F(AudioTest, ManyAtOnceNeverClip) {
    // Added up, 40 tones of half loudness would reach 20 times the limit. The mix must stay below
    // 1 without becoming much quieter than that.
    for (int i = 0; i < 40; ++i) Add(Tone())->Play();
    const auto heard = Hear(1);
    EXPECT_LT(Loudest(heard), 1);
    EXPECT_GT(Loudest(heard), 0.9f);
}

TEST_F(AudioTest, PlayingIsCountedInFrames) {
    AudioSource* source = Add(Tone());
    const AssetRef<AudioClip> own = source->Clip();
    EXPECT_FALSE(source->IsPlaying());
    // Half a second is left of the 12, which is 30 frames: still playing after 29, ended after one
    // more.
    source->SetTime(11.5f);
    source->Play();
    RunFrames(29);
    EXPECT_TRUE(source->IsPlaying());
    RunFrames(1);
    EXPECT_FALSE(source->IsPlaying());

    source->PlayOnce(Tone());
    source->PlayOnce(Tone());
    // Pausing twice is undone by a single Resume.
    source->Pause(), source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    // Longer than the whole tone, so a pause that let time go on would leave nothing to resume.
    RunFrames(13 * 60);
    source->Resume();
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_EQ(source->Clip(), own);
    RunFrames(12 * 60);
    EXPECT_FALSE(source->IsPlaying());

    source->Play();
    source->SetEnabled(false);
    EXPECT_FALSE(source->IsPlaying());
    source->SetEnabled(true); // Plays on creation.
    EXPECT_TRUE(source->IsPlaying());
}

TEST_F(AudioTest, IsSilentWithoutAListenerButGoesOn) {
    AudioSource* source = Add(Tone());
    source->Play();
    auto* ears = FindLoaded<AudioListener>();
    ears->SetEnabled(false);
    Hear(0.1);
    EXPECT_EQ(Loudest(Hear(0.1)), 0);
    EXPECT_TRUE(source->IsPlaying());
    ears->SetEnabled(true);
    Hear(0.1);
    EXPECT_GT(Loudest(Hear(0.1)), 0.4f);
}

TEST_F(AudioTest, GoesOnWithoutADeviceUntilOneComes) {
    // SDL has no driver of this name, so no device can be opened.
    setenv("SDL_AUDIODRIVER", "none", true);
    Audio::Start(Audio::Output::Device);
    Add(Tone())->Play();
    for (int frame = 0; frame < 60; ++frame) Audio::LookForDevice();
    EXPECT_GT(Loudest(Hear(0.1)), 0.4f);

    // SDL numbers opened devices from 2, since 1 is kept for its older way of opening one.
    constexpr SDL_AudioDeviceID first = 2;
    setenv("SDL_AUDIODRIVER", "dummy", true);
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_AUDIO), 0);
    Audio::LookForDevice();
    EXPECT_EQ(SDL_GetAudioDeviceStatus(first), SDL_AUDIO_PLAYING);
    Audio::Stop();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    unsetenv("SDL_AUDIODRIVER");
}

TEST_F(AudioTest, DamagedSoundsPlayAsFarAsTheyGo) {
    const Bytes whole = ReadSample("loop.ogg");
    // Cuts a tenth off each time. Every length must either play or be refused with a
    // runtime_error, and only pieces below 8000 bytes may be refused.
    for (size_t size = whole.size; size > 0; size = size * 9 / 10) {
        const Bytes cut = Bytes::CopyOf(whole.Text().substr(0, size));
        try {
            const AssetRef<AudioClip> clip = AudioClip::Read(cut);
            EXPECT_LE(clip->Length(), 12);
            Add(clip)->Play();
            Hear(0.1);
        } catch (const std::runtime_error& error) {
            EXPECT_LT(size, 8000u) << error.what();
        }
    }
    EXPECT_THROW(AudioClip::Read(Bytes::CopyOf("no sound at all")), std::runtime_error);
}
