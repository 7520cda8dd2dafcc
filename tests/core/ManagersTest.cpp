/*
 * Tries the helpers that the rest of the game shares: singletons in a scene, the event bus, object
 * pools, countdowns, asset loading and asset paths. The fixture puts its own second counter in
 * place of the clock, so time moves when RunSeconds says so, and the frames it runs let the timers
 * notice. Bus, pools, timers and clock are reached without an instance and outlive a test, so the
 * fixture empties them at its end.
 */
#include "engine/base/Clock.h"
#include "tests/engine/scene/Probe.h"
#include "util/AssetManager.h"
#include "util/GameEvents.h"
#include "util/PoolManager.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"

using testing::ElementsAre;

namespace {
class Beacon : public MonoSingleton<Beacon> {
public:
    int inits = 0;
    void Init() override { ++inits; }
    DESCRIBE_HERE(Beacon, MonoSingleton<Beacon>)
};

class ManagersTest : public SceneTest {
protected:
    ManagersTest() {
        // The clock reads now through this fixture, so the destructor has to take the function
        // away again before the object is gone.
        Clock::Follow([this] { return Clock::Moment(std::chrono::seconds(now)); });
    }
    // Listeners and tick callbacks refer to the fixture or to locals of a test. One left behind
    // would be called with its data gone.
    ~ManagersTest() override {
        EventBus::ClearAllEvents();
        PoolManager::DespawnAndDestroy();
        TimerManager::Clear();
        Clock::Follow({});
    }
    void RunSeconds(int seconds) {
        for (int i = 0; i < seconds; ++i) {
            ++now;
            RunFrames(5);
        }
    }
    // The Action belongs to an object of the scene, the first root or a new one if there is none.
    // A caller that wants to remove it later has to keep it, as the bus needs the same one again.
    Action Say(std::string word) {
        return {scene->Roots().empty() ? SceneObject::Create("listener") : scene->Roots().front(),
                [this, word] { said.push_back(word); }};
    }

    int64_t now = 1'800'000'000;
    std::vector<std::string> said;
};
}

TEST_F(ManagersTest, FindsItsPlacedManagerOrMakesOne) {
    EXPECT_TRUE(Beacon::HasNoInstance());
    Beacon* placed = SceneObject::Create("placed")->Add<Beacon>();
    EXPECT_EQ(&Beacon::GetInstance(), placed);
    EXPECT_EQ(placed->inits, 0) << "it does that in its own OnCreated";

    DestroyNow(placed);
    EXPECT_TRUE(Beacon::HasNoInstance());
    // With none placed, the first call makes an object named after the class and initialises it;
    // the second one finds the same.
    EXPECT_EQ(Beacon::GetInstance().inits, 1);
    EXPECT_EQ(Beacon::GetInstance().GetObject()->Name, "Beacon");

    DestroyNow(&Beacon::GetInstance());
    // Of two that are placed, the first stays the instance.
    Beacon* first = SceneObject::Create("first")->Add<Beacon>();
    SceneObject::Create("second")->Add<Beacon>();
    EXPECT_EQ(&Beacon::GetInstance(), first);
    EXPECT_EQ(first->inits, 1);
}

TEST_F(ManagersTest, TellsEveryListenerOnceOfAnEvent) {
    const Action a = Say("a"), b = Say("b");
    int purchases = 0;
    EventBus::AddListener<PlayResultEvent>(a);
    // Added twice, it is still called once, and a single removal below is enough to be rid of it.
    EventBus::AddListener<PlayResultEvent>(a);
    EventBus::AddListenerWithEvent<PlayResultEvent>(
        [&](PlayResultEvent& event) { purchases += event.Kind == PlayResultKind::BuyGoods; });
    // A listener that throws must not keep those behind it from hearing the event.
    EventBus::AddListener<PlayResultEvent>([] { throw std::runtime_error("a fault"); });
    EventBus::AddListener<PlayResultEvent>(b);
    EventBus::GetEvent<PlayResultEvent>().SetKind(PlayResultKind::BuyGoods).Raise();
    EXPECT_THAT(said, ElementsAre("a", "b"));
    EXPECT_EQ(purchases, 1);

    EventBus::RemoveListener<PlayResultEvent>(a);
    EventBus::GetEvent<PlayResultEvent>().Raise();
    EXPECT_THAT(said, ElementsAre("a", "b", "b"));
    EventBus::ClearAllEvents();
    EventBus::GetEvent<PlayResultEvent>().Raise();
    EXPECT_EQ(said.size(), 3u);
}

