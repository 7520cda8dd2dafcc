// The lobby's map, the animal on its way, and what happens on arrival.
#include "tests/scenes/lobby/Lobby.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/events/ServerEventManager.h"
#include "rules/goods/Hearts.h"
#include "rules/passes/PassPurchase.h"
#include "scenes/lobby/LobbyMap.h"
#include "scenes/lobby/SpriteTrail.h"
#include "scenes/shop/ShopPurchases.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "tutorial/TutorialManager.h"
#include "util/GameIds.h"

using testing::ElementsAre;

namespace {
// "old", "cur" or "next".
std::string ProcessOf(const StageButtonInfo& stage) {
    // Only the direct children are looked at, and the first active one gives the name; an empty
    // name means that none is shown.
    for (const SceneObject* process : stage.GetObject()->FindChild("face/processObj")->Children())
        if (process->IsActiveSelf()) return process->Name;
    return "";
}

// The scale is kept on the parent of the current zone's object, so a zone must be loaded first. It
// is looked up anew at each call, and x stands for the whole scale.
float ScaleOfMap() {
    return LobbyScene::GetInstance()->currentZoneInfo->GetObject()->Parent()->LocalScale().x;
}

// This only posts the event. The tests call Play afterwards, so that frames pass in which the
// lobby can take it up.
void Finger(InputEvent::Kind kind, int finger, Vector2 place) {
    Input::Post({.kind = kind, .id = finger, .position = place});
}
}

