// The season passes as their player sees them: what lights up, what a purchase adds, and that nothing is lost by
// leaving early.
#include "tests/scenes/passes/Passes.h"
#include "core/SoundManager.h"
#include "engine/device/AudioSource.h"
#include "engine/render/Atlas.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/Scrolling.h"
#include "engine/widgets/WidgetInput.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/passes/PassPurchase.h"
#include "rules/passes/PassSettlement.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/SavedQuest.h"
#include "rules/shop/ShopManager.h"
#include "scenes/characters/CharacterScene.h"
#include "scenes/characters/Wardrobe.h"
#include "scenes/passes/BattlePassScene.h"
#include "scenes/passes/Names.h"
#include "scenes/passes/PassCells.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/passes/PassTrack.h"
#include "scenes/passes/QelPassScene.h"
#include "scenes/shop/ShopPurchases.h"
#include "scenes/shop/ShopWays.h"
#include "tables/Character.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/Say.h"
#include "tables/Shop.h"
#include "ui/ReuseScrollListTable.h"
#include "ui/UITab.h"

namespace {
using UserData::SavedQuest;

// What the tests ask of the screens of a pass. Screens and cells are looked up anew at each call,
// so the helpers still hold after BeginIn has started the game again. The pass, its medals and its
// product are found through the group that the player has saved, not through the calendar, which
// matters once a season is over.
class PassScreens : public PassesTest {
protected:
    static QelPassScene& Trail() { return *Screen<QelPassScene>(SceneType::QelPass); }
    static BattlePassScene& Stall() { return *Screen<BattlePassScene>(SceneType::BattlePass); }
    static bool Shows(SceneType screen, std::string_view text) {
        return LobbyTest::Shows(SceneLoadingManager::GetController(screen)->GetObject(), text);
    }
    static const Table::tb_Pass& Pass() { return *Table::Pass.TryGetPassByGroup(Passes::GetSavedGroup()); }
    // Steps count from 1 and the rows from 0, so step 7 reads row 6; a step of 0 would wrap round.
    // GoalCount is the total up to that step, and the way between two steps is the difference of
    // their totals.
    static int MedalsOf(int step) {
        return Table::PassReward.TryGetPassRewardsByGroup(Pass().Group)->at(size_t(step - 1))->GoalCount;
    }
    // Steps light up one after another, so the level that was seen has its final value only when
    // the trail is no longer busy.
    static void Wait() {
        PlayUntil([] { return !Trail().IsBusy(); });
    }
    static bool CanDrag() {
        return Trail().GetObject()->GetBelow<ReuseScrollListTable>()->GetScrollView()->IsEnabled();
    }
    // A cell is known by the number it shows, which is one less than the step: CanClaim(6) looks
    // for "5". If no cell shows that number the answer is false.
    static bool CanClaim(int step) { // The rewards for everybody.
        for (const UIPassStep* cell : Trail().GetObject()->GetAllBelow<UIPassStep>()) {
            const auto* number = cell->GetObject()->GetBelow<Label>();
            if (number && number->Text() == std::to_string(step - 1))
                return cell->GetObject()->FindBelow("free")->FindBelow("claim");
        }
        return false;
    }
    // Goes the player's way, through the question to the tap on buy, and leaves the thanks open.
    // It sets the diamonds to 300 first, so a test that compares diamonds must read them
    // afterwards. A failed ASSERT here leaves this function but not the test that called it.
    static void BuyPass() {
        Set(FixedItemId::Diamond, 300);
        ShopPurchases::BuyProduct(Table::Shop.TryGetPassShopByGroup(Passes::GetSavedGroup()));
        Play(0.3);
        PopupScene::GetOpenPopup<BasePopup>(PopupId::PurchaseConfirm)->CallMethod("OnClicked_Buy");
        Play(0.5);
        ASSERT_TRUE(Passes::IsHeldPurchased());
    }
    // Brings the progress to an exact value by adding what is missing: with a goal of 5, a value
    // of 4 and times 3 it adds 11. More than one time makes sense for a quest that can be
    // fulfilled over and over.
    static void Fulfil(const Table::tb_Quest& quest, int times = 1) {
        auto* progress = SavedQuest::GetSavedQuest(quest);
        progress->SetNewQuest(quest.Id, quest.QuestGoalCount * times - progress->value);
    }
    static bool IsSilent() {
        const auto sounds = SoundManager::GetInstance().GetObject()->GetAllBelow<AudioSource>();
        return std::ranges::none_of(sounds, &AudioSource::IsPlaying);
    }
    // The atlases of all pictures of passes that are seen.
    static std::set<std::string> SeasonsIn(const SceneObject& screen) {
        // Sprites without an atlas and those from atlases with other names are passed over, so
        // what remains are the looks of seasons.
        std::set<std::string> seasons;
        for (const SpriteWidget* sprite : screen.GetAllBelow<SpriteWidget>())
            if (const auto atlas = sprite->GetAtlas(); atlas && atlas->Name.starts_with("Pass"))
                seasons.insert(atlas->Name);
        return seasons;
    }
    // Compares addresses, so the quest must be the table's own row; a copy would never be found.
    // The result is null when no cell shows the quest.
    static UIPassQuest* Cell(SceneController& screen, const Table::tb_Quest& quest) {
        for (UIPassQuest* cell : screen.GetObject()->GetAllBelow<UIPassQuest>())
            if (cell->Row() == &quest) return cell;
        return nullptr;
    }
};
}

