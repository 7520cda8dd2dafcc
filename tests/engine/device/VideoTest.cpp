/*
 * Plays a one-second clip frame by frame and tells by the colour of one pixel which half is on
 * show. At 60 frames a second the change from red to blue lies at frame 30 and the end at frame
 * 60, and the frame counts below are chosen around these. The handler on onEnded counts into ends,
 * so a test sees both a missing end and one told twice.
 */
#include "engine/device/VideoPlayer.h"
#include "engine/scene/Scene.h"
#include "Sounds.h"
#include <gtest/gtest.h>

namespace {
// short.webm: half a second red, half a second blue, and a tone.
class VideoTest : public testing::Test {
protected:
    void SetUp() override {
        Scenes::Make("videos");
        object = SceneObject::Create("player");
        player = object->Add<VideoPlayer>();
        player->clip = VideoClip::Read(ReadSample("short.webm"));
        player->onEnded.Add([this] { ++ends; });
    }
    void TearDown() override { DestroyNow(object); }

    // The components are red, green and blue. Coding changes colours a little, so anything above
    // 200 will do.
    bool IsRed() const { return player->Picture().At(30, 20)[0] > 200; }
    bool IsBlue() const { return player->Picture().At(30, 20)[2] > 200; }

    SceneObject* object = nullptr;
    VideoPlayer* player = nullptr;
    int ends = 0;
};
}

TEST_F(VideoTest, ShowsThePictureThatIsDueAndItsSound) {
    Audio::Start(Audio::Output::Caller);
    object->Add<AudioListener>();
    player->audioSource = object->Add<AudioSource>();
    EXPECT_FALSE(player->IsPrepared());
    player->Play();
    EXPECT_TRUE(player->IsPrepared());
    EXPECT_TRUE(IsRed());
    // 28 frames are 0.47 s, just before the change.
    RunFrames(28);
    EXPECT_TRUE(IsRed());
    const int number = player->PictureNumber();
    player->Pause();
    RunFrames(100);
    // 100 frames would be well past the end, so the pause must stop the picture's time too.
    EXPECT_EQ(player->PictureNumber(), number);
    player->Play();
    // 28 + 4 frames are 0.53 s, just past the change. The paused ones don't count.
    RunFrames(4);
    EXPECT_TRUE(IsBlue());
    EXPECT_GT(Loudest(Hear(0.5)), 0.05f);
    EXPECT_EQ(ends, 0);
    // 62 frames in all, two more than the clip has.
    RunFrames(30);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_TRUE(IsBlue()); // Stays until it is stopped.
    player->Stop();
    EXPECT_FALSE(player->IsPrepared());
    Audio::Stop();
}

TEST_F(VideoTest, Loops) {
    player->isLooping = true;
    player->Play();
    // Four frames into the second round, so the picture is red again. Each round tells its end,
    // though playing goes on.
    RunFrames(64);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(IsRed());
    EXPECT_TRUE(player->IsPlaying());
}

TEST_F(VideoTest, DamageCountsAsTheEnd) {
    const Bytes whole = ReadSample("short.webm");
    // Cuts a fifth off each time. A piece may be refused when read, but one that is accepted must
    // end exactly once, wherever its data stops.
    for (size_t size = whole.size; size > 0; size = size * 8 / 10) {
        try {
            player->clip = VideoClip::Read(Bytes::CopyOf(whole.Text().substr(0, size)));
        } catch (const std::runtime_error&) {
            continue;
        }
        ends = 0;
        player->Play();
        // The whole clip takes 60 frames, so ten are to spare.
        RunFrames(70);
        EXPECT_EQ(ends, 1) << size;
    }
    EXPECT_THROW(VideoClip::Read(Bytes::CopyOf("no video at all")), std::runtime_error);
    // Without a clip there is nothing to wait for, so the end comes with the first frame and
    // whoever waits for it isn't stuck.
    player->clip = nullptr;
    ends = 0;
    player->Play();
    RunFrames(1);
    EXPECT_EQ(ends, 1);
}