// Day and night are told apart on the same stages. By day 36 is done and 37 is current; by night
// 36 is still done, but 37, not yet cleared by day, is "next" and cannot be chosen.
TEST_F(LobbyTest, ShowsHowFarThePlayerIsByDayAndNight) {
    Begin();
    Reach(37, 2);
    EnterFromTitle();
    // Reach(37, 2) gives the stages before 37 two stars each, and each star brings one TweenScale.
    EXPECT_EQ(Stage(36).GetObject()->FindBelow("twsStars")->GetAllBelow<TweenScale>().size(), 2);
    EXPECT_THAT((std::vector{ProcessOf(Stage(36)), ProcessOf(Stage(37)), ProcessOf(Stage(38))}),
                ElementsAre("old", "cur", "next"));
    EXPECT_EQ(AnimalStage(), 37);
    Stage(37).OnClicked_Stage();
    EXPECT_TRUE(PopupScene::IsActive(PopupId::StageStart));
    PopupScene::CloseAllPopups();

    UserData::SetNightMode(true);
    PlayState::SetNightZoneId(10'002);
    // Stages 21 to 29 are cleared by night, so 30 is the first one left in zone 10'002, and the
    // animal is expected there and not at 37.
    for (int stage = 21; stage < 30; ++stage) UserData::SavedStage::SetNightClear(stage);
    ReturnFromStage(IngameType::Night, StageResult::None);
    PlayUntil(IsReady);
    EXPECT_EQ(ProcessOf(Stage(36)), "old");
    EXPECT_EQ(ProcessOf(Stage(37)), "next");
    EXPECT_EQ(AnimalStage(), 30) << "where the night goes on";
    // The id is kept from before the click, because a refused click must leave it as it was,
    // whatever its value is at that time.
    const int before = UserData::GetCurrentStageId();
    Stage(37).OnClicked_Stage();
    EXPECT_EQ(UserData::GetCurrentStageId(), before) << "the highest stage is not played by night";
    Stage(36).OnClicked_Stage();
    // A night stage has the day's number plus an offset: 36 becomes 1'000'036.
    EXPECT_EQ(UserData::GetCurrentStageId(), 1'000'036);
}

// No zone has the id 0. The lobby must not only show the first zone in its place but also write
// that zone back to PlayState, for the day and for the night, so that later readers find a valid
// id.
TEST_F(LobbyTest, ShowsTheFirstZoneWhenTheStoredOneIsUnknown) {
    Begin();
    Reach(3);
    PlayState::CurrentZoneId = 0;
    ReturnFromStage(IngameType::Normal, StageResult::None);
    EXPECT_EQ(Lobby().currentZoneInfo->zoneId, 10'001);
    EXPECT_EQ(PlayState::CurrentZoneId, 10'001);
    EXPECT_EQ(PlayState::GetNightZoneId(), 10'001);
}

// Three arrivals follow one walk each: the first is watched to its end, the second is left during
// the walk, the third while the stars fly. In the last two, all must stand at its final place as
// soon as the lobby is active again.
TEST_F(LobbyTest, TheAnimalWalksOnAfterTheFirstClearOfAStage) {
    Begin();
    Reach(12);
    EnterFromTitle();
    ClearFirstTime(12, 3);
    // Right after the return the animal still stands at the cleared stage; the walk to 13 comes
    // later in the arrival.
    EXPECT_EQ(AnimalStage(), 12);
    EXPECT_FALSE(Stage(12).GetObject()->FindBelow("objStarAllClear")) << "its stars are still to light up";
    // PlayUntil returns the seconds that it played, so these checks bound the timing too: about 2
    // seconds of joy, then about 1.2 seconds of walking.
    EXPECT_NEAR(PlayUntil([] { return Lobby().IsFigureWalking(); }), 2, 0.1) << "once it has rejoiced";
    EXPECT_EQ(Stage(12).starCount, 3);
    EXPECT_NEAR(PlayUntil([] { return !Lobby().IsFigureWalking(); }), 1.2, 0.1);
    EXPECT_EQ(AnimalStage(), 13);
    EXPECT_TRUE(Stage(12).GetObject()->FindBelow("objStarAllClear"));
    EXPECT_TRUE(IsReady());
    // A null result counts as not shown, so this tells whether a part of the HUD is on display at
    // the moment.
    const auto isShown = [](std::string_view name) {
        return LobbySceneUI::GetInstance()->GetObject()->FindBelow(name) != nullptr;
    };
    EXPECT_FALSE(isShown("Star_Earned")) << "it would sparkle again after each visit to another screen";

    ClearFirstTime(13, 1);
    PlayUntil([] { return Lobby().IsFigureWalking(); });
    // Half a second into a walk of about 1.2 seconds, so the animal is still between 13 and 14
    // when the lobby is switched off.
    Play(0.5);
    // No time is played between off and on. The arrival at 14 must therefore come from the switch
    // itself and not from a walk that ran on.
    Lobby().SetSceneActive(false);
    Lobby().SetSceneActive(true);
    EXPECT_EQ(AnimalStage(), 14) << "it has arrived while nobody looked";
    PlayUntil(IsReady);

    ClearFirstTime(14, 2);
    // Waits until the stars are really in flight; otherwise the check after the switch would also
    // pass if they had never set out.
    PlayUntil([&] { return isShown("Star_Fly"); });
    Lobby().SetSceneActive(false);
    Lobby().SetSceneActive(true);
    EXPECT_FALSE(isShown("Star_Fly")) << "so have the stars";
    PlayUntil(IsReady);
}

// Each of five characters takes its turn as the main one. Whoever it is, the map must show that
// animal at the player's stage and three others, none of them twice.
TEST_F(LobbyTest, OtherFriendsWaitAlongTheRoad) {
    Begin();
    Reach(25);
    EnterFromTitle();
    // The names go into a set, and insert reports a name that was there already, so a double fails
    // here and does not merely make the set smaller.
    const auto shown = [] {
        std::set<std::string> names;
        for (const FigureObject* figure : Lobby().currentZoneInfo->GetObject()->GetAllBelow<FigureObject>())
            EXPECT_TRUE(names.insert(figure->GetObject()->Name).second) << "nobody is there twice";
        return names;
    };
    const std::array friends{100'200, 100'300, 100'400, 100'500, 100'600};
    // All five are activated before the first round, so the choice of friends starts from the same
    // characters in each round.
    for (const int id : friends)
        UserData::SavedCharacter::GetSavedCharacterWithDefaultData(id)->Activate(MorvLogType::Init);
    for (const int id : friends) {
        UserData::SetMainCharacter(id);
        // The lobby is switched off and started again so that it takes up the new main character.
        Lobby().SetSceneActive(false);
        Lobby().StartWith(nullptr);
        EXPECT_EQ(shown().size(), 1 + 3);
        EXPECT_EQ(AnimalStage(), 25);
    }
}

TEST_F(LobbyTest, WhatTheAnimalSaysStaysInView) {
    Begin();
    EnterFromTitle(); // The first stage lies near the map's edge.
    // Text and arrow are both measured in this panel's coordinates, which makes their x values
    // comparable.
    const SceneObject* map = Lobby().GetObject()->FindChild("ui/panelDragPanel");
    for (int line = 0; line < 5; ++line) {
        Lobby().ShowMainCharacterGreeting();
        Play(0.5);
        const SceneObject* bubble = Stage(1).GetObject()->FindBelow("objSpeech");
        // The lines below use the bubble, so without one the test has to stop here.
        ASSERT_TRUE(bubble);
        const auto text = Widgets::BoundsBelow(*bubble->FindChild("label"), map);
        // The panel's x runs from its middle: with a width of 1280 the left edge of the view would
        // be at -640, and the text has to begin to the right of it.
        EXPECT_GT(text->min.x, -map->Get<Panel>()->ViewSize().x / 2);
        // The text must also begin to the left of the arrow, or a bubble that was pushed inwards
        // would no longer lie over its own arrow.
        EXPECT_LT(text->min.x, map->ToLocal(bubble->FindChild("arrow")->Position()).x);
    }
}

TEST_F(LobbyTest, ANewCompanionGreetsOnceNothingHidesIt) {
    Begin();
    EnterFromTitle();
    // The greeting from the entry is taken away first, so that a bubble found later can only come
    // from the change of companion.
    Lobby().HideStageSpeechBubble();
    PopupScene::Show(PopupId::Option);
    // The flag is raised while a popup is open. The greeting has to wait for the popup to close,
    // and the wish for it must not be lost meanwhile.
    PlayState::MainCharacterChanged = true;
    const auto speaks = [] { return Stage(1).GetObject()->FindBelow("objSpeech") != nullptr; };
    Play(0.5);
    EXPECT_FALSE(speaks());
    PopupScene::CloseAllPopups();
    Play(0.5);
    EXPECT_TRUE(speaks());
}

// Clearing stage 20 ends zone 10'001. The arrival then gives the present, moves to zone 10'002 and
// sets the animal on 21; later arrivals must not pay again unless the reward is reset.
TEST_F(LobbyTest, AFinishedZoneGivesItsPresentOnceAndLeadsToTheNext) {
    Begin();
    Reach(20);
    EnterFromTitle();
    // With enter off, zone 10'002 counts as not yet looked at, so its first look becomes a part of
    // this arrival.
    UserData::SavedZone::GetSavedZone(10'002)->enter = false;
    EXPECT_FALSE(Lobby().currentZoneInfo->GetObject()->FindBelow("next")) << "an arrow leads on once all is cleared";
    EXPECT_FALSE(Lobby().currentZoneInfo->GetObject()->FindBelow("prev")) << "nothing is before the first zone";
    ClearFirstTime(20, 2);
    // The next stage, 21, lies in another zone, so there is no walk to it and the animal waits at
    // 20.
    EXPECT_EQ(AnimalStage(), 20);
    PlayUntil([] { return PopupScene::IsActive(PopupId::BaseReward); });
    EXPECT_TRUE(ReadUntil(IsReady)) << "present, move and the first look at the new zone";
    EXPECT_EQ(Lobby().currentZoneInfo->zoneId, 10'002);
    EXPECT_TRUE(Lobby().currentZoneInfo->GetObject()->FindBelow("prev"));
    EXPECT_EQ(AnimalStage(), 21);
    EXPECT_EQ(UserData::GetCurrentStageId(), 21);
    // The move puts another map under the view, so it is checked again that the map leaves no gap;
    // the small tolerance is for rounding.
    EXPECT_LE(GapOfMap(), 0.01f);
    const auto* zone = UserData::SavedZone::GetSavedZone(10'001);
    EXPECT_EQ(zone->GetClearRewarded(), RewardStateType::Received);
    EXPECT_EQ(RewardManager::GetGold(), 800);

    // A found album piece gives this second arrival something to show, while the zone's reward has
    // already been received.
    IngameState::Outcome.albumPieceId = 1;
    ReturnFromStage(IngameType::Normal, StageResult::Fail);
    PlayUntil(IsReady);
    EXPECT_EQ(RewardManager::GetGold(), 800);
    EXPECT_EQ(IngameState::Outcome.albumPieceId, 0) << "shown once";

    // Players who were gone before it came get it at the next start, in the night too.
    UserData::SavedZone::GetSavedZone(10'001)->ResetReward();
    UserData::SetNightMode(true);
    ReturnToTitle();
    EXPECT_TRUE(ReadUntil(IsReady));
    // The reset reward is paid a second time: 800 + 800 = 1'600. Night mode must not keep it back.
    EXPECT_EQ(RewardManager::GetGold(), 1'600);
}

// One arrival after another is disturbed: by nothing to show, by steps whose objects are damaged,
// by another screen and by a tutorial. In each case the lobby must become ready in the end without
// being stuck on the step that was hit.
TEST_F(LobbyTest, AnArrivalGoesOnWhateverComesInBetween) {
    Begin();
    Reach(25);
    EnterFromTitle();

    // Nothing to show: it is over within the call.
    Lobby().StartScene();
    EXPECT_TRUE(IsReady());

    ReturnFromStage(IngameType::Normal, StageResult::Fail);
    PlayUntil(IsReady);
    Play(0.1);
    const auto* companion = Table::Character.TryGetCharacterById(UserData::GetMainCharacterId());
    // After a failed stage the companion speaks at the stage that was played, and its text is the
    // first of its sad lines.
    EXPECT_TRUE(Shows(Stage(25).GetObject()->FindBelow("objSpeech"), Say(companion->LocaleSad.front())));

    // A step that fails costs itself alone: its clip is damaged, then all of it.
    SceneObject* piece =
        LobbySceneUI::GetInstance()->GetObject()->FindChild("safe/widgetHUDRoot/bottomLeft/aniAddAlbumPiece");
    // The order of the two cases matters: the first only removes the clip from the piece, the
    // second destroys the piece, after which it can no longer be touched.
    for (const bool isClip : {true, false}) {
        IngameState::Outcome.albumPieceId = 1;
        isClip ? piece->Get<ClipPlayer>()->RemoveClip("AlbumPiece") : DestroyNow(piece);
        Lobby().StartScene();
        // Checked before any time is played: the piece's id is cleared within the call, so a step
        // that fails cannot bring the same piece up again at the next arrival.
        EXPECT_EQ(IngameState::Outcome.albumPieceId, 0);
        PlayUntil(IsReady);
    }

    // Another screen lies over it in the midst of a move, and a tutorial plays.
    LobbySceneUI::isLobbyReady = false;
    // Both callbacks write to one list, which shows that each came exactly once and that "loaded"
    // came before "moved".
    std::vector<std::string> said;
    Lobby().MoveToZone(
        10'001, [&] { said.push_back("loaded"); }, [&] { said.push_back("moved"); });
    // The arrival is started while the move is still under way, so it has to wait for the move.
    Lobby().StartScene();
    Play(0.5);
    Lobby().SetSceneActive(false);
    // Three seconds pass with the lobby inactive, and it must not become ready behind the other
    // screen.
    Play(3);
    EXPECT_FALSE(IsReady());
    Lessons::isPlaying = true;
    Lobby().StartWith(nullptr);
    Play(1);
    EXPECT_THAT(said, ElementsAre("loaded", "moved"));
    EXPECT_EQ(Lobby().currentZoneInfo->zoneId, 10'001);
    // The move is over by now; what still holds the arrival back is the tutorial.
    EXPECT_FALSE(IsReady());
    // Nothing calls StartScene or StartWith after this, so the waiting arrival has to notice by
    // itself that the tutorial has ended.
    Lessons::isPlaying = false;
    PlayUntil(IsReady, 1);
}

TEST_F(LobbyTest, TheMapCoversTheViewHoweverItIsMovedAndZoomed) {
    Begin();
    Reach(5);
    EnterFromTitle();
    const float scale = ScaleOfMap();
    Input::Post({.kind = InputEvent::Wheel, .amount = 1});
    Play(0.5);
    // One notch of the wheel adds 0.1 to the scale.
    EXPECT_NEAR(ScaleOfMap(), scale + 0.1f, 0.005f);

    // Two fingers, 100 units farther apart; the first lies on a stage, which must not open.
    const Vector2 place = Lobby().MainCamera->WorldToScreen(Stage(5).GetObject()->Position()).XY();
    Finger(InputEvent::TouchDown, 1, place);
    Play(0.05);
    Finger(InputEvent::TouchDown, 2, place + Vector2(100, 0));
    Play(0.05);
    Finger(InputEvent::TouchMove, 2, place + Vector2(200, 0));
    Play(0.05);
    // The notch gave 0.1 and the 100 units between the fingers give 0.25, together 0.35 above the
    // start; 1.3 is the upper limit.
    EXPECT_NEAR(ScaleOfMap(), std::min(scale + 0.35f, 1.3f), 0.01f);
    const int before = UserData::GetCurrentStageId();
    Finger(InputEvent::TouchUp, 1, place);
    Finger(InputEvent::TouchUp, 2, place);
    Play(0.1);
    EXPECT_EQ(UserData::GetCurrentStageId(), before);
    EXPECT_LE(GapOfMap(), 0.01f);

    // Thrown beyond its edge, and made as small as it goes at once.
    Finger(InputEvent::TouchDown, 1, {300, 300});
    // Nine moves of 100 units, 0.02 seconds apart, leave the map with a high speed when the finger
    // goes up, so it is still gliding when the zoom begins.
    for (int x = 300; x < 1200; x += 100) {
        Finger(InputEvent::TouchMove, 1, {float(x), 500});
        Play(0.02);
    }
    Finger(InputEvent::TouchUp, 1, {1200, 500});
    // The gap is measured after each notch and not only at the end, since a smaller map covers
    // less and has to be pushed back at once.
    for (int notch = 0; notch < 9; ++notch) {
        Input::Post({.kind = InputEvent::Wheel, .amount = -1});
        Play(0.3);
        EXPECT_LE(GapOfMap(), 0.01f);
    }
    const float chosen = ScaleOfMap();
    // The row ends with 1280 × 720, so that the scale can be compared with the chosen one after
    // tall and wide shapes have passed.
    for (const Vector2 shape : {Vector2(1024, 768), Vector2(2400, 1080), Vector2(720, 1280), Vector2(1280, 720)}) {
        Screen::Resize(int(shape.x), int(shape.y));
        Play(0.1);
        EXPECT_LE(GapOfMap(), 0.01f) << shape.x << " × " << shape.y;
    }
    EXPECT_FLOAT_EQ(ScaleOfMap(), chosen) << "a tall window had enlarged it";
}

TEST_F(LobbyTest, TheAnimalStaysInViewWhenTheWindowIsTurned) {
    Begin();
    Reach(46);
    EnterFromTitle();
    PlayUntil(IsReady);
    const auto* map = Lobby().GetObject()->GetBelow<LobbyMap>(true);
    // Without this start the checks below would say nothing: stage 46 has to be in view before the
    // window is turned.
    ASSERT_TRUE(map->Shows(46));
    for (const Vector2 shape : {Vector2(720, 1280), Vector2(1280, 720)}) {
        Screen::Resize(int(shape.x), int(shape.y));
        Play(0.1);
        EXPECT_TRUE(map->Shows(46)) << shape.x << " × " << shape.y;
    }
}

TEST_F(LobbyTest, OpenPopupsFitAWindowThatChanges) {
    Begin();
    EnterFromTitle();
    const BasePopup* popup = Open(PopupId::GameExit);
    Play(0.5);
    Screen::Resize(1280, 960);
    Play(0.1);
    // The popup's scale is divided by that of its camera, so only the popup's own part of the fit
    // is measured.
    EXPECT_NEAR(popup->GetObject()->Scale().x / popup->GetParentCamera()->GetObject()->Scale().x, 1.2f, 0.001f);
    // Sets the size back, so that the changed window does not outlast the test.
    Screen::Resize(1280, 720);
}

TEST_F(LobbyTest, TheEpilogueComesOnceAllIsPlayed) {
    Begin();
    // Read from the table, so the test follows along when more zones are opened.
    const int last = Table::Zone.GetLastOpenStage();
    Reach(last);
    EnterFromTitle();
    ClearFirstTime(last, 3);
    EXPECT_TRUE(ReadUntil([] { return PopupScene::IsActive(PopupId::Epilogue); })) << "after the zone's present";
    EXPECT_TRUE(ReadUntil(IsReady));
    // A further arrival with everything played must become ready by PlayUntil alone, with no popup
    // to read away in between.
    ReturnFromStage(IngameType::Normal, StageResult::None);
    PlayUntil(IsReady);
}

TEST_F(LobbyTest, WhoLooksForTheLastStarsComesBackToTheirStage) {
    Begin();
    Reach(61, 1);
    // All stages are reached already, so without this mark the epilogue would come up and stand in
    // the way.
    LocalPrefs::SetEpilogueShown(true);
    EnterFromTitle();
    Lobby().MoveToZone(10'001);
    PlayUntil(LobbyScene::IsFree);
    UserData::SetCurrentStageId(6);
    ReturnFromStage(IngameType::Normal, StageResult::Success, false, 2);
    const SceneObject* panel = Lobby().GetObject()->FindChild("ui/panelDragPanel");
    // Stage 6 lies far behind stage 61, yet the map must be centred on it: its x in the panel is
    // 0, give or take one unit.
    EXPECT_NEAR(panel->ToLocal(Stage(6).GetObject()->Position()).x, 0, 1);
}

TEST_F(LobbyTest, GoldOfAnEventLandsBeforeTheArrivalGoesOn) {
    Begin();
    Reach(12);
    EnterFromTitle();
    // Fifty gold wait in the list as if an event had granted them during the stage.
    ServerEventManager::ListEventReward = {{.item = Table::Item.TryGetItemById(FixedItemId::Gold), .count = 50}};
    ReturnFromStage(IngameType::Normal, StageResult::Success);
    Play(0.3);
    Lobby().StartScene(); // Back from another screen meanwhile.
    Play(0.3);
    // The second StartScene finds the gold still in flight and must not send it off again, so
    // there is one trail and not two.
    EXPECT_EQ(FindComponents(SpriteTrail::StaticType()).size(), 1) << "it flies once";
    // 0.6 seconds have been played already; the arrival ends about 0.7 seconds later, once the
    // gold has landed.
    EXPECT_NEAR(PlayUntil(IsReady), 0.7, 0.2);
    EXPECT_FALSE(ServerEventManager::HasEventRewards());
}

TEST_F(LobbyTest, ByNightTheAnimalStaysWhereItPlayed) {
    Begin();
    Reach(24);
    EnterFromTitle();
    UserData::SetNightMode(true);
    PlayState::SetNightZoneId(10'001);
    // Marks the stage as cleared before the return, as a won night stage would be, and gives back
    // where the animal stands when all is quiet.
    const auto play = [](int stage) {
        UserData::SetCurrentStageId(Stages::NightIdOffset + stage);
        UserData::SavedStage::SetNightClear(stage);
        ReturnFromStage(IngameType::Night, StageResult::Success);
        PlayUntil(IsReady);
        // Three more seconds would let a walk come to its end, so the result shows that none was
        // begun.
        Play(3);
        return AnimalStage();
    };
    EXPECT_EQ(play(1), 1);
    EXPECT_TRUE(Stage(1).GetObject()->FindBelow("objNightModeStarClear"));
    // With no result there is no stage just played, and the animal goes to the first one not
    // cleared by night, which is 2.
    ReturnFromStage(IngameType::Night, StageResult::None);
    PlayUntil(IsReady);
    EXPECT_EQ(AnimalStage(), 2) << "where the night goes on";
    // These are stages 1 to 19; play marks 20 itself, which completes the zone and leaves no stage
    // to go on to.
    for (int stage = 1; stage < 20; ++stage) UserData::SavedStage::SetNightClear(stage);
    EXPECT_EQ(play(20), 20) << "all of this zone are done";

    Reach(41);
    // Night mode is still on. Nothing in zone 10'003 has been cleared, not even by day, but the
    // animal must still have a place.
    Lobby().MoveToZone(10'003);
    Play(3);
    EXPECT_EQ(AnimalStage(), 41) << "a zone that has just begun by day";
}

TEST_F(LobbyTest, ALostMenuKeyCostsItselfAlone) {
    Begin();
    Reach(5);
    EnterFromTitle();
    // The key is destroyed for good, then each way in which the HUD is shown anew is taken once:
    // the switch, ShowState and StartScene.
    DestroyNow(LobbySceneUI::GetInstance()->GetObject()->FindBelow("quests"));
    Lobby().SetSceneActive(false);
    Lobby().SetSceneActive(true);
    LobbySceneUI::GetInstance()->ShowState();
    Lobby().StartScene();
    EXPECT_TRUE(IsReady());
}

TEST_F(LobbyTest, ARefillWithThePassFillsItsHeartsToo) {
    Begin();
    Reach(12);
    EnterFromTitle();
    ASSERT_TRUE(Passes::ApplyPurchase());
    const Table::tb_Shop* refill = Table::Shop.GetHeartProduct();
    // The player gets exactly the price, in whichever currency the product asks for.
    Set(refill->ShopGoodsType == ShopGoodsType::Gold ? FixedItemId::Gold : FixedItemId::Diamond, refill->Price);
    // From zero hearts, the number at the end is what the refill alone has given.
    Set(FixedItemId::Heart, 0);
    ShopPurchases::BuyProduct(refill);
    Play(0.3);
    // The question may or may not come up before the purchase; the test answers it only if it is
    // open.
    if (auto* question = PopupScene::GetOpenPopup<BasePopup>(PopupId::PurchaseConfirm))
        question->CallMethod("OnClicked_Buy");
    Play(0.5);
    EXPECT_EQ(RewardManager::GetHeart(), 8);
}

TEST_F(LobbyTest, ANewPlayerIsWelcomedOnce) {
    Begin();
    ServerMessages::NoticeShownTime = 0;
    TitleScene::GetInstance()->SetState(TitleState::Success);
    PlayUntil([] { return PopupScene::IsActive(PopupId::NotifyNotice); });
    EXPECT_TRUE(ReadUntil(IsReady));
    // Set back once more, so that the notice's absence at the second start cannot be put down to
    // the stored time.
    ServerMessages::NoticeShownTime = 0;
    ReturnToTitle();
    PlayUntil(IsReady);
    EXPECT_FALSE(PopupScene::IsActive(PopupId::NotifyNotice));
}
