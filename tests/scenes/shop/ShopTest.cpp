// The shop as a player uses it: what stands on its shelves, what a purchase brings, and the ways back.
#include "tables/Shop.h"
#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "protocol/PEventModel.pb.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/service/EventRuns.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "scenes/shop/PopupPurchasePackage.h"
#include "scenes/shop/PurchasePopups.h"
#include "scenes/shop/ShopPurchases.h"
#include "scenes/shop/ShopScene.h"
#include "scenes/shop/ShopWays.h"
#include "scenes/shop/UIShopOffer.h"
#include "tables/Character.h"
#include "tests/scenes/lobby/Lobby.h"
#include "tests/userdata/Commits.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/UISlotItemTooltip.h"
#include "ui/UITab.h"
#include "util/GameEvents.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"

namespace {
using namespace std::chrono_literals;
using UserData::SavedShopBuyRecord;

// The tests count on a few facts about these rows: GoldPack brings 500 gold for 10 diamonds,
// WelcomeBasket costs 60 diamonds and makes way for SunnyBasket, and FinerPresent appears once
// FinePresent is bought.
constexpr int FreeChest = 901, BlueChest = 902, GoldPack = 601, CupPicture = 711, WelcomeBasket = 910,
              SunnyBasket = 911, FinePresent = 930, FinerPresent = 931;

// Runs the shop on a clock of its own, which moves with the frames and can be put forward. Shelf
// asks the rules what is for sale, while Card looks for what is on the screen. Purchases go
// through the same popups that a player sees, mostly by Buy and Say.
class ShopTest : public LobbyTest {
protected:
    void SetUp() override {
        // The steps of the start are taken one by one, so that the clock is in place before the
        // title opens. Stage 12 is reached before the lobby is entered, and the tests build on
        // that stage.
        Start();
        // 60 frames make one second, whatever the computer's own clock says: frame 90 stands for
        // start + 1.5 s, plus what was skipped.
        Clock::Follow([this] { return start + skipped + std::chrono::milliseconds(Time::FrameNumber() * 1000 / 60); });
        OpenTitle();
        Reach(12);
        EnterFromTitle();
    }
    // The clock function reads members of this fixture, so it is taken away before they are gone.
    void TearDown() override { Clock::Follow({}); }

    static const Table::tb_Shop* Product(int id) { return Table::Shop.TryGetShopById(id); }
    static void Open(ShopTab tab, ShopEntryType from = ShopEntryType::Lobby) {
        // Goes straight to a tab and tells the shop where the player came from, which decides
        // where the way back leads.
        ShopWays::OpenShop(tab, from, 0);
        Play(0.2);
    }
    // Chosen when the argument is a text: the name of a click handler of the lobby. The shop then
    // picks the tab by itself.
    static ShopScene* Open(std::string_view button) { // One of the lobby's.
        LobbySceneUI::GetInstance()->CallMethod(button);
        Play(0.2);
        return ShopScene::GetInstance();
    }
    static UIShopOffer* Card(int id) { // Null if it is out of view.
        // Only cells that exist now are searched. The long lists reuse their cells, so a product
        // can be on the shelf and still have no card.
        for (UIShopOffer* offer : ShopScene::GetInstance()->GetObject()->GetAllBelow<UIShopOffer>())
            if (offer->GetProduct() && offer->GetProduct()->Id == id) return offer;
        return nullptr;
    }
    static std::vector<int> Shelf(ShopTab tab) {
        std::vector<int> ids;
        // The order is kept, because several tests check at which place a product stands.
        for (const auto* row : ShopManager::GetProducts(tab)) ids.push_back(row->Id);
        return ids;
    }
    template <class T> static T* Popup(PopupId id) { return PopupScene::GetOpenPopup<T>(id); }
    static void Say(PopupId popup, std::string_view method) {
        auto* open = PopupScene::GetOpenPopup<BasePopup>(popup);
        // ASSERT leaves only this helper and not the test that called it, so the lines after a
        // failed Say still run.
        ASSERT_TRUE(open) << EnumText(popup) << " is not open";
        EXPECT_TRUE(open->CallMethod(method));
        Play(0.5);
    }
    // Asks, pays, and reads the thanks.
    static void Buy(int id) {
        // The card isn't checked for null, so the tab has to be open and the product in view.
        Card(id)->OnClicked_Buy();
        Play(0.3);
        Say(PopupId::PurchaseConfirm, "OnClicked_Buy");
        Say(PopupId::PurchaseComplete, "OnDefaultClose");
    }
    static void TakeFreeChest() {
        Card(FreeChest)->OnClicked_Buy(); // Nobody asks.
        Play(1);
        PopupScene::CloseAllPopups();
    }
    void SkipToMidnight() {
        // Stops one second before the day ends and lets the frames carry the clock over it, so the
        // running game sees the change itself. With 12 hours left, 43'199 s are skipped.
        skipped += std::chrono::seconds(TimeStamp::GetTomorrowStart() - TimeStamp::GetServerNow() - 1);
        Play(3);
    }
    // Applies an event that began a second ago, so it is active at once. What the group means
    // depends on the kind: for the bonus event it is a shop category.
    static void RunEvent(ServerEventKind kind, int group, int seconds) {
        PMServerEvent event;
        event.set_id(77);
        event.set_contentid(int(kind));
        event.set_key(event.contentid());
        event.set_group(group);
        const int64_t now = TimeStamp::GetServerNow();
        event.set_starttime(now - 1);
        // All four ends get the same time, so no phase of the event outlasts another.
        for (const auto set : {&PMServerEvent::set_endtime, &PMServerEvent::set_closetime,
                               &PMServerEvent::set_questfinishtime, &PMServerEvent::set_shopfinishtime})
            (event.*set)(now + seconds);
        ServerEvents::Apply(event);
    }

