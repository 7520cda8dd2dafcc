/*
 * Checks how tables complete their rows and which row a look-up chooses when several fit or none
 * does. Texts go in through Load, which parses them and has the table build its lists, and the
 * answers are read from the global tables. A new Load replaces the old rows, which the tests use
 * to see how an empty table answers. Some tables lean on others: an item finds its element through
 * the objects loaded before it.
 */
#include "engine/base/Random.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/CompleteCost.h"
#include "tables/Grade.h"
#include "tables/IngameObject.h"
#include "tables/ItemIngame.h"
#include "tables/ItemPackage.h"
#include "tables/Pass.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "tables/StarAdventure.h"
#include "tables/Tutorial.h"
#include "tables/Zone.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {
template <class Table> void Load(Table& table, std::string_view csv) {
    table.Load(csv);
    table.PostLoad();
}
// Takes lists of row pointers in whatever container the table offers, and keeps their order.
template <class Rows> std::vector<int> IdsOf(const Rows& rows) {
    std::vector<int> ids;
    for (const auto* row : rows) ids.push_back(row->Id);
    return ids;
}
}

TEST(IngameObjectTable, CompletesItsRowsAndFindsThemByElementAndGrade) {
    // The texts leave columns empty on purpose to show what fills them. In GenerateElement the
    // number is how often an element is listed: Red twice, Green once, and Blue without a number
    // not at all.
    Load(Table::IngameObject,
         "ObjectNameID,Element,Grade,GroupElements,RecvSplashDamageType,GenerateElement,MissionIcon,"
         "MissionPlyIcon,OriginalSize,ViewSize\n"
         "red,Red,7,,,\"Red:2,Blue,Green:0,Green:1\",icon,,\"10,20\",\"5,30\"\n"
         "ice1,BindIce,1,\"Stone,Cake\",All,,icon,flying,10,\n"
         "ice2,BindIce,2,,Red,,,,,\n"
         "ice1again,BindIce,1,,,,,,,\n");
    const auto& table = Table::IngameObject;
    const auto* red = table.TryGetIngameObjectByNameId("red");
    EXPECT_THAT(red->GenerateElementList, ElementsAre(ChipElement::Red, ChipElement::Red, ChipElement::Green));
    // With no group given, an object belongs to its own element. A given group replaces that: the
    // ice below counts as Stone and Cake, but not as BindIce.
    EXPECT_TRUE(red->HasGroupElement(ChipElement::Red));
    EXPECT_FALSE(red->HasRecvSplashDamageType(ChipElement::Red));
    // An empty flying icon is taken from MissionIcon.
    EXPECT_EQ(red->MissionPlyIcon, "icon");
    EXPECT_EQ(red->MissionPlyType, MissionPlyType::Max);
    // View size over original size for each axis: 5 of 10 and 30 of 20. The ice has no view size
    // and keeps a scale of one.
    EXPECT_EQ(red->GetViewSizeScale(), (Vector3{0.5f, 1.5f, 1}));

    // No grade is named here, and the ice of grade 1 comes back. Two rows have that element and
    // grade; the first one holds.
    const auto* ice = table.TryGetIngameObjectByElementAndGrade(ChipElement::BindIce);
    EXPECT_EQ(ice->ObjectNameID, "ice1");
    EXPECT_TRUE(ice->HasGroupElement(ChipElement::Cake));
    EXPECT_FALSE(ice->HasGroupElement(ChipElement::BindIce));
    EXPECT_TRUE(ice->HasRecvSplashDamageType(ChipElement::Prism));
    EXPECT_EQ(ice->GetViewSizeScale(), Vector3::One);
    EXPECT_EQ(table.TryGetIngameObjectByElementAndGrade(ChipElement::BindIce, 2)->ObjectNameID, "ice2");
    // Red stands in the text with grade 7 but is found for grade 1 as well. Cake is only named in
    // a group, which does not make it an object of its own.
    EXPECT_EQ(table.TryGetIngameObjectByElementAndGrade(ChipElement::Red, 1), red);
    EXPECT_EQ(table.TryGetIngameObjectByElementAndGrade(ChipElement::Cake), nullptr);

    // The ObjectName leads to the objects loaded above, so their table must be filled first. A
    // name without an object, such as A, gives Invalid.
    Table::ItemIngame.Load(
        "Id,ItemType,UseType,ObjectName\n11,starter,,red\n21,Booster,BreakChip,A\n22,Booster,BreakChip,B\n");
    EXPECT_EQ(Table::ItemIngame.TryGetItemIngameById(11)->GetObjectElement(), ChipElement::Red);
    EXPECT_EQ(Table::ItemIngame.TryGetItemIngameById(21)->GetObjectElement(), ChipElement::Invalid);
    EXPECT_EQ(Table::ItemIngame.TryGetItemIngameByKind(IngameItemKind::Booster, IngameItemUseType::BreakChip, "B")->Id,
              22);
    // None is compared like the other use types; it does not stand for any of them.
    EXPECT_EQ(Table::ItemIngame.TryGetItemIngameByKind(IngameItemKind::Booster, IngameItemUseType::None, "B"), nullptr);
}

