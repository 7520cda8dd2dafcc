// The small widgets that screens and popups are put together from, as their templates in content/UI show them.
#include "engine/animation/Clip.h"
#include "engine/base/Files.h"
#include "engine/content/Content.h"
#include "engine/widgets/Controls.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/SavedCharacter.h"
#include "scenes/options/UISimpleSlider.h"
#include "scenes/options/UISlotLanguage.h"
#include "scenes/passes/UIAnimationController.h"
#include "scenes/profile/ProfileCells.h"
#include "scenes/quests/UIReward.h"
#include "tables/Buff.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Grade.h"
#include "tables/Item.h"
#include "tables/Locale.h"
#include "tables/Profile.h"
#include "tests/engine/widgets/Stage.h"
#include "ui/AnimatedButton.h"
#include "ui/UICharacterAbilityStat.h"
#include "ui/UICostUnit.h"
#include "ui/UIProfile.h"
#include "ui/UISlotCharacter.h"
#include "ui/UISlotItem.h"
#include "ui/UITab.h"
#include "ui/UITimer.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// Gives each test small tables, an empty user database and a panel to put widgets on. The rows are
// picked for their differences, and the expected texts and sprites below follow from them, so a
// changed row changes several tests.
class CommonWidgetsTest : public WidgetTest {
protected:
    void SetUp() override {
        WidgetTest::SetUp();
        // The real English texts, which the content build has to have written before these tests
        // run.
        Load(Table::Locale, Files::Read("build/content/Locale/en.csv").Text());
        Load(Table::Item, "Id,Type,Atlas,Icon\n1,itemType_GOLD,Items,Gold\n900,itemType_PACKAGE,Items,Package_1\n"
                          "10000030,itemType_BUFF,Items,Heart\n701,itemType_PHOTO_ALBUM_PIECE,Items,AlbumPiece\n");
        // Left without rows, so the "30 min" that a slot shows for item 10'000'030 doesn't come
        // from a row here.
        Load(Table::Buff, "Id,ItemId,Minute\n");
        Load(Table::PhotoAlbum, "Id,PieceNumber\n701,4\n");
        Load(Table::Grade, "Id,MaxLevel\n1,15\n3,25\n");
        // Three abilities: a percentage, an amount, and one with neither icon nor value, for which
        // a card has nothing to show.
        Load(Table::CharacterAbility, "Id,Icon,SkinLocale,BaseStat,AddStat10\n"
                                      "1,Ability_PlayAddPercent,ABILITY_SKIN_PERCENT,5,\"0,1,1\"\n"
                                      "2,Ability_LampAddCount,ABILITY_SKIN_AMOUNT,2,\n3,,ABILITY_SKIN_AMOUNT,0,\n");
        // 100101 is a costume of 100100, as its ReferenceId tells, with an ability and a grade of
        // its own but no bonuses. 100200 is an animal without bonuses.
        Load(Table::Character, "Id,ReferenceId,Ability,Grade,Atlas,Icon,Active,BonusIngameType,BonusIngameValue\n"
                               "100100,100100,1,1,Portraits,Maple,1,\"TOWER,NIGHT\",\"5,10\"\n"
                               "100101,100100,2,3,Portraits,Maple_Host,1,,\n"
                               "100200,100200,3,1,Portraits,Lily,1,,\n");
        Load(Table::Profile, "Id,ProfileType,GetType,Atlas,Icon,DecoDirection,DecoAtlas,DecoIcon,Active\n"
                             "1,profileType_IMAGE,getType_DEFAULT,Profile,Picture_Bee,None,,,1\n"
                             "2,profileType_IMAGE,getType_DEFAULT,Profile,Picture_Lily,None,,,1\n"
                             "10001,profileType_FRAME,getType_DEFAULT,Profile,Frame_Leaves,None,,,1\n"
                             "10002,profileType_FRAME,getType_SHOP,Profile,Frame_Crown,Top,Marks,Bonus,1\n"
                             "20001,profileType_BACKGROUND,getType_SHOP,Profile,Background_Lake,None,,,1\n");
        // A run that broke off may have left its folder behind, and its saved data would leak into
        // this one.
        std::filesystem::remove_all(folder);
        UserData::OpenDatabase(folder);
        UserData::LoadSavedData();
    }
    void TearDown() override {
        // Widgets go before the database they may still read, and the database is closed before
        // its files are removed.
        WidgetTest::TearDown();
        UserData::Database().Close();
        std::filesystem::remove_all(folder);
    }
    // In here Table is the type of the argument and hides the namespace of that name. PostLoad has
    // to follow Load, when the rows are there.
    template <class Table> static void Load(Table& table, std::string_view csv) {
        table.Load(csv);
        table.PostLoad();
    }

