/*
 * Builds small trees of probes, changes them and compares the hooks that were called with an exact
 * list. Each probe writes its name and hook to one shared list, and taking the events empties it,
 * so an expectation covers only what happened since the last take. Many tests therefore take the
 * events once after building their tree, to drop the hooks of its creation. Actions stored under a
 * hook's name let a test change the tree from inside that hook, which is where the order of calls
 * is hardest to keep.
 */
#include "tests/engine/scene/Probe.h"

using testing::ElementsAre;
using testing::IsEmpty;

using LifeCycle = SceneTest;

namespace {
// Comes before plain probes within a pass, however late it is created.
class Early : public Probe {
public:
    static constexpr int HookOrder = -1;
    DESCRIBE_HERE(Early, Probe)
};
}

TEST_F(LifeCycle, ShowsParentsFirstAndCreatesAllBeforeShowing) {
    SceneObject* root = SceneObject::Create("root");
    root->SetActive(false);
    MakeProbe("a", root);
    // An object that is inactive itself gets no hook when its parent is activated, not even its
    // creation. The disabled component after it is created but not shown.
    MakeProbe("off", root->Child(0))->GetObject()->SetActive(false);
    MakeProbe("b", root)->SetEnabled(false);
    EXPECT_THAT(TakeEvents(), IsEmpty());

    root->SetActive(true);
    EXPECT_THAT(TakeEvents(), ElementsAre("a created", "b created", "a shown"));
    root->Child(1)->Get<Probe>()->SetEnabled(true);
    root->SetActive(false);
    EXPECT_THAT(TakeEvents(), ElementsAre("b shown", "a hidden", "b hidden"));
    root->SetActive(true);
    DestroyNow(root);
    EXPECT_THAT(TakeEvents(), ElementsAre("a shown", "b shown", "a hidden", "b hidden", "a destroyed", "b destroyed"));
}

TEST_F(LifeCycle, FrameHooksFollowTheClassOrderThenCreation) {
    Probe* a = MakeProbe("a");
    Probe* b = MakeProbe("b");
    SceneObject::Create("early")->Add<Early>();
    TakeEvents();
    RunFrames(1);
    // The first-frame hooks ignore the class order: early was created last and comes last. The
    // passes after them put it in front.
    EXPECT_THAT(TakeEvents(), ElementsAre("a first", "b first", "early first", "early fixed", "a fixed", "b fixed",
                                          "early each", "a each", "b each", "early late", "a late", "b late"));
    b->SetEnabled(false);
    // A time scale of 0 does not stop the fixed step, which still comes once a frame.
    Time::SetScale(0);
    RunFrames(1);
    EXPECT_THAT(TakeEvents(),
                ElementsAre("b hidden", "early fixed", "a fixed", "early each", "a each", "early late", "a late"));
    a->SetEnabled(false);
    RunFrames(100);
    // Enabled in reverse on purpose: the order of creation has to hold, not that of enabling. The
    // first-frame hook does not come again.
    for (Probe* probe : {b, a}) probe->SetEnabled(true);
    TakeEvents();
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("early fixed", "a fixed", "b fixed", "early each", "a each", "b each",
                                          "early late", "a late", "b late"));
}

TEST_F(LifeCycle, WhatAPassShowsWaitsForTheNextOne) {
    Probe* spawner = MakeProbe("spawner");
    Probe* pooled = MakeProbe("pooled");
    RunFrames(1);
    pooled->GetObject()->SetActive(false);
    TakeEvents();
    // Both objects appear while the pass is under way, so they miss its remaining calls but take
    // part in the late pass of the same frame. Only the new one gets a first frame, as the pooled
    // one has had its own.
    spawner->Do["each"] = [&] {
        pooled->GetObject()->SetActive(true);
        MakeProbe("new")->number = 5; // Seen by its first frame.
    };
    RunFrames(1);
    EXPECT_THAT(TakeEvents(), ElementsAre("spawner fixed", "spawner each", "pooled shown", "new created", "new shown",
                                          "new first", "spawner late", "pooled late", "new late"));
}

TEST_F(LifeCycle, AnActivationWithinAHideFirstDeliversWhatIsOutstanding) {
    Probe* a = MakeProbe("a");
    Probe* b = MakeProbe("b", a->GetObject());
    TakeEvents();
    // The activation comes before b has heard that it was hidden. That call is delivered first, so
    // b never gets two shown hooks in a row.
    a->Do["hidden"] = [&] { a->GetObject()->SetActive(true); };
    a->GetObject()->SetActive(false);
    EXPECT_THAT(TakeEvents(), ElementsAre("a hidden", "b hidden", "a shown", "b shown"));
    EXPECT_TRUE(b->IsActiveAndEnabled());
}