TEST(ItemPackageTable, OpensAllOrDrawsByWeight) {
    // A GetCount of 0 throughout opens the whole package. In package 30 each row is drawn once, in
    // an order left to chance, hence the unordered check. Package 40 wants two rows but only one
    // has a Rate above 0, and then it gives nothing at all, not even row 9.
    Load(Table::ItemPackage, "Id,PackageId,GetCount,Rate\n1,10,0,1\n2,10,0,1\n3,20,2,5\n4,20,0,0\n5,20,1,5\n6,30,5,1\n"
                             "7,30,1,1\n8,30,1,1\n9,40,2,5\n10,40,2,0\n");
    const auto& table = Table::ItemPackage;
    EXPECT_THAT(table.TryGetPackageGroupById(10)->PickRowIds(), ElementsAre(1, 2));
    EXPECT_EQ(table.TryGetPackageGroupById(20)->PickCount, 1);
    EXPECT_THAT(table.TryGetPackageGroupById(30)->PickRowIds(), UnorderedElementsAre(6, 7, 8));
    EXPECT_THAT(table.TryGetPackageGroupById(40)->PickRowIds(), IsEmpty()); // The second can never be drawn.
    EXPECT_EQ(table.TryGetPackageGroupById(50), nullptr);

    // The seed makes the draws repeatable. Rows 3 and 5 have equal rates, so about 500 of 1,000
    // draws are expected for each, and 60 is almost four standard deviations. Row 4 has a Rate of
    // 0 and must never come up.
    Random::SetSeed(2);
    std::map<int, int> drawn;
    for (int i = 0; i < 1'000; ++i) ++drawn[table.TryGetPackageGroupById(20)->PickRowIds().at(0)];
    EXPECT_NEAR(drawn[3], 500, 60);
    EXPECT_EQ(drawn[4], 0);
}

TEST(CompleteCostTable, TakesTheFirstPriceThatCoversTheTime) {
    // The price with the shortest Minute that covers the time is taken, wherever it stands in the
    // text: 10 minutes still fit row 3, 11 need row 4. Beyond 60 the longest one holds. Row 2 has
    // no type and is passed over, although its 5 minutes would cover 0. Both spellings of the type
    // mean the same.
    Load(Table::CompleteCost,
         "Id,CompleteType,Minute\n1,completeType_WISHLAMP,60\n2,,5\n3,Wishlamp,10\n4,Wishlamp,30\n");
    const auto idFor = [](int minutes) { return Table::CompleteCost.GetWishLampCostByMinutes(minutes)->Id; };
    EXPECT_EQ(idFor(0), 3);
    EXPECT_EQ(idFor(10), 3);
    EXPECT_EQ(idFor(11), 4);
    EXPECT_EQ(idFor(999), 1);
    Load(Table::CompleteCost, "");
    EXPECT_EQ(Table::CompleteCost.GetWishLampCostByMinutes(1), nullptr);
}

TEST(StarAdventureTable, WalksFromStepToStep) {
    // A row whose Id equals its ReferenceId is a step, the others are missions of the step they
    // name. Both lists are sorted by Id and leave out inactive rows.
    Load(Table::StarAdventure, "Id,ReferenceId,Point,Active\n300,300,45,1\n205,200,1,1\n100,100,10,1\n200,200,25,1\n"
                               "201,200,2,1\n400,400,60,0\n203,200,3,0\n");
    const auto& table = Table::StarAdventure;
    EXPECT_THAT(IdsOf(table.Steps), ElementsAre(100, 200, 300));
    EXPECT_THAT(IdsOf(table.MissionsByStepId.at(200)), ElementsAre(201, 205));
    // Point is where a step ends: 9 stars are still in step 100, 10 are already in 200. After the
    // last step's 45 there is no further one, so it stays.
    for (const auto& [stars, step] : std::map<int, int>{{0, 100}, {9, 100}, {10, 200}, {44, 300}, {45, 300}, {99, 300}})
        EXPECT_EQ(table.GetStepForStarCount(stars)->Id, step) << stars;
    EXPECT_EQ(table.TryGetActiveStarAdventureById(400), nullptr);
    EXPECT_NE(table.TryGetStarAdventureById(400), nullptr);
    Load(Table::StarAdventure, "");
    EXPECT_EQ(table.GetStepForStarCount(0), nullptr);
    EXPECT_EQ(table.GetFirstStepId(), 0);
}

TEST(PassRewardTable, ListsTheStepsOfAPass) {
    // The final goal is that of the row with NextId 0. Group 7 has no such row, as its chain leads
    // to a row that is not there, and so has a goal of 0. The steps keep the order of the text.
    Load(Table::PassReward, "Id,Group,Step,NextId,GoalCount\n3,100,3,0,500\n1,100,1,2,0\n2,100,2,3,250\n9,7,1,10,5\n");
    EXPECT_THAT(IdsOf(*Table::PassReward.TryGetPassRewardsByGroup(100)), ElementsAre(3, 1, 2));
    EXPECT_EQ(Table::PassReward.GetFinalGoalCountByGroup(100), 500);
    EXPECT_EQ(Table::PassReward.GetFinalGoalCountByGroup(7), 0);
    EXPECT_EQ(Table::PassReward.TryGetPassRewardsByGroup(1), nullptr);
    // Loaded without PostLoad, and the row is still found by grade and level.
    Table::CharacterLevel.Load("Id,Grade,Level\n315,3,15\n");
    EXPECT_EQ(Table::CharacterLevel.TryGetCharacterLevelByGradeAndLevel(3, 15)->Level, 15);
}

TEST(CharacterTable, TellsAnimalsFromTheirCostumes) {
    // An animal refers to itself, a costume to its animal. Inactive rows such as 102 are in
    // neither list, though TryGetCharacterById still finds them. By reference, ids keep the order
    // of the text, costume first.
    Load(Table::Character,
         "Id,ReferenceId,Grade,Active,BonusIngameType,BonusIngameValue\n101,100,1,1,,\n100,100,1,1,"
         "\"ingameType_TOWER,ingameType_TOWER,ingameType_NONE\",\"2,5,9\"\n102,100,1,0,ingameType_TOWER,5\n"
         "200,200,3,1,,\n");
    const auto& table = Table::Character;
    EXPECT_THAT(table.BaseCharacterIds, ElementsAre(100, 200));
    EXPECT_THAT(table.SkinIds, ElementsAre(101));
    EXPECT_THAT(*table.GetCharacterIdsByReferenceId(100), ElementsAre(101, 100));
    EXPECT_EQ(table.GetCharacterIdsByReferenceId(300), nullptr);
    EXPECT_THAT(table.GetBaseCharacterIdsByGrade(3), ElementsAre(200));
    EXPECT_EQ(table.TryGetActiveCharacterById(102), nullptr);
    // The inactive row gives no bonus in spite of its 5. For 100 the types and values are paired
    // by position: Tower is named twice and the first value, 2, counts, while the 9 given for NONE
    // is never handed out.
    EXPECT_EQ(table.TryGetCharacterById(102)->GetBonusIngameValue(IngameType::Tower), 0);
    EXPECT_EQ(table.TryGetCharacterById(100)->GetBonusIngameValue(IngameType::Tower), 2);
    EXPECT_EQ(table.TryGetCharacterById(100)->GetBonusIngameValue(IngameType::None), 0);

    // The steps of both columns are added up on the base one by one, and each level shows the sum
    // cut to one decimal: 1.15, 1.3 and 1.45 become 1.1, 1.3 and 1.4. The sum itself stays uncut,
    // otherwise the second level would be 1.2. Levels past the end get the last value.
    Load(Table::CharacterAbility,
         "Id,Type,BaseStat,AddStat10,AddStat20\n1,abilityType_PLAY_ADD_PERCENT,1,\"0.15,0.15\",0.15\n");
    const auto& ability = *Table::CharacterAbility.TryGetCharacterAbilityById(1);
    EXPECT_THAT(ability.LevelStats, ElementsAre(1.1f, 1.3f, 1.4f));
    EXPECT_EQ(ability.GetStatByLevel(9), 1.4f);

    // Conditions and values are paired by position. For the maximum level of a group the target is
    // the number of its characters, 3 here, and the 0 is ignored; a level condition takes its
    // value as it is.
    Load(Table::CharacterGet, "GroupId,CharId,QuestCondition,QuestValue\n500,\"200,300,400\","
                              "\"characterGetCondition_GROUP_MAXLEVEL,characterGetCondition_LEVEL\",\"0,2050\"\n");
    const auto& quests = Table::CharacterGet.TryGetCharacterGetByGroupId(500)->SummonQuests;
    EXPECT_EQ(quests.at(0).Target, 3);
    EXPECT_EQ(quests.at(1).Target, 2050);
}

TEST(ZoneTable, FollowsTheOrderOfTheMap) {
    // OrderId decides, not Id: zone 1 comes last on the map, so its stage 20 is the last open one
    // although zone 2 has higher stages.
    Load(Table::Zone, "Id,Open,OrderId,StartStage,LastStage\n1,1,2,1,20\n2,1,1,21,40\n3,0,3,41,60\n");
    const auto& table = Table::Zone;
    EXPECT_THAT(IdsOf(table.GetOpenZones()), ElementsAre(2, 1));
    EXPECT_EQ(table.GetLastOpenStage(), 20);
    // Stages with 1,000,000 added belong to the zone of the stage without it; those with 2,000,000
    // have none. Zone 3 is closed, but the stage just after zone 2, 41, still counts as zone 2.
    // From 42 on there is no zone, which is 0.
    for (const auto& [stage, zone] :
         std::map<int, int>{{0, 0}, {5, 1}, {1'000'005, 1}, {2'000'005, 0}, {41, 2}, {42, 0}})
        EXPECT_EQ(table.GetZoneIdByStage(stage), zone) << stage;
    // In the League the stage does not matter: by itself, stage 5 would be in zone 1.
    EXPECT_EQ(table.GetZoneIdByStageAndMode(5, IngameType::League), 99'999);
    Load(Table::Zone, "");
    EXPECT_EQ(table.GetLastOpenZone(), nullptr);
}

TEST(QuestTable, SortsQuestsByWhatTheyAreFor) {
    // Rows 1 and 2 differ only in Id and so share a key, which leads to the first. A key ends in
    // the group times 100 plus the step, 203 here. For PassDaily the last digit of the group is
    // dropped first: 3002 becomes 300, and with step 1 that is 30001.
    Load(Table::Quest,
         "Id,Group,QuestCategoryType,QuestConditionType,ConnectId,Step,Active\n"
         "1,2,Achieve,StageClearNormal,,3,1\n2,2,Achieve,StageClearNormal,,3,1\n3,0,Achieve,GuildTowerRank,10,1,1\n"
         "4,0,Achieve,GuildTowerRank,x,1,1\n5,0,Achieve,GuildTowerRank,5,1,1\n6,3002,PassDaily,PassClear,,1,1\n"
         "7,999,PassDaily,PassClear,,1,1\n8,0,PassTime,PassClear,,1,1\n9,0,PassBase,PassClear,,1,1\n"
         "10,0,PassBase,PassClear,,1,1\n11,0,PassTime,PassClear,,1,0\n");
    const auto& table = Table::Quest;
    EXPECT_EQ(table.TryGetQuestIdByKey("AchieveStageClearNormal203"), 1);
    EXPECT_EQ(table.TryGetQuestIdByKey("PassDailyPassClear30001"), 6);
    EXPECT_EQ(table.TryGetQuestIdByKey("nothing"), 0);
    EXPECT_THAT(IdsOf(*table.TryGetQuestsByGroup(2)), ElementsAre(1, 2));
    // The group exists but has no quest of this category, so the list is empty, not null.
    EXPECT_THAT(*table.TryGetQuestsByGroupAndCategory(2, QuestCategoryType::PassTime), IsEmpty());
    // Of the ConnectIds 10, x and 5 only 10 reaches 6; what is not a number is skipped.
    EXPECT_THAT(table.GetRankConnectIdsAtLeast(QuestConditionType::GuildTowerRank, 6), ElementsAre(10));
    // Daily quests and timed ones are reset, the base ones are not. Row 7 with group 999 is left
    // out, and it isn't found as a daily quest either.
    EXPECT_THAT(IdsOf(table.DailyResetQuests), ElementsAre(6, 8));
    EXPECT_EQ(table.GetDailyQuestIdByGroup(3002), 6);
    EXPECT_EQ(table.GetDailyQuestIdByGroup(999), 0);
    // Two rows are of this category, and the later one holds.
    EXPECT_EQ(table.PassBaseQuest->Id, 10);
    EXPECT_EQ(table.DrawPassTimeQuest(0)->Id, 8);
    // The argument is the quest not to draw again. Without 8 only the inactive row 11 would be
    // left, so there is none.
    EXPECT_EQ(table.DrawPassTimeQuest(8), nullptr);
    EXPECT_EQ(table.TryGetActiveQuestById(11), nullptr);
}

TEST(ProfileAndTutorialTables, KnowWhatComesFirst) {
    Load(Table::Profile, "Id,ProfileType,GetType,DecoDirection,Active\n5,profileType_FRAME,getType_DEFAULT,,0\n"
                         "6,profileType_FRAME,getType_SHOP,TOP,1\n7,profileType_FRAME,getType_DEFAULT,,1\n"
                         "8,profileType_FRAME,getType_DEFAULT,,1\n9,profileType_IMAGE,getType_DEFAULT,,1\n");
    // Frame 5 is a default but inactive, and 6 comes from the shop, so 7 is the first that
    // qualifies. With no background in the table the id is 0.
    EXPECT_EQ(Table::Profile.GetDefaultFrameId(), 7);
    EXPECT_EQ(Table::Profile.GetDefaultBackgroundId(), 0);
    EXPECT_EQ(Table::Profile.TryGetProfileById(6)->DecoDirection, ProfileDecoDirection::Top);

    // Order 0 means that a tutorial has no place in the sequence; the others are sorted by it,
    // with -1 first.
    Load(Table::Tutorial, "Id,TriggerType,Order\n1,levelclear,3\n2,CompleteIntro,0\n3,,-1\n4,CompleteIntro,1\n5,,0\n");
    EXPECT_THAT(IdsOf(Table::Tutorial.GetOrderedTutorials()), ElementsAre(3, 4, 1));
    EXPECT_THAT(IdsOf(Table::Tutorial.GetUnorderedTutorials()), ElementsAre(2, 5));
    // Two rows start after the intro. The one with a place in the sequence is taken, though row 2
    // stands earlier.
    EXPECT_EQ(Table::Tutorial.GetIntroTutorial()->Id, 4);
    EXPECT_EQ(Table::Tutorial.GetNightLobbyTutorial(), nullptr);
}