// Each case starts with one step seen and more of them reached, leaves while they light up and
// comes back. The level seen must be stored along the way, so that the second visit goes on from
// there instead of beginning again or skipping the rest.
TEST_F(PassScreens, NewStepsLightUpAndWhatIsCutShortGoesOn) {
    BeginIn(FirstTrail);
    struct Case {
        int reached, seen;
    };
    for (const auto& [reached, seen] : {Case{6, 6}, {13, 13}, {30, 29}}) { // The last comes with the pass alone.
        LocalPrefs::SetQelPassSeenRewardLevel(1);
        Set(FixedItemId::Qelcoin, MedalsOf(reached));
        Open(SceneType::QelPass);
        EXPECT_TRUE(Trail().IsBusy());
        // The list moves along with the steps that light up, so the player may not drag it until
        // they are done.
        EXPECT_FALSE(CanDrag());
        // Long enough for at least one step and too short for the five of the smallest case, from
        // 1 to 6. A change to the pace of the steps can break the two checks of interrupted.
        Play(1.5);
        Press(Key::Escape);
        Play(0.5);
        EXPECT_FALSE(Trail().IsSceneActive());
        const int interrupted = LocalPrefs::GetQelPassSeenRewardLevel();
        EXPECT_GT(interrupted, 1);
        EXPECT_LT(interrupted, seen);
        Open(SceneType::QelPass);
        Wait();
        EXPECT_EQ(LocalPrefs::GetQelPassSeenRewardLevel(), seen);
        EXPECT_TRUE(CanClaim(seen));
        EXPECT_TRUE(CanDrag());
        Press(Key::Escape);
        Play(0.5);
        EXPECT_FALSE(Trail().IsSceneActive());
    }
}

TEST_F(PassScreens, EverythingOfAPassIsDressedForItsSeason) {
    for (const auto& [run, season] :
         {std::pair(FirstTrail, "PassQelDefault"), {SecondTrail, "PassQelTypeA"}, {Fair, "PassBattleDefault"}}) {
        BeginIn(run);
        const int group = Passes::GetSavedGroup();
        // Comparing with a set of one name checks two things: that no picture comes from another
        // season, and that there is a picture of this one at all.
        const std::set<std::string> expected{season};
        EXPECT_EQ(SeasonsIn(*LobbySceneUI::GetInstance()->GetObject()), expected);
        // Action is spelled out in the first pair because each lambda has a type of its own; the
        // pairs that follow are converted to the type of the first.
        for (const auto& [popup, open] : {std::pair("guide", Action([] { PassPopups::OpenGuide(); })),
                                          {"offer", [group] { PassPopups::OpenSalesPitch(group); }},
                                          {"thanks", [group] { PassPopups::OpenPurchased(group); }},
                                          {"medals", [] { PassPopups::OpenTickets(); }}}) {
            open();
            Play(0.2);
            EXPECT_EQ(SeasonsIn(*PopupScene::GetInstance()->GetObject()), expected) << popup;
            PopupScene::CloseAllPopups();
            Play(0.5);
        }
        // The shop is looked at on its first page, and the screen that belongs to this kind of
        // pass on both of its pages.
        const SceneType own = Passes::IsQel() ? SceneType::QelPass : SceneType::BattlePass;
        for (const auto& [type, page] : {std::pair(SceneType::Shop, 0), {own, 0}, {own, 1}}) {
            Open(type);
            const SceneObject* screen = SceneLoadingManager::GetController(type)->GetObject();
            screen->GetBelow<UITab>()->SelectTab(page);
            Play(0.2);
            EXPECT_EQ(SeasonsIn(*screen), expected) << EnumText(type) << ' ' << page;
        }
    }
}

