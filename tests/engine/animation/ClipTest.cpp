/*
 * Plays small clips read from JSON on a door with one child, the wing, and checks poses, events
 * and the end of play frame by frame. The player moves the wing and writes to the listener on the
 * door, which notes each event that it is told. A frame counts as 1/60 s, so six frames are 0.1 s
 * of a clip.
 */
#include "engine/animation/Clip.h"
#include "engine/scene/Frame.h"
#include <gtest/gtest.h>

namespace {
class ClipListener : public Component {
public:
    std::vector<std::string> heard;
    float Value = 0;
    std::string next; // Clip to play when told.
    bool leaves = false;

    void OnHidden() override {
        // Destroys the object, and the player on it, while that player is still at work on the
        // clip that hid it.
        if (leaves) DestroyNow(GetObject());
    }
    void OnTold(const std::string& text) {
        heard.push_back(text);
        // The name is taken out before Play, so events of the new clip don't start it again.
        if (!next.empty()) Get<ClipPlayer>()->Play(std::exchange(next, ""));
    }
    DESCRIBE_HERE(ClipListener, Component, Value, OnTold)
};

class ClipTest : public testing::Test {
protected:
    ClipTest() {
        listener = door->Add<ClipListener>();
        player = door->Add<ClipPlayer>();
        // The clips find the wing by its name and an empty name means the door itself. WingX
        // relies on the wing being child 0.
        SceneObject::Create("wing", door);
        Add("open",
            R"({"objects": {"wing": {"x": [[0, 1], [0.2, 3, "line"]]}, "": {"ClipListener.Value": [[0, 0], [0.2, 1, "line"]]}},
                        "events": [[0, "OnTold", "start"], [0.1, "OnTold", "half"], [0.2, "OnTold", "end"]]})");
        Add("sway",
            R"({"loop": true, "objects": {"wing": {"turn": [[0, 0], [0.1, 10, "line"]]}}, "events": [[0.1, "OnTold", "round"]]})");
    }
    ~ClipTest() override { DestroyNow(door); }
    void Add(const char* name, const char* json) { player->AddClip(AnimationClip::Read(json), name); }
    void RunFrames(int count) {
        while (count-- > 0) Frame::Run(false);
    }
    float WingX() const { return door->Child(0)->LocalPosition().x; }

    SceneObject* door = SceneObject::Create("door");
    ClipListener* listener;
    ClipPlayer* player;
};
}

TEST_F(ClipTest, PlaysOnceWithItsEventsAndKeepsTheLastPose) {
    EXPECT_FALSE(player->Play("close"));
    EXPECT_TRUE(player->Play("open"));
    EXPECT_EQ(WingX(), 1); // The first pose shows at once.
    RunFrames(6);
    // Six frames are 0.1 s, half of the way from 1 to 3.
    EXPECT_FLOAT_EQ(WingX(), 2);
    EXPECT_EQ(listener->heard, (std::vector<std::string>{"start", "half"}));
    RunFrames(6);
    EXPECT_EQ(WingX(), 3);
    EXPECT_EQ(listener->Value, 1);
    EXPECT_FALSE(player->IsPlaying());
    RunFrames(20);
    EXPECT_EQ(listener->heard.size(), 3u);
}

TEST_F(ClipTest, LastsUntilItsLastEvent) {
    Add("ring", R"({"objects": {"wing": {"x": [[0, 1], [0.1, 2]]}}, "events": [[0.2, "OnTold", "dong"]]})");
    player->Play("ring");
    // The pose has its last key at 0.1 s but the event comes at 0.2 s. After 11 frames, 0.18 s,
    // the clip still plays; after 14 it is over.
    RunFrames(11);
    EXPECT_TRUE(player->IsPlaying("ring"));
    RunFrames(3);
    EXPECT_FALSE(player->IsPlaying("ring"));
    EXPECT_EQ(listener->heard, std::vector<std::string>{"dong"});
}

TEST_F(ClipTest, EventHandlerMayPlayAnotherClip) {
    listener->next = "sway";
    player->Play("open");
    // "start" lies at time 0, so the first frame already switches to "sway", and "half" and "end"
    // are not heard. Twelve more frames are two rounds of 0.1 s.
    RunFrames(1);
    EXPECT_TRUE(player->IsPlaying("sway"));
    RunFrames(12);
    EXPECT_EQ(listener->heard, (std::vector<std::string>{"start", "round", "round"}));
}

TEST_F(ClipTest, MayEndItsOwnObject) {
    SceneObject* guest = SceneObject::Create("guest");
    guest->Add<ClipListener>()->leaves = true;
    auto* leaving = guest->Add<ClipPlayer>();
    leaving->AddClip(AnimationClip::Read(R"({"objects": {"": {"active": [[0, 1], [0.1, 0]]}},
                                             "events": [[0.1, "OnTold", "gone"]]})"),
                     "leave");
    // Turns false once the guest is destroyed, so it can be asked when the plain pointer can't be
    // used.
    const Ref<SceneObject> left = guest;
    leaving->Play("leave");
    player->Play("open");
    RunFrames(12);
    EXPECT_FALSE(left);
    EXPECT_EQ(WingX(), 3) << "all others go on";
}

TEST_F(ClipTest, PausesAndStopsWhenHidden) {
    player->Play("open");
    RunFrames(3);
    player->Find("open")->enabled = false;
    RunFrames(3);
    // Three frames of play give 1.5, and the three while disabled add nothing.
    EXPECT_FLOAT_EQ(WingX(), 1.5f);
    player->Find("open")->enabled = true;
    RunFrames(3);
    EXPECT_FLOAT_EQ(WingX(), 2);
    door->SetActive(false);
    EXPECT_FALSE(player->IsPlaying());
    player->Play("open"); // Begins when shown.
    RunFrames(5);
    // While hidden, the wing keeps its old place; the first pose comes as soon as the door is
    // shown.
    EXPECT_FLOAT_EQ(WingX(), 2);
    door->SetActive(true);
    EXPECT_EQ(WingX(), 1);
}