    // A fixed noon is far from midnight on both sides, so a test changes the day only when it
    // skips there.
    const Clock::Moment start = std::chrono::sys_days(std::chrono::year(2026) / 3 / 4) + 12h;
    std::chrono::milliseconds skipped{};
};
}

TEST_F(ShopTest, TheShelvesFillWithTheStages) {
    // The sizes at stage 12 are kept, since what follows is compared with them and not with fixed
    // numbers.
    const size_t packages = Shelf(ShopTab::Package).size(), costumes = Shelf(ShopTab::Skin).size();
    EXPECT_THAT(Shelf(ShopTab::Package), testing::Contains(WelcomeBasket));
    EXPECT_GT(costumes, 30);
    EXPECT_EQ(Shelf(ShopTab::Gold).size(), 6);
    Reach(20);
    // Raised as after a stage that was played, so that whoever listens for results learns of the
    // new stage before the shelf is counted.
    EventBus::GetEvent<PlayResultEvent>()
        .SetKind(PlayResultKind::StageLevel)
        .SetTimeStamp(TimeStamp::GetServerNow())
        .Raise();
    EXPECT_THAT(Shelf(ShopTab::Package), testing::SizeIs(packages + 2));
    Set(FixedItemId::Gold, Product(FinePresent)->Price);
    // Grants the product without any popup, as only its effect on the shelf matters here.
    Shop::GrantPurchasedProduct(*Product(FinePresent));
    EXPECT_THAT(Shelf(ShopTab::Package), testing::Contains(FinerPresent)) << "it is only for who has bought the other";
    EXPECT_EQ(Shelf(ShopTab::Skin).size(), costumes);

    UserData::SetMaxStageId(3);
    // A record like this makes the gold tab count as new in another test. At stage 3 it must not,
    // since the shop can't be entered yet.
    SavedShopBuyRecord::CreateShopBuyRecord(GoldPack, 0, 4, false);
    EXPECT_FALSE(ShopManager::HasNewProducts());
    Open(ShopTab::Gold);
    EXPECT_FALSE(SceneLoadingManager::IsSceneShown(SceneType::Shop)) << "its shutters are still closed";
}