TEST_F(PassScreens, TheFirstStepOfTheTrailOffersThePass) {
    BeginIn(FirstTrail);
    Open(SceneType::QelPass);
    Wait();
    Screen<SceneController>(SceneType::QelPass)->GetObject()->GetBelow<UIPassStep>()->CallMethod("OnClicked_Pass");
    EXPECT_TRUE(PopupScene::IsActive(PopupId::QelPassSalesPitch));
}

TEST_F(PassScreens, ThePurchaseAddsMedalsAndThoseBeyondTheEndArePaid) {
    BeginIn(FirstTrail);
    // Puts the player RewardCount - 60 medals short of step 7. The medals that come with the
    // purchase then lift them to that step with 60 left over, which is the number looked for
    // below.
    Set(FixedItemId::Qelcoin, MedalsOf(7) - Pass().RewardCount + 60);
    Open(SceneType::QelPass);
    Wait();
    EXPECT_LT(LocalPrefs::GetQelPassSeenRewardLevel(), 7);
    BuyPass();
    ASSERT_TRUE(PopupScene::IsActive(PopupId::QelPassPurchase));
    Play(2);
    EXPECT_FALSE(LocalPrefs::IsQelPassPaidRevealShown()) << "the thanks are read first";
    Press(Key::Escape);
    Wait();
    EXPECT_TRUE(LocalPrefs::IsQelPassPaidRevealShown());
    EXPECT_EQ(LocalPrefs::GetQelPassSeenRewardLevel(), 7);
    // The label counts from the last step reached, not from zero: 60 out of what lies between
    // steps 7 and 8.
    const auto showsOwnMedals = [] {
        return Shows(SceneType::QelPass, fmt::format("60/{}", MedalsOf(8) - MedalsOf(7)));
    };
    EXPECT_TRUE(showsOwnMedals());
    // This key plays a sample with medals of its own. When it is over the label has to return to
    // what the player really owns.
    Press(Key::L);
    EXPECT_FALSE(showsOwnMedals()) << "it counts a sample";
    Wait();
    EXPECT_TRUE(showsOwnMedals());

    // Beyond the last step each RepeatReqPoint medals earn one more reward. This makes six of
    // them, with 80 medals left that aren't enough for a seventh.
    Set(FixedItemId::Qelcoin, MedalsOf(30) + 6 * Pass().RepeatReqPoint + 80);
    Open(SceneType::QelPass);
    Wait();
    EXPECT_EQ(LocalPrefs::GetQelPassSeenRewardLevel(), 30);
    const int diamonds = RewardManager::GetDiamond();
    // Tapped twice to show that the six rewards are paid once. Their medals are taken away, and
    // the 80 stay for the next round.
    for (int tap = 0; tap < 2; ++tap) Trail().CallMethod("OnClicked_Get");
    EXPECT_EQ(RewardManager::GetDiamond(), diamonds + 6 * Pass().RepeatRewardCount);
    EXPECT_EQ(RewardManager::GetPassCoin(), MedalsOf(30) + 80);
}

TEST_F(PassScreens, TheEndOfATrailShowsAllThatItPays) {
    BeginIn(FirstTrail);
    // Applied without the shop, so no question or thanks lie over the trail. The medals are set
    // afterwards, which makes them exactly those of step 10 whatever the purchase has added.
    ASSERT_TRUE(Passes::ApplyPurchase());
    Set(FixedItemId::Qelcoin, MedalsOf(10));
    Open(SceneType::QelPass);
    // One second past the end, with the trail still open: the pass has to be settled before the
    // player's eyes, without a new visit.
    SkipToEnd(-1);
    Play(3);
    auto* gifts = PopupScene::GetOpenPopup<BasePopup>(PopupId::RewardResult);
    ASSERT_TRUE(gifts);
    const auto sprites = gifts->GetObject()->GetAllBelow<SpriteWidget>();
    EXPECT_EQ(std::ranges::count(sprites, "Picture_Cupcake", &SpriteWidget::SpriteName), 1)
        << "its id is that of the medals";
    EXPECT_FALSE(IsSilent());
    // The news of the end is open at the same time as the gifts, so neither may replace the other.
    auto* end = PopupScene::GetOpenPopup<BasePopup>(PopupId::QelPassUnavailable);
    ASSERT_TRUE(end);
    const std::string told = Say(PassText::OverCoins, Passes::GetCoinGoldValue(MedalsOf(10)));
    EXPECT_TRUE(LobbyTest::Shows(end->GetObject(), told)) << "the gold among the gifts isn't for medals";
}

