// The widgets over the lobby's map.
#include "engine/animation/ParticleSystem.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/WidgetInput.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEventManager.h"
#include "rules/passes/PassSettlement.h"
#include "rules/passes/WishLamps.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/tutorial/TutorialTriggers.h"
#include "scenes/lobby/UIEventHUDButtons.h"
#include "scenes/lobby/WorldMapPopups.h"
#include "tests/scenes/lobby/Lobby.h"
#include "ui/BasePopup.h"
#include "util/TimeStamp.h"

namespace {
SceneObject* Shown(std::string_view name) { // Null if it is hidden.
    return LobbyScene::GetInstance()->GetObject()->FindBelow(name);
}
// The number depends on the offers that run for this player, so tests compare it with an earlier
// count and not with a fixed one.
size_t CountOffers() {
    return LobbyScene::GetInstance()->GetObject()->GetAllBelow<UIHUDBtnPackage>().size();
}
}

// Follows the two covers: one for day and night in the same zone, one for a move to another zone.
// Each must show its own panel only, and input stays off until the map is ready.
TEST_F(LobbyTest, ItsCoversHideEachChangeOfTheMap) {
    Begin();
    Reach(25);
    // The night goes on in the second zone.
    for (int stage = 1; stage <= 20; ++stage) UserData::SavedStage::SetNightClear(stage);
    EnterFromTitle();
    for (const char* slot : {"uiHeart", "diamonds", "gold", "uiStarAdventure"}) EXPECT_TRUE(Shown(slot)) << slot;

    Shown("modeChange")->CallMethod("OnClicked_Change");
    EXPECT_TRUE(Shown("panelZoneSwap")) << "the same zone by night";
    EXPECT_FALSE(Shown("panelZoneMove"));
    // Escape during the cover must not open the question about leaving the game.
    Press(Key::Escape);
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 0);
    const auto hasInput = [] { return Lobby().arrayCameraEventSystem.front()->IsEnabled(); };
    // PlayUntil gives the seconds that passed, so input has to come back between 1.8 and 2 s after
    // the change.
    EXPECT_NEAR(PlayUntil(hasInput), 2 - 0.1, 0.1) << "after the cover, and the 0.2 s in which it fades";
    EXPECT_TRUE(Shown("modeChange")->FindBelow("night"));

    Lobby().MoveToZone(10'001);
    EXPECT_FALSE(Shown("panelZoneSwap"));
    EXPECT_EQ(Shown("ribbon")->GetBelow<Label>()->Text(), "1 · Lily Lake");
    PlayUntil(LobbyScene::IsFree);

    // The nights of stages 1 to 20 are cleared, so in the first zone the start button has nothing
    // to start and shows the guide instead.
    LobbySceneUI::GetInstance()->OnClicked_Start();
    EXPECT_TRUE(PopupScene::IsActive(PopupId::NightModeMoveGuide)) << "no stage is left here by night";
    PopupScene::CloseAllPopups();
    // With no popup left, Escape asks whether to leave the game.
    Press(Key::Escape);
    auto* question = PopupScene::GetOpenPopup<BasePopup>(PopupId::GameExit);
    ASSERT_TRUE(question);
    question->CallMethod("OnClicked_Exit");
    EXPECT_FALSE(Application::Turn()) << "the game is over";
}