TEST_F(ShopTest, OpensWhereSomethingFreeWaits) {
    auto* shop = Open("OnClicked_Shop");
    auto* tabs = shop->GetObject()->GetBelow<UITab>();
    const auto hasDot = [&] { return tabs->GetObject()->FindBelow("ObjReddot") != nullptr; };
    // The free chest stands in the package tab, so the shop opens there as long as it waits, and
    // on the gold tab once it is taken.
    EXPECT_EQ(tabs->CurrentIndex(), int(ShopTab::Package));
    EXPECT_TRUE(ShopManager::HasNewProducts());
    EXPECT_TRUE(hasDot());
    TakeFreeChest();
    EXPECT_FALSE(ShopManager::HasNewProducts());
    EXPECT_FALSE(hasDot());
    shop->CloseScene();
    Open("OnClicked_Shop");
    // tabs is still the one from the first visit, so the shop has to keep its objects while it is
    // closed.
    EXPECT_EQ(tabs->CurrentIndex(), int(ShopTab::Gold));

    shop->CloseScene();
    Play(0.1);
    const auto isLobbyDotted = [] {
        return LobbySceneUI::GetInstance()->GetObject()->FindBelow("shop")->FindBelow("reddot") != nullptr;
    };
    EXPECT_FALSE(isLobbyDotted());
    // The new day brings the free chest back, and the dot has to appear in a lobby that is already
    // open.
    SkipToMidnight();
    EXPECT_TRUE(isLobbyDotted());
}

TEST_F(ShopTest, WhatIsNewHasARedDotUntilItsTabIsLeft) {
    Open(ShopTab::Package);
    TakeFreeChest();
    EXPECT_FALSE(ShopManager::HasNewProducts()) << "to a new player all is new";
    SavedShopBuyRecord::CreateShopBuyRecord(GoldPack, 0, 4, false); // As an update brings it.
    EXPECT_TRUE(ShopManager::HasNewProducts());
    Open(ShopTab::Gold);
    auto* tabs = ShopScene::GetInstance()->GetObject()->GetBelow<UITab>();
    // Asks for the dot's own switch by FindChild and IsActiveSelf, because the dot of this one tab
    // is meant and not any dot below the tabs.
    const auto hasDot = [&] { return tabs->GetObject()->FindChild("gold")->FindChild("ObjReddot")->IsActiveSelf(); };
    EXPECT_TRUE(hasDot());
    // Opening the tab left the dot on, as checked above. Going to another tab is what marks the
    // products as seen.
    tabs->SelectTab(int(ShopTab::Item));
    EXPECT_FALSE(hasDot());
}

TEST_F(ShopTest, APriceIsRedAsLongAsOneCoinIsMissing) {
    const auto* product = ShopManager::GetProducts(ShopTab::Skin).front();
    // With one coin less than the price the text is red, and with exactly the price it is white.
    // That catches a comparison that is off by one.
    for (const auto& [missing, color] : {std::pair(1, "#ffb3a8"), {0, "#ffffff"}}) {
        Set(FixedItemId::Gold, product->Price - missing);
        // The tab is opened again in each round, so the card is filled with the new amount of gold
        // in place.
        Open(ShopTab::Skin);
        SceneObject* button = Card(product->Id)->GetObject()->FindBelow("buttonBuy");
        EXPECT_EQ(button->FindBelow("label")->Get<Label>()->GetColor(), *Color::Parse(color));
        EXPECT_EQ(button->Get<Button>()->normalSprite, "Ui/ButtonM_Leaf") << "it can be pressed all the same";
    }
}

TEST_F(ShopTest, ABasketMakesRoomForTheNext) {
    // Exactly the price, so that the purchase has to leave 0.
    Set(FixedItemId::Diamond, 60);
    Open(ShopTab::Package);
    const auto before = Shelf(ShopTab::Package);
    EXPECT_THAT(before, testing::Contains(WelcomeBasket));
    Buy(WelcomeBasket);
    EXPECT_EQ(RewardManager::GetDiamond(), 0);
    const auto after = Shelf(ShopTab::Package);
    EXPECT_THAT(after, testing::Not(testing::Contains(WelcomeBasket)));
    // Each index is counted in its own list. If the first basket stood at index 2, the next one
    // has to stand at 2 as well, not at the end.
    EXPECT_EQ(std::ranges::find(after, SunnyBasket) - after.begin(),
              std::ranges::find(before, WelcomeBasket) - before.begin());
}