TEST_F(PassScreens, GiftsThatWaitWhereAVisitToTheShopEndsAreHeard) {
    BeginIn(FirstTrail);
    Open(SceneType::QelPass);
    Fulfil(*Passes::GetQuestBySlot(TimeStamp::GetDayOfWeek(), Passes::FirstDailySlot));
    ShopWays::OpenShop(ShopTab::Diamond, ShopEntryType::Lobby, 0);
    Play(1);
    // The day changes while the shop is on the screen. Yesterday's quest was fulfilled but not
    // claimed, so its reward waits as a gift until the shop is closed and the trail returns.
    Skip(Days(1));
    SceneLoadingManager::GetController(SceneType::Shop)->CloseScene();
    Play(3);
    EXPECT_TRUE(PopupScene::IsActive(PopupId::RewardResult));
    EXPECT_FALSE(IsSilent());
}

TEST_F(PassScreens, NewStepsLightUpOnceYesterdaysGiftsWereSeen) {
    BeginIn(FirstTrail);
    Open(SceneType::QelPass);
    Fulfil(*Passes::GetQuestBySlot(TimeStamp::GetDayOfWeek(), Passes::FirstDailySlot));
    // The trail is left before the medals and the new day arrive, so that it meets both at its
    // next opening and has to choose an order.
    Trail().CloseScene();
    Set(FixedItemId::Qelcoin, MedalsOf(4));
    Skip(Days(1));
    Open(SceneType::QelPass);
    Play(3);
    ASSERT_TRUE(PopupScene::IsActive(PopupId::RewardResult));
    // The gifts go first. While their popup is open no step lights up, although four are reached,
    // because the player couldn't see it.
    EXPECT_EQ(LocalPrefs::GetQelPassSeenRewardLevel(), 1);
    Press(Key::Escape);
    Wait();
    EXPECT_EQ(LocalPrefs::GetQelPassSeenRewardLevel(), 4);
}

TEST_F(PassScreens, TheFirstStepOfATrailPaysEvenThoseWhoNeverSawIt) {
    BeginIn(FirstTrail);
    const auto gift = Table::PassReward.TryGetPassRewardsByGroup(Pass().Group)->front()->GetReward(PassSide::Free);
    const int before = RewardManager::GetCount(gift.id);
    // No step was claimed and the trail never opened, so the settlement five seconds past the end
    // is what pays the gift.
    SkipToEnd(-5);
    Play(1);
    EXPECT_EQ(RewardManager::GetCount(gift.id), before + gift.count);
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 0) << "it isn't worth a word";
    // The clock stands just past the end, so two days back lie in the first season and two days on
    // in the next. Each restart keeps what is stored, since BeginAgain prepares nothing here. Four
    // crossings could pay the gift again each time, yet the total must be one for each of the two
    // seasons.
    for (const Days days : {Days(-2), Days(2), Days(-2), Days(2)}) { // Between this season and the next.
        Skip(days);
        BeginAgain();
    }
    EXPECT_EQ(RewardManager::GetCount(gift.id), before + 2 * gift.count) << "each season pays once";
}

TEST_F(PassScreens, AQuestIsPaidWhenItsMedalArrives) {
    BeginIn(FirstTrail);
    Open(SceneType::QelPass);
    const auto& quest = *Passes::GetQuestBySlot(TimeStamp::GetDayOfWeek(), Passes::FirstDailySlot);
    Fulfil(quest);
    Trail().GetObject()->GetBelow<UITab>()->SelectTab(1);
    Play(0.2);
    const int before = RewardManager::GetPassCoin();
    // Looks the cell up at each tap, because the screen is closed and opened in between.
    const auto tap = [&] { Cell(Trail(), quest)->CallMethod("OnClicked_Reward"); };
    tap();
    // Too short for the medal to arrive. Leaving now must neither pay the quest nor use it up, so
    // that it can be claimed again on the next visit.
    Play(0.4);
    Trail().CloseScene();
    Play(1);
    EXPECT_EQ(RewardManager::GetPassCoin(), before);
    Open(SceneType::QelPass);
    Trail().GetObject()->GetBelow<UITab>()->SelectTab(1);
    Play(0.2);
    // The second and third tap fall while the medal is on its way, and must not pay it again.
    for (int i = 0; i < 3; ++i) tap();
    Play(3);
    EXPECT_EQ(RewardManager::GetPassCoin(), before + quest.RewardCount);
    // A quest that has been paid still shows its goal as reached, such as "5/5" for a goal of 5.
    EXPECT_TRUE(LobbyTest::Shows(Cell(Trail(), quest)->GetObject(), fmt::format("{0}/{0}", quest.QuestGoalCount)));
    EXPECT_FALSE(Trail().IsBusy());
}

