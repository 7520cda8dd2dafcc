// What is open shows each change, once.
#include "core/StateWatch.h"
#include "engine/base/Clock.h"
#include "engine/device/Settings.h"
#include "tests/core/Game.h"
#include "userdata/UserData.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// Names in the order in which the displays were shown. ShowState adds to it and TakeShown empties
// it, so each take holds what came since the last one.
std::vector<std::string> shown;

class Display : public StateWatch {
public:
    Action whenShown; // Once.
    void ShowState() override {
        shown.push_back(GetObject()->Name);
        // The exchange clears the hook before it runs, so a hook that throws or causes another
        // showing still runs only once.
        std::exchange(whenShown, {})();
    }
    DESCRIBE_HERE(Display, StateWatch)
};

class StateWatchTest : public GameTest {
protected:
    void SetUp() override {
        Start();
        Clock::Follow([this] { return Clock::Moment(std::chrono::seconds(now)); });
        UserData::OpenDatabase();
        screen = SceneObject::Create("screen")->Add<Display>();
        // Made after the screen and below it; the tests expect the screen's name first.
        purse = SceneObject::Create("purse", screen->GetObject())->Add<Display>();
        // Takes away the first showing of both, so that a test sees only what its own changes
        // cause.
        TakeShown();
    }
    void TearDown() override {
        Stop();
        // The clock's function holds this fixture, so it must be dropped before the fixture goes.
        Clock::Follow({});
    }
    static std::vector<std::string> TakeShown() {
        Application::Turn();
        return std::exchange(shown, {});
    }

    int64_t now = 1'800'000'000;
    Display *screen = nullptr, *purse = nullptr;
};
}

TEST_F(StateWatchTest, WhatIsOpenShowsEachChangeOnce) {
    EXPECT_THAT(TakeShown(), IsEmpty());
    const std::pair<std::string, std::function<void()>> changes[] = {
        {"a stored value", [] { UserData::SetFreeGold(5); }},
        {"several at once", [] { UserData::Transaction([] { UserData::SetFreeGold(6), UserData::SetHeart(1); }); }},
        {"one that is undone", [] { UserData::Transaction([] { throw std::runtime_error("a fault"); }); }},
        {"a setting", [] { Settings::SetInt("Volume", 3); }},
        {"the next second", [this] { ++now; }},
        {"a clock that was set back", [this] { now -= 1'000; }},
        {"what is stored nowhere", StateWatch::ShowAgain},
    };
    // The changes add up on one fixture. After each, the first take needs both names once, even
    // for two writes in one transaction, and the second take needs none.
    for (const auto& [name, change] : changes) {
        change();
        EXPECT_THAT(TakeShown(), ElementsAre("screen", "purse")) << name;
        EXPECT_THAT(TakeShown(), IsEmpty()) << name;
    }
}

TEST_F(StateWatchTest, NothingIsSeenAsItWasBefore) {
    purse->GetObject()->SetActive(false);
    UserData::SetFreeGold(5);
    EXPECT_THAT(TakeShown(), ElementsAre("screen"));
    purse->GetObject()->SetActive(true);
    EXPECT_THAT(TakeShown(), ElementsAre("purse")) << "it was hidden when the gold came";

    purse->GetObject()->SetActive(false);
    // The purse is opened while the screen is being shown, and must still get its own showing in
    // that same turn.
    screen->whenShown = [&] { purse->GetObject()->SetActive(true); };
    UserData::SetFreeGold(6);
    EXPECT_THAT(TakeShown(), ElementsAre("screen", "purse")) << "within one frame";
}

TEST_F(StateWatchTest, ShowingMayChangeThingsItself) {
    // The screen's hook stores something during the showing, which calls for a second round within
    // one turn. The hook is gone by then, so it ends there.
    screen->whenShown = [] { UserData::SetHeart(1); };
    UserData::SetFreeGold(5);
    EXPECT_THAT(TakeShown(), ElementsAre("screen", "purse", "screen", "purse"));
    EXPECT_THAT(TakeShown(), IsEmpty());

    // The purse is destroyed before its turn comes and must be passed over.
    screen->whenShown = [&] { DestroyNow(purse->GetObject()); };
    UserData::SetFreeGold(6);
    EXPECT_THAT(TakeShown(), ElementsAre("screen"));

    // A fault in one display must not keep the next from being shown.
    screen->whenShown = [] { throw std::runtime_error("a fault"); };
    SceneObject::Create("another")->Add<Display>();
    UserData::SetFreeGold(7);
    EXPECT_THAT(TakeShown(), ElementsAre("screen", "another"));
}
