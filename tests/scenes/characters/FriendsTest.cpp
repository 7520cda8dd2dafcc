/*
 * Plays the friends screen as a player would: gives friends, charms and gold, opens the list, a
 * friend's page or the wardrobe, presses buttons by their object names and reads the texts that
 * result. Checks look both at the screen and at the saved block behind it, so a page that shows a
 * change it didn't save fails too. Ids tie the tests together: a friend's costumes have the ids
 * just after its own, so Maple + 1 is a costume of Maple. Tests that open the screen enter the
 * lobby first, and time has to be played on before a delayed change can be read.
 */
#include "tests/scenes/characters/Friends.h"
#include "engine/base/Clock.h"
#include "engine/widgets/Controls.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/Characters.h"
#include "rules/characters/LevelUp.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/shop/ObtainWays.h"
#include "rules/shop/ShopManager.h"
#include "scenes/characters/Wardrobe.h"
#include "scenes/rewards/PopupRewardCharacter.h"
#include "scenes/shop/ShopWays.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "ui/UICharacterZentilUnit.h"
#include "ui/UICostUnit.h"
#include "userdata/Reddots.h"
#include "util/TimeStamp.h"

using testing::HasSubstr;
using testing::StartsWith;

TEST_F(FriendsTest, TheListHasThoseWhoAreThereBeforeTheOthers) {
    EnterFromTitle();
    const auto& everybody = Table::Character.BaseCharacterIds;
    // The loop counts friends owned, not turns, so one who is there from the start doesn't leave
    // the number short of 12.
    for (int i = 0; Characters::GetOwnedCount() < 12; ++i) Own({everybody[size_t(i)]});
    Open(SceneType::Character);
    EXPECT_EQ(TextOf("labelCharCount"), fmt::format("12/{}", everybody.size()));
    const auto first = Characters::GetOwnedSorted(Characters::ChosenSort);
    // Line, cards, line, cards, heading, cards, line, cards, line, cards, line.
    EXPECT_EQ(Friends().FindListRowIndex(first[0]), 1);
    // The twelve fill the card rows 1 and 3. The heading then has row 4, so those still to come
    // begin at 5 and end at 9, the last card row before the closing line.
    EXPECT_EQ(Friends().FindListRowIndex(first[11]), 3);
    const auto toCome = Characters::GetNotOwnedSorted(Characters::ChosenSort);
    EXPECT_EQ(Friends().FindListRowIndex(toCome.front()), 5);
    EXPECT_EQ(Friends().FindListRowIndex(toCome.back()), 9);
    EXPECT_EQ(Friends().FindListRowIndex(Maple + 1), -1) << "a costume";

    const auto sort = Characters::ChosenSort;
    std::set<std::string> names;
    // Five clicks go once round the orders: each must give a new name, and the fifth must bring
    // back the order of the start.
    for (int click = 0; click < 5; ++click) {
        // The arrow is part of the name, so two orders that share a word on the button still count
        // as two.
        names.insert(TextOf("buttonSort") + (Find("objLow") ? " up" : Find("objHigh") ? " down" : ""));
        Find("buttonSort")->Get<Button>()->OnClick();
    }
    EXPECT_EQ(names.size(), 5);
    EXPECT_EQ(Characters::ChosenSort, sort) << "the first one again";
}

// Levels, grades and days are chosen so that the orders differ from one another. Clover and
// Bluebell share level 3 and stay in that sequence whether levels rise or fall, so a descending
// order must not simply be the ascending one reversed.
TEST_F(FriendsTest, TheOrderIsTheOneThatWasChosen) {
    const auto meet = [](int id, int level, int daysAgo) {
        Own({id});
        Block(id).level = level;
        // The meeting is dated back in whole days, as friends made within the same second would
        // leave the order by time undecided.
        Block(id).createdTime = TimeStamp::GetServerNow() - daysAgo * TimeStamp::SecondsPerDay;
    };
    // There already.
    for (const auto& [id, level, daysAgo] : {std::tuple(Clover, 3, 9), {Lily, 5, 8}, {Bluebell, 3, 7}})
        meet(id, level, daysAgo);
    meet(Maple, 4, 1);
    meet(Saffron, 1, 2);
    // Sunny has charms but isn't owned, so it belongs to the second list and must not push anybody
    // from that list's ends.
    Give(DataGroupType::Characterpart, Sunny, 3); // With charms it stands where the first level does.
    const std::pair<CharacterSortType, std::vector<int>> orders[] = {
        {CharacterSortType::GradeLow, {Clover, Bluebell, Lily, Maple, Saffron}},
        {CharacterSortType::GradeHigh, {Saffron, Maple, Lily, Clover, Bluebell}},
        {CharacterSortType::LevelLow, {Saffron, Clover, Bluebell, Maple, Lily}},
        {CharacterSortType::LevelHigh, {Lily, Maple, Clover, Bluebell, Saffron}},
        {CharacterSortType::TimeRecent, {Maple, Saffron, Bluebell, Lily, Clover}}};
    for (const auto& [order, friends] : orders) {
        EXPECT_EQ(Characters::GetOwnedSorted(order), friends) << int(order);
        const auto toCome = Characters::GetNotOwnedSorted(order);
        // Of the five orders only GradeHigh turns round those who are still to come. The others,
        // LevelHigh included, run from Thistle to Lunaria.
        const bool isDescending = order == CharacterSortType::GradeHigh;
        EXPECT_EQ(toCome.front(), isDescending ? Snapdragon : Thistle);
        EXPECT_EQ(toCome.back(), isDescending ? Thistle : Lunaria);
    }
}