TEST_F(PassScreens, AQuestAgainstTimePaysWhatItShows) {
    BeginIn(FirstTrail);
    Open(SceneType::QelPass);
    const auto& quest = *Passes::GetQuestBySlot(TimeStamp::GetDayOfWeek(), Passes::TimeSlot);
    // Goes to the other page and back, so that the quests are laid out anew and show their present
    // state.
    const auto showsDouble = [&] {
        for (const int tab : {0, 1}) Trail().GetObject()->GetBelow<UITab>()->SelectTab(tab);
        Play(0.2);
        return LobbyTest::Shows(Cell(Trail(), quest)->GetObject(), std::to_string(2 * quest.RewardCount));
    };
    EXPECT_TRUE(showsDouble());
    Skip(std::chrono::minutes(1));
    // Fulfilled one minute later and claimed two hours after that. The double pay has to depend on
    // when the goal was reached, not on when the reward is fetched, and the number shown must
    // agree with what is paid.
    Fulfil(quest);
    Skip(std::chrono::hours(2));
    EXPECT_TRUE(showsDouble()) << "it was reached in time, and waits";
    const int before = RewardManager::GetPassCoin();
    Cell(Trail(), quest)->CallMethod("OnClicked_Reward");
    Play(3);
    EXPECT_EQ(RewardManager::GetPassCoin(), before + 2 * quest.RewardCount);
}

TEST_F(PassScreens, QuestsOfAFairBringMoreWithItsPass) {
    BeginIn(Fair);
    // Starts from zero, so the sums below can be compared as totals.
    Set(FixedItemId::Qelcoin, 0);
    Open(SceneType::BattlePass);
    const auto* group = QuestManager::GetQuestGroup(Passes::GetSavedGroup());
    const auto& base = *Table::Quest.TryGetQuestById(group->baseQuestId);
    const auto& last = *Table::Quest.TryGetQuestById(group->dailyQuestIds.back());
    // Without the pass, the endless quest is fulfilled thirty times and the last of the daily ones
    // once. The first pays holders of the pass alone; the second pays everybody, and once more
    // when the pass is bought.
    Fulfil(base, 30);
    Fulfil(last);
    // Lays the stall out again, as the progress was changed while it was open. A quest that is
    // ready has to move to the front.
    Stall().StartWith(nullptr);
    Play(0.2);
    EXPECT_EQ(Stall().GetObject()->FindBelow("cells")->GetBelow<UIPassQuest>()->Row(), &last) << "it is ready";
    EXPECT_FALSE(Stall().GetObject()->FindBelow("objWaiting")) << "no medals wait for the pass yet";
    Cell(Stall(), last)->CallMethod("OnClicked_Reward");
    // A fair counts the medals at the tap itself, unlike a trail, which waits until the medal
    // arrives.
    EXPECT_EQ(RewardManager::GetPassCoin(), last.RewardCount);
    // Input is shut off while the medal flies. Leaving the stall cuts the flight short, so closing
    // has to turn input on again or the next screen would be dead.
    EXPECT_FALSE(Stall().arrayCameraEventSystem.front()->IsEnabled());
    Play(0.3);
    Stall().CloseScene();
    EXPECT_TRUE(Stall().arrayCameraEventSystem.front()->IsEnabled()) << "no input";
    Play(0.5);

    Open(SceneType::BattlePass);
    EXPECT_TRUE(Stall().GetObject()->FindBelow("objWaiting"));
    Cell(Stall(), base)->CallMethod("OnClicked_Reward");
    EXPECT_TRUE(PopupScene::IsActive(PopupId::BattlePassSalesPitch)) << "only its holders are paid for this one";
    PopupScene::CloseAllPopups();
    BuyPass();
    EXPECT_TRUE(LobbyTest::Shows(Cell(Stall(), base)->GetObject(), "Claim")) << "and not that it needs the pass";
    Press(Key::Escape);
    // The medals that waited are added only after the thanks are closed, and need this time to
    // arrive.
    Play(2);
    const int before = RewardManager::GetPassCoin();
    // The daily quest counts twice: once for the claim without the pass, and once for the equal
    // share that waited for it. The endless quest isn't claimed yet and adds nothing.
    EXPECT_EQ(before, 2 * last.RewardCount + Pass().RewardCount) << "what waited, and what comes with the pass";
    Cell(Stall(), base)->CallMethod("OnClicked_Reward");
    // One tap claims the thirty times together.
    EXPECT_EQ(RewardManager::GetPassCoin(), before + 30 * base.RewardCount);
    Play(3);
    EXPECT_TRUE(Shows(SceneType::BattlePass, std::to_string(RewardManager::GetPassCoin())));
}

