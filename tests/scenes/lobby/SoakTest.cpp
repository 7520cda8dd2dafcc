// Long rows of arrivals with all that may happen in them. LOBBY_ARRIVALS=10000 for the whole of it.
#include "engine/animation/Movers.h"
#include "engine/base/Random.h"
#include "engine/device/AudioSource.h"
#include "engine/widgets/WidgetInput.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedChoice.h"
#include "tables/Zone.h"
#include "tests/scenes/lobby/Lobby.h"
#include "tests/UsedMemory.h"
#include "tutorial/TutorialManager.h"
#include "util/TimeStamp.h"

// Each round sends news, arrives, disturbs the arrival, lets it settle and checks the lobby at
// rest. All chance comes from dice, so the same number of arrivals makes the same choices again.
class LobbySoak : public LobbyTest {
protected:
    // Once the player is past LastStage, no first clears are played, and a new player may take
    // over.
    static constexpr int AnyCharm = 210, LastStage = 60;
    // Each zone with the gold of its present. The zone ids also serve as the places that arrivals
    // and moves choose from.
    static constexpr std::pair<int, int> GoldOfGifts[] = {{10'001, 800}, {10'002, 1'500}, {10'003, 3'000}};
    RandomGenerator dice;
    // Goes on counting when a new player begins, so no message id is used twice.
    int lastId = 0;
    std::string disturbances;

    // The upper end of Range is not included: it gives 0 to 99, so 0 percent never happens and 100
    // percent always does.
    bool Chance(int percent) { return dice.Range(0, 100) < percent; }

    // The folder is removed between Stop and Begin, so the new player finds nothing that the last
    // one saved.
    void BeginAnew() {
        Stop();
        std::filesystem::remove_all(folder);
        Begin();
        Reach(dice.Range(2, 45));
        EnterFromTitle();
    }

    // ---- What waits for the player ----

    void SendNews() {
        // At 0 the notice is due, at INT_MAX it is not.
        ServerMessages::NoticeShownTime = Chance(20) ? 0 : INT_MAX;
        if (Chance(15)) {
            MessageInfo message;
            message.id = ++lastId;
            // Some messages come in an unknown language and some with a value that is no number;
            // the lobby has to get past these too.
            message.texts = {{.languageCode = Chance(80) ? "en" : "xx", .title = "A present", .text = "For you"}};
            message.changes = {{.type = DataGroupType::Item, .value = Chance(90) ? "1" : "?", .count = 10}};
            ServerMessages::Messages.push_back(std::move(message));
        }
        if (Chance(15)) UserData::Create<UserData::SavedChoice>(AnyCharm, 2, MorvLogType::Admin);
        if (auto* pass = Passes::GetSaved(); pass && Chance(10)) {
            // A pass that ended a second ago and has not paid out yet, which the arrival must
            // settle.
            pass->rewarded = 0;
            pass->endTime = int(TimeStamp::GetServerNow()) - 1;
        }
        if (auto* zone = UserData::SavedZone::GetSavedZone(PlayState::GetReachedZoneId()); zone && Chance(10))
            zone->enter = false;
    }

    void Arrive() {
        const int reached = UserData::GetMaxStageId();
        const bool isNight = PlayState::IsNightModeUnlocked() && Chance(30);
        UserData::SetNightMode(isNight);
        if (isNight) PlayState::SetNightZoneId(GoldOfGifts[size_t(dice.Range(0, 3))].first);
        if (Chance(2)) return ReturnToTitle();
        // A first clear belongs to the day, to the highest stage and to 1 to 3 stars. The other
        // returns mix mode, result and stars freely.
        if (!isNight && reached <= LastStage && Chance(50)) return ClearFirstTime(reached, dice.Range(1, 4));
        constexpr IngameType modes[] = {IngameType::Normal, IngameType::Night, IngameType::League, IngameType::Tower};
        ReturnFromStage(modes[dice.Range(0, 4)], StageResult(dice.Range(0, 3)), false, dice.Range(0, 4));
    }

    // ---- What comes in between ----

    void Disturb() {
        // A wait of up to 1.5 seconds lets the disturbance fall into different steps of the
        // arrival.
        Play(dice.Range(0.f, 1.5f));
        LobbySceneUI& hud = *LobbySceneUI::GetInstance();
        const int kind = dice.Range(0, 13);
        // The kinds are noted in order, so that a failure can name what came before it.
        disturbances += fmt::format(" {}", kind);
        switch (kind) {
        case 0: return Press(Key::Escape);
        case 1: return Lobby().StartScene();
        case 2: return Input::Post({.kind = InputEvent::Wheel, .amount = Chance(50) ? 1.f : -1.f});
        case 3: return Lobby().MoveToZone(GoldOfGifts[size_t(dice.Range(0, 3))].first);
        case 4: // One popup is refused, one is closed.
            PopupScene::Show(PopupId::Option);
            PopupScene::Show(PopupId::Option);
            Play(0.3);
            return PopupScene::CloseAllPopups();
        case 5: return void(PopupScene::OpenNotify("A", "B"));
        case 6:
            Lessons::isPlaying = true;
            Play(0.2);
            Lessons::isPlaying = false;
            return;
        case 7:
            if (auto* change = hud.GetObject()->FindBelow("modeChange")) change->CallMethod("OnClicked_Change");
            return;
        case 8: Drag(); return;
        case 9: return hud.OnClicked_Character();
        case 10:
            Lobby().SetSceneActive(false);
            // Lobby and HUD both go, as when another screen opens; the lobby itself comes back
            // through StartWith.
            hud.SetSceneActive(false);
            Play(0.3);
            hud.SetSceneActive(true);
            return Lobby().StartWith(nullptr);
        case 11: return hud.OnClicked_Start();
        case 12:
            // Restarting the game is slow, so it happens in one of ten such cases. Unlike
            // BeginAnew, it keeps the folder, and the same player goes on.
            if (!Chance(10)) return;
            Stop();
            ServerMessages::Messages.clear(); // The service would send them again.
            Begin();
            TitleScene::GetInstance()->SetState(TitleState::Success);
            PlayUntil(HasEntered);
        }
    }
    void Drag() {
        const auto touch = [](InputEvent::Kind kind, float x, float y) {
            Input::Post({.kind = kind, .id = 1, .position = {x, y}});
            Play(0.02);
        };
        const float x = dice.Range(200.f, 1000.f), y = dice.Range(200.f, 500.f);
        touch(InputEvent::TouchDown, x, y);
        // Each move lies up to 90 units times its number from the start, so the fifth may jump as
        // far as 450, to either side.
        for (int i = 1; i < 6; ++i) touch(InputEvent::TouchMove, x + float(i) * dice.Range(-90.f, 90.f), y);
        touch(InputEvent::TouchUp, x, y);
    }

    // ---- Until the player can go on ----

    static void Settle() {
        // The wait ends after 120 rounds even if home is not reached; ExpectRest then reports it.
        for (int seconds = 0; seconds < 120 && !IsHome(); ++seconds) {
            Play(1);
            GoTowardsHome();
        }
        // Gives what is still moving when home is reached the time to finish.
        Play(1.5);
    }

    static int CountGifts() { // The gifts' worth in gold.
        int gold = 0;
        // With the first two presents received, this is 800 + 1'500 = 2'300.
        for (const auto& [zone, amount] : GoldOfGifts) {
            const auto* block = UserData::SavedZone::GetSavedZone(zone);
            if (block && block->GetClearRewarded() == RewardStateType::Received) gold += amount;
        }
        return gold;
    }
    // Counts only parts that are enabled on an active object, as hidden ones may stay in the
    // scene.
    template <class T, class F> static size_t CountActive(F counts) {
        const auto all = FindComponents(T::StaticType());
        return size_t(std::ranges::count_if(all, [&](Component* part) {
            return part->IsEnabled() && part->GetObject()->IsActive() && counts(static_cast<T&>(*part));
        }));
    }

    static void ExpectRest() {
        const auto any = [](auto&) { return true; };
        EXPECT_TRUE(IsHome());
        EXPECT_TRUE(Lobby().arrayCameraEventSystem.front()->IsEnabled()) << "no input";
        EXPECT_TRUE(LobbySceneUI::GetInstance()->GetObject()->FindBelow("activatorStartBtn")) << "no start button";
        EXPECT_LE(GapOfMap(), 0.01f);
        const auto isMusic = [](const AudioSource& source) { return source.IsLooping() && source.IsPlaying(); };
        EXPECT_GE(CountActive<AudioSource>(isMusic), 1) << "no music";

        const ZoneInfo& zone = *Lobby().currentZoneInfo;
        // After the last clear the highest stage may lie beyond those that are open, so it is held
        // to the last open one.
        const int stage = std::min(UserData::GetMaxStageId(), Table::Zone.GetLastOpenStage());
        const bool isHere = !UserData::IsNightMode() && zone.startStage <= stage && stage <= zone.lastStage;
        EXPECT_TRUE(Animal() || !isHere) << "no animal";
        // By day and in the player's own zone the animal must stand at exactly that stage.
        // Elsewhere it may be missing, but if it is there it must stand at some stage.
        EXPECT_TRUE(!Animal() || (isHere ? AnimalStage() == stage : AnimalStage() != 0))
            << "the animal stands at " << AnimalStage() << " in place of " << stage;

        EXPECT_LE(CountActive<FigureObject>(any), 1 + 3);
        EXPECT_EQ(CountActive<ZoneInfo>(any), 1);
        EXPECT_EQ(CountActive<BezierQuadratic>(any), 0) << "something still flies";
        EXPECT_EQ(PlayState::PendingZoneRewardId, 0);
        EXPECT_TRUE(ServerMessages::Messages.empty());
        EXPECT_FALSE(Passes::IsEndedUnrewarded());
    }
};

TEST_F(LobbySoak, EachArrivalEndsWithAStartButton) {
    const char* wanted = std::getenv("LOBBY_ARRIVALS");
    // A text that is no number gives 0, and then no arrival is played.
    const int arrivals = wanted ? std::atoi(wanted) : 60;
    dice = RandomGenerator(uint64_t(arrivals)); // Each number of arrivals plays another row.
    Begin();
    Reach(18);
    EnterFromTitle();
    std::vector<size_t> heap; // The heap's size with each new player in the lobby.
    for (int i = 0; i < arrivals && !HasFailure(); ++i) {
        // A new player also brings the low stages back into play; each change adds one measurement
        // of the heap.
        if (UserData::GetMaxStageId() > LastStage && Chance(10)) {
            BeginAnew();
            heap.push_back(UsedMemory());
        }
        SendNews();
        // Presents are taken out of the sum, so the remainder must be the same after the arrival:
        // 800 more gold is right only if a present of 800 was marked as received too.
        const int gold = RewardManager::GetGold() - CountGifts();
        Arrive();
        disturbances.clear();
        for (int count = dice.Range(0, 4); count > 0; --count) Disturb();
        Settle();
        SCOPED_TRACE(fmt::format("arrival {}, disturbed by:{}", i, disturbances));
        ExpectRest();
        // A disturbance may keep a choice from being offered in this round, so only undisturbed
        // arrivals are held to it.
        EXPECT_TRUE(!disturbances.empty() || UserData::GetPendingChoices().empty()) << "a choice was not offered";
        EXPECT_EQ(RewardManager::GetGold() - CountGifts(), gold) << "a gift was given twice, or not at all";
    }
    // The first two measurements are left out and the last is compared with the third, with a
    // tenth allowed for: from 100 it must stay below 110. Fewer than four are not judged.
    EXPECT_TRUE(heap.size() < 4 || heap.back() < heap[2] * 11 / 10) << "something stays behind";
}
