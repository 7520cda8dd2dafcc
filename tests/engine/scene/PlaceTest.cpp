/*
 * Moves, turns and reorders objects and compares their local values with their place in the world.
 * The numbers are chosen so that the order of scaling, turning and moving shows: any other order
 * gives a different place. The later tests cover lookups by index, name and path, and the number
 * that tells when a place may have changed.
 */
#include "tests/engine/scene/Probe.h"

using testing::ElementsAre;

using Place = SceneTest;

namespace {
// One-letter names make the order of the children readable as one word.
std::string Names(const SceneObject* parent) {
    std::string names;
    for (const SceneObject* child : parent->Children()) names += child->Name;
    return names;
}
}

TEST_F(Place, ReparentingKeepsLocalValuesOrThePlaceInTheWorld) {
    SceneObject* parent = SceneObject::Create("parent");
    parent->SetLocalPosition({10, 0, 0});
    parent->SetLocalScale({2, 4, 1});
    parent->SetLocalRotation(Quaternion::FromEuler({0, 0, 90}));
    SceneObject* child = SceneObject::Create("child");
    child->SetLocalPosition({1, 2, 3});

    child->SetParent(parent);
    EXPECT_EQ(child->LocalPosition(), Vector3(1, 2, 3));
    // Scaled to (2, 8, 3), turned by 90 degrees to (-8, 2, 3), then moved by 10 to (2, 2, 3).
    EXPECT_EQ(child->Position(), Vector3(2, 2, 3));
    const Vector3 scale = child->Scale();
    // With true the place in the world is kept and the local values are worked out anew, so
    // without a parent they equal the world's.
    child->SetParent(nullptr, true);
    EXPECT_EQ(child->LocalPosition(), Vector3(2, 2, 3));
    EXPECT_EQ(child->LocalRotation(), Quaternion::FromEuler({0, 0, 90}));
    EXPECT_EQ(child->LocalScale(), scale);
    child->SetParent(parent, true);
    EXPECT_EQ(child->LocalPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(child->LocalScale(), Vector3::One);

    child->SetPosition({10, 8, 0});
    // The same way back: (0, 8, 0) from the parent, turned back to (8, 0, 0), divided by the scale
    // to (4, 0, 0).
    EXPECT_EQ(child->LocalPosition(), Vector3(4, 0, 0));
    child->SetRotation({});
    EXPECT_EQ(child->Rotation(), Quaternion());
}

TEST_F(Place, AnAxisWithoutScaleAnswersZeroAndSurvives) {
    SceneObject* flat = SceneObject::Create("flat");
    flat->SetLocalScale({0, 2, 2});
    flat->SetLocalPosition({5, 5, 5});
    // The distance is 4 on each axis. Divided by 2 it gives 2, and the axis of scale 0 answers 0
    // instead of dividing.
    EXPECT_EQ(flat->ToLocal(Vector3{9, 9, 9}), Vector3(0, 2, 2));
    SceneObject* child = SceneObject::Create("child");
    child->SetLocalScale({3, 4, 6});
    child->SetParent(flat, true);
    // Where the parent has no scale, the child keeps its own 3, as no local value could give it
    // back.
    EXPECT_EQ(child->LocalScale(), Vector3(3, 2, 3));
}

TEST_F(Place, ChildrenAreMovedAndFoundInOrder) {
    SceneObject* parent = SceneObject::Create("parent");
    for (const char* name : {"a", "b", "c", "d"}) SceneObject::Create(name, parent);
    parent->Child(0)->MoveToEnd();
    EXPECT_EQ(Names(parent), "bcda");
    parent->Child(2)->MoveToFront();
    EXPECT_EQ(Names(parent), "dbca");
    // The index is the place after the move, so c ends up second.
    parent->FindChild("c")->SetSiblingIndex(1);
    EXPECT_EQ(Names(parent), "dcba");
    EXPECT_EQ(parent->FindChild("a")->SiblingIndex(), 3);
    EXPECT_EQ(parent->Child(4), nullptr);
    EXPECT_EQ(parent->Child(-1), nullptr);

    SceneObject* deep = SceneObject::Create("deep", parent->FindChild("b"));
    deep->SetActive(false);
    // A path finds inactive objects too, while the search through all levels passes them over
    // until they are active.
    EXPECT_EQ(parent->FindChild("b/deep"), deep);
    EXPECT_EQ(parent->FindChild("deep"), nullptr);
    EXPECT_EQ(parent->FindBelow("deep"), nullptr);
    deep->SetActive(true);
    EXPECT_EQ(parent->FindBelow("deep"), deep);
    EXPECT_EQ(deep->Path(), "parent/b/deep");
    // Would close a circle, so it is refused with a line in the log and the parent stays where it
    // was.
    parent->SetParent(deep);
    EXPECT_EQ(parent->Parent(), nullptr);
    EXPECT_THAT(log, ElementsAre("parent: can't move below parent/b/deep"));
}

TEST_F(Place, ItsVersionFollowsEverythingAbove) {
    SceneObject* parent = SceneObject::Create("parent");
    SceneObject* child = SceneObject::Create("child", parent);
    const uint32_t version = child->PlaceVersion();
    // Asking alone must not change the number, or everything that compares it would update for
    // nothing.
    EXPECT_EQ(child->PlaceVersion(), version);
    parent->SetLocalPosition({1, 0, 0});
    EXPECT_NE(child->PlaceVersion(), version);
}