TEST_F(LifeCycle, WhatLeavesADyingTreeInTimeLivesOn) {
    Probe* root = MakeProbe("root");
    Ref<Probe> leaves = MakeProbe("leaves", root->GetObject());
    Ref<Probe> joins = MakeProbe("joins");
    TakeEvents();
    // Hiding is early enough to escape: leaves still gets its hidden hook, is shown again at the
    // top level and survives. What joins during the destruction, as below, is hidden and destroyed
    // with the rest.
    root->Do["hidden"] = [&] { leaves->GetObject()->SetParent(nullptr); };
    root->Do["destroyed"] = [&] { joins->GetObject()->SetParent(root->GetObject()); };
    DestroyNow(root->GetObject());
    EXPECT_THAT(TakeEvents(), ElementsAre("root hidden", "leaves hidden", "leaves shown", "leaves parent",
                                          "root destroyed", "joins hidden", "joins parent", "joins destroyed"));
    EXPECT_TRUE(leaves);
    EXPECT_FALSE(joins);
}

TEST_F(LifeCycle, DestroyWaitsForTheEndOfTheFrameAndHandlesNoticeIt) {
    Probe* probe = MakeProbe("p");
    const Ref<Probe> handle = probe, other = probe;
    const std::set<Ref<Probe>> keys{handle};
    Destroy(probe->GetObject());
    // Asking twice must not destroy twice.
    Destroy(probe->GetObject());
    EXPECT_TRUE(handle);
    RunFrames(1);
    EXPECT_EQ(handle, nullptr);
    EXPECT_EQ(handle, other);
    // The order and equality of handles must not change when their object dies, or a set could no
    // longer find its keys.
    EXPECT_TRUE(keys.contains(other));

    MakeProbe("q")->Do["created"] = [] {};
    const Ref<Probe> component = MakeProbe("r");
    SceneObject* object = component->GetObject();
    TakeEvents();
    // Takes away the component alone; its object stays.
    DestroyNow(component);
    EXPECT_THAT(TakeEvents(), ElementsAre("r hidden", "r destroyed"));
    EXPECT_EQ(object->Get<Probe>(), nullptr);
}

TEST_F(LifeCycle, AUseHandleEndsWhenItsObjectGoesBackToThePool) {
    SceneObject* pooled = SceneObject::Create("pooled");
    Probe* below = MakeProbe("below", pooled);
    pooled->RaiseUseNumber();
    // The handle remembers the use number of the pooled object above, so raising it ends the
    // handle although the probe itself lives on. A handle made afterwards belongs to the new use.
    const UseRef<Probe> use = below;
    EXPECT_TRUE(use);
    pooled->RaiseUseNumber();
    EXPECT_FALSE(use);
    EXPECT_TRUE(UseRef<Probe>(below));
}

TEST_F(LifeCycle, ADelegateEndsWithTheUseThatItWasBoundIn) {
    SceneObject* pooled = SceneObject::Create("pooled");
    pooled->SetActive(false);
    pooled->RaiseUseNumber();
    Probe* below = MakeProbe("below", pooled);
    CallbackList<> lasting, ofOneUse;
    // Bound within the creation hook, a delegate lasts through all uses. Bound later, it ends with
    // the current one.
    below->Do["created"] = [&] { lasting.Add({below, &Probe::Ring}); };
    pooled->SetActive(true);
    ofOneUse.Add({below, &Probe::Ring});
    TakeEvents();
    lasting(), ofOneUse();
    EXPECT_EQ(TakeEvents().size(), 2u);

    pooled->RaiseUseNumber();
    ofOneUse();
    EXPECT_THAT(TakeEvents(), IsEmpty());
    EXPECT_FALSE(ofOneUse.Contains({below, &Probe::Ring}));
    ofOneUse.Add({below, &Probe::Ring});
    // The entry of the former use is gone and does not count beside the new one.
    EXPECT_EQ(ofOneUse.Count(), 1u);
    lasting(), ofOneUse();
    EXPECT_EQ(TakeEvents().size(), 2u);
    // A delegate made in a later use still matches the lasting one, so it can be removed.
    lasting.Remove({below, &Probe::Ring});
    EXPECT_TRUE(lasting.IsEmpty());
}