TEST_F(LobbyTest, AZoneTellsWhetherStarsAreLeft) {
    Begin();
    Reach(25);
    EnterFromTitle();
    Lobby().MoveToZone(10'001);
    PlayUntil(LobbyScene::IsFree);
    // Three stars come first, when nothing is left to find, then two, so the button has to appear
    // on a lobby that is already open.
    for (const int stars : {3, 2}) {
        UserData::SavedStage::GetSavedStage(7)->starCount = stars;
        // The record is changed in place, so the lobby is told to draw its state again.
        LobbySceneUI::GetInstance()->ShowState();
        EXPECT_EQ(Shown("objStarFindBtn") != nullptr, stars < 3);
    }
}

TEST_F(LobbyTest, ThePassKeepsItsButtonUntilItIsSettled) {
    Begin();
    Reach(25);
    EnterFromTitle();
    const auto event = ServerEventManager::GetServerEventByKind(ServerEventKind::Pass);
    auto* pass = Passes::GetSaved();
    ASSERT_TRUE(event && pass);
    // The closing time is moved, saved and given a moment to reach the button, whose colour is
    // then read.
    const auto colorAt = [&](int seconds) {
        pass->closeTime = TimeStamp::GetServerNow() + seconds;
        pass->UpdateDataToDB();
        Play(0.1);
        return Shown("labelTime")->Get<Label>()->GetColor();
    };
    // The colour changes at exactly half an hour: 1801 s still has the usual one, 1800 s no
    // longer.
    EXPECT_EQ(colorAt(1801), Color::FromBytes(254, 241, 118));
    EXPECT_NE(colorAt(1800), Color::FromBytes(254, 241, 118));

    // Both times lie a second back, so the pass is over but not settled. The button stays, with
    // the word of completion in place of the time, until SettleEnded has run.
    pass->endTime = pass->closeTime = TimeStamp::GetServerNow() - 1;
    pass->UpdateDataToDB();
    Play(0.1);
    EXPECT_FALSE(Shown("labelTime"));
    EXPECT_TRUE(Shown("pass")->FindBelow("labelComplete"));
    Passes::SettleEnded();
    Play(0.1);
    EXPECT_FALSE(Shown("pass"));
}

TEST_F(LobbyTest, ALookAtTheMapByNightLeavesTheNightsLessonToCome) {
    Begin();
    Reach(25);
    EnterFromTitle();
    const int lesson = Table::Tutorial.GetNightLobbyTutorial()->Id;
    // Begin marks the lessons as done, so this one has to be opened again before the test can tell
    // whether it stays open.
    UserData::SavedTutorial::GetSavedTutorial(lesson)->end = 0;
    auto* map = PopupScene::Open<PopupWorldmap>(PopupId::Worldmap);
    map->Setup(false);
    // Two clicks go to the night and back, so the day must be there again at the end.
    for (int click = 0; click < 2; ++click) map->GetObject()->FindBelow("modeChange")->CallMethod("OnClicked_Change");
    EXPECT_FALSE(UserData::IsNightMode());
    EXPECT_FALSE(Tutorials::IsTutorialCompleted(lesson));
}

TEST_F(LobbyTest, ItFollowsWhatChangesButNotTheNightOnTheMapAboveIt) {
    Begin();
    Reach(25);
    EnterFromTitle();
    const auto countAnimals = [] { return Lobby().GetObject()->GetAllBelow<FigureObject>().size(); };
    // Counted before the friend is given, since the map has other figures on it as well.
    const size_t animals = countAnimals();
    UserData::SetNickname("Juniper");
    RewardManager::GiveCharacter(100'500, MorvLogType::Cheat);
    Play(0.1);
    EXPECT_EQ(Shown("labelNickname")->Get<Label>()->Text(), "Juniper");
    EXPECT_EQ(countAnimals(), animals + 1) << "the new friend waits along the road";

    auto* map = PopupScene::Open<PopupWorldmap>(PopupId::Worldmap);
    map->Setup(false);
    // The map is given time to open before its switch is used, and the switch time to finish.
    Play(0.6);
    map->GetObject()->FindBelow("modeChange")->CallMethod("OnClicked_Change");
    Play(1.1);
    // The mode has changed already, but the lobby beneath must keep its hearts, its switch and its
    // stage of the day while the map lies above it.
    EXPECT_TRUE(UserData::IsNightMode());
    EXPECT_TRUE(Shown("modeChange")->FindBelow("day"));
    EXPECT_TRUE(Shown("uiHeart")->FindBelow("objNormal")) << "the hearts of the day";
    EXPECT_TRUE(Shows(Shown("start"), "Stage 25"));
}

TEST_F(LobbyTest, AWishMadeWithAClockThatWasAheadCountsFromNow) {
    Begin();
    Reach(25);
    EnterFromTitle();
    // This difference makes the server's time five hours less than the device's. Setting it to 0
    // later is the moment when the five hours vanish.
    TimeStamp::secondsDiff = -5 * TimeStamp::SecondsPerHour;
    WishLamps::Start(1, 60, {}, 10'001);
    Play(1.5); // Less than an hour is left.
    PopupScene::CloseAllPopups();
    const std::string time = Shown("labelWishLampTime")->Get<Label>()->Text();
    TimeStamp::secondsDiff = 0;
    Play(1.5);
    // The seconds run on between the two readings, so only the lengths are compared. Hours left
    // over would make the second text longer.
    EXPECT_EQ(Shown("labelWishLampTime")->Get<Label>()->Text().size(), time.size()) << "without the hours ahead";
}

TEST_F(LobbyTest, AnOfferHasAButtonWhileItLasts) {
    Begin();
    Reach(25);
    constexpr int timedOffer = 932;
    EnterFromTitle();
    const size_t endless = CountOffers();
    UserData::SavedShopBuyRecord::SetEndTime(timedOffer, TimeStamp::GetServerNow() + 3);
    // The offer lasts 3 s: after 1 s its button is there, and after 6 s in all it must be gone.
    Play(1);
    EXPECT_EQ(CountOffers(), endless + 1);
    Play(5);
    EXPECT_EQ(CountOffers(), endless) << "it would lead nowhere";
}

TEST_F(LobbyTest, SofterLightsShineAFifth) {
    Begin();
    LocalPrefs::SetLightEffectReduced(true);
    EXPECT_FLOAT_EQ(ParticleSystem::GlowStrength, 0.2f);
    EXPECT_TRUE(ParticleSystem::IsGentle);
    // The strength is shared by the whole process, so it is put back here, which also checks the
    // way back.
    LocalPrefs::SetLightEffectReduced(false);
    EXPECT_FLOAT_EQ(ParticleSystem::GlowStrength, 1);
    EXPECT_FALSE(ParticleSystem::IsGentle);
}

TEST_F(LobbyTest, ALockedMenuKeyHasNoBadge) {
    Begin();
    Reach(21);
    EnterFromTitle();
    const auto shows = [](const char* mark) {
        // The marks are asked for by path and then for their state, because Shown gives null for a
        // hidden one and couldn't tell it from a missing one.
        return LobbySceneUI::GetInstance()->GetObject()->FindBelow("bottom")->FindChild(mark)->IsActive();
    };
    EXPECT_TRUE(shows("lamp/lock"));
    EXPECT_FALSE(shows("lamp/reddot"));
    Reach(22);
    // Reach changes only the data. Coming back from a stage builds the lobby again, and with it
    // the key that stage 22 unlocks.
    ReturnFromStage(IngameType::Normal, StageResult::None);
    EXPECT_FALSE(shows("lamp/lock"));
    EXPECT_TRUE(shows("lamp/reddot"));
}
