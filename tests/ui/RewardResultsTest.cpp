/*
 * Checks in which order RewardResults presents what a player got, and that its end callback comes
 * even when nothing can be shown. RewardResults opens its popups through the functions in
 * RewardResults::Popups; the fixture puts in its own, which note a short text in `said` and open a
 * RewardProbe. Present starts a run and CloseAll closes popup after popup so that the next can
 * follow, after which `said` holds the whole sequence.
 */
#include "ui/RewardResults.h"
#include "rules/goods/SavedChoice.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tests/ui/Fixture.h"
#include "userdata/UserData.h"

namespace {
// One class stands in for several kinds of popup: Kind is filled from the template, so each
// template makes the same class report another id.
class RewardProbe : public BasePopup {
public:
    PopupId Kind = PopupId::None;
    PopupId GetPopupId() const override { return Kind; }
    DESCRIBE_HERE(RewardProbe, BasePopup, Kind)
};

class RewardResultsTest : public PopupTest {
protected:
    void SetUp() override {
        // The rows are added before PopupTest::SetUp, which needs the complete text to know these
        // kinds.
        for (const auto kind :
             {PopupId::RewardResult, PopupId::RewardCharacter, PopupId::PurchaseSkinInfo, PopupId::RewardSelectPiece})
            popupTypes += fmt::format("{},{},0\n", EnumText(kind), MakeTemplateOf(kind));
        PopupTest::SetUp();
        // 101 refers to 100 instead of to itself, which makes it a skin of that character in the
        // tests below.
        Table::Character.Load("Id,ReferenceId,Active\n100,100,true\n200,200,true\n300,300,true\n101,100,true\n");
        Table::Character.PostLoad();
        Table::Item.Load("Id,Type\n1,Gold\n4,Diamond\n");
        Table::Item.PostLoad();
        auto& popups = RewardResults::Popups;
        popups.showItems = [this](const auto&, const auto& items, int) {
            return Show(PopupId::RewardResult, fmt::format("{} items", items.size()));
        };
        popups.showCharacter = [this](int id, bool canEquip) {
            return Show(PopupId::RewardCharacter, fmt::format("{}{}", id, canEquip ? " equip" : ""));
        };
        popups.showSkin = [this](int id, bool) { return Show(PopupId::PurchaseSkinInfo, fmt::format("skin {}", id)); };
    }
    void TearDown() override {
        // The functions capture this fixture, so they are dropped before it is gone.
        RewardResults::Popups = {};
        PopupTest::TearDown();
    }
    // Writes a template file for the kind and returns its path relative to the Popup folder,
    // without the extension, as the table row needs it. The process id in the name keeps parallel
    // runs apart. Doubled braces come out of fmt as single ones.
    static std::string MakeTemplateOf(PopupId kind) {
        const auto file =
            std::filesystem::temp_directory_path() / fmt::format("{}{}.template", EnumText(kind), getpid());
        Files::Replace(file, fmt::format(R"({{ "RewardProbe": {{ "Kind": "{}" }}, "Panel": {{}} }})", EnumText(kind)));
        return std::filesystem::relative(file, Content::Folder() / "Popup").replace_extension().string();
    }
    // Notes the text before opening, so an attempt is recorded even if it fails; the result tells
    // RewardResults whether a popup is there to wait for.
    bool Show(PopupId kind, const std::string& what) {
        said.push_back(what);
        return PopupScene::Open(kind) != nullptr;
    }
    // Closes one popup after the other, as a player would.
    void CloseAll() {
        // Null closes the top popup, and the wait lets the next one of the run open. The limit of
        // ten keeps a run that never ends from hanging the test.
        for (int i = 0; i < 10 && PopupScene::GetOpenPopupCount() > 0; ++i) {
            PopupScene::OnPopupClosed(nullptr);
            Wait(0.2f);
        }
    }
    void Present(RewardLines lines, const std::string& end, RewardResultFormType form = RewardResultFormType::Default) {
        RewardResults::Open(form, "", "", DataGroupType::None, 0, std::move(lines), true, Say(end));
    }
    using Said = std::vector<std::string>;
};
constexpr auto character = DataGroupType::Character, item = DataGroupType::Item;
}

