// The currency bar, with a player of its own and a clock that stands still until a test moves it.
#include "engine/base/Clock.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/WidgetInput.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardTexts.h"
#include "rules/goods/SavedItem.h"
#include "rules/goods/Stars.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "tables/Buff.h"
#include "tables/Const.h"
#include "tables/Item.h"
#include "tests/ui/Fixture.h"
#include "ui/UIHudUnit.h"
#include "ui/UIMoney.h"
#include "userdata/UserData.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"

using testing::ElementsAre;
using testing::IsEmpty;

// Puts the game's currency bar under a view of its own, gives the player goods through
// RewardManager and reads the result back from the labels and active slots. The bar renews its
// times while frames run, so moving the clock alone isn't enough: PassSeconds does both, and Texts
// runs one frame before it reads. The clock and the tables are set before the player's data is
// loaded, and the clock is handed back at the end.
class MoneyTest : public PopupTest {
protected:
    void SetUp() override {
        // The function reads now through the test itself, so TearDown must replace it before the
        // test is destroyed.
        Clock::Follow([this] { return Clock::Moment(now); });
        Table::Item.Load("Id,Type,MaxCount,UiMaxCount\n1,itemType_GOLD,9999999,99999\n2,itemType_HEART,,\n"
                         "3,itemType_SKINPART,,\n4,itemType_DIAMOND,,\n5,itemType_NHEART,,\n8,itemType_PASSCOIN,,\n");
        Table::Item.PostLoad();
        Table::Buff.Load("Id,ItemId,Minute\n20000060,2,60\n");
        Table::Const.Load(
            "ID,Value\nMaxHeart,5\nMaxHeartWithPass,8\nHeartRefillMinutes,20\nNightHeartRefillMinutes,30\n"
            "TowerTicketRefillMax,3\nOccupyHeartRefillMax,5\nMaxFreeOccupyHeart,5\nMaxPaidOccupyHeart,9\n"
            "ShopOpenStage,4\n");
        Table::Locale.Load("AliasID,Value\nHEARTS_FULL,Full\nSHOP_LOCKED,Opens at stage {0}\n");
        PopupTest::SetUp();
        // Needs the database that PopupTest::SetUp opens.
        UserData::LoadSavedData();
        RewardManager::Initialize();

        view = MakeView();
        view->Add<InputDispatcher>();
        bar = Instantiate(Content::Load<Template>("UI/Money")->Root(), view)->Get<UIMoney>();
    }
    void TearDown() override {
        // The view goes first, while the timers and the popup host that its widgets may use still
        // exist.
        DestroyNow(view);
        TimerManager::Clear();
        PopupTest::TearDown();
        Clock::Follow({});
    }

    // The bar as the player reads it, from left to right.
    std::vector<std::string> Texts() const {
        Application::Turn();
        std::vector<std::string> texts;
        for (const Label* label : bar->GetObject()->GetAllBelow<Label>()) texts.push_back(label->Text());
        return texts;
    }
    // The names come in the order of the template, whatever order the currencies were asked for.
    std::vector<std::string> Slots() const {
        std::vector<std::string> names;
        for (const SceneObject* slot : bar->GetObject()->FindChild("grid")->Children())
            if (slot->IsActive()) names.push_back(slot->Name);
        return names;
    }
    const SceneObject* Find(std::string_view path) const { return bar->GetObject()->FindChild(path); }
    // Goes second by second with 60 frames each, as a running game would. A test that wants to
    // leap adds to now directly and then passes one second, so that the bar notices.
    void PassSeconds(int seconds) {
        for (int i = 0; i < seconds; ++i) {
            now += std::chrono::seconds(1);
            Wait(1);
        }
    }

    std::chrono::sys_seconds now = std::chrono::sys_days(std::chrono::year(2026) / 3 / 4);
    SceneObject* view = nullptr;
    UIMoney* bar = nullptr;
};