TEST_F(PassScreens, AFairPaysLastWeeksQuestOnItsPageAndAsksForNoMoreVisits) {
    BeginIn(Fair);
    Open(SceneType::BattlePass);
    Fulfil(*Table::Quest.TryGetQuestById(QuestManager::GetQuestGroup(Passes::GetSavedGroup())->weeklyQuestIds.front()));
    Stall().CloseScene();
    // The quest was fulfilled in the week before and not claimed, so its medals must outlast the
    // change of weeks and be announced by a red dot.
    Skip(Days(7));
    Open(SceneType::BattlePass);
    const auto tabs = Stall().GetObject()->GetAllBelow<UITab>();
    const auto hasRedDot = [&] { return tabs.front()->GetObject()->FindBelow("ObjReddot"); };
    EXPECT_TRUE(hasRedDot());
    const int before = RewardManager::GetPassCoin();
    // Opening the page is enough to be paid, without a tap on the quest. The dot is checked with
    // no frame in between, so it has to go in the same call.
    tabs.back()->SelectTab(1);
    EXPECT_GT(RewardManager::GetPassCoin(), before);
    EXPECT_FALSE(hasRedDot());
}

TEST_F(PassScreens, QuestsThatAreShownAtMidnightArePaidAndGiveWayToNewOnes) {
    for (const int run : {FirstTrail, Fair}) {
        BeginIn(run);
        const SceneType type = Passes::IsQel() ? SceneType::QelPass : SceneType::BattlePass;
        Open(type);
        auto& screen = *SceneLoadingManager::GetController(type);
        screen.GetObject()->GetBelow<UITab>()->SelectTab(1);
        // The two kinds keep their quests apart: a trail finds its own by weekday and slot, a fair
        // through its quest group.
        const auto& quest =
            Passes::IsQel()
                ? *Passes::GetQuestBySlot(TimeStamp::GetDayOfWeek(), Passes::FirstDailySlot)
                : *Table::Quest.TryGetQuestById(QuestManager::GetQuestGroup(Passes::GetSavedGroup())->dailyQuestIds[0]);
        Fulfil(quest);
        Play(0.2);
        EXPECT_TRUE(LobbyTest::Shows(Cell(screen, quest)->GetObject(), "Claim"));
        const int before = RewardManager::GetPassCoin();
        // Each run begins at its twelfth hour, so one day crosses one midnight while the page
        // stays open.
        Skip(Days(1));
        Play(2);
        EXPECT_EQ(RewardManager::GetPassCoin(), before + quest.RewardCount);
        EXPECT_TRUE(PopupScene::IsActive(PopupId::RewardResult));
        // The quests of the new day have no progress yet. A "Claim" that is still shown would
        // belong to a cell left over from yesterday.
        EXPECT_FALSE(Shows(type, "Claim"));
    }
}

TEST_F(PassScreens, MedalsBoughtAfterAVisitToTheShopAreCounted) {
    BeginIn(Fair);
    ASSERT_TRUE(Passes::ApplyPurchase());
    Open(SceneType::BattlePass);
    // The entry type tells the shop where to lead back to: when it closes, the pocket for medals
    // opens again over the stall.
    ShopWays::OpenShop(ShopTab::Diamond, ShopEntryType::BattlePassTicketPocket, 0);
    Play(1);
    SceneLoadingManager::GetController(SceneType::Shop)->CloseScene();
    Play(1);
    Set(FixedItemId::Diamond, 300);
    ShopPurchases::BuyProduct(Table::Shop.GetPasscoinProducts().front());
    Play(0.3);
    PopupScene::GetOpenPopup<BasePopup>(PopupId::PurchaseConfirm)->CallMethod("OnClicked_Buy");
    // Closed in the order in which they lie: the receipt on top, then the pocket beneath, which
    // must have stayed open through the purchase. The stall then shows the new count although it
    // was covered all the while.
    for (const PopupId popup : {PopupId::PurchaseComplete, PopupId::BattlePassTicketPocket}) {
        Play(1);
        ASSERT_TRUE(PopupScene::IsActive(popup));
        Press(Key::Escape);
    }
    Play(1);
    EXPECT_TRUE(Shows(SceneType::BattlePass, std::to_string(RewardManager::GetPassCoin())));
}