    template <class T> T* MakeWidget(std::string_view name) {
        // Instantiated below the panel and given one turn to start. The component is looked for on
        // the template's root, not further down.
        SceneObject* object =
            Instantiate(Content::Load<Template>(fmt::format("UI/{}", name))->Root(), panel->GetObject());
        Turn();
        return object->Get<T>();
    }
    // A part that can be seen, by its name; none when it is hidden.
    static SceneObject* Seen(const Component* widget, std::string_view name) {
        // FindBelow gives the first visible match, so where several parts share a name, as in
        // tabs, the result is the one that is shown.
        return widget->GetObject()->FindBelow(name);
    }
    static std::string TextOf(const Component* widget, std::string_view name) {
        const SceneObject* object = Seen(widget, name);
        // A misspelt name reads as "(hidden)" too, so a check for a hidden part is worth more when
        // another case shows the same part.
        return object ? object->Get<Label>()->Text() : "(hidden)";
    }
    static std::string SpriteOf(const Component* widget, std::string_view name) {
        const SceneObject* object = Seen(widget, name);
        return object ? object->Get<SpriteWidget>()->SpriteName() : "(hidden)";
    }
    // The row must exist, since the result is used without a check: pass ids from the table in
    // SetUp.
    static const Table::tb_Character& Animal(int id) { return *Table::Character.TryGetCharacterById(id); }

    Action Say(std::string word) {
        // The word is kept by copy, so a temporary may be passed; the list is reached through the
        // fixture.
        return [this, word] { said.push_back(word); };
    }
    std::vector<std::string> said;
    // The process id keeps test processes that run side by side out of each other's database.
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("widgets-{}", getpid());
};
}

