// A player of the season passes, whose clock can jump.
#pragma once
#include "core/SceneEscapeEventManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Label.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "tests/scenes/lobby/Lobby.h"
#include "util/TimeStamp.h"

// Lets tests of the passes choose their day: the clock reads start plus skipped plus the frames
// played at 60 a second, so Play moves it and Skip makes it jump. BeginIn sets the start and
// leaves the rest to BeginAgain, which starts the game, ties the clock, opens the title and enters
// the lobby. A test may call BeginAgain again to restart later in the same calendar. The clock's
// function refers to this object, so TearDown has to detach it.
class PassesTest : public LobbyTest {
protected:
    using Days = std::chrono::days;
    static constexpr int FirstTrail = 0, SecondTrail = 1, Fair = 2; // Runs of the schedule.

    void TearDown() override { Clock::Follow({}); }

    // Twelve hours into a run.
    void BeginIn(int run, int stage = 34) {
        // Runs are 28 days apart, so Fair begins 56 days after FirstTrail.
        start = std::chrono::sys_days(std::chrono::year(2026) / 2 / 25) + Days(28 * run) + std::chrono::hours(12);
        BeginAgain([stage] { Reach(stage, 2); });
    }
    // Also after the game has died.
    void BeginAgain(const std::function<void()>& prepare = [] {}) {
        // Moves the frames played so far into skipped, so that time doesn't fall back when their
        // count begins anew: 600 frames become 10 seconds, plus 5 for the restart. A first start
        // adds nothing.
        if (skipped.count() > 0 || Time::FrameNumber() > 0) Skip(std::chrono::seconds(Time::FrameNumber() / 60 + 5));
        Start();
        Clock::Follow([this] { return start + skipped + std::chrono::milliseconds(Time::FrameNumber() * 1000 / 60); });
        OpenTitle();
        // Runs before the lobby is entered, so the lobby already finds what it stores.
        prepare();
        TitleScene::GetInstance()->SetState(TitleState::Success);
        PlayUntil(HasEntered);
        ReadUntil(IsReady);
    }
    void Skip(std::chrono::seconds time) { skipped += time; }
    void SkipToEnd(int64_t secondsBefore = 0) { // Of the pass.
        // Needs a saved pass. A negative argument goes beyond the end: SkipToEnd(-5) lands five
        // seconds after endTime.
        const int64_t left = Passes::GetSaved()->endTime - TimeStamp::GetServerNow() - secondsBefore;
        Skip(std::chrono::seconds(left));
    }

    static void Open(SceneType screen) {
        SceneEscapeEventManager::Open(screen);
        Play(0.2);
    }
    // The cast is unchecked, so T must be the class of that screen's controller.
    template <class T> static T* Screen(SceneType type) {
        return static_cast<T*>(SceneLoadingManager::GetController(type));
    }

    static bool Shows(const SceneObject* object, std::string_view text) {
        for (const Label* label : object->GetAllBelow<Label>())
            if (label->Layout().PlainText() == text) return true;
        return false;
    }

    std::chrono::sys_time<std::chrono::milliseconds> start;
    std::chrono::milliseconds skipped{};
};