TEST_F(ShopTest, ALookIsForSaleUntilThePlayerHasIt) {
    Set(FixedItemId::Gold, Product(CupPicture)->Price);
    Open(ShopTab::Item);
    EXPECT_TRUE(Card(CupPicture)->GetObject()->FindBelow("buttonBuy"));
    Card(CupPicture)->OnClicked_Buy();
    Play(0.3);
    Say(PopupId::PurchaseConfirm, "OnClicked_Buy");
    // Buy isn't used here: whatever the purchase opens is given a second and then closed, without
    // naming a popup.
    Play(1);
    PopupScene::CloseAllPopups();
    Play(0.5);
    // A look that is owned stays on its shelf, so its card is still found, but it has lost the
    // button.
    EXPECT_FALSE(Card(CupPicture)->GetObject()->FindBelow("buttonBuy"));
    EXPECT_TRUE(Shows(Card(CupPicture)->GetObject(), "Yours"));
}

TEST_F(ShopTest, TheQuestionExplainsWhatIsInAPackage) {
    constexpr int goodStarts = 701;
    Open(ShopTab::Item);
    Card(goodStarts)->OnClicked_Buy();
    Play(0.3);
    const auto things = Popup<BasePopup>(PopupId::PurchaseConfirm)->GetObject()->GetAllBelow<UISlotItemTooltip>();
    // An ASSERT, because the calls below read single entries of this list.
    ASSERT_EQ(things.size(), 4);
    const auto explain = [&](size_t thing) {
        things[thing]->ShowTooltip();
        Play(0.1);
        // The tooltip is read below the topmost camera, since it is drawn above the question that
        // it belongs to.
        return PopupScene::GetTopCamera()->GetObject()->FindBelow("labelDesc")->Get<Label>()->Text();
    };
    EXPECT_THAT(explain(0), testing::EndsWith("a whole line.")); // Rockets are known at stage 12, kites aren't.
    EXPECT_THAT(explain(1), testing::EndsWith("from stage 14 on."));
}

TEST_F(ShopTest, OffersGoldToThoseWhoCanPayForIt) {
    Set(FixedItemId::Gold, 0);
    // BlueChest costs gold, and there is none. The popup may offer the way to buy gold only if
    // there are diamonds to pay for it, so the banner is absent at 0 and present at 100.
    for (const int diamonds : {0, 100}) {
        Set(FixedItemId::Diamond, diamonds);
        Open(ShopTab::Package);
        Card(BlueChest)->OnClicked_Buy();
        Play(0.3);
        Say(PopupId::PurchaseConfirm, "OnClicked_Buy");
        auto* popup = Popup<BasePopup>(PopupId::NotEnoughGoods);
        ASSERT_TRUE(popup);
        EXPECT_EQ(popup->GetObject()->FindBelow("objBanner") != nullptr, diamonds > 0);
        PopupScene::CloseAllPopups();
    }
}