TEST_F(CommonWidgetsTest, SlotShowsEveryKindOfReward) {
    using enum DataGroupType;
    auto* slot = MakeWidget<UISlotItem>("SlotItem");
    struct Case {
        DataGroupType type;
        int id, count;
        std::string count_, icon, box, part, grade, album;
    };
    // The same word that TextOf and SpriteOf give for a hidden part, so one comparison covers both
    // shown and hidden.
    const std::string none = "(hidden)";
    // Each hides what the one before has shown.
    for (const Case& c : {Case{Item, 1, 1500, "1,500", "Gold", none, none, none, none},
                          Case{Item, 1, 0, none, "Gold", none, none, none, none},
                          Case{Item, 10'000'030, 1, "30 min", "Heart", none, none, none, none},
                          Case{Item, 701, 2, "2", "AlbumPiece", none, none, none, "4"},
                          Case{Item, 900, 1, none, none, "Package_1", none, none, none},
                          Case{Characterpart, 100'101, 7, "7", "Maple_Host", none, "CharacterPart_3", "Grade_2", none},
                          Case{Character, 100'100, 1, none, "Maple", none, none, "Grade_0", none},
                          Case{Profile, 10'002, 1, none, "Frame_Crown", none, none, none, none}}) {
        // Names the failing case by its id. Item 1 comes up twice, with a count and without.
        SCOPED_TRACE(c.id);
        slot->SetItem(c.type, c.id, c.count, {}, SlotLook::Boxes);
        // Counts get a thousands separator, and 0 hides the label. A buff shows its time instead,
        // while the package, the animal and the frame hide their count of 1.
        EXPECT_EQ(TextOf(slot, "labelCount"), c.count_);
        EXPECT_EQ(SpriteOf(slot, "icon"), c.icon);
        // A package has its own, separate sprite, and the usual icon is hidden for it.
        EXPECT_EQ(SpriteOf(slot, "spriteBoxIcon"), c.box);
        EXPECT_EQ(SpriteOf(slot, "spritePart"), c.part);
        EXPECT_EQ(slot->IsPieceShown(), c.part != none);
        // Grade sprites count from 0: a grade of 3 in the table shows Grade_2, and a grade of 1
        // shows Grade_0. The number in CharacterPart_3 is not shifted like this.
        EXPECT_EQ(SpriteOf(slot, "spriteGrade"), c.grade);
        EXPECT_EQ(TextOf(slot, "labelAlbumPieceNumber"), c.album);
    }
}

TEST_F(CommonWidgetsTest, SlotGreysWhatThePlayerLacksAndTakesTouchesWithAnActionOnly) {
    auto* slot = MakeWidget<UISlotItem>("SlotItem");
    // Makes the player own 100100, while 100200 stays missing.
    UserData::SavedCharacter::GetSavedCharacterWithDefaultData(100'100)->Activate(MorvLogType::Init);
    // Every call also gives the slot a click action, so the last one made is what the first tap
    // below runs.
    const auto isGrey = [&](int id, SlotLook look) {
        slot->SetItem(DataGroupType::Character, id, 1, Say("click"), look);
        return Seen(slot, "icon")->Get<SpriteWidget>()->UsesDisabledLook();
    };
    EXPECT_TRUE(isGrey(100'200, SlotLook::GreyWhenNotOwned));
    // The plain look doesn't ask who owns the animal, though the player lacks this one.
    EXPECT_FALSE(isGrey(100'200, SlotLook::Plain));
    EXPECT_FALSE(isGrey(100'100, SlotLook::GreyWhenNotOwned));
    // A costume is saved with its animal, so ownership of 100101 has to be found through 100100.
    UserData::SavedCharacter::AddSkin(100'100, 100'101, MorvLogType::Init, {});
    EXPECT_FALSE(isGrey(100'101, SlotLook::GreyWhenNotOwned)) << "the player's costume";

    Tap({0, 0});
    EXPECT_THAT(said, ElementsAre("click"));
    // Set without an action, the slot must forget the earlier one, or this tap would say "click"
    // again.
    slot->SetItem(DataGroupType::Item, 1, 5);
    Tap({0, 0});
    slot->SetItem(DataGroupType::Item, 1, 5, Say("again"));
    // Switching clicks off wins over an action that is set.
    slot->SetClickable(false);
    Tap({0, 0});
    EXPECT_EQ(said.size(), 1u);
}

TEST_F(CommonWidgetsTest, CostIsWhiteBelowWhatThePlayerOwns) {
    auto* cost = MakeWidget<UICostUnit>("CostButton");
    UserData::SetPaidGold(500);
    cost->SetCost(GoodsType::Gold, 500); // Exactly enough.
    // The same label is kept through the changes of cost, so the pointer stays good until the
    // price is hidden by a cost of 0.
    const auto* price = Seen(cost, "label")->Get<Label>();
    EXPECT_EQ(price->Text(), "500");
    EXPECT_EQ(price->GetColor(), Color::White);
    EXPECT_EQ(SpriteOf(cost, "icon"), "Gold");
    // One more than the player's 500 is enough to change the colour.
    cost->SetCost(GoodsType::Gold, 501);
    EXPECT_NE(price->GetColor(), Color::White);
    cost->SetCost(GoodsType::Gold, 0);
    EXPECT_EQ(TextOf(cost, "label"), "(hidden)");
}

TEST_F(CommonWidgetsTest, FlyingRewardEndsOnceWhateverHappens) {
    auto* reward = MakeWidget<UIReward>("FlyingReward");
    SceneObject* target = SceneObject::Create("target", panel->GetObject());
    target->SetLocalPosition({200, 50, 0});
    // Every flight gets its own word, so the list shows which of them ended, in what order and how
    // often.
    const auto play = [&](std::string word) { reward->Play(DataGroupType::Item, 1, 5, target, Say(std::move(word))); };

    play("end");
    EXPECT_EQ(reward->GetObject()->Position(), target->Position());
    Turn(20);
    EXPECT_THAT(said, IsEmpty());
    // The flight takes more than 20 turns and at most 70.
    Turn(50);
    EXPECT_THAT(said, ElementsAre("end"));
    EXPECT_FALSE(reward->isPlaying);

    play("hidden");
    // Hiding the reward ends its flight, and a flight started while it is hidden ends too, so
    // nobody waits for an animation that can't run.
    reward->GetObject()->SetActive(false);
    play("never seen");
    reward->GetObject()->SetActive(true);
    play("finished");
    reward->Finish();
    // The action has been used up by the first call, so the second adds no word.
    reward->Finish();
    // Longer than a whole flight, so an end told a second time would have turned up by now.
    Turn(100);
    EXPECT_THAT(said, ElementsAre("end", "hidden", "never seen", "finished"));
}

TEST_F(CommonWidgetsTest, CardsOfAnimalsAndCostumes) {
    auto* card = MakeWidget<UISlotCharacter>("SlotCharacter");
    card->SetCharacter(Animal(100'101));
    EXPECT_EQ(TextOf(card, "labelAbility"), "+2"); // Of the costume itself.
    // The icon belongs to ability 1, that of the animal 100100, while the number above is the base
    // value of the costume's ability 2.
    EXPECT_EQ(SpriteOf(card, "spriteAbility"), "Ability_PlayAddPercent");
    // The frame counts from 0 like the grade sprites, so grade 3 has number 2, while the mark
    // below is named "three".
    EXPECT_EQ(card->Get<SpriteWidget>()->SpriteName(), "GradeFrame_2");
    EXPECT_TRUE(Seen(card, "three"));
    EXPECT_FALSE(Seen(card, "one"));
    EXPECT_TRUE(Seen(card, "objPreview"));
    // The costume's row has no bonuses, so these come from its animal. Both are needed, as the
    // next check reads their places.
    ASSERT_TRUE(Seen(card, "night") && Seen(card, "tower"));
    // Night with its 10 stands before tower with 5, although the table lists tower first.
    EXPECT_LT(Seen(card, "night")->SiblingIndex(), Seen(card, "tower")->SiblingIndex());

    // The same card is used again, so everything the costume had shown must go. A base value of 0
    // hides the ability's label.
    card->SetCharacterWithoutPreview(Animal(100'200));
    EXPECT_EQ(TextOf(card, "labelAbility"), "(hidden)");
    EXPECT_FALSE(Seen(card, "night") || Seen(card, "objPreview"));

    auto* stats = MakeWidget<UICharacterAbilityStat>("AbilityStat");
    // Two bonuses fill two of the places and leave the third hidden. Night is the second in the
    // table's list.
    stats->SetCharacter(Animal(100'100), IngameType::Night);
    ASSERT_TRUE(Seen(stats, "stat_1") && Seen(stats, "stat_2"));
    EXPECT_FALSE(Seen(stats, "stat_3"));
    EXPECT_EQ(Seen(stats, "objEff")->Parent()->Name, "stat_2"); // Points out the kind that is played now.
}

TEST_F(CommonWidgetsTest, ProfileOfThePlayerIsAlwaysCurrent) {
    auto* profile = MakeWidget<UIProfile>("Profile");
    // The account id decides whose data counts. When it equals that of the detail, picture and
    // frame come from the saved user data, here 2 and 10002, and not from the detail's 1 and
    // 10001.
    UserData::SetAccountId("me");
    UserData::SetProfileId(2);
    UserData::SetFrameId(10'002);
    PMUserProfileDetail detail;
    detail.set_accountid("me");
    detail.set_profileid(1);
    detail.set_frameid(10'001);
    detail.set_medal(2);
    // A medal is shown in the week after it was won: the key of last week shows silver, that of
    // two weeks ago shows "none".
    detail.set_medaldate(TimeStamp::GetMondayWeekKey(-1));
    profile->SetUserProfile(detail);
    EXPECT_EQ(SpriteOf(profile, "spriteProfile"), "Picture_Lily");
    EXPECT_EQ(SpriteOf(profile, "spriteFrame"), "Frame_Crown");
    EXPECT_EQ(SpriteOf(profile, "top"), "Bonus"); // Its decoration.
    EXPECT_TRUE(Seen(profile, "silver"));

    // For another account the detail's own picture and frame count. Frame 10001 has no decoration,
    // so the one shown before must disappear.
    detail.set_accountid("friend");
    detail.set_medaldate(TimeStamp::GetMondayWeekKey(-2));
    profile->SetUserProfile(detail);
    EXPECT_EQ(SpriteOf(profile, "spriteProfile"), "Picture_Bee");
    EXPECT_FALSE(Seen(profile, "top") || Seen(profile, "silver"));
    EXPECT_TRUE(Seen(profile, "none"));

    // A single item takes the place of the frame, even a background, and the picture is hidden. A
    // tap then runs the action given here.
    profile->SetProfileItem(20'001, Say("click"));
    EXPECT_EQ(SpriteOf(profile, "spriteFrame"), "Background_Lake");
    EXPECT_FALSE(Seen(profile, "spriteProfile"));
    Tap({0, 0});
    EXPECT_THAT(said, ElementsAre("click"));
}

TEST_F(CommonWidgetsTest, ProfileCells) {
    using State = ProfileCell::SlotState;
    UserData::SetProfileId(2);
    auto* cell = MakeWidget<UISlotProfileEquipment>("ProfileCell");
    // A frame is shown around the player's current picture, to let the player see how it would
    // look.
    cell->SetProfileEntry(Table::Profile.TryGetProfileById(10'002));
    EXPECT_EQ(SpriteOf(cell, "spriteProfile"), "Picture_Lily");
    EXPECT_EQ(SpriteOf(cell, "spriteFrame"), "Frame_Crown");
    EXPECT_TRUE(Seen(cell, "top"));
    // A picture is shown in the player's frame. None was set in this test, and the cell shows
    // 10001.
    cell->SetProfileEntry(Table::Profile.TryGetProfileById(1));
    EXPECT_EQ(SpriteOf(cell, "spriteProfile"), "Picture_Bee");
    EXPECT_EQ(SpriteOf(cell, "spriteFrame"), "Frame_Leaves");
    EXPECT_FALSE(Seen(cell, "top"));

    cell->SetSelected();
    // Max is no state to show, so the cell keeps the one it had.
    cell->SetState(State::Max);
    EXPECT_EQ(cell->state, State::Selected);
    EXPECT_TRUE(Seen(cell, "selected") && !Seen(cell, "normal"));
}

TEST_F(CommonWidgetsTest, TimerTurnsWarmAndEnds) {
    auto* timer = MakeWidget<UITimer>("Timer");
    const auto show = [&](int seconds) {
        // Takes the end as a time on the server's clock, in seconds, and reads the label at once,
        // since starting writes it without waiting for a turn.
        timer->StartTimer(unsigned(TimeStamp::GetServerNow() + seconds), Say("over"));
        return TextOf(timer, "labelTime");
    };
    const auto color = [&] { return Seen(timer, "labelTime")->Get<Label>()->GetColor(); };
    // 90,000 seconds are a day of 86,400 and an hour of 3,600. Exactly one day still counts as a
    // clock time, so the days begin above it.
    EXPECT_EQ(show(90'000), "1 d 1 h");
    EXPECT_EQ(show(86'400), "24:00:00");
    show(1801);
    EXPECT_EQ(color(), Color::White);
    // The colour changes at half an hour: 1,801 seconds are still white, 1,800 are not.
    show(1800);
    EXPECT_NE(color(), Color::White);
    // An end that has passed counts as over right away: the action runs inside the start, with no
    // turn in between.
    EXPECT_EQ(show(-5), "(hidden)");
    EXPECT_TRUE(Seen(timer, "labelComplete"));
    // Five starts gave one word, so a new start drops the countdown before it together with its
    // action.
    EXPECT_THAT(said, ElementsAre("over"));

    show(2); // Goes on while it is hidden, but says nothing.
    timer->GetObject()->SetActive(false);
    // More than the two seconds left, at sixty turns a second.
    Turn(200);
    timer->GetObject()->SetActive(true);
    Turn(1);
    EXPECT_TRUE(Seen(timer, "labelComplete"));
    EXPECT_EQ(said.size(), 1u);

    show(2);
    // A destroyed timer must not call back either, as its listener may be gone too.
    DestroyNow(timer->GetObject());
    Turn(200);
    EXPECT_EQ(said.size(), 1u);
}

TEST_F(CommonWidgetsTest, SliderTellsOfThePlayersChangesOnly) {
    auto* slider = MakeWidget<UISimpleSlider>("VolumeSlider");
    std::vector<float> told;
    slider->SetCallback([&](float value) { told.push_back(value); });
    // The second argument says whether the callback is told. Zero has its own look, which appears
    // even when nobody is told.
    slider->SetValue(0, false);
    EXPECT_TRUE(Seen(slider, "objDisable") && !Seen(slider, "objActive"));
    EXPECT_THAT(told, IsEmpty());
    // The middle of the bar is half of its range. The tolerance allows for the rounding of a touch
    // to the bar.
    Tap({0, 0}); // Its middle.
    EXPECT_THAT(told, ElementsAre(testing::FloatNear(0.5f, 0.01f)));
    EXPECT_TRUE(Seen(slider, "objActive"));
    slider->SetValue(1, true);
    EXPECT_EQ(told.back(), 1);
}

TEST_F(CommonWidgetsTest, LanguageRowsNameThemselves) {
    auto* row = MakeWidget<UISlotLanguage>("LanguageRow");
    row->SetLanguage(LanguageType::German);
    // A language is named in itself, although the texts loaded in SetUp are English.
    EXPECT_EQ(TextOf(row, "label"), "Deutsch");
    row->SetToggle(true);
    EXPECT_TRUE(row->Get<Toggle>()->Value());
}

namespace {
// A screen's reaction to the choice of a tab.
class TabProbe : public Component {
public:
    std::vector<int> changes, clicks;
    void OnTab(int index) { changes.push_back(index); }
    void OnTabClick(int index) { clicks.push_back(index); }
    // Makes both methods known by name, so that the templates below can name them as listeners.
    DESCRIBE_HERE(TabProbe, Component, OnTab, OnTabClick)
};
// A format string: doubled braces come out as single ones, and the lone pair takes an extra field
// for UITab, or nothing. Each entry of tabInfos names the tab, its label, its mark of choice and
// its red dot.
constexpr std::string_view TabBar = R"({{ "name": "bar", "TabProbe": {{}}, "UITab": {{ "tabChangeEv": "OnTab", {}
    "tabInfos": [["first", "first/label", "first/ObjSelected", "first/ObjReddot"],
                  ["second", "second/label", "second/ObjSelected", "second/ObjReddot"]] }}, "children": [
    {{ "use": "kit/Tab", "name": "first", "position": [-200, 0] }},
    {{ "use": "kit/Tab", "name": "second", "position": [200, 0] }} ] }})";
}

TEST_F(CommonWidgetsTest, TabsChangeOnceForEachChoice) {
    auto* tabs = Make(fmt::format(TabBar, ""))->Get<UITab>();
    auto* probe = tabs->Get<TabProbe>();
    Turn();
    EXPECT_FALSE(Seen(tabs, "ObjSelected") || tabs->GetSelectedButtonTransform());
    // Of these four calls only the first changes anything: the second repeats the choice, and 2
    // and -1 are no tabs.
    for (const int index : {1, 1, 2, -1}) tabs->SelectTab(index);
    EXPECT_EQ(Seen(tabs, "ObjSelected")->Parent()->Name, "second");
    Tap({-200, 0});
    EXPECT_EQ(tabs->GetSelectedButtonTransform()->Name, "first");
    tabs->ClearSelection();
    // 1 is from SelectTab, 0 from the tap on the first tab, and -1 from ClearSelection, which
    // tells the listener too.
    EXPECT_THAT(probe->changes, ElementsAre(1, 0, -1));
    tabs->SetReddot(1, true);
    // There is no third tab, and the call must pass without harm.
    tabs->SetReddot(2, true);
    EXPECT_TRUE(Seen(tabs, "ObjReddot"));

    // A listener to clicks decides what they do.
    DestroyNow(tabs->GetObject());
    tabs = Make(fmt::format(TabBar, R"("tabClickEV": "OnTabClick",)"))->Get<UITab>();
    Turn();
    Tap({200, 0});
    // The listener gets the index, and the bar itself chooses nothing: the current index is still
    // -1 afterwards.
    EXPECT_THAT(tabs->Get<TabProbe>()->clicks, ElementsAre(1));
    EXPECT_EQ(tabs->CurrentIndex(), -1);
}

TEST_F(CommonWidgetsTest, TabsThatCodeAdds) {
    auto* tabs = Make(R"({ "name": "tabs", "use": "kit/TabBar", "size": [900, 64],
        "UISimpleTab": { "uiSimpleTabButton": "tab", "cellGrid": "grid" }, "children": [
            { "name": "grid", "Grid": { "cellWidth": 222, "cellHeight": 48, "pivot": "Center" } },
            { "use": "kit/Tab", "name": "tab", "UISimpleTabButton": { "buttonTab": "tab:Button", "labelTab": "tab/label",
              "objSelected": "tab/ObjSelected", "objReddot": "tab/ObjReddot" } } ] })")
                     ->Get<UISimpleTab>();
    Turn();
    EXPECT_FALSE(Seen(tabs, "label")); // Only the template, hidden.
    tabs->AddTab("COMMON_OK", 0);
    tabs->AddTab("COMMON_CANCEL", 1);
    // The new tabs have to start and the grid has to place them before they can be read or tapped.
    Turn(2);
    EXPECT_EQ(TextOf(tabs, "label"), "OK");
    tabs->SelectTab(0); // Counts as chosen from the start.
    EXPECT_FALSE(Seen(tabs, "ObjSelected"));
    // Two cells of 222 around the middle have their centres at -111 and 111, so this hits the
    // second tab.
    Tap({111, 0});
    EXPECT_EQ(tabs->CurrentIndex(), 1);
    EXPECT_TRUE(Seen(tabs, "ObjSelected"));
}

namespace {
class KeyProbe : public Component {
public:
    std::vector<std::string> keys;
    void OnKey(std::string_view key) { keys.emplace_back(key); }
    DESCRIBE_HERE(KeyProbe, Component, OnKey)
};
}

TEST_F(CommonWidgetsTest, AnimationControllerTellsOfKeysAndEnds) {
    auto* controller = Make(R"({ "name": "view", "KeyProbe": {}, "ClipPlayer": {}, "UIAnimationController": {
        "clipPlayer": ":ClipPlayer", "triggerCallback": "OnKey", "arrayAnimationData": [
            { "clip": "UI/RewardFlies", "arrayAnimationCustomKey": [["open", 0.4]] },
            { "clip": "UI/ButtonBreathes" }] } })")
                           ->Get<UIAnimationController>();
    const auto& keys = controller->Get<KeyProbe>()->keys;
    Turn();
    // With nothing playing the time is -1, which can't be mistaken for the start of a clip at 0.
    EXPECT_EQ(controller->GetCurrentTime(), -1);
    EXPECT_FLOAT_EQ(controller->GetKeyTick(0, "open"), 0.4f);

    controller->Play(0, Say("end"));
    EXPECT_EQ(controller->GetCurrentClipName(), "RewardFlies");
    // At sixty turns a second the key at 0.4 seconds comes at turn 24, between the 22 here and the
    // 26 after the next step.
    Turn(22);
    EXPECT_THAT(keys, IsEmpty());
    Turn(4);
    EXPECT_THAT(keys, ElementsAre("open"));
    controller->Pause();
    // Long enough for the clip to end if the pause didn't hold it: after Resume it needs at most
    // 40 turns more.
    Turn(60);
    EXPECT_TRUE(controller->IsPaused() && said.empty());
    controller->Resume();
    Turn(40);
    EXPECT_THAT(said, ElementsAre("end"));
    EXPECT_FALSE(controller->IsPlaying());

    controller->Play(7, Say("missing")); // Nobody waits for what can't be played.
    EXPECT_EQ(said.back(), "missing");
    // The second clip repeats, so it has no end of its own. Finish stops it without running its
    // action, which leaves the count at two.
    controller->Play(1, Say("never"));
    Turn(300);
    EXPECT_TRUE(controller->IsPlaying());
    controller->Finish();
    EXPECT_FALSE(controller->IsPlaying());
    EXPECT_EQ(said.size(), 2u);
}

TEST_F(CommonWidgetsTest, AnimatedButtonAppearsHopsAndBreathes) {
    auto* button = MakeWidget<AnimatedButton>("AnimatedButton");
    const auto* player = button->Get<ClipPlayer>();
    // Appears starts by itself when the button is made; it gives way to Breathes, the state the
    // button returns to after each hop.
    EXPECT_TRUE(player->IsPlaying("Appears"));
    Turn(25);
    EXPECT_TRUE(player->IsPlaying("Breathes"));
    Tap({0, 0});
    EXPECT_TRUE(player->IsPlaying("Hops"));
    Turn(30);
    EXPECT_TRUE(player->IsPlaying("Breathes"));
    // A disabled button goes on breathing but doesn't hop.
    button->Get<Button>()->SetEnabled(false);
    Tap({0, 0});
    EXPECT_TRUE(player->IsPlaying("Breathes"));

    // Told twice of one press, it plays once.
    button->Get<Button>()->SetEnabled(true);
    button->trigger = AnimatedButtonTrigger::OnPress;
    button->OnPress(true);
    Turn(30);
    // No release came in between, so this is still the same press. The wait before it let the
    // first hop end, so a second one would show.
    button->OnPress(true);
    EXPECT_TRUE(player->IsPlaying("Breathes"));
}
