#include "tests/engine/scene/Probe.h"

using testing::ElementsAre;
using testing::IsEmpty;

using LifeCycle = SceneTest;

TEST_F(LifeCycle, ShowsParentsFirstAndCreatesAllBeforeShowing) {
    SceneObject* root = SceneObject::Create("root");
    root->SetActive(false);
    MakeProbe("a", root);
    Probe* off = MakeProbe("off", root->Child(0));
    off->GetObject()->SetActive(false);
    MakeProbe("b", root);
    EXPECT_THAT(TakeEvents(), IsEmpty());

    root->SetActive(true);
    EXPECT_THAT(TakeEvents(), ElementsAre("a created", "b created", "a shown", "b shown"));
    root->SetActive(false);
    EXPECT_THAT(TakeEvents(), ElementsAre("a hidden", "b hidden"));
    root->SetActive(true);
    DestroyNow(root);
    EXPECT_THAT(TakeEvents(), ElementsAre("a shown", "b shown", "a hidden", "b hidden", "a destroyed", "b destroyed"));
}

TEST_F(LifeCycle, FrameHooksComeInOrderAndSkipWhatIsDisabled) {
    Probe* probe = MakeProbe("p");
    TakeEvents();
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("p first", "p fixed", "p each", "p late"));
    probe->SetEnabled(false);
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("p hidden"));
    probe->SetEnabled(true);
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("p shown", "p fixed", "p each", "p late"));
}
