/*
 * Tests that loading and unloading a scene take effect in a later frame, and that a scene takes
 * with it what was made in it. The fixture gives Scenes a maker that builds one probe for each
 * load, numbered by a shared counter, and removes the maker at the end. The name "gone" yields no
 * objects and so plays a scene that cannot be loaded.
 */
#include "tests/engine/scene/Probe.h"

using testing::ElementsAre;
using testing::IsEmpty;

class ScenesTest : public SceneTest {
protected:
    ScenesTest() {
        Scenes::SetMaker([](std::string_view name) {
            return name == "gone" ? std::vector<SceneObject*>()
                                  : std::vector{MakeProbe(std::string(name) + std::to_string(++made))->GetObject()};
        });
    }
    ~ScenesTest() override { Scenes::SetMaker(nullptr); }
    static inline int made = 0;
};

TEST_F(ScenesTest, TakeFramesToComeAndGo) {
    made = 0;
    const auto load = Scenes::Load("stage");
    EXPECT_FALSE(load->isDone);
    EXPECT_THAT(TakeEvents(), IsEmpty());
    RunFrames(1);
    EXPECT_TRUE(load->isDone);
    EXPECT_EQ(Scene::Current()->Name, "stage");
    EXPECT_EQ(TakeEvents().front(), "stage1 created");

    Scenes::Load("stage"); // A stage replaced by a stage exists twice for a moment.
    RunFrames(2);
    SceneObject* kept = MakeProbe("below", SceneObject::Create("kept"))->GetObject();
    kept->KeepForever();
    MakeProbe("plain");
    TakeEvents();
    const auto unload = Scenes::Unload("stage");
    EXPECT_THAT(TakeEvents(), IsEmpty());
    RunFrames(1);
    EXPECT_TRUE(unload->isDone);
    const auto events = TakeEvents();
    // Of two scenes with one name the older goes first; the next Unload takes the other.
    EXPECT_THAT(std::vector(events.begin(), events.begin() + 2), ElementsAre("stage1 hidden", "stage1 destroyed"));
    Scenes::Unload("stage");
    RunFrames(1);
    // Only the probe under the kept object is left, while "plain" has gone with its stage.
    EXPECT_EQ(FindComponents(Probe::StaticType()).size(), 1u);
    EXPECT_EQ(Scene::Current()->Name, "test");
    DestroyNow(kept->Parent());
}

TEST_F(ScenesTest, WhatIsMadeWhileASceneUnloadsDiesWithIt) {
    Scenes::Load("stage");
    RunFrames(2);
    // Each probe makes another as it dies, so unloading has to cope with a chain that never ends
    // by itself.
    static std::function<void()> makeAnother = [] { MakeProbe("late")->Do["destroyed"] = makeAnother; };
    FindLoaded<Probe>()->Do["destroyed"] = makeAnother;
    Scenes::Unload("stage");
    RunFrames(1);
    EXPECT_THAT(FindComponents(Probe::StaticType()), IsEmpty());
    EXPECT_THAT(log, IsEmpty());
    Scenes::Unload("stage");
    Scenes::Load("gone");
    RunFrames(2);
    EXPECT_EQ(log.size(), 2u);
    Scenes::Unload("gone");
}
