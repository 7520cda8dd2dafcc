// The cells of the star adventure.
#include "tables/StarAdventure.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/RewardManager.h"
#include "scenes/quests/StarAdventureCells.h"
#include "tables/Buff.h"
#include "tables/Character.h"
#include "tables/Const.h"
#include "tables/Item.h"
#include "tables/Texts.h"
#include "tests/ui/Fixture.h"
#include "ui/FigureObject.h"

// Tries single cells without their scene. The tables are filled from short texts, the cells are
// made from their templates below a bare view, and the tests look at parts by name.
class StarAdventureTest : public PopupTest {
protected:
    void SetUp() override {
        Table::Item.Load(
            "Id,Type,Atlas,Icon,IsBoxItem\n1,itemType_GOLD,Items,Gold_2,\n20000090,itemType_BUFF,Items,Endless_Heart,\n"
            "51,itemType_GOLD,Items,Package_1,1\n");
        Table::Const.Load("ID,Value\nStepFigureScale,0.55\n");
        Table::Buff.Load("Id,ItemId,Minute\n20000090,2,90\n");
        Table::Character.Load("Id,ReferenceId,ChrPrefabs,Active\n100100,100100,Maple,1\n");
        // The steps 100, 200 and 300 stand at 30, 60 and 90 stars. Row 101 stands at 50, between
        // the first two, and serves as the mission.
        Table::StarAdventure.Load(
            "Id,ReferenceId,Point,DataGroupType,RewardId,RewardCount,Active\n"
            "100,100,30,dataGroupType_CHARACTER,100100,1,1\n200,200,60,dataGroupType_ITEM,20000090,1,1\n"
            "300,300,90,dataGroupType_ITEM,51,1,1\n101,100,50,dataGroupType_ITEM,1,500,1\n");
        // PostLoad runs after all rows are in. The saved data and the RewardManager come later
        // still, when the tables are complete.
        for (Table::AnyTable* table :
             std::initializer_list<Table::AnyTable*>{&Table::Item, &Table::Character, &Table::StarAdventure})
            table->PostLoad();
        PopupTest::SetUp();
        Table::Locale.Load(Files::Read("build/content/Locale/en.csv").Text());
        UserData::LoadSavedData();
        RewardManager::Initialize();
        view = MakeView();
    }
    void TearDown() override {
        DestroyNow(view);
        PopupTest::TearDown();
    }
    // T has to sit on the root of the template. The cell hangs below view, so TearDown removes it
    // together with view.
    template <class T> T* Make(const char* address, int x) {
        SceneObject* made = Instantiate(Content::Load<Template>(address)->Root(), view);
        made->SetLocalPosition({float(x), 0});
        return made->Get<T>();
    }
    static std::string Text(const Component& cell, std::string_view name) {
        // Nothing is checked for null on the way, so the name has to belong to a part that is
        // there and has a Label. Shows is the one to ask when a part may be absent.
        return cell.GetObject()->FindBelow(name)->Get<Label>()->Text();
    }
    static bool Shows(const Component& cell, std::string_view name) { return cell.GetObject()->FindBelow(name); }
    SceneObject* view = nullptr;
};

TEST_F(StarAdventureTest, StepsShowTheirRewardAndState) {
    auto* animal = Make<UIStarAdventureAchieveItem>("UI/StarStep", -400);
    auto* buff = Make<UIStarAdventureAchieveItem>("UI/StarStep", -200);
    auto* box = Make<UIStarAdventureAchieveItem>("UI/StarStep", 0);
    auto* soon = Make<UIStarAdventureAchieveItem>("UI/StarStep", 200);
    animal->Setup(100, 0);
    buff->Setup(200, 1);
    box->Setup(300, 2);
    soon->Setup(0, 3);
    EXPECT_TRUE(animal->GetObject()->GetBelow<FigureObject>());
    // Item 20000090 has a row in Buff with 90 minutes, and the label shows that time instead of a
    // count.
    EXPECT_EQ(Text(*buff, "labelRewardInfo"), Texts::FormatMinutesText(90));
    EXPECT_EQ(Text(*buff, "labelStarPoint"), "60");
    EXPECT_FALSE(Shows(*box, "labelRewardInfo"));
    // No row has the Id 0, so this cell stays without one.
    EXPECT_FALSE(soon->Row());
    EXPECT_FALSE(Shows(*soon, "objActive"));

    // The 30 used stars reach step 100, which stands at 30, and 40 - 30 = 10 are left to spend.
    UserData::SetStarCount(40);
    UserData::SetUsedStarCount(30);
    animal->Setup(100, 0);
    EXPECT_TRUE(Shows(*animal, "buttonGet"));
    EXPECT_FALSE(Shows(*animal, "objLock"));

    auto* mission = Make<UIStarAdventureMissionRewardItem>("UI/StarMission", 400);
    mission->Setup(Table::StarAdventure.TryGetStarAdventureById(101));
    mission->PlayState(UIStarAdventureMissionRewardItem::AniState::InNormal);
    Wait(0.6f);
    EXPECT_TRUE(Shows(*mission, "objNormal"));
    const auto* price = mission->GetObject()->FindBelow("price")->Get<SpriteWidget>();
    EXPECT_TRUE(price->UsesDisabledLook()) << "10 stars are left";
    // Now 90 - 30 = 60 stars are left, more than the 20 that lie between 30 and the mission's 50.
    // The cell is asked to look again before the price is checked.
    UserData::SetStarCount(90);
    mission->RefreshNeedPoint();
    EXPECT_FALSE(price->UsesDisabledLook());

    animal->Setup(200, 1); // The cell is used again.
    // The figure of the first reward has to go when the cell turns to an item. The wait gives it
    // time to disappear.
    Wait(0.1f);
    EXPECT_FALSE(animal->GetObject()->GetBelow<FigureObject>());
}
