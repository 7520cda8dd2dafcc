// Map, guides and hearts: what helps the player on.
#include "engine/base/Clock.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedItem.h"
#include "rules/plays/PlayNote.h"
#include "scenes/lobby/HeartPockets.h"
#include "scenes/lobby/NightGuides.h"
#include "scenes/lobby/WorldMapPopups.h"
#include "scenes/stage/PopupStageStart.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/UIInGameStartItem.h"
#include "tables/ItemIngame.h"
#include "tests/engine/records/Device.h"
#include "tests/scenes/lobby/Lobby.h"

using testing::Contains;
using testing::ElementsAre;

namespace {
// The map is still sliding in when this returns, and a close is refused until it has arrived.
// Callers therefore play 0.6 before they expect a tap to count.
PopupWorldmap* OpenMap() {
    auto* map = PopupScene::Open<PopupWorldmap>(PopupId::Worldmap);
    map->Setup(false);
    return map;
}
// Sets the count instead of adding to it: Give(item, 100) leaves 100 whatever was there before, so
// tests can compare with exact numbers afterwards.
void Give(int item, int count) {
    RewardManager::ApplyItem(ItemApplyMode::Set, item, count, MorvLogType::None, LogKey::None);
}
}

// Of three taps on zones just the second counts. Stage 25 lies in the second zone, so 10'003 can't
// be reached and the map stays open; 10'001 is accepted, and 10'002 comes too late because a
// choice has been made.
TEST_F(LobbyTest, TheMapLeadsToReachedZonesAlone) {
    Begin();
    Reach(25);
    EnterFromTitle();
    PopupWorldmap* map = OpenMap();
    Play(0.6);
    EXPECT_NEAR(FindIn(map, "transMyPos")->LocalPosition().x, 376 + 75.2, 0.1);
    map->GetZoneItem(10'003)->OnClicked_Zone();
    Play(0.6);
    EXPECT_TRUE(map->IsOpen());
    map->GetZoneItem(10'001)->OnClicked_Zone();
    map->GetZoneItem(10'002)->OnClicked_Zone(); // The first choice counts.
    // startStage 1 belongs to zone 10'001. Had the later tap won, the lobby would have settled on
    // a zone that starts elsewhere.
    PlayUntil([] { return LobbyScene::IsFree() && Lobby().currentZoneInfo->startStage == 1; });
    EXPECT_EQ(PlayState::CurrentZoneId, 10'001);
}

// The switch on the map changes the stored mode at once, so leaving by the back key has to put it
// back, while choosing a zone keeps it. The round without a choice must come first: the other one
// ends at night, and the switch would then turn to day.
TEST_F(LobbyTest, TheMapTakesItsNightBackUnlessAZoneIsChosen) {
    Begin();
    Reach(45);
    EnterFromTitle();
    for (const bool isChosen : {false, true}) {
        PopupWorldmap* map = OpenMap();
        map->OnClose();
        Play(0.6);
        EXPECT_TRUE(map->IsOpen()) << "it was still sliding in";
        FindIn(map, "modeChange")->CallMethod("OnClicked_Change");
        Play(0.6);
        EXPECT_TRUE(UserData::IsNightMode());
        if (isChosen)
            map->GetZoneItem(10'001)->OnClicked_Zone();
        else
            map->OnBackKey();
        Play(5);
        EXPECT_FALSE(map->IsOpen());
        EXPECT_EQ(UserData::IsNightMode(), isChosen);
    }
    // The zone was chosen while the map showed the night, so it is kept as the night's zone.
    EXPECT_EQ(PlayState::GetNightZoneId(), 10'001);
}

// With stage 45 reached and the nights of stages 1 to 20 cleared, the first zone has nothing left
// at night and gets no row. The row by day comes first, then those by night in the order of their
// zones.
TEST_F(LobbyTest, TheNightGoesOnInEachZoneWithStagesLeft) {
    Begin();
    Reach(45);
    for (int stage = 1; stage <= 20; ++stage) UserData::SavedStage::SetNightClear(stage);
    EXPECT_THAT(PopupNightModeMoveGuide::BuildRows(),
                ElementsAre(NightMoveGuideRow{10'003, false}, NightMoveGuideRow{10'002, true},
                            NightMoveGuideRow{10'003, true}));
    // Stage 45 itself isn't cleared at night, and still the night row of 10'003 goes: a stage that
    // is merely reached doesn't count as one that is left.
    for (int stage = 41; stage < 45; ++stage) UserData::SavedStage::SetNightClear(stage);
    EXPECT_THAT(PopupNightModeMoveGuide::BuildRows(),
                ElementsAre(NightMoveGuideRow{10'003, false}, NightMoveGuideRow{10'002, true}));
}

// Two starts fail on a full device and must leave no trace: no outcome, no note of a play, no
// heart spent. A third start finds room just before the tap and has to begin stage 7, although
// opening its popup could store nothing.
TEST_F(LobbyTest, APlayThatCannotBeStoredLeadsHomeAndCostsNothing) {
    Begin();
    Reach(25);
    EnterFromTitle();
    // The device fails before the popup opens, so whatever the opening stores is lost as well.
    // With hasRoom it works again right before the tap, which tells failures while choosing from
    // failures while starting.
    const auto start = [](bool hasRoom) {
        Device::Fail(ENOSPC);
        LobbyScene::OpenStageStart(IngameType::Normal, 7);
        Play(1.1);
        if (hasRoom) Device::Work();
        PopupScene::GetOpenPopup<PopupStageStart>(PopupId::StageStart)->CallMethod("OnClicked_Start");
    };
    for (const bool isAnswered : {true, false}) {
        // Planted so that the None expected below proves that a failed start clears it, and not
        // that nothing was ever there.
        IngameState::Outcome.result = StageResult::Success; // Of the play before.
        start(false);
        PlayUntil([] { return PopupScene::IsActive(PopupId::Notify); });
        // The notice can be answered, or be swept away together with the other popups. Both ways
        // have to lead back into the lobby, or the player would be stuck.
        isAnswered ? Press(Key::Escape) : PopupScene::CloseAllPopups();
        PlayUntil(HasEntered);
        Device::Work();
    }
    EXPECT_EQ(IngameState::Outcome.result, StageResult::None);
    EXPECT_TRUE(RewardManager::IsHeartFull());
    EXPECT_FALSE(UserData::HasIngameStartNote());

    // The choices of the stage and of the first friend weren't stored, but the play is.
    start(true);
    PlayUntil([] { return StageScene::GetInstance() && StageScene::GetInstance()->isStart; });
    EXPECT_EQ(UserData::GetCurrentStageId(), 7) << "its result would go to another stage";
    EXPECT_NE(IngameState::GetModeSkinId(IngameType::Normal), 0);
    EXPECT_FALSE(RewardManager::IsHeartFull());
}

// The hearts are long due, but a refill that can't be stored must not be shown either, so the
// count stays at 3. Once the device works they come without a further call.
TEST_F(LobbyTest, HeartsComeBackOnceTheDeviceHasRoom) {
    Begin();
    EnterFromTitle();
    RewardManager::SetHeart(3);
    Device::Fail(ENOSPC);
    // The time is computed once, when the lambda is made, so the clock jumps five hours ahead and
    // then stands still.
    Clock::Follow([later = Clock::Now() + std::chrono::hours(5)] { return later; });
    Play(2);
    EXPECT_EQ(RewardManager::GetHeart(), 3);
    Device::Work();
    PlayUntil(RewardManager::IsHeartFull, 40);
    // Clock::Follow is static, so the function would stay in force for the tests that come after
    // this one.
    Clock::Follow({});
}

TEST_F(LobbyTest, HeartsAreSoldToWhoHasNone) {
    Begin();
    Reach(25);
    EnterFromTitle();
    Give(FixedItemId::Diamond, 100);
    RewardManager::SetHeart(3);
    auto* pocket = PopupScene::Open<PopupHeartPocket>(PopupId::HeartPocket);
    pocket->Setup(false);
    Play(0.6);
    // The question is confirmed only if it appears, so the same steps serve a purchase that is
    // refused and one that goes through. The diamonds tell afterwards which it was: still 100 with
    // 3 hearts, fewer with none.
    const auto buy = [&] {
        FindIn(pocket, "spritePurchaseButton")->Get<Button>()->OnClick();
        Play(0.6);
        if (auto* question = PopupScene::GetOpenPopup<BasePopup>(PopupId::PurchaseConfirm))
            question->CallMethod("OnClicked_Buy");
        Play(0.6);
    };
    buy();
    EXPECT_EQ(RewardManager::GetDiamond(), 100);
    RewardManager::SetHeart(0);
    buy();
    EXPECT_EQ(RewardManager::GetHeart(), RewardManager::GetMaxHeart());
    EXPECT_LT(RewardManager::GetDiamond(), 100);
    EXPECT_EQ(FindIn(pocket, "labelHeartCount")->Get<Label>()->Text(), "5");

    // The 2 are minutes, which the jump of the clock below uses up exactly.
    UserData::SavedBuff::AddBuff(FixedItemId::Heart, 2);
    Play(1);
    EXPECT_TRUE(FindIn(pocket, "objInfinityHeart")) << "in place of the count";
    EXPECT_FALSE(FindIn(pocket, "labelHeartCount"));
    Clock::Follow([later = Clock::Now() + std::chrono::minutes(2)] { return later; });
    Play(1.1);
    // Given back after the play and before the checks: the popup has already seen the buff end,
    // and no further frame runs that could judge it by the earlier time.
    Clock::Follow({});
    EXPECT_FALSE(FindIn(pocket, "objInfinityHeart"));
    EXPECT_TRUE(FindIn(pocket, "labelHeartCount"));

    // Night hearts are counted apart from the others. The player has 5 of those by now, so a 2
    // proves that this pocket reads its own kind.
    Give(FixedItemId::NHeart, 2);
    auto* night = PopupScene::Open<PopupNightHeartPocket>(PopupId::NightHeartPocket);
    night->Setup(false);
    EXPECT_EQ(FindIn(night, "labelHeartCount")->Get<Label>()->Text(), "2");

    // Setup(true) is the pocket on the way to a stage. Closing it goes on to the stage's start,
    // while asking for hearts ends that way.
    for (const auto& [button, leadsToStage] : {std::pair("OnClicked_HeartRequest", false), {"OnDefaultClose", true}}) {
        PopupScene::CloseAllPopups();
        pocket = PopupScene::Open<PopupHeartPocket>(PopupId::HeartPocket);
        pocket->Setup(true);
        Play(0.6);
        pocket->CallMethod(button);
        Play(0.6);
        EXPECT_EQ(PopupScene::IsActive(PopupId::StageStart), leadsToStage) << button;
    }
}

TEST_F(LobbyTest, EachStageOffersItsItemsAndEachKindItsFriendAndHearts) {
    Begin();
    Reach(25);
    EnterFromTitle();
    const auto open = [](IngameType type, int stage) {
        PopupScene::CloseAllPopups();
        LobbyScene::OpenStageStart(type, stage);
        return PopupScene::GetOpenPopup<PopupStageStart>(PopupId::StageStart);
    };
    // The stages lie on both sides of each opening: 9 and 10 for the first item, 13 and 14 for the
    // second.
    for (const auto& [stage, count] : {std::pair(9, 0), {10, 1}, {13, 1}, {14, 2}}) {
        const auto items = open(IngameType::Normal, stage)->GetObject()->GetAllBelow<UIInGameStartItem>(true);
        EXPECT_EQ(std::ranges::count_if(items, [](const auto* item) { return !item->IsLocked(); }), count) << stage;
    }

    constexpr int lily = 100'200, thistle = 100'500;
    for (const int id : {lily, thistle}) RewardManager::GiveCharacter(id, MorvLogType::Cheat);
    // Both friends are chosen before either is read back, so a choice for the night that overwrote
    // the one for the day would show.
    open(IngameType::Normal, 14)->OnCharacterSelected(true, lily);
    open(IngameType::Night, 1'000'014)->OnCharacterSelected(true, thistle);
    EXPECT_EQ(UserData::GetNormalCharacterSkinId(), lily);
    EXPECT_EQ(UserData::GetNightCharacterSkinId(), thistle);
    auto* popup = open(IngameType::Normal, 14);
    // Each return from the list has to leave a single figure. Going there twice would reveal one
    // that is added without the old one being taken away.
    for (int looks = 0; looks < 2; ++looks) { // At the other friends.
        popup->CallMethod("OnClicked_CharacterChange");
        Play(1);
        popup->OnClose();
        Play(1);
        EXPECT_EQ(popup->GetObject()->FindBelow("objCharacter")->GetAllBelow<FigureObject>().size(), 1);
    }

    for (const auto& [type, stage, heart, pocket] :
         {std::tuple(IngameType::Normal, 14, FixedItemId::Heart, PopupId::HeartPocket),
          {IngameType::Night, 1'000'014, FixedItemId::NHeart, PopupId::NightHeartPocket}}) {
        // With no heart of its kind a play can't be paid for, so the tap must open the pocket that
        // belongs to that kind instead of starting the stage.
        Set(heart, 0);
        open(type, stage)->CallMethod("OnClicked_Start");
        EXPECT_TRUE(PopupScene::IsActive(pocket)) << EnumText(type);
    }
}

// The first cell is the stripe's and the second the spinner's. The stripe is chosen by a tap; then
// the spinner becomes endless while the popup is open, and its slot has to follow by itself
// without disturbing the stripe's choice.
TEST_F(LobbyTest, EndlessItemsBoughtBeforeAStageAreFreeAtOnceAndOthersStayChosen) {
    Begin();
    Reach(25);
    EnterFromTitle();
    Set(FixedItemId::StarterStripe, 1);
    LobbyScene::OpenStageStart(IngameType::Normal, 25);
    const auto* popup = PopupScene::GetOpenPopup<PopupStageStart>(PopupId::StageStart);
    popup->GetObject()->GetAllBelow<UIInGameStartItem>().front()->OnClicked_Item();
    UserData::SavedBuff::AddBuff(FixedItemId::StartSpinner, 15);
    Play(0.1);
    EXPECT_EQ(Boosters::GetSlot(FixedItemId::StarterStripe)->state, IngameItemSlotState::Use);
    EXPECT_EQ(Boosters::GetSlot(FixedItemId::StartSpinner)->state, IngameItemSlotState::Free);
    // With one spinner in stock a tap could switch the slot to Use and spend it. While the buff
    // runs the slot has to stay Free.
    Set(FixedItemId::StartSpinner, 1);
    popup->GetObject()->GetAllBelow<UIInGameStartItem>().at(1)->OnClicked_Item();
    EXPECT_EQ(Boosters::GetSlot(FixedItemId::StartSpinner)->state, IngameItemSlotState::Free) << "a tap costs one";
    Play(1);
    EXPECT_TRUE(popup->GetObject()->FindBelow("objBuff"));
    // The buff was given for 15 minutes, so this jump ends it while the popup is still open.
    Clock::Follow([later = Clock::Now() + std::chrono::minutes(15)] { return later; });
    Play(1.1);
    Clock::Follow({});
    EXPECT_FALSE(popup->GetObject()->FindBelow("objBuff")) << "its time is over";
}

// Goes by the table's rows, so new items are covered as they are added. The kind picks the list,
// which means that a starter filed among the other items would fail as well.
TEST_F(LobbyTest, ItemsAreOfferedFromTheStageThatOpensThem) {
    Begin();
    for (const auto& [id, row] : Table::ItemIngame.GetRows()) {
        const bool isStarter = row.ItemType == IngameItemKind::Starter;
        const auto* offered = GameManager::GetItemListForLevel(isStarter, row.StartStageID);
        // The list comes as a pointer that can be null, so the test must stop here before it is
        // dereferenced.
        ASSERT_TRUE(offered) << id;
        EXPECT_THAT(*offered, Contains(id));
    }
}