TEST_F(LifeCycle, AnErrorEndsOneHookAlone) {
    MakeProbe("a")->Do["each"] = [] { throw std::runtime_error("broken"); };
    MakeProbe("b", SceneObject::Create("above"));
    RunFrames(1);
    // The failed hook costs a neither its late hook nor b its turn.
    EXPECT_THAT(TakeEvents(), testing::IsSupersetOf({"a each", "b each", "a late"}));
    EXPECT_THAT(std::exchange(log, {}), ElementsAre("a:Probe: OnEachFrame failed: broken"));

    MakeProbe("c")->Do["each"] = [] { Ref<Probe>()->Ring(); };
    RunFrames(1);
    EXPECT_THAT(log, testing::Contains("c:Probe: OnEachFrame failed: expected a Probe, found none"));
}

TEST_F(LifeCycle, CopiesPointIntoThemselvesAndStartWhenTold) {
    SceneObject* source = SceneObject::Create("source");
    Probe* outside = MakeProbe("outside");
    Probe* top = source->Add<Probe>();
    Probe* inner = MakeProbe("inner", source);
    top->number = 7;
    // One reference inside the copied tree, one outside and an empty one: the first must lead to
    // the copy of inner, and the others stay as they are.
    top->friends = {inner, outside, nullptr};
    source->SetLocalPosition({1, 2, 3});
    TakeEvents();

    const Probe* copy = Instantiate(source)->Get<Probe>();
    EXPECT_THAT(TakeEvents(), ElementsAre("source created", "inner created", "source shown", "inner shown"));
    EXPECT_EQ(copy->number, 7);
    EXPECT_EQ(copy->GetObject()->LocalPosition(), Vector3(1, 2, 3));
    const Probe* innerCopy = copy->GetObject()->Child(0)->Get<Probe>();
    EXPECT_THAT(copy->friends, ElementsAre(innerCopy, outside, nullptr));

    const Component* alone = CopyComponent(*top, SceneObject::Create("alone"));
    EXPECT_EQ(static_cast<const Probe*>(alone)->number, 7);
    EXPECT_THAT(TakeEvents(), ElementsAre("alone created", "alone shown"));

    SceneObject* off = Instantiate(source, nullptr, {.startActive = false, .withChildren = false});
    EXPECT_EQ(off->ChildCount(), 0);
    DestroyNow(off);
    // Never activated, the copy was never created in the sense of the hooks, so its end is silent
    // too.
    EXPECT_THAT(TakeEvents(), IsEmpty());
}

TEST_F(LifeCycle, FindsComponentsOfLoadedScenesByTypeAndInOrder) {
    SceneObject* root = SceneObject::Create("root");
    root->SetActive(false);
    Probe* first = MakeProbe("first", root);
    Probe* second = SceneObject::Create("second", root)->Add<Early>();
    // Nothing is found before the tree has been activated for the first time.
    EXPECT_EQ(FindLoaded<Probe>(), nullptr);
    // Although its own hook comes later.
    first->Do["created"] = [&] { EXPECT_EQ(FindLoaded<Early>(), second); };
    root->SetActive(true);
    EXPECT_THAT(FindComponents(Probe::StaticType()), ElementsAre(first, second));
    EXPECT_EQ(root->GetComponent(Probe::StaticType(), true), nullptr);
    EXPECT_EQ(root->GetBelow<Early>(), second);
    second->GetObject()->SetActive(false);
    EXPECT_EQ(root->GetBelow<Early>(), nullptr);
    EXPECT_EQ(root->GetBelow<Early>(true), second);
    // The search upwards begins at the object itself and finds it even while it is inactive.
    EXPECT_EQ(second->GetObject()->GetAbove<Early>(), second);
}

TEST_F(LifeCycle, BroadcastsReachActiveDescendantsThatHaveTheMethod) {
    Probe* root = MakeProbe("root");
    MakeProbe("off", root->GetObject())->GetObject()->SetActive(false);
    Ref<Probe> last = MakeProbe("last", root->GetObject());
    TakeEvents();
    root->GetObject()->Broadcast("Ring");
    // A name that no component knows is passed over silently.
    root->GetObject()->Broadcast("Unknown");
    EXPECT_THAT(TakeEvents(), ElementsAre("root ring", "last ring"));
    // Destroys a receiver while the broadcast is under way, which must then not ring it.
    root->Do["ring"] = [&] { DestroyNow(last->GetObject()); };
    root->GetObject()->Broadcast("Ring");
    EXPECT_THAT(TakeEvents(), ElementsAre("root ring", "last hidden", "last destroyed"));
}

TEST_F(LifeCycle, ApplicationHooksReachAllActiveComponents) {
    MakeProbe("a");
    MakeProbe("b")->SetEnabled(false);
    TakeEvents();
    Frame::NotifyQuit();
    EXPECT_THAT(TakeEvents(), ElementsAre("a quit"));
}