TEST_F(RewardResultsTest, ItemsThenCharactersThenSkins) {
    Present({{character, 100, 1}, {item, 1, 50}, {character, 200, 1}, {character, 300, 1}}, "end");
    EXPECT_TRUE(RewardResults::IsRunning());
    CloseAll();
    // The items come first although a character leads the list. The characters follow from last to
    // first, and only the final one may be equipped.
    EXPECT_EQ(said, (Said{"1 items", "300", "200", "100 equip", "end"}));
    EXPECT_FALSE(RewardResults::IsRunning());
}

TEST_F(RewardResultsTest, PurchaseShowsOnlyWhatIsNew) {
    Present({{character, 100, 1}, {character, 101, 1}, {item, 4, 100}}, "end", RewardResultFormType::InAppPurchase);
    CloseAll();
    // The item is left out for a purchase, and the character is shown without the offer to equip
    // it.
    EXPECT_EQ(said, (Said{"100", "skin 101", "end"}));
}

TEST_F(RewardResultsTest, SecondResultWaitsForTheFirst) {
    Present({{item, 1, 1}}, "first");
    Present({{item, 1, 1}, {item, 4, 1}}, "second");
    CloseAll();
    // The second run starts only after the first has called its end, so their popups never mix.
    EXPECT_EQ(said, (Said{"1 items", "first", "2 items", "second"}));
}

TEST_F(RewardResultsTest, EndsAtOnceWhereNothingCanBeShown) {
    // With no functions set, the run must reach its end without waiting for a popup that will not
    // come.
    RewardResults::Popups = {};
    Present({{item, 1, 1}, {character, 100, 1}}, "no popups");
    EXPECT_EQ(said, Said{"no popups"});
    SceneLoadingManager::isPopupSceneLoaded = false;
    Present({{item, 1, 1}}, "no host");
    EXPECT_EQ(said.back(), "no host");
    EXPECT_FALSE(RewardResults::IsRunning());
}

TEST_F(RewardResultsTest, ChoiceEndsWithThePopupsThatShowIt) {
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("choice-{}", getpid());
    UserData::OpenDatabase(folder);
    Table::Item.Load("Id,Type\n13,ChoiceCharacterpart\n");
    Table::Item.PostLoad();
    // The saved choice is there before the run starts, so even an empty list of rewards has
    // something to ask.
    UserData::Create<UserData::SavedChoice>(13, 2, MorvLogType::None);
    RewardResults::Popups.showChoice = [this](const auto&, auto&) {
        return Show(PopupId::RewardSelectPiece, "choice");
    };
    Present({}, "end");
    EXPECT_EQ(said, Said{"choice"});
    EXPECT_TRUE(RewardResults::IsRunning());
    // The popup vanishes without an answer. The run has to notice this by itself during the wait
    // below, or it would count as running for good.
    SceneLoadingManager::isPopupSceneLoaded = false; // As when the game returns to its title.
    Wait(0.2f);
    EXPECT_EQ(said, (Said{"choice", "end"}));
    EXPECT_FALSE(RewardResults::IsRunning());
    EXPECT_EQ(UserData::GetPendingChoices().size(), 1u); // It is offered again.

    SceneLoadingManager::isPopupSceneLoaded = true;
    // An exception from the popup function must not reach the caller or swallow the callback.
    RewardResults::Popups.showChoice = [](const auto&, auto&) -> bool { throw std::runtime_error("a fault"); };
    RewardResults::AskForChoices("", "", Say("went on"));
    EXPECT_EQ(said.back(), "went on");
    // The database is closed first, so that none of its files is in use when the folder is
    // removed.
    UserData::Database().Close();
    std::filesystem::remove_all(folder);
}