TEST_F(PassScreens, NoMedalsAreOfferedAfterAVisitToTheShopThatOutlastsThePass) {
    for (const int run : {FirstTrail, Fair}) {
        BeginIn(run);
        ASSERT_TRUE(Passes::ApplyPurchase());
        Open(Passes::IsQel() ? SceneType::QelPass : SceneType::BattlePass);
        // The shop would lead back to the pocket for medals, as in the test above. The pass ends
        // in the meantime, and medals bought now would be of no use, so neither kind of pocket may
        // open.
        ShopWays::OpenShop(ShopTab::Diamond, ShopEntryType::BattlePassTicketPocket, 0);
        Play(1);
        SkipToEnd(-5);
        Play(1);
        SceneLoadingManager::GetController(SceneType::Shop)->CloseScene();
        Play(1);
        for (const PopupId pocket : {PopupId::QelPassTicketPocket, PopupId::BattlePassTicketPocket})
            EXPECT_FALSE(PopupScene::IsActive(pocket));
    }
}

TEST_F(PassScreens, TheFriendThatAPassLendsIsNotLocked) {
    BeginIn(Fair);
    ASSERT_TRUE(Passes::ApplyPurchase());
    const int lent = Passes::GetTrialCharacterId();
    // An owned friend has no lock anyway, and the checks below would prove nothing.
    ASSERT_FALSE(UserData::SavedCharacter::IsOwned(lent));
    Open(SceneType::Character);
    auto& friends = *CharacterScene::GetInstance();
    const int row = friends.FindListRowIndex(lent);
    friends.MoveListToRow(row, {});
    Play(1);
    SceneObject* card = friends.FindListUnit(row, lent)->GetObject();
    EXPECT_TRUE(card->FindBelow("objTrialCharacter"));
    EXPECT_FALSE(card->FindBelow("objLock"));

    // Now the player owns a costume of a friend who is merely lent. Its own fur must stay open
    // too, or the costume could never be taken off.
    UserData::SavedCharacter::AddSkin(lent, lent + 1, MorvLogType::Cheat, {});
    ASSERT_TRUE(Characters::WearCostume(lent + 1));
    SceneEscapeEventManager::Open(SceneType::Character, SceneParam{1, lent, 1});
    Play(0.5);
    auto* ownFur = friends.GetObject()->GetBelow<UICharacterSkinListUnit>();
    ASSERT_EQ(ownFur->GetRow()->Id, lent);
    EXPECT_FALSE(ownFur->GetObject()->FindBelow("objLock")) << "it can take its costume off";

    // The season ends while one looks.
    SkipToEnd(-1);
    Play(1.5);
    // The same cell as before, neither reopened nor looked up again: the screen has to notice the
    // end by itself and lock what was lent.
    EXPECT_TRUE(ownFur->GetObject()->FindBelow("objLock"));
    EXPECT_FALSE(friends.GetObject()->FindBelow("labelTrialAbility"));
}

TEST_F(PassScreens, AnEndedFairKeepsItsStallUntilThePlayerLeaves) {
    BeginIn(Fair);
    ASSERT_TRUE(Passes::ApplyPurchase());
    const auto& endless =
        *Table::Quest.TryGetQuestById(QuestManager::GetQuestGroup(Passes::GetSavedGroup())->baseQuestId);
    Fulfil(endless, 3);
    const auto* product = Table::Shop.GetPassshopProducts().front();
    // Worked back from what should be left. The end of the fair adds the three rewards of the
    // endless quest, which makes Price + 25, and the purchase leaves 25.
    Set(FixedItemId::Qelcoin, product->Price + 25 - 3 * endless.RewardCount);
    Open(SceneType::BattlePass);
    SkipToEnd(-5);
    Play(1);
    // The time is over but the medals haven't been turned into gold, so they can still be spent at
    // the last stall.
    ASSERT_TRUE(Passes::IsEndedUnrewarded());
    Press(Key::Escape);
    Play(1);
    auto* popup = PopupScene::GetOpenPopup<PopupBattlePassUnavailable>(PopupId::BattlePassUnavailable);
    ASSERT_TRUE(popup);
    ASSERT_TRUE(popup->GetObject()->FindBelow("objShop"));
    ShopPurchases::BuyProduct(product);
    Play(0.3);
    if (auto* question = PopupScene::GetOpenPopup<BasePopup>(PopupId::PurchaseConfirm))
        question->CallMethod("OnClicked_Buy");
    Play(0.3);
    EXPECT_EQ(RewardManager::GetPassCoin(), 25);
    const int gold = RewardManager::GetGold();
    // With 25 medals left this tap must ask before it gives them up, so the popup has to remain.
    popup->CallMethod("OnClicked_Close");
    EXPECT_TRUE(popup->IsOpen()) << "it asks first";
    // Closed twice to show that the medals are paid out once: the gold grows by the value of 25,
    // not of 50.
    popup->OnClose();
    popup->OnClose();
    EXPECT_EQ(RewardManager::GetGold(), gold + Passes::GetCoinGoldValue(25));
    EXPECT_FALSE(Passes::IsEndedUnrewarded());
}