TEST_F(MoneyTest, ShowsWhatAScreenAsksFor) {
    bar->ResetForScene(SceneType::Lobby);
    EXPECT_THAT(Slots(), IsEmpty());
    RewardManager::AddGold(12450, MorvLogType::None, {});
    // The outcome is shared by the whole program. Stars waiting in it are held back from the
    // number shown, so it is cleared to see all 57.
    IngameState::Outcome.addedStars = 0;
    RewardManager::AddStars(57, MorvLogType::None, {});
    for (GoodsType goods : {GoodsType::Heart, GoodsType::Diamond, GoodsType::Gold, GoodsType::Star})
        bar->ShowCurrency(goods, true);
    EXPECT_THAT(Slots(), ElementsAre("uiHeart", "gold", "diamonds", "uiStarAdventure"));

    // Hides the slots of the last screen. The gold added next must be there when its slot returns:
    // 12450 + 250 = 12,700.
    bar->ResetForScene(SceneType::Shop);
    RewardManager::AddGold(250, MorvLogType::None, {}); // While its slot is hidden.
    for (GoodsType goods : {GoodsType::Gold, GoodsType::Diamond, GoodsType::SummonTicket})
        bar->ShowCurrency(goods, false);
    EXPECT_THAT(Texts(), ElementsAre("12,700", "0", "0"));
    EXPECT_THAT(Slots(), ElementsAre("gold", "diamonds", "thread"));
    EXPECT_FALSE(Find("grid/gold/plus")->IsActive());
    EXPECT_TRUE(Find("grid/diamonds/plus")->IsActive());
    // This plus stays active but is scaled to nothing, unlike that of the gold, which is switched
    // off.
    EXPECT_EQ(Find("grid/diamonds/plus")->LocalScale().x, 0);
    bar->ShowCurrency(GoodsType::Gold, true); // Shown already.
    EXPECT_FALSE(Find("grid/gold/plus")->IsActive());
    // The shop doesn't take the star slot in, so the three slots stay as they are.
    bar->ShowCurrency(GoodsType::Star, false);
    EXPECT_EQ(Slots().size(), 3u);
}

TEST_F(MoneyTest, ShowsWhatItsTemplateHas) {
    auto* small = Instantiate(Template::Read(R"({ "UIMoney": {}, "children": [
        { "name": "gold", "children": [ { "name": "labelGold", "Label": {} } ] } ] })",
                                             "test")
                                  ->Root(),
                              view)
                      ->Get<UIMoney>();
    small->ResetForScene(SceneType::Lobby);
    // Goes through the currencies up to NHeart although the template has a slot for gold alone. A
    // missing part must be passed over.
    for (int goods = 0; goods <= int(GoodsType::NHeart); ++goods) small->ShowCurrency(GoodsType(goods), true);
    small->ShowGoldCount(1234);
    small->OnStarArrived();
    EXPECT_EQ(small->GetStarTarget(), nullptr);
    bool isPulseOver = false;
    small->PlayBarPulse(Action([&] { isPulseOver = true; }));
    // Without a grid there is nothing to animate, so the callback has to come at once and not be
    // lost.
    EXPECT_TRUE(isPulseOver);
    EXPECT_EQ(small->GetObject()->GetBelow<Label>()->Text(), "1,234");
}

TEST_F(MoneyTest, FollowsTheGoodsThatItShows) {
    bar->ResetForScene(SceneType::Lobby);
    bar->ShowCurrency(GoodsType::Gold, true);
    // Compared with what was there before, so the test doesn't depend on the gold a new player
    // begins with.
    const std::string before = Texts().front();
    RewardManager::AddGold(250, MorvLogType::None, {});
    EXPECT_NE(Texts().front(), before);
    EXPECT_EQ(Texts().front(), RewardTexts::FormatGoodsCount(ItemType::Gold, RewardManager::GetGold()));
    // Changes the number shown and not the gold that the player owns.
    bar->ShowGoldCount(1234);
    EXPECT_THAT(Texts(), ElementsAre("1,234"));
    bar->ShowCurrency(GoodsType::Diamond, true);
    RewardManager::ApplyItem(ItemApplyMode::Set, FixedItemId::Diamond, 20, MorvLogType::None, {});
    EXPECT_EQ(Texts().back(), "20");

    int ended = 0;
    bar->PlayBarPulse(Action([&] { ++ended; }));
    Wait(0.1f);
    EXPECT_GT(Find("grid")->LocalScale().x, 1);
    bar->PlayBarPulse(Action([&] { ended += 10; }));
    Wait(1);
    // The second pulse takes the place of the first, whose callback is dropped; both together
    // would give 11.
    EXPECT_EQ(ended, 10);
    EXPECT_EQ(Find("grid")->LocalScale(), Vector3(1, 1, 1));
}

TEST_F(MoneyTest, CountsStarsAsTheyFlyIn) {
    RewardManager::AddStars(120, MorvLogType::None, {});
    IngameState::Outcome.addedStars = 3;
    bar->ResetForScene(SceneType::Lobby);
    bar->ShowCurrency(GoodsType::Star, true);
    // Three of the 120 stars are still to fly in, so 117 are shown.
    EXPECT_THAT(Texts(), ElementsAre("117"));
    // The waiting stars pass from the outcome to the bar. The number must not jump in between, and
    // each arrival then adds one.
    bar->AwaitStars(std::exchange(IngameState::Outcome.addedStars, 0));
    EXPECT_THAT(Texts(), ElementsAre("117")) << "they fly";
    for (int i = 0; i < 3; ++i) bar->OnStarArrived();
    EXPECT_THAT(Texts(), ElementsAre("120"));
    EXPECT_GT(bar->GetStarTarget()->LocalScale().x, 1);
    Wait(0.5f);
    EXPECT_EQ(bar->GetStarTarget()->LocalScale(), Vector3(1, 1, 1));
}