TEST_F(ManagersTest, ListenersComeAndGoDuringARaise) {
    const Action late = Say("late"), next = Say("next"), last = Say("last");
    Action once;
    // It captures itself by reference to name itself for removal, so the variable has to live as
    // long as the event can be raised.
    once = [&] {
        said.push_back("once");
        EventBus::RemoveListener<TouchEvent>(once);
        EventBus::AddListener<TouchEvent>(late);
    };
    EventBus::AddListener<TouchEvent>(once);
    EventBus::AddListener<TouchEvent>(next);
    EventBus::AddListener<TouchEvent>(last);
    EventBus::GetEvent<TouchEvent>().Raise();
    // One that is added during a raise is still called in it, after those that were there before.
    // The one that removed itself doesn't disturb its neighbours' turns.
    EXPECT_THAT(said, ElementsAre("once", "next", "last", "late"));
    said.clear();
    EventBus::GetEvent<TouchEvent>().Raise();
    EXPECT_THAT(said, ElementsAre("next", "last", "late"));
}

TEST_F(ManagersTest, AListenerThatReplacesItselfIsCalledOnce) {
    int calls = 0;
    const Delegate<void(PlayResultEvent&)> next = [&](PlayResultEvent&) { ++calls; };
    Action first;
    first = [&] {
        EventBus::RemoveListener<PlayResultEvent>(first);
        EventBus::AddListenerWithEvent<PlayResultEvent>(next);
    };
    EventBus::AddListener<PlayResultEvent>(first);
    EventBus::AddListener<PlayResultEvent>(Say("left out"));
    EventBus::GetEvent<PlayResultEvent>().Raise();
    // It would be 0 if the newcomer had to wait for the next raise, and 2 if the change in the
    // list made the running raise come to it twice.
    EXPECT_EQ(calls, 1);
}

TEST_F(ManagersTest, HandsPooledObjectsOutAgain) {
    SceneObject* original = SceneObject::Create("chip");
    SceneObject* board = SceneObject::Create("board");
    SceneObject* first = PoolManager::SpawnAt(original, board, {1, 2, 0}, {});
    EXPECT_EQ(first->Name, "chip");
    EXPECT_EQ(first->Parent(), board);
    EXPECT_EQ(first->LocalPosition(), (Vector3{1, 2, 0}));
    EXPECT_NE(PoolManager::Spawn(original, board), first);

    // Despawning keeps the object but ends its use. So the UseRef turns null while the plain
    // pointer stays valid and can be compared below.
    const UseRef<SceneObject> use = first;
    first->SetLocalScale({2, 2, 1});
    PoolManager::Despawn(first);
    // The second call must do nothing. An object that lay in the pool twice could be handed to two
    // users.
    PoolManager::Despawn(first);
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(use, nullptr);
    EXPECT_EQ(PoolManager::Spawn(original, board), first);
    EXPECT_TRUE(first->IsActive());
    // The scale set by the former user is gone: a pooled object starts out like its original.
    EXPECT_EQ(first->LocalScale(), (Vector3{1, 1, 1}));
    EXPECT_EQ(PoolManager::Spawn(nullptr, board), nullptr);
}

TEST_F(ManagersTest, PoolsOutliveDestroyedObjects) {
    SceneObject* original = SceneObject::Create("chip");
    SceneObject* board = SceneObject::Create("board");
    for (int i = 0; i < 5; ++i) PoolManager::Spawn(original, board);
    // The five chips die with their parent while the pool still counts them as handed out.
    // DespawnAll has to get past them.
    DestroyNow(board);
    PoolManager::DespawnAll();

    SceneObject* other = SceneObject::Create("other chip");
    const int before = PoolManager::GetInstance().GetObject()->ChildCount();
    EXPECT_EQ(PoolManager::Preload(other, 0), nullptr);
    PoolManager::Preload(other, 3);
    // Idle objects hang below the manager's own object, so its children show what was made: three,
    // and nothing for the call with 0.
    EXPECT_EQ(PoolManager::GetInstance().GetObject()->ChildCount(), before + 3) << "no pool was there before";

    SceneObject* idle = PoolManager::Preload(original, 3);
    ASSERT_TRUE(idle);
    // An idle object destroyed from outside must be passed over by the next Spawn, which has to
    // return a living one.
    DestroyNow(idle);
    SceneObject* fresh = PoolManager::Spawn(original, nullptr);
    ASSERT_TRUE(fresh);
    EXPECT_TRUE(fresh->IsActive());

    PoolManager::DespawnAndDestroy(original);
    RunFrames(1);
    EXPECT_TRUE(PoolManager::Spawn(original, nullptr));
}