TEST_F(PassScreens, AStallBeginsAtItsFirstGoodsWheneverItOpens) {
    BeginIn(Fair);
    Open(SceneType::BattlePass);
    auto* tabs = Stall().GetObject()->GetBelow<UITab>();
    tabs->SelectTab(0);
    Play(0.2);
    auto* goods = Stall().GetObject()->FindBelow("list")->GetBelow<ScrollView>();
    // Moves the goods to their far end first, since a list that had never been moved would stand
    // at 0 anyway.
    goods->SetDragAmount(1, 0, true);
    for (const int tab : {1, 0}) tabs->SelectTab(tab);
    Play(0.2);
    EXPECT_EQ(goods->DragAmount().x, 0);
}

TEST_F(PassScreens, AnEndedFairIsNoLongerOfferedButLeadsToItsLastStall) {
    BeginIn(Fair);
    // The medals decide where an ended fair leads. With some left there is a last stall to spend
    // them at; the next test has none.
    Set(FixedItemId::Qelcoin, 25);
    Open(SceneType::BattlePass);
    SkipToEnd(-5);
    Play(1);
    // The stall is still on the screen after the end, so its button can be tapped, but it may no
    // longer sell a pass that is over.
    Stall().CallMethod("OnClicked_Purchase");
    Play(0.5);
    EXPECT_FALSE(PopupScene::IsActive(PopupId::BattlePassSalesPitch));
    EXPECT_TRUE(PopupScene::IsActive(PopupId::BattlePassUnavailable));
}

TEST_F(PassScreens, AFairThatEndsWithoutMedalsIsNoLongerOffered) {
    BeginIn(Fair);
    Open(SceneType::BattlePass);
    Stall().CallMethod("OnClicked_Purchase");
    Play(0.5);
    auto* offer = PopupScene::GetOpenPopup<BasePopup>(PopupId::BattlePassSalesPitch);
    ASSERT_TRUE(offer);
    SkipToEnd(-5);
    Play(1);
    // The offer was opened in time and is answered too late. With no medals there is no last stall
    // to go to, so it has to close and leave nothing in its place.
    offer->CallMethod("OnClicked_Purchase");
    Play(0.5);
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 0);
    EXPECT_FALSE(Passes::IsCurrentJoined()) << "nobody has seen the next season yet";
    // The stall behind is still there. A further tap finds nothing to offer or to settle and must
    // lead away from it, not to the offer of a season the player hasn't joined.
    Stall().CallMethod("OnClicked_Purchase");
    Play(0.5);
    EXPECT_FALSE(PopupScene::IsActive(PopupId::BattlePassSalesPitch));
    EXPECT_FALSE(Stall().IsSceneActive());
}

TEST_F(PassScreens, AnOfferThatOutlastsItsFairLeadsToTheLastStallAndAway) {
    BeginIn(Fair);
    Set(FixedItemId::Qelcoin, 25);
    Open(SceneType::BattlePass);
    Stall().CallMethod("OnClicked_Purchase");
    Play(0.5);
    auto* offer = PopupScene::GetOpenPopup<BasePopup>(PopupId::BattlePassSalesPitch);
    ASSERT_TRUE(offer);
    SkipToEnd(-5);
    Play(1);
    // The offer is late as in the test before, but here 25 medals are left, so it must give way to
    // the last stall.
    offer->CallMethod("OnClicked_Purchase");
    Play(0.5);
    EXPECT_FALSE(offer->IsOpen());
    auto* stall = PopupScene::GetOpenPopup<BasePopup>(PopupId::BattlePassUnavailable);
    ASSERT_TRUE(stall);
    // Leaving the last stall settles the pass: the medals become gold, shown as a gift, and the
    // screen of the ended fair closes behind it.
    stall->OnClose();
    Play(0.5);
    EXPECT_TRUE(PopupScene::IsActive(PopupId::RewardResult)) << "gold for the last medals";
    EXPECT_FALSE(Stall().IsSceneActive());
}