TEST_F(FriendsTest, AFriendGrows) {
    EnterFromTitle();
    Own({Maple, Maple + 1, Maple + 2});
    // The first step takes 3 of the 9 charms and the second asks for 4 of the 6 left. Charms are
    // thus never short, and the second click can fail for want of gold alone.
    Block(Maple).partCount = 9;
    Set(FixedItemId::Gold, 100); // Exactly enough.
    Open(SceneType::Character, SceneParam{1, Maple});
    // The button is looked up at each call, since the page changes with the level. The short wait
    // lets the texts show the new state before they are read.
    const auto levelUp = [] {
        Find("buttonLevelUp")->Get<Button>()->OnClick();
        Play(0.1);
    };
    EXPECT_THAT(TextOf("labelCurAbility"), StartsWith("19%"));
    EXPECT_EQ(TextOf("spritePieceGauge"), "9/3");
    EXPECT_THAT(TextOf("buttonLevelUp"), HasSubstr("100"));
    levelUp();
    EXPECT_EQ(TextOf("labelLevel"), "Level 2");
    EXPECT_TRUE(Find("objGradeLevelUpFx")->FindBelow("three")) << "each grade has flowers of its own";
    EXPECT_FALSE(Find("objGradeLevelUpFx")->FindBelow("one"));
    EXPECT_THAT(TextOf("labelCurAbility"), StartsWith("20.8%"));
    EXPECT_EQ(TextOf("spritePieceGauge"), "6/4");
    EXPECT_THAT(TextOf("buttonLevelUp"), HasSubstr("200"));
    EXPECT_EQ(RewardManager::GetGold(), 0);
    levelUp();
    // A refused step must leave the level as it was. The gold is 0 here, while 200 is asked.
    EXPECT_EQ(Block(Maple).level, 2);
    EXPECT_TRUE(PopupScene::IsActive(PopupId::NotEnoughGoods));
    PopupScene::CloseAllPopups();

    auto& maple = Block(Maple);
    // The block is changed directly to one level below the highest, which saves paying for the
    // steps between.
    maple.level = Characters::GetMaxLevel(Maple) - 1;
    // The cost has to be asked for after the level is set, because it belongs to the level the
    // friend has at that moment.
    const auto* next = Characters::GetLevelUpState(Maple).next;
    // Seven charms more than the last step needs. With no level left to spend them on, they become
    // gold: 560, or 80 for each. The purse holds just the price, so the 560 can come from nothing
    // else.
    maple.partCount = next->PartCount + 7;
    Set(FixedItemId::Gold, next->ReqGold);
    levelUp();
    EXPECT_EQ(Block(Maple).partCount, 0);
    EXPECT_EQ(RewardManager::GetGold(), 560) << "the charms that were left";
    EXPECT_FALSE(Find("buttonLevelUp"));
    EXPECT_TRUE(Find("labelLevelMax"));
    // The mark outlasts the growth on the page that is already open. Opening the page anew takes
    // it away.
    EXPECT_TRUE(UserData::HasReddot(ReddotType::Character, Maple)) << "it could grow";
    Open(SceneType::Character, SceneParam{1, Maple});
    EXPECT_FALSE(UserData::HasReddot(ReddotType::Character, Maple));
}

TEST_F(FriendsTest, NobodyIsSentToAShopThatIsStillClosed) {
    Reach(11);
    EnterFromTitle();
    Own({Maple});
    Block(Maple).partCount = 9;
    // The step costs 100, so 30 in the purse leaves the 70 that the notice names.
    Set(FixedItemId::Gold, 30);
    Open(SceneType::Character, SceneParam{1, Maple});
    Find("buttonLevelUp")->Get<Button>()->OnClick();
    const auto* notice = PopupScene::GetOpenPopup<BasePopup>(PopupId::Notify);
    ASSERT_TRUE(notice);
    EXPECT_EQ(notice->GetObject()->FindBelow("labelMsg")->Get<Label>()->Text(), "Still missing: Gold × 70.");
    PopupScene::CloseAllPopups();

    Find("buttonWardrobe")->Get<Button>()->OnClick();
    // The first price in the wardrobe is pressed with too little gold, which leaves a purchase
    // unfinished before the shop is visited.
    Find("uiPanelSelectSkin")->GetBelow<UICostUnit>()->GetObject()->Get<Button>()->OnClick();
    // The shop opens only now, while the wardrobe is still on the screen, so the way there and
    // back can be tried with the failed purchase behind it.
    Reach(25);
    ShopWays::OpenShop(ShopTab::Gold, ShopEntryType::Character, 0);
    Play(0.5);
    Press(Key::Escape);
    Play(0.5);
    EXPECT_EQ(PopupScene::GetOpenPopupCount(), 0) << "the costume that he couldn't buy isn't offered again";
}