TEST_F(MoneyTest, HeartsComeBackWithTime) {
    bar->ResetForScene(SceneType::Lobby);
    bar->ShowCurrency(GoodsType::Heart, true);
    EXPECT_THAT(Texts(), ElementsAre("5", "Full"));
    RewardManager::AddHeart(-1, MorvLogType::None, {});
    EXPECT_THAT(Texts(), ElementsAre("4", "20:00"));
    // Leaves 3 seconds of the 20 minutes; the second that passes next brings it to 2.
    now += std::chrono::seconds(20 * 60 - 3);
    PassSeconds(1);
    EXPECT_THAT(Texts(), ElementsAre("4", "00:02"));
    // Goes beyond the end of the wait, so that a heart is due when the refill is applied.
    PassSeconds(4);
    RewardManager::ApplyHeartRefill(); // As the game does each second.
    EXPECT_THAT(Texts(), ElementsAre("5", "Full"));
}

TEST_F(MoneyTest, HeartsWithoutEndRunOut) {
    bar->ResetForScene(SceneType::Lobby);
    bar->ShowCurrency(GoodsType::Heart, true);
    UserData::SavedBuff::AddBuff(FixedItemId::Heart, 60);
    // The endless hearts hide the count, so the time is the one text left. Hours are written only
    // while there are any.
    EXPECT_THAT(Texts(), ElementsAre("01:00:00"));
    PassSeconds(2);
    EXPECT_THAT(Texts(), ElementsAre("59:58"));
    now += std::chrono::hours(1);
    PassSeconds(1);
    EXPECT_THAT(Texts(), ElementsAre("5", "Full"));

    PlayState::LobbyNightMode = true;
    PassSeconds(1);
    EXPECT_THAT(Texts(), ElementsAre("5", "Full"));
    EXPECT_TRUE(Find("grid/uiHeart/objNightHeart")->IsActive());
    EXPECT_FALSE(Find("grid/uiHeart/objNormal")->IsActive());
    // Belongs to the whole program, so it is put back for the tests that follow.
    PlayState::LobbyNightMode = false;
}

TEST_F(MoneyTest, ButtonsCountDownToTheirEnd) {
    SceneObject* unit = Instantiate(Template::Read(R"({ "name": "unit", "UIHudUnit": {}, "children": [
        { "name": "labelTime", "Label": {} }, { "name": "labelComplete", "Label": {} },
        { "name": "spriteIcon", "SpriteWidget": {} }, { "name": "objReddot" } ] })",
                                                   "test")
                                        ->Root(),
                                    view);
    auto* hud = unit->Get<UIHudUnit>();
    auto* time = unit->Child(0)->Get<Label>();
    // One second above half an hour: the colour is still the normal one at 30:01 and changes at
    // 30:00.
    const int end = TimeStamp::GetServerNow() + 1801;
    std::vector<unsigned> clicked;
    const UIHudUnit::Clicked onClick = [&](int id, unsigned endTime) { clicked = {unsigned(id), endTime}; };
    TimerManager::SetTimer("Event", end);
    hud->Setup("Icons/Gift", 7, unsigned(end), true, "Event", onClick);
    EXPECT_EQ(time->Text(), "30:01");
    const Color normal = time->GetColor();
    PassSeconds(1);
    EXPECT_EQ(time->Text(), "30:00");
    EXPECT_FALSE(time->GetColor() == normal);
    now += std::chrono::hours(1);
    PassSeconds(1);
    EXPECT_FALSE(time->GetObject()->IsActive());
    EXPECT_TRUE(unit->Child(1)->IsActive());

    // Calls the handler by its name, without a touch. The click must hand back the id and the end
    // time given to Setup.
    hud->CallMethod("OnClicked_HUD");
    EXPECT_THAT(clicked, ElementsAre(7u, unsigned(end)));
    hud->Setup("Icons/Gift", 7, unsigned(end), false, "Event", onClick); // Past.
    // No frame has run since Setup, so an end that is already past must show at once.
    EXPECT_TRUE(unit->Child(1)->IsActive());
}

TEST_F(MoneyTest, TellsWhenTheShopOpens) {
    bar->ResetForScene(SceneType::Lobby);
    bar->ShowCurrency(GoodsType::Gold, true);
    // Lets the slot find its place before Tap reads the position of the plus.
    Wait(0.1f);
    Tap(Find("grid/gold/plus"), view->Get<Camera>());
    const auto labels = host->GetObject()->GetAllBelow<Label>();
    // The 4 comes from ShopOpenStage in the table and fills the {0} of the text. The host has
    // other labels too, so one match is enough.
    EXPECT_TRUE(std::ranges::any_of(labels, [](const Label* label) { return label->Text() == "Opens at stage 4"; }));
}
