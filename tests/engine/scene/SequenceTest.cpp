/*
 * Tests sequences, the coroutines that a component runs across frames: when their bodies run, how
 * many frames a wait takes, how one waits for another, and how errors, stops and the end of the
 * host affect them. The bodies at the top write into the event list that the probes use too, so
 * TakeEvents shows the order in which things ran. The fixture's host carries the sequences and is
 * disabled, which keeps its own hooks out of that list.
 */
#include "tests/engine/scene/Probe.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
void Note(std::string text) {
    Events().push_back(std::move(text));
}
Sequence Count(int count) {
    for (int i = 0; i < count; ++i) {
        Note(std::to_string(i));
        co_await NextFrame();
    }
}
Sequence Around(int count) {
    Note("begin");
    co_await Count(count);
    Note("end");
}
Sequence Join(SequenceRef other) {
    co_await other;
    Note("joined");
}
Sequence Throw() {
    co_await NextFrame();
    throw std::runtime_error("lost");
}
}

class Sequences : public SceneTest {
protected:
    // The member host is made before this body runs, so its creation events are dropped here.
    Sequences() { TakeEvents(); }

    // How many frames a sequence with this wait takes.
    template <class W> int FramesOf(W wait) {
        // The wait is passed as a parameter because a coroutine keeps its parameters in its own
        // frame, while captures stay in the lambda object.
        static const auto body = [](W wait) -> Sequence { co_await wait; };
        const SequenceRef running = host->StartSequence(body(wait));
        EXPECT_TRUE(running);
        int frames = 0;
        // The limit makes a wait that never ends come out as 1000.
        for (; running && frames < 1000; ++frames) Frame::Run();
        return frames;
    }
    Probe* host = [] {
        Probe* probe = MakeProbe("host");
        probe->SetEnabled(false); // Sequences go on, and its hooks leave the events alone.
        return probe;
    }();
};

TEST_F(Sequences, RunAtOnceToTheFirstWaitAndThenOnceAFrame) {
    const SequenceRef running = host->StartSequence(Around(2));
    EXPECT_THAT(TakeEvents(), ElementsAre("begin", "0"));
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("1"));
    EXPECT_TRUE(running);
    RunFrames(1);
    // The last Count step and the rest of Around share one frame: going back to the outer body
    // costs no frame of its own.
    EXPECT_THAT(TakeEvents(), ElementsAre("end"));
    EXPECT_FALSE(running);
    // A body that ends without waiting is over when StartSequence returns, so its handle is empty.
    EXPECT_FALSE(host->StartSequence(Count(0)));
}

TEST_F(Sequences, WaitsTakeTheirFramesAndAlwaysSuspend) {
    EXPECT_EQ(FramesOf(NextFrame()), 1);
    EXPECT_EQ(FramesOf(Seconds(0)), 1);
    EXPECT_EQ(FramesOf(Seconds(0.25)), 15);
    // At 60 frames a second 0.26 seconds are 15.6 frames, and a wait lasts until its time is full,
    // so 16.
    EXPECT_EQ(FramesOf(Seconds(0.26)), 16);
    EXPECT_EQ(FramesOf(Frames(-5)), 1);
    EXPECT_EQ(FramesOf(Frames(42)), 42);
    EXPECT_EQ(FramesOf(Until([] { return true; })), 1);
    EXPECT_EQ(FramesOf(Until([end = Time::FrameNumber() + 7] { return Time::FrameNumber() >= end; })), 7);
    Time::SetScale(0.5f);
    // Half speed doubles the count: 0.25 seconds of game time are 0.5 of real time, or 30 frames.
    EXPECT_EQ(FramesOf(Seconds(0.25)), 30);
    Time::SetScale(0);
    EXPECT_EQ(FramesOf(Seconds(0)), 1);
    // Time stands still, so this one runs into the limit of FramesOf.
    EXPECT_EQ(FramesOf(Seconds(0.1)), 1000);
}