// Nobody is given Maple here, so the table should point at the first level. The first round checks
// her page, the second the page to its right, where the table must have followed.
TEST_F(FriendsTest, TheTableOfLevelsTurnsWithThePage) {
    EnterFromTitle();
    Open(SceneType::Character, SceneParam{1, Maple});
    Find("buttonLevels")->Get<Button>()->OnClick();
    for (int page = 0; page < 2; ++page) {
        Play(0.5);
        EXPECT_EQ(TextOf("labelSkillDesc"), TextOf("labelCurAbility")) << "who isn't there yet has the first level";
        Find("buttonRight")->Get<Button>()->OnClick();
    }
}

TEST_F(FriendsTest, EachWayLeadsBackWhereItBegan) {
    EnterFromTitle();
    Own({Maple});
    Open(SceneType::Character);
    // The card is asked for by row and id, so its row in the list has to be found first.
    const int row = Friends().FindListRowIndex(Clover);
    Friends().FindListUnit(row, Clover)->GetObject()->Get<Button>()->OnClick();
    Play(0.5);
    EXPECT_EQ(TextOf("labelName"), "Clover");
    Press(Key::Escape);
    EXPECT_TRUE(Find("labelCharCount")) << "from the list to a friend, and back to the list";
    // An id without a character. Asking for its page must leave the list where it is.
    constexpr int nobody = 999'900;
    Friends().ShowCharacterDetail(nobody);
    EXPECT_TRUE(Find("labelCharCount")) << "a page with nobody on it would have dead buttons";

    // From here the way is longer: page, shop, page, lobby. The shop must return to Maple's page
    // and not to the list, and the next Escape leaves the screen.
    Friends().ShowCharacterDetail(Maple);
    Find("buttonSelected")->Get<Button>()->OnClick();
    ShopWays::OpenShop(ShopTab::Gold, ShopEntryType::Character, 0);
    Play(0.5);
    EXPECT_EQ(GameManager::GetCurrentSceneType(), SceneType::Shop);
    Press(Key::Escape);
    Play(0.5);
    EXPECT_EQ(TextOf("labelName"), "Maple");
    Press(Key::Escape);
    Play(0.5);
    EXPECT_FALSE(SceneLoadingManager::IsSceneShown(SceneType::Character));
    // The button pressed on her page made Maple the companion, so it is she who stands on the map.
    EXPECT_THAT(Animal()->GetObject()->Name, StartsWith("Maple"));
}

// ---- Costumes ----

TEST_F(FriendsTest, TheCompanionWearsWhatItsKindPutsOn) {
    EnterFromTitle();
    Own({Maple, Maple + 1});
    UserData::SetMainCharacter(Maple);
    // The third number opens the wardrobe together with the page.
    Open(SceneType::Character, SceneParam{1, Maple, 1});
    Play(0.5);
    // The button sits on the parent of the cell's object. FAIL leaves without a value, so this
    // must stay a function that returns nothing.
    const auto tap = [](int costume) {
        for (auto* cell : Friends().GetObject()->GetAllBelow<UICharacterSkinListUnit>())
            if (cell->GetRow()->Id == costume) return cell->GetObject()->Parent()->Get<Button>()->OnClick();
        FAIL() << costume << " is not in the wardrobe";
    };
    // The flag is cleared by hand, so that what is read below comes from the taps and not from the
    // setting up above.
    PlayState::MainCharacterChanged = false;
    tap(Maple);
    EXPECT_FALSE(PlayState::MainCharacterChanged) << "worn already";
    tap(Maple + 1);
    EXPECT_EQ(UserData::GetMainCharacterId(), Maple + 1);
    EXPECT_TRUE(PlayState::MainCharacterChanged);
    // A costume not yet owned opens its preview, and the one worn before stays on.
    tap(Maple + 2);
    EXPECT_EQ(Block(Maple).skin, Maple + 1);
    EXPECT_TRUE(PopupScene::IsActive(PopupId::SkinPreview)) << "it isn't the player's yet";
    PopupScene::CloseAllPopups();

    // A single Escape closes the wardrobe only.
    Press(Key::Escape);
    Play(0.5);
    EXPECT_FALSE(Find("uiPanelSelectSkin"));
    EXPECT_TRUE(Find("labelIntroduce")) << "the friend's page stays";
}

