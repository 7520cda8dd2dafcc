#include "tests/engine/scene/Probe.h"

using testing::ElementsAre;
using testing::IsEmpty;

using Sequences = SceneTest;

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
}

TEST_F(Sequences, RunAtOnceToTheFirstWaitAndThenOnceAFrame) {
    Probe* host = SceneObject::Create("host")->Add<Probe>();
    TakeEvents();
    host->SetEnabled(false); // its sequences go on
    TakeEvents();
    const SequenceRef running = host->StartSequence(Around(2));
    EXPECT_THAT(TakeEvents(), ElementsAre("begin", "0"));
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("1"));
    EXPECT_TRUE(running);
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("end"));
    EXPECT_FALSE(running);
}