TEST_F(ShopTest, BuyingKeepsThePlaceInTheList) {
    Set(FixedItemId::Gold, 100'000);
    Open(ShopTab::Skin);
    auto* list = ShopScene::GetInstance()->GetObject()->GetBelow<ReuseScrollListGrid>();
    // Index 25 lies so far down that it has no card yet. The ASSERT below makes sure of it, or the
    // scrolling would prove nothing.
    const int far = Shelf(ShopTab::Skin).at(25);
    ASSERT_FALSE(Card(far));
    // This call changes the view too: it scrolls to the product and then returns the cell that
    // holds it.
    const SceneObject* cell = ShopScene::GetInstance()->GetProductTransform(far);
    ASSERT_TRUE(Card(far)) << "it comes into view";
    EXPECT_TRUE(Card(far)->GetObject()->IsBelow(*cell));
    list->MoveToIndex(20);
    Play(2);
    const int place = list->GetScrollOffset();
    // A list that stood near its top could jump back there unnoticed, so the place has to be well
    // away from it.
    ASSERT_GT(place, 500);
    const auto shown = list->GetObject()->GetAllBelow<UIShopOffer>();
    // The result is used without a check, so at least one costume that is sold for gold has to be
    // among the cells here.
    const auto* dear = *std::ranges::find_if(
        shown, [](const UIShopOffer* offer) { return offer->GetProduct()->ShopGoodsType == ShopGoodsType::Gold; });
    Card(dear->GetProduct()->Id)->OnClicked_Buy();
    Play(0.3);
    Say(PopupId::PurchaseConfirm, "OnClicked_Buy");
    PopupScene::CloseAllPopups();
    Play(0.5);
    EXPECT_EQ(list->GetScrollOffset(), place);
}

TEST_F(ShopTest, MidnightFillsTheShelvesAlsoAfterTheTitle) {
    // The first day ends in the open shop. Then the player goes through the title, and the second
    // day shows that midnight still works with everything loaded anew.
    for (int day = 0; day < 2; ++day) {
        Open(ShopTab::Package);
        EXPECT_EQ(Shelf(ShopTab::Package).front(), FreeChest);
        TakeFreeChest();
        EXPECT_EQ(Shelf(ShopTab::Package).back(), FreeChest) << "what is bought stands last";
        SkipToMidnight();
        EXPECT_EQ(Shelf(ShopTab::Package).front(), FreeChest);
        ASSERT_TRUE(Card(FreeChest));
        EXPECT_TRUE(Card(FreeChest)->GetObject()->FindBelow("buttonBuy")) << "the open shop shows it too";
        // The second round has seen all it needs, so the test ends here and not after another way
        // through the title.
        if (day > 0) return;
        SceneLoadingManager::GoToTitle();
        FinishChange();
        bool isLoaded = false;
        ASSERT_TRUE(GameManager::OpenPlayerData());
        // The loading goes on over several frames and reports through a local flag. PlayUntil
        // keeps this scope alive until the flag is set.
        GameManager::StartDataLoading([&] { isLoaded = true; }, {});
        PlayUntil([&] { return isLoaded; });
        EnterFromTitle();
    }
}

TEST_F(ShopTest, TwoTapsBuyOnceAndWhatIsSoldOutMeanwhileCostsNothing) {
    Set(FixedItemId::Diamond, 100);
    Open(ShopTab::Gold);
    const int gold = RewardManager::GetGold();
    Card(GoldPack)->OnClicked_Buy();
    // The second tap may not stack another question on the first.
    Card(GoldPack)->OnClicked_Buy();
    Play(0.3);
    auto* question = Popup<PopupPurchaseConfirm>(PopupId::PurchaseConfirm);
    // Both presses reach the same popup within one frame. One purchase makes 500 more gold and 100
    // - 10 = 90 diamonds, two would leave 80.
    for (int tap = 0; tap < 2; ++tap) question->CallMethod("OnClicked_Buy");
    Play(0.3);
    EXPECT_EQ(RewardManager::GetGold(), gold + 500);
    EXPECT_EQ(RewardManager::GetDiamond(), 90);
    PopupScene::CloseAllPopups();

    Open(ShopTab::Package);
    Card(WelcomeBasket)->OnClicked_Buy();
    Play(0.3);
    // The basket is sold out while the question is still open, so the check has to be made again
    // when the player confirms.
    SavedShopBuyRecord::AddShopBuyRecord(WelcomeBasket, 0, 1); // By another device.
    Say(PopupId::PurchaseConfirm, "OnClicked_Buy");
    EXPECT_TRUE(PopupScene::IsActive(PopupId::Notify));
    EXPECT_EQ(RewardManager::GetDiamond(), 90);
}

TEST_F(ShopTest, APurchaseIsOneCommit) {
    int commits = 0, changes = 0; // commits of nothing cost nothing.
    Commits::Hear([&](sqlite3* database) {
        // SQLite counts all rows changed since the connection was opened. A commit after which the
        // total stays the same wrote nothing: totals of 5, 5 and 8 count as two commits.
        const int now = sqlite3_total_changes(database);
        commits += now != std::exchange(changes, now);
    });
    // The listener is set first, and then the database is opened, so its commits are heard from
    // the start.
    UserData::OpenDatabase();
    UserData::LoadSavedData();
    Set(FixedItemId::Diamond, 10);
    Open(ShopTab::Gold);
    Card(GoldPack)->OnClicked_Buy();
    Play(0.3);
    auto* question = Popup<PopupPurchaseConfirm>(PopupId::PurchaseConfirm);
    // Opening the shop and filling the purse may have written as well, so the count begins again
    // just before the press.
    commits = 0;
    question->CallMethod("OnClicked_Buy");
    // Price, goods and record have to go into a single commit, so that no half of a purchase can
    // be saved. No frame passes before the check.
    EXPECT_EQ(commits, 1);
    EXPECT_TRUE(PopupScene::IsActive(PopupId::PurchaseComplete)) << "in the same frame";
    PopupScene::CloseAllPopups();

    Set(FixedItemId::Diamond, 10);
    Card(GoldPack)->OnClicked_Buy();
    Play(0.3);
    Commits::areRefused = true;
    // This is the pointer from the first purchase, so it counts on the popup object being kept and
    // used again.
    question->CallMethod("OnClicked_Buy");
    Commits::areRefused = false;
    EXPECT_FALSE(PopupScene::IsActive(PopupId::PurchaseComplete)) << "nothing was bought";
    EXPECT_TRUE(PopupScene::IsActive(PopupId::Notify));
    // The commit failed after the price was taken, so the diamonds in memory have to come back
    // too.
    EXPECT_EQ(RewardManager::GetDiamond(), 10);
    // The listener refers to the two counters of this test, so it is removed before they go out of
    // scope.
    Commits::Hear({});
}

TEST_F(ShopTest, ABonusEventGivesMoreForAsLongAsItLasts) {
    Reach(15);
    // The group limits the bonus to the gold category, which is why the diamond tab below doesn't
    // tell of it.
    RunEvent(ServerEventKind::BonusShop, int(ShopCategoryType::Gold), 60);
    Set(FixedItemId::Diamond, 100);
    Open(ShopTab::Gold);
    const auto isTold = [] { return ShopScene::GetInstance()->GetObject()->FindBelow("objBonusEvent") != nullptr; };
    const int gold = RewardManager::GetGold();
    EXPECT_TRUE(isTold());
    Card(GoldPack)->OnClicked_Buy();
    Play(0.3);
    EXPECT_TRUE(Shows(Popup<BasePopup>(PopupId::PurchaseConfirm)->GetObject(), "×600"));
    Say(PopupId::PurchaseConfirm, "OnClicked_Buy");
    EXPECT_TRUE(Shows(Popup<BasePopup>(PopupId::PurchaseComplete)->GetObject(), "×600"));
    // The bonus adds a fifth to the usual 500, and the question, the thanks and the purse all have
    // to agree on 600.
    EXPECT_EQ(RewardManager::GetGold(), gold + 600);
    Say(PopupId::PurchaseComplete, "OnDefaultClose");

    Open(ShopTab::Diamond);
    EXPECT_FALSE(isTold());
    EXPECT_TRUE(ShopScene::GetInstance()->GetObject()->FindBelow("timerGold")) << "on the tab, whichever is open";
    Open(ShopTab::Gold);
    Card(GoldPack)->OnClicked_Buy();
    Play(0.3);
    // The question was opened while the bonus was still on. Now the clock goes to the end of the
    // event, and the frames that follow pass it with the question still open.
    skipped += std::chrono::seconds(ServerEvents::GetActive(int(ServerEventKind::BonusShop))->CloseTime -
                                    unsigned(TimeStamp::GetServerNow())); // To its very last second.
    Play(3);
    EXPECT_FALSE(isTold());
    Say(PopupId::PurchaseConfirm, "OnClicked_Buy"); // The price was for more than it would bring now.
    // The purchase is turned down: 90 is what the first one left, and nothing more was taken.
    EXPECT_EQ(RewardManager::GetDiamond(), 90);
}

TEST_F(ShopTest, ACostumeIsRevealedAndTheShopComesBack) {
    const auto* product = ShopManager::GetProducts(ShopTab::Skin).front();
    for (const bool isCutShort : {false, true}) {
        // The costume of the first round is owned by now, so the second round has to look for
        // another one at the front.
        product = ShopManager::GetProducts(ShopTab::Skin).front();
        Set(FixedItemId::Gold, product->Price);
        Open(ShopTab::Skin);
        Card(product->Id)->OnClicked_Buy();
        Play(0.3);
        Say(PopupId::PurchaseConfirm, "OnClicked_Buy");
        PlayUntil([] { return PopupScene::IsActive(PopupId::PurchaseSkinInfo); });
        Play(0.2);
        const Camera& eye = *ShopScene::GetInstance()->MainCamera;
        EXPECT_FALSE(eye.IsEnabled()) << "the reveal covers it";
        // The shop's camera has to come back in both cases: when the popup is closed from outside
        // in the middle, and when the player closes it after the reveal.
        if (isCutShort)
            PopupScene::CloseAllPopups();
        else {
            Press(Key::Escape);
            EXPECT_TRUE(PopupScene::IsActive(PopupId::PurchaseSkinInfo)) << "not before all has been seen";
            Play(3);
            Press(Key::Escape);
        }
        Play(0.5);
        EXPECT_FALSE(PopupScene::IsActive(PopupId::PurchaseSkinInfo));
        EXPECT_TRUE(eye.IsEnabled());
        const auto* skin = Table::Character.TryGetCharacterById(product->TargetId);
        // A costume is saved with the character who wears it, so ReferenceId is asked for together
        // with its own id.
        EXPECT_TRUE(UserData::SavedCharacter::SkinExist(skin->ReferenceId, skin->Id));
    }
}

TEST_F(ShopTest, AFriendIsRevealedAfterTheThanks) {
    // This number is used both as the product and as the character, since the two have the same id
    // here.
    constexpr int hazel = 100'900;
    Set(FixedItemId::Gold, Product(hazel)->Price);
    ShopPurchases::BuyProduct(Product(hazel), {});
    Play(0.3);
    Say(PopupId::PurchaseConfirm, "OnClicked_Buy");
    // The thanks come first. The reveal has to wait until they are closed, or the two popups would
    // lie over each other.
    EXPECT_FALSE(PopupScene::IsActive(PopupId::RewardCharacter));
    Say(PopupId::PurchaseComplete, "OnDefaultClose");
    PlayUntil([] { return PopupScene::IsActive(PopupId::RewardCharacter); });
    EXPECT_TRUE(UserData::SavedCharacter::IsOwned(hazel));
}

TEST_F(ShopTest, TheLastStepOfAnEventShowsWhatWasInItsBox) {
    RunEvent(ServerEventKind::StepReward, 0, 60);
    // The steps are taken in their order. The first three may not open the result popup, and 864
    // has to.
    for (const int step : {861, 862, 863, 864}) {
        ShopPurchases::BuyProduct(Product(step), {});
        Play(0.5);
        EXPECT_EQ(PopupScene::IsActive(PopupId::RewardResult), step == 864) << step;
    }
}

TEST_F(ShopTest, AnOfferShowsItsProductsUntilItsTimeIsOver) {
    const auto open = [](std::vector<const Table::tb_Shop*> products, int seconds) {
        auto* popup = PopupScene::Open<PopupPurchasePackage>(PopupId::PurchasePackage);
        // The end is given as a point in time, not a duration, so with 0 seconds it is reached as
        // soon as the popup opens.
        popup->SetupMultiple(2, products, unsigned(TimeStamp::GetServerNow() + seconds));
        Play(0.3);
        return popup;
    };
    const auto countCards = [](const PopupPurchasePackage* popup) {
        return std::ranges::count_if(popup->GetObject()->GetAllBelow<UIShopOffer>(),
                                     [](const UIShopOffer* offer) { return offer->GetProduct(); });
    };
    EXPECT_FALSE(open({Product(920)}, 0)->IsOpen()) << "it was over before";
    // The product's own end differs from that of the popup, 1'803 s against 1'900 s, so the card
    // needs its own clock. With 1'802 s for both, one clock is enough.
    SavedShopBuyRecord::SetEndTime(920, TimeStamp::GetServerNow() + 1'803);
    EXPECT_TRUE(open({Product(920)}, 1'900)->GetObject()->FindBelow("spriteTime"));
    PopupScene::CloseAllPopups();
    SavedShopBuyRecord::SetEndTime(920, TimeStamp::GetServerNow() + 1'802);
    auto* popup = open({Product(920)}, 1'802);
    EXPECT_FALSE(popup->GetObject()->FindBelow("spriteTime")) << "the card needs no clock of its own";
    EXPECT_EQ(countCards(popup), 1);
    const Label& clock = *popup->GetObject()->FindBelow("time")->GetBelow<Label>();
    EXPECT_EQ(clock.GetColor(), Color::White);
    // From 1'802 s, the short Play in open and these 3 s lead below 1'800 s, which is half an
    // hour.
    Play(3);
    EXPECT_NE(clock.GetColor(), Color::White) << "the last half hour has begun";
    popup->OnClose();
    EXPECT_FALSE(SavedShopBuyRecord::IsConfirmed(920)) << "it is still new in the shop";

    Set(FixedItemId::Gold, 0);
    popup = open({Product(BlueChest)}, 600);
    const Label& price = *popup->GetObject()->FindBelow("buttonBuy")->GetBelow<Label>();
    // A copy of the color, because price refers to the live label, which changes below.
    const Color tooDear = price.GetColor();
    Set(FixedItemId::Gold, 1'000);
    Play(0.1);
    EXPECT_NE(price.GetColor(), tooDear) << "gold that came meanwhile shows";
    popup->GetObject()->GetBelow<UIShopOffer>()->OnClicked_Buy();
    Play(0.3);
    Say(PopupId::PurchaseConfirm, "OnClicked_Buy");
    EXPECT_TRUE(Shows(popup->GetObject(), "Bought"));
    PopupScene::CloseAllPopups();

    // Several products at once behave like a shelf: closing marks them as seen, while the single
    // offer above stayed new. With 2 s to go, the popup closes by itself.
    popup = open({Product(920), Product(930), Product(932)}, 2);
    EXPECT_EQ(countCards(popup), 3);
    Play(3);
    EXPECT_FALSE(popup->IsOpen());
    EXPECT_TRUE(SavedShopBuyRecord::IsConfirmed(920)) << "a list is its shelf";

    Reach(15);
    // Here the product ends long before the popup does, 2 s against 600 s, so the card has to take
    // its button away on its own.
    SavedShopBuyRecord::SetEndTime(930, TimeStamp::GetServerNow() + 2);
    popup = open({Product(930)}, 600);
    EXPECT_TRUE(popup->GetObject()->FindBelow("buttonBuy"));
    Play(3);
    EXPECT_FALSE(popup->GetObject()->FindBelow("buttonBuy")) << "the card's own time is over";
}

TEST_F(ShopTest, EachWayLeadsBackToWhereSomethingWasMissing) {
    // Pairs the place that sent the player to the shop with the popup that has to open on the way
    // back. From the lobby there is none to return to.
    for (const auto& [from, popup] : {std::pair(ShopEntryType::HeartPocket, PopupId::HeartPocket),
                                      {ShopEntryType::NightHeartPocket, PopupId::NightHeartPocket},
                                      {ShopEntryType::StartItem, PopupId::StageStart},
                                      {ShopEntryType::NickName, PopupId::Profile},
                                      {ShopEntryType::Lobby, PopupId::None}}) {
        Open(ShopTab::Gold, from);
        ASSERT_TRUE(SceneLoadingManager::IsSceneShown(SceneType::Shop));
        Press(Key::Escape);
        Play(0.5);
        EXPECT_FALSE(SceneLoadingManager::IsSceneShown(SceneType::Shop));
        EXPECT_EQ(PopupScene::GetOpenPopupCount() > 0, popup != PopupId::None) << EnumText(popup);
        // IsActive is asked only when a popup is expected. For None, the count above has already
        // shown that nothing is open.
        EXPECT_TRUE(popup == PopupId::None || PopupScene::IsActive(popup)) << EnumText(popup);
        PopupScene::CloseAllPopups();
        Play(0.2);
    }
}