TEST_F(FriendsTest, WhoWoreACostumeThatIsGoneStandsThereWithoutIt) { // A patch may have taken it.
    EnterFromTitle();
    Own({Maple});
    // An id that has no row any more. The page must fall back on the friend itself.
    Block(Maple).skin = Maple + 99;
    Open(SceneType::Character, SceneParam{1, Maple});
    EXPECT_EQ(TextOf("labelName"), "Maple");
}

TEST_F(FriendsTest, ANewCostumeIsTriedOn) {
    EnterFromTitle();
    Own({Maple, Maple + 1});
    auto* popup = PopupScene::Open<PopupPurchaseSkinInfo>(PopupId::PurchaseSkinInfo);
    popup->Setup(Maple + 1, true);
    // The costume can be put on once its reveal has finished, so the test waits for that and not
    // for a fixed time.
    PlayUntil([&] { return !popup->IsRevealPlaying(); });
    popup->CallMethod("OnClicked_Equip");
    Play(0.6);
    EXPECT_EQ(Block(Maple).skin, Maple + 1);
    EXPECT_TRUE(Find("uiPanelSelectSkin")) << "its friend stands before the wardrobe";
    // The mark is still there while the costume is on show. It goes when the page is turned, and
    // must go for the friend who was left, not for the one who comes.
    EXPECT_TRUE(UserData::HasReddot(ReddotType::Character, Maple + 1));
    Find("buttonRight")->Get<Button>()->OnClick();
    EXPECT_FALSE(UserData::HasReddot(ReddotType::Character, Maple + 1)) << "seen, though the next friend has come";
    for (int step = 0; step < 2; ++step) {
        Press(Key::Escape);
        Play(0.5);
    }
    EXPECT_FALSE(SceneLoadingManager::IsSceneShown(SceneType::Character)) << "also when the screen was just made";
}

// The wardrobe stays open while the purse is filled, so the price has to change its colour without
// being opened again.
TEST_F(FriendsTest, PricesInTheWardrobeFollowThePurse) {
    EnterFromTitle();
    Open(SceneType::Character, SceneParam{1, Clover, 1});
    const auto colorOfPrice = [] {
        return Find("uiPanelSelectSkin")->GetBelow<UICostUnit>()->GetObject()->GetBelow<Label>()->GetColor();
    };
    EXPECT_NE(colorOfPrice(), Color::White);
    Set(FixedItemId::Gold, 5'000);
    Play(0.1);
    EXPECT_EQ(colorOfPrice(), Color::White);
}

// The clock is held still at two moments, 3 s before the offer ends and 1 s after, so the time
// spent on playing frames doesn't count.
TEST_F(FriendsTest, AnOfferEndsWhileOneLooks) {
    EnterFromTitle();
    const Table::tb_Character* costume = nullptr; // One that comes with the running pass.
    // The loop runs to its end, so the last costume with an end is taken. An end of 0 means that
    // there is none.
    for (const auto& [id, row] : Table::Character.GetRows())
        if (!row.IsBase() && Characters::GetObtainState(row).end != 0) costume = &row;
    ASSERT_TRUE(costume);
    const int end = Characters::GetObtainState(*costume).end;
    // The clock moves by the time left less 3 s: with the end at 5000 and the server at 1000 it
    // goes 3997 s ahead.
    const auto before = Clock::Now() + std::chrono::seconds(end - 3 - TimeStamp::GetServerNow());
    Clock::Follow([before] { return before; });
    Own({costume->ReferenceId});
    Open(SceneType::Character, SceneParam{1, costume->ReferenceId, 1});
    Play(0.5);
    // The cell is looked up anew at each call, in case the list was rebuilt. It throws, because
    // FAIL can't be used in a function that returns a value.
    const auto cell = [&] {
        for (auto* each : Friends().GetObject()->GetAllBelow<UICharacterSkinListUnit>())
            if (each->GetRow() == costume) return each->GetObject();
        throw std::runtime_error("its cell has gone");
    };
    EXPECT_EQ(cell()->FindBelow("labelRemainTime")->Get<Label>()->Text(), "00:03");
    EXPECT_FALSE(cell()->FindBelow("labelExpire"));
    Clock::Follow([later = before + std::chrono::seconds(4)] { return later; });
    Play(0.1);
    EXPECT_FALSE(cell()->FindBelow("labelRemainTime"));
    EXPECT_TRUE(cell()->FindBelow("labelExpire"));
    // The clock is shared by the whole process. Without this the tests that follow would run at a
    // time that stands still.
    Clock::Follow({});
}