TEST_F(Sequences, OneThatWaitsGoesOnInThePassInWhichTheOtherEnds) {
    const SequenceRef counting = host->StartSequence(Count(2));
    host->StartSequence(Join(counting));
    RunFrames(1);
    TakeEvents();
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("joined"));
    host->StartSequence(Join(counting)); // Over already: does not suspend.
    EXPECT_THAT(TakeEvents(), ElementsAre("joined"));

    host->StartSequence(Join(host->StartSequence(Throw()))); // A failed one has ended too.
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("joined"));
    // The error is logged for the host and not handed to the waiting sequence, which simply goes
    // on.
    EXPECT_THAT(log, ElementsAre("host:Probe: a sequence failed: lost"));

    const SequenceRef stopped = host->StartSequence(Count(9));
    const SequenceRef waiting = host->StartSequence(Join(stopped));
    Component::StopSequence(stopped);
    RunFrames(3);
    EXPECT_THAT(TakeEvents(), ElementsAre("0"));
    EXPECT_TRUE(waiting); // Never woken.
}

TEST_F(Sequences, PassTheErrorOfAnInnerOneOn) {
    static const auto outer = []() -> Sequence {
        try {
            // Awaiting a sequence itself, and not the handle of a started one, makes its error
            // arrive here, so nothing is logged.
            co_await Throw();
        } catch (const std::runtime_error& error) {
            Note(error.what());
        }
    };
    host->StartSequence(outer());
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("lost"));
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(Sequences, AStoppedBodyRunsOnToItsNextWait) {
    static SequenceRef running;
    static const auto inner = [](Probe* host) -> Sequence {
        host->StopAllSequences();
        Note("after stop");
        co_await SequenceRef(); // Over already, and still the end.
        Note("never");
    };
    static const auto outer = [](Probe* host) -> Sequence {
        co_await NextFrame();
        co_await inner(host);
        Note("never");
    };
    host->StartSequence(running, outer(host));
    RunFrames(3);
    EXPECT_THAT(TakeEvents(), ElementsAre("after stop"));
    EXPECT_FALSE(running);

    // The keeper is set before the body runs, so that a body can replace itself.
    static const auto restarting = [](Probe* host) -> Sequence {
        // Starts into the keeper that holds this very body. The outer StartSequence must leave the
        // new handle in place when it returns, or the stop below would miss Count.
        host->StartSequence(running, Count(5));
        co_return;
    };
    host->StartSequence(running, restarting(host));
    EXPECT_TRUE(running);
    Component::StopSequence(running);
    RunFrames(2);
    EXPECT_THAT(TakeEvents(), ElementsAre("0"));
}

TEST_F(Sequences, DieWithTheirHost) {
    Probe* other = MakeProbe("other", host->GetObject());
    TakeEvents();
    other->SetEnabled(false);
    const SequenceRef onOther = other->StartSequence(Count(9));
    SequenceRef running = host->StartSequence(Count(9));
    // Enabled again so that the hidden hook runs at all when the object is switched off.
    host->SetEnabled(true);
    host->Do["hidden"] = [&] {
        EXPECT_TRUE(running); // Ends after the hooks.
        EXPECT_FALSE(host->StartSequence(Count(9)));
    };
    host->GetObject()->SetActive(false);
    EXPECT_FALSE(running);
    // Switching off an object ends the sequences of its children too, whereas disabling a
    // component, as done above, ends none.
    EXPECT_FALSE(onOther);
    EXPECT_THAT(log, ElementsAre("host: Probe starts nothing while its object is inactive"));
    host->SetEnabled(false);
    host->GetObject()->SetActive(true);
    RunFrames(1);
    TakeEvents();

    static const auto suicidal = [](SceneObject* object) -> Sequence {
        co_await NextFrame();
        DestroyNow(object);
        // DestroyNow cannot cut short a body that is running; it goes on to its next wait and is
        // not resumed from there.
        Note("still here");
        co_await NextFrame();
        Note("never");
    };
    host->StartSequence(suicidal(host->GetObject()));
    RunFrames(3);
    EXPECT_THAT(TakeEvents(), testing::Contains("still here").Times(1));
}

TEST_F(Sequences, ManyInnerOnesInARowTakeNoStack) {
    static int left;
    // Enough to overflow the stack if each finished inner sequence resumed the outer one by a
    // nested call.
    left = 300'000;
    static const auto inner = []() -> Sequence {
        --left;
        co_return;
    };
    static const auto outer = []() -> Sequence {
        while (left > 0) co_await inner();
    };
    EXPECT_FALSE(host->StartSequence(outer()));
    EXPECT_EQ(left, 0);
}
