// Everything at once, in random order: hooks and sequences that activate, hide, destroy, move, pool, start and stop.
#include "engine/base/Random.h"
#include "engine/scene/Async.h"
#include "engine/scene/Guard.h"
#include "tests/engine/scene/Probe.h"

namespace {
class Wild;

// One run's state, shared through the global world by hooks, sequences and Live. The random
// choices here draw from its one generator, so an extra draw or a changed order of draws changes
// the rest of the story for that seed.
struct World {
    RandomGenerator random;
    std::vector<Ref<SceneObject>> objects;
    std::vector<SequenceRef> sequences;
    std::vector<UseRef<Wild>> uses;
    std::string story;
    int made = 0, depth = 0;
    bool isOver = false;

    void Tell(const std::string& what) { story += what + "\n"; }
    int Next(int count) { return random.Range(0, count); }
    // Can give null from a filled list too: a destroyed object leaves an empty Ref behind until
    // Live sweeps the list after the frame.
    SceneObject* Any() { return objects.empty() ? nullptr : objects[size_t(Next(int(objects.size())))].Get(); }
    SceneObject* Make();
    void DoAnything();
};
std::unique_ptr<World> world;

Sequence Wander(Ref<Wild> host, int steps);

// Does anything in any hook, and holds every hook to its rules.
class Wild : public Component {
public:
    void OnCreated() override {
        EXPECT_FALSE(isCreated_);
        isCreated_ = true;
        Act("created");
    }
    void OnShown() override {
        EXPECT_TRUE(isCreated_ && !isShown_ && IsActiveAndEnabled());
        // Set before Act, which may hide or destroy this very component, so that the nested hook
        // finds the flags up to date.
        isShown_ = true;
        Act("shown");
    }
    void OnFirstFrame() override {
        EXPECT_TRUE(isShown_ && !hadFrame_);
        hadFrame_ = true;
        Act("first");
    }
    void OnFixedStep() override { Frame("fixed"); }
    void OnEachFrame() override { Frame("each"); }
    void OnLateFrame() override { Frame("late"); }
    void OnParentChanged() override { Act("parent"); }
    void OnHidden() override {
        EXPECT_TRUE(isShown_ && !IsActiveAndEnabled());
        isShown_ = false;
        Act("hidden");
    }
    void OnDestroyed() override {
        EXPECT_TRUE(isCreated_ && !isShown_);
        Act("destroyed");
        // Comes after Act, whose first check demands that the flag is still false.
        isDestroyed_ = true;
    }
    void Call() { Act("call"); }

private:
    void Frame(const char* what) {
        EXPECT_TRUE(isShown_ && hadFrame_);
        if (world->Next(20) == 0) Act(what);
    }
    void Act(const char* what) {
        EXPECT_FALSE(isDestroyed_) << what;
        world->Tell(GetObject()->Name + " " + what);
        if (world->Next(3) == 0) world->DoAnything();
        if (world->Next(50) == 0) throw std::runtime_error("wild");
    }
    bool isCreated_ = false, isShown_ = false, hadFrame_ = false, isDestroyed_ = false;
    DESCRIBE_HERE(Wild, Component, Call)
};

struct Leaver { // Its destructor runs when the coroutine is freed.
    // Puts the moment of freeing into the story, so two runs must also free their coroutines at
    // the same points.
    ~Leaver() { world->Tell("left"); }
};

Sequence Inner(Ref<Wild> host, int steps) {
    const Leaver leaver;
    // The two sequences call each other with falling steps, which ends the chain: Wander with 3
    // awaits Inner with 2, that awaits Wander with 1, and that Inner with 0, which awaits no
    // further one.
    if (steps > 0) co_await Wander(host, steps - 1);
    world->DoAnything();
    co_await Until([] {
        if (world->Next(4) == 0) world->DoAnything();
        return world->Next(2) == 0;
    });
}

Sequence Wander(Ref<Wild> host, int steps) {
    const Leaver leaver;
    for (int i = 0; i < steps; ++i) {
        world->Tell("step " + std::to_string(i));
        world->DoAnything();
        switch (world->Next(7)) {
        case 0: co_await NextFrame(); break;
        case 1: co_await Seconds(world->Next(4) / 60.0); break;
        case 2: co_await Frames(world->Next(4)); break;
        case 3: co_await Inner(host, steps - 1); break;
        case 4:
            if (!world->sequences.empty()) co_await world->sequences[size_t(world->Next(int(world->sequences.size())))];
            break;
        case 5:
            // The host may have been destroyed during a wait, so the Ref is asked first. Stopping
            // reaches the body that is running here as well.
            if (host) host->StopAllSequences();
            break;
        case 6:
            if (world->Next(4) == 0) throw std::runtime_error("lost");
            break;
        }
    }
}

Async Drift(int steps) {
    for (int i = 0; i < steps; ++i) {
        world->DoAnything();
        if (i % 2)
            co_await DelayAsync(world->Next(50));
        else
            co_await NextFrameAsync();
    }
}

// Counts the DoAnything calls that are open within each other; a destructor counts down, as an
// action may also be left by an error.
struct Deeper {
    Deeper() { ++world->depth; }
    ~Deeper() { --world->depth; }
};

SceneObject* World::Make() {
    SceneObject* parent = Next(3) ? Any() : nullptr;
    SceneObject* object = SceneObject::Create(std::to_string(++made), parent);
    objects.push_back(object);
    object->Add<Wild>();
    return object;
}

void World::DoAnything() {
    // Hooks run by one action start further actions, so at most six nest. Once isOver is set,
    // hooks that run during the final clean-up still tell but make nothing new.
    if (isOver || depth > 5) return;
    const Deeper deeper;
    SceneObject* object = Any();
    Wild* wild = object ? object->Get<Wild>() : nullptr;
    const int what = Next(22);
    Tell("do " + std::to_string(what) + (object ? " with " + object->Name : ""));
    // Also taken when the pick is dead, so the branches below can use object unchecked; wild can
    // still be null there, as 13 destroys the component alone.
    if (!object || objects.size() < 20) {
        Make();
    } else if (what < 4) {
        object->SetActive(false);
        // Told and not expected, as a hook run by SetActive may have switched it on again.
        if (!object->IsActive() && !object->IsActiveSelf()) Tell("off");
    } else if (what < 8) {
        object->SetActive(true);
    } else if (what < 10) {
        object->SetParent(Next(2) ? Any() : nullptr, Next(2));
    } else if (what == 10) {
        Destroy(object);
    } else if (what == 11) {
        DestroyNow(object);
    } else if (what == 12) {
        if (SceneObject* copy = Instantiate(object, nullptr, {.startActive = Next(2) == 0}))
            if (copy->ChildCount() < 5) objects.push_back(copy);
    } else if (what == 13) {
        DestroyNow(wild);
    } else if (what == 14) {
        if (wild) wild->SetEnabled(Next(2));
    } else if (what == 15) {
        object->RaiseUseNumber();
        if (wild) uses.push_back(wild);
    } else if (what == 16) {
        object->Broadcast("Call");
    } else if (what == 17) {
        if (wild) wild->CallMethod("Call");
    } else if (what == 18 && !sequences.empty()) {
        Component::StopSequence(sequences[size_t(Next(int(sequences.size())))]);
    } else if (wild && what < 21) {
        // Also reached by 18 while no sequence is listed. The handle is empty if the body ended
        // without a wait or the object is inactive.
        SequenceRef started = wild->StartSequence(Wander(wild, Next(4)));
        if (started) sequences.push_back(started);
    } else {
        Drift(Next(4));
    }
}

std::string Live(uint64_t seed) {
    world = std::make_unique<World>(World{.random = RandomGenerator(seed)});
    World& here = *world;
    for (int frame = 0; frame < 60; ++frame) {
        for (int i = 0; i < 5; ++i) Guarded(nullptr, "anything", [&] { here.DoAnything(); });
        Frame::Run(frame % 3);
        std::erase_if(here.objects, [](const Ref<SceneObject>& object) { return !object; });
        std::erase_if(here.sequences, [](const SequenceRef& sequence) { return !sequence; });
        if (here.objects.size() > 150) DestroyNow(here.objects[0]);
    }
    here.isOver = true;
    const std::vector<SceneObject*> roots(Scene::Current()->Roots().begin(), Scene::Current()->Roots().end());
    for (SceneObject* root : roots) Destroy(root);
    for (int i = 0; i < 20; ++i) Frame::Run();
    EXPECT_TRUE(Scene::Current()->Roots().empty());
    for (const SequenceRef& sequence : here.sequences) EXPECT_FALSE(sequence);
    return here.story;
}
}

class RandomOrder : public SceneTest {};

TEST_F(RandomOrder, KeepsTheRulesAndGivesOneStoryForOneSeed) {
    for (uint64_t seed = 1; seed <= 200; ++seed) {
        const std::string story = Live(seed);
        // Both runs start from a fresh World with the same seed, so a difference means that
        // something else, such as a leftover of the first run, has steered the order.
        ASSERT_EQ(story, Live(seed)) << seed;
        ASSERT_FALSE(HasFailure()) << seed;
        // A story this long shows that the run did do something.
        ASSERT_GT(story.size(), 1000u);
    }
}
