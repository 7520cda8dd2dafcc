/*
 * Runs frames by hand and counts how many a step needs, or has a waiting coroutine write down how
 * its step ended. The numbers follow from a frame of a sixtieth of a second, so a delay of 150 ms
 * takes 9 frames.
 */
#include "engine/scene/Async.h"
#include "tests/engine/scene/Probe.h"

using testing::ElementsAre;
using testing::IsEmpty;

using AsyncTest = SceneTest;

namespace {
// Frames until it is over, from 0 for one that never had to wait.
int FramesOf(const Async& step) {
    // Gives up after 100 frames, so a step that never ends fails its check instead of hanging.
    int frames = 0;
    for (; !step.IsOver() && frames < 100; ++frames) Frame::Run(false);
    return frames;
}
Async Tell(Async step) {
    try {
        co_await step;
        Events().push_back("done");
    } catch (const CancelledError&) {
        Events().push_back("cancelled");
    }
}
Async Fail() {
    co_await NextFrameAsync();
    throw std::runtime_error("lost");
}
}

TEST_F(AsyncTest, StepsWaitInRealTime) {
    Time::SetScale(0);
    EXPECT_EQ(FramesOf(NextFrameAsync()), 1);
    EXPECT_EQ(FramesOf(DelayAsync(150)), 9);
    EXPECT_EQ(FramesOf(WaitUntilAsync([] { return true; }, 50)), 0);
    // The condition is looked at every 50 ms, which is 3 frames. It holds from frame 4 on, and the
    // next look is at 6.
    EXPECT_EQ(FramesOf(WaitUntilAsync([end = Time::FrameNumber() + 4] { return Time::FrameNumber() >= end; }, 50)), 6);
}

TEST_F(AsyncTest, CancellingIsNoticedAtTheNextCheck) {
    CancelSource source;
    Tell(DelayAsync(1000, source.Token()));
    Tell(WaitUntilAsync([] { return false; }, 50, source.Token()));
    source.Cancel();
    EXPECT_THAT(TakeEvents(), IsEmpty());
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("cancelled"));
    RunFrames(2);
    EXPECT_THAT(TakeEvents(), ElementsAre("cancelled"));
    // A condition that already holds ends the wait before the cancelled token is noticed.
    Tell(WaitUntilAsync([] { return true; }, 50, source.Token()));
    EXPECT_THAT(TakeEvents(), ElementsAre("done"));
}

TEST_F(AsyncTest, AnErrorThatNobodyWaitsForIsLogged) {
    Fail();
    RunFrames(1);
    EXPECT_THAT(log, ElementsAre("an asynchronous step failed: lost"));
}

TEST_F(AsyncTest, PostedWorkRunsInOrderInTheNextFrame) {
    Frame::Post([] {
        Events().push_back("1");
        // Work posted from posted work waits for another frame, so it can't keep one frame busy
        // forever.
        Frame::Post([] { Events().push_back("3"); });
    });
    Frame::Post([] { Events().push_back("2"); });
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("1", "2"));
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("3"));
}