TEST_F(ManagersTest, CountsDownToTheEndAndOneBeyond) {
    std::vector<int64_t> heard;
    CountdownTimer& timer = TimerManager::SetTimer("test", now + 3);
    timer.RegisterTickCallback([](int64_t) { throw std::runtime_error("a fault"); });
    timer.RegisterTickCallback([&](int64_t left) { heard.push_back(left); });
    RunSeconds(6);
    // The 3 is heard on registering, before a second has passed. After the end there is one more
    // tick with -1, and then the timer is gone, though six seconds are run.
    EXPECT_THAT(heard, ElementsAre(3, 2, 1, 0, -1));
    EXPECT_EQ(TimerManager::GetTimer("test"), nullptr);
}

TEST_F(ManagersTest, CountdownsCanBeSetAgainAtAnyTime) {
    const Delegate<void(int64_t)> refill = [&](int64_t left) {
        said.push_back(std::to_string(left));
        // Setting the timer from its own callback keeps the callback but doesn't call it at once,
        // so the second round begins with 0. With five words said it isn't set again.
        if (left < 0 && said.size() < 5) TimerManager::SetTimer("heart", now + 1);
    };
    TimerManager::SetTimer("heart", now + 1).RegisterTickCallback(refill);
    RunSeconds(10);
    EXPECT_THAT(said, ElementsAre("1", "0", "-1", "0", "-1"));

    TimerManager::SetTimer("daily", now + 5);
    // Stopping tells whether there was such a timer; a frame later it can't be found any more.
    EXPECT_TRUE(TimerManager::StopTimer("daily"));
    EXPECT_FALSE(TimerManager::StopTimer("unknown"));
    RunFrames(1);
    EXPECT_EQ(TimerManager::GetTimer("daily"), nullptr);
}

TEST_F(ManagersTest, LongCountdownsMaySpeakSeldom) {
    CountdownTimer& timer = TimerManager::SetTimer("sale", now + 2 * TimeStamp::SecondsPerHour);
    timer.SetCoarseTicks(true);
    timer.RegisterTickCallback([&](int64_t left) { said.push_back(std::to_string(left)); });
    RunSeconds(130);
    // The first tick comes on registering; after that there is one a minute, at 60 and 120 of the
    // 130 seconds.
    EXPECT_THAT(said, ElementsAre("7200", "7140", "7080"));
}

TEST_F(ManagersTest, EveryLoadCallsBackOnce) {
    int calls = 0;
    // An empty result counts 1 and a loaded one 100, so a total of 3 means three calls that all
    // came with nothing.
    const Delegate<void(AssetRef<TextAsset>)> count = [&](AssetRef<TextAsset> asset) { calls += asset ? 100 : 1; };
    // An empty name is answered within the call and isn't counted among the loads under way.
    AssetManager::LoadAssetAsync<TextAsset>(AssetCategory::Table, "", count);
    EXPECT_EQ(calls, 1);
    AssetManager::LoadAssetAsync<TextAsset>(AssetCategory::Table, "Missing", count);
    AssetManager::LoadAssetAsync<TextAsset>(AssetCategory::Table, "BuildData", count);
    EXPECT_EQ(AssetManager::ContentLoadingCount, 2);
    AssetManager::Clear(false);
    EXPECT_EQ(AssetManager::ContentLoadingCount, 0);
    // Gives late answers the time to arrive: a second call for one of the dropped loads would
    // raise the count.
    RunFrames(5);
    EXPECT_EQ(calls, 3) << "with nothing, since the screen that asked has gone";
    EXPECT_EQ(AssetManager::ContentLoadingCount, 0);
}

// The range of the id picks the folder, and the whole id is the file's name. An id in a range
// without a folder gives an empty path, as does Max, which is no real category.
TEST(AssetPaths, FollowTheStageId) {
    EXPECT_EQ(AssetPathUtil::GetStageMapPath(5), "LevelNormal/5");
    EXPECT_EQ(AssetPathUtil::GetStageMapPath(1'000'005), "LevelNight/1000005");
    EXPECT_EQ(AssetPathUtil::GetStageMapPath(8'000'001), "LevelTest/8000001");
    EXPECT_EQ(AssetPathUtil::GetStageMapPath(4'000'001), "");
    EXPECT_EQ(AssetPathUtil::GetAddress(AssetCategory::Max, "x"), "");
}
