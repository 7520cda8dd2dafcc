/*
 * Feeds small stage maps to StageBuilder and checks what comes out: cells, layers, goals, supply
 * points and modules. Build writes a StageMapData as JSON, parses it again, hands the result to
 * IngameState and calls StageBuilder::Build, so the parser is exercised on the way. The results
 * are then read from StageBuilder's static getters and describe the latest build that succeeded.
 * Tables, stage and builder are shared state, so the fixture loads its own small tables first and
 * clears them at the end. The last tests look at the parser and at IngameState.
 */
#include "board/map/StageBuilder.h"
#include "engine/base/JsonRecord.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/SavedStage.h"
#include "tables/IngameStage.h"
#include "tables/TableManager.h"
#include "tests/rules/Fixture.h"
#include "util/Points.h"

namespace {
using enum ChipElement;

// The tests go through three helpers. Build makes a whole map, BuildCell a map with a single
// entry, and CountGoal a map with a single goal. Each call replaces the stage that the one before
// it had set.
class StageBuilderTest : public PlayerTest {
protected:
    // The object rows are chosen for the goal tests. BlockColor stands for two other blocks by its
    // MissionElements, quoted because the list has a comma in it, and DuckBox names the Duck it
    // holds in GenerateElement.
    StageBuilderTest() {
        Load(Table::IngameObject, "ObjectNameID,Type,Element,Grade,MissionType,MissionElements,GenerateElement\n"
                                  "Red,Normal,Red,1,BreakChip,,\nBlue,Normal,Blue,1,BreakChip,,\n"
                                  "Stone,Block,Stone,1,BreakChip,,\nFog,Block,Fog,1,BreakChip,,\n"
                                  "BlockBrush,BrushChip,BlockBrush,1,SlotPaint,,\n"
                                  "BlockRed,Block,BlockRed,1,BreakChip,,\nBlockBlue,Block,BlockBlue,1,BreakChip,,\n"
                                  "BlockColor,Block,BlockColor,1,BreakChip,\"BlockRed,BlockBlue\",\n"
                                  "PotionAll,Block,PotionAll,1,BreakChip,,\nDuck,Block,Duck,1,BreakChip,,\n"
                                  "DuckBox,BigBlock,DuckBox,4,BreakChip,,Duck:1\n"
                                  "BigColor,BigBlock,BigColor,1,DamageChip,,\nBoxGift,Block,BoxGift,1,BreakChip,,\n");
        // The two stages differ in TurnCount on purpose: with 0 the turns come from the map, with
        // 20 the row decides. KnowsTheStageThatIsPlayed needs both.
        Load(Table::IngameStage, "Id,TurnCount,Version,Difficult\n8000001,0,1,Hard\n8000002,20,1,Normal\n");
        IngameState::CurrentType = IngameType::None;
    }
    ~StageBuilderTest() override {
        // The stage outlives the test, as it is kept in static state. KnowsTheStageThatIsPlayed
        // expects 99 turns before it builds its first map, and a map left here would change that.
        IngameState::SetStage(nullptr, StageMapVersion::None, nullptr);
        TableManager::Clear(); // Other tests play with the game's own tables.
    }

    static bool Build(const StageMapData& map, int stageId = 8'000'001) {
        // The record comes from the small table loaded above, so only the ids 8000001 and 8000002
        // can be found.
        IngameState::SetStage(Table::IngameStage.TryGetIngameStageById(stageId), StageMapVersion::Version1,
                              StageMapData::Parse(stageId, ToJson(map)));
        return StageBuilder::Build();
    }
    // One cell in a map of 9 x 9.
    static const CellSetup* BuildCell(const std::vector<std::string>& items) {
        // Null means either that the build failed or that the cell got no setup. Tests that expect
        // a cell read through the pointer, so a failed build ends them at once.
        return Build({.mapData = {{CellKey::MakeKey(3, 4), items}}, .SetupData = {.MapWidth = 9, .MapHeight = 9}})
                   ? StageBuilder::GetCellSetup(3, 4)
                   : nullptr;
    }
    // Returns the count of the one goal, or -1 if the build fails or gives any other number of
    // targets. The map is taken by value, so the goal set here doesn't reach the caller's map,
    // while a count the caller has put in slot 2 stays in force.
    static int CountGoal(StageMapData map, const std::string& goal) {
        map.SetupData.MissionInfos[2].itemID = goal;
        if (!Build(map) || StageBuilder::GetMissionTargets().size() != 1) return -1;
        // The goal sits in the third slot with the others unset, so the target has to remember its
        // slot and not its place in the list.
        EXPECT_EQ(StageBuilder::GetMissionTargets()[0].slot, 2);
        return StageBuilder::GetMissionTargets()[0].count;
    }
};
}

TEST_F(StageBuilderTest, PutsObjectsOnCells) {
    struct Case {
        std::vector<std::string> items;
        IngameObjectType category;
        ChipElement element;
        int level;
    };
    using enum IngameObjectType;
    // The last object named wins, but the level holds wherever it stands: Stone then C_[RED] gives
    // Red, and an lv.3 at either end gives 3. A bare name may be in lower case, the C_[...] form
    // may not. The level is not simply the number after lv either: DuckBox with lv.2 comes to 3,
    // and a Champagne bottle with lv.7 stays at 1. Words that mean nothing, lv2 without its dot
    // among them, are passed over and the build still succeeds.
    for (const Case& c : std::vector<Case>{{{"C_[RED]", "Stone", "lv.3"}, Block, Stone, 3},
                                           {{"lv.3", "Stone", "C_[RED]"}, Normal, Red, 3},
                                           {{"red"}, Normal, Red, 1},
                                           {{"c_[red]"}, Invalid, ChipElement::Invalid, 0},
                                           {{"F"}, Invalid, ChipElement::Invalid, 0},
                                           {{"Fog", "Duck"}, Invalid, ChipElement::Invalid, 0},
                                           {{"NB", "TableID.Nothing"}, Block, ChipElement::Invalid, 1},
                                           {{"C_[EMPTY]"}, Invalid, Empty, 1},
                                           {{"C_[HOLIZONTAL]"}, SpecialChip, Horizontal, 1},
                                           {{"NB", "TableID.BlockRed", "lv.2"}, Block, BlockRed, 2},
                                           {{"DuckBox", "Scale.2", "lv.2"}, BigBlock, DuckBox, 3},
                                           {{"Champagne_L", "lv.7", "Unit.Blue"}, Block, Champagne_L, 1},
                                           {{"NormalAll", "", "nonsense", "lv2"}, Invalid, ChipElement::Invalid, 0}}) {
        const CellSetup* cell = BuildCell(c.items);
        // Stops the test before the null pointer is read, and names the case by its first word.
        ASSERT_TRUE(cell) << c.items[0];
        EXPECT_EQ(cell->category, c.category) << c.items[0];
        EXPECT_EQ(cell->element, c.element) << c.items[0];
        EXPECT_EQ(cell->level, c.level) << c.items[0];
    }
    EXPECT_TRUE(BuildCell({"F"})->IsRandomCell()) << "a fruit comes under the fog";
    EXPECT_FALSE(BuildCell({"C_[EMPTY]"})->IsRandomCell());
    // The direction to recommend is kept for a chip but dropped for a block.
    EXPECT_EQ(BuildCell({"C_[RED]", "recommend_direction.Right"})->recommend, SideMask::Right);
    EXPECT_EQ(BuildCell({"Stone", "recommend_direction.Right"})->recommend, SideMask::Invalid);
    EXPECT_EQ(BuildCell({"Knot_P", "GID.4"})->groupId, 4);
    // The last build had an entry for cell (3, 4) alone. A cell on the map without an entry and a
    // cell outside the map both give null.
    EXPECT_EQ(StageBuilder::GetCellSetup(0, 0), nullptr);
    EXPECT_EQ(StageBuilder::GetCellSetup(-1, 9), nullptr);
}

TEST_F(StageBuilderTest, KeepsWhatObjectsNeed) {
    // Scale.2 makes the box 2 x 2, so 4 cells. With lv.2 it holds two entries of one Duck each,
    // the kind and number coming from Duck:1 in its row.
    const auto duckBox = BuildCell({"DuckBox", "Scale.2", "lv.2"})->GetLayerOfType<BigBlockLayerInfo>();
    EXPECT_EQ(duckBox->width * duckBox->height, 4);
    EXPECT_EQ(duckBox->contents, (std::vector<std::pair<ChipElement, int>>{{Duck, 1}, {Duck, 1}}));

    // Here the contents are in the word itself: a chip may be followed by its number, and without
    // one it counts once. So C_[RED].3.C_[YELLOW] reads as three Red and one Yellow.
    const auto block = BuildCell({"BigBlock.C_[RED].3.C_[YELLOW]", "TableID.BigColor", "Width.2", "Height.2", "lv.4"})
                           ->GetLayerOfType<BigBlockLayerInfo>();
    EXPECT_EQ(block->contents, (std::vector<std::pair<ChipElement, int>>{{Red, 3}, {Yellow, 1}}));

    // For a bottle the lv number is how many chips it asks for and Unit is their colour. The _U at
    // the end of its name gives the direction, Top.
    const auto bottle = BuildCell({"Champagne_U", "SEQ.2", "Width.1", "Height.2", "lv.7", "Unit.Blue"})
                            ->GetLayerOfType<SizedTargetLayerInfo>();
    EXPECT_EQ(bottle->conditionCount, 7);
    EXPECT_EQ(bottle->conditionElement, Blue);
    EXPECT_EQ(bottle->direction, Direction::Top);

    // Eight things share one cell, and each number or direction has to land on the right one: lv.2
    // on the ice, SEQ.1 on the curtain, Direction.Right on the panel. Units is given twice, and
    // the later list replaces the first, so Green is gone.
    const CellSetup& cell = *BuildCell({"C_[RED]", "BindIce", "lv.2", "CB", "Curtain", "SEQ.1", "RMW",
                                        "Direction.Right", "T", "boxID.BoxGift", "Units.Green", "Units.Red/Blue"});
    EXPECT_EQ(cell.GetLayerOfType<BindLayerInfo>()->element, BindIce);
    EXPECT_EQ(cell.GetLayerOfType<ObjectLayerInfo>()->element, CoverBlock);
    EXPECT_EQ(cell.GetLayerOfType<ChipListLayerInfo>()->elements, (std::vector{Red, Blue}));
    EXPECT_EQ(cell.GetLayerByElement(BindIce)->level, 2);
    EXPECT_EQ(cell.curtain->sequence, 1);
    ASSERT_EQ(cell.panels.size(), 1u);
    EXPECT_EQ(cell.panels[0].side, Direction::Right);
}

TEST_F(StageBuilderTest, CountsGoalsWithoutANumber) {
    StageMapData map{.SetupData = {.MapWidth = 9, .MapHeight = 9}};
    // 9 x 9 makes 81 cells, and the three switched off here leave the 78 that the paint goal asks
    // for.
    for (int x = 0; x < 3; ++x) map.mapData.push_back({CellKey::MakeKey(x, 0), {"SOFF"}});
    EXPECT_EQ(CountGoal(map, "BlockBrush"), 78) << "all cells that can be painted";
    // Nine cells with a Red under fog give 9 for each of the two. The fixed sequence below adds
    // two more Red, so 11. The Red in the random list is only possible and is not counted.
    for (int x = 0; x < 9; ++x) map.mapData.push_back({CellKey::MakeKey(x, 1), {"C_[RED]", "F"}});
    map.genData.supplyData = {{.id = 0, .u = true, .seq = "Red:1,Red:1,PotionRandom:1,PotionRed:1", .rand = "Red:1:5"}};
    EXPECT_EQ(CountGoal(map, "Red"), 11) << "with those that are sure to come";
    // PotionRandom and PotionRed both count towards PotionAll, which makes 2.
    EXPECT_EQ(CountGoal(map, "PotionAll"), 2);
    EXPECT_EQ(CountGoal(map, "Fog"), 9);
    // Only the cells are replaced here, the supplies stay. BlockColor counts BlockRed and
    // BlockBlue once each, and Duck counts the two inside the box, though no Duck lies on the map
    // itself.
    map.mapData = {{CellKey::MakeKey(0, 0), {"NB", "TableID.BlockRed"}},
                   {CellKey::MakeKey(1, 0), {"BlockBlue"}},
                   {CellKey::MakeKey(2, 0), {"DuckBox", "Scale.2", "lv.2"}}};
    EXPECT_EQ(CountGoal(map, "BlockColor"), 2);
    EXPECT_EQ(CountGoal(map, "Duck"), 2);
    // A goal with its own number keeps it, and nothing is counted: 5, not 2.
    map.SetupData.MissionInfos[2].count = 5;
    EXPECT_EQ(CountGoal(map, "Duck"), 5);
}

TEST_F(StageBuilderTest, KnowsTheModulesThatTheMapNames) {
    std::string log;
    // The sink writes to a local string by reference, so the one before it has to be put back
    // before the test ends. Otherwise a later log line would write to a string that is gone.
    const auto before = Log::Redirect([&](Log::Level, std::string_view line) { log += line; });
    EXPECT_TRUE(Build({.SetupData = {.ModuleTypeList = {"slide", "Slidd", "MergeMagnet", "Slide", ""}}}));
    Log::Redirect(before);
    EXPECT_THAT(log, testing::HasSubstr("Slidd"));
    // An unknown name is logged and left out without failing the build. Case doesn't matter and
    // repeats are dropped, so slide and Slide give one entry, at the place of the first.
    EXPECT_EQ(StageBuilder::GetModules(), (std::vector{StageModuleType::Slide, StageModuleType::MergeMagnet}));
}

TEST_F(StageBuilderTest, ReadsSupplyPoints) {
    StageMapData map{.SetupData = {.MapWidth = 9, .MapHeight = 9}};
    // In seq the number after the name is the level. In rand the level is followed by the weight
    // and then the direction, so SmallDirection:1:3:Left has weight 3. AnyBasic:1 gives no weight
    // and gets 1.
    map.genData.supplyData = {{.id = CellKey::MakeKey(2, 1),
                               .l = true,
                               .u = true,
                               .view = "good",
                               .seq = "Stone:2,nonsense:1",
                               .rand = "SmallDirection:1:3:Left,AnyBasic:1"}};
    ASSERT_TRUE(Build(map));
    const SupplyPoint& point = StageBuilder::GetSupplyPoints().at(CellKey::MakeKey(2, 1));
    // The point lies on the left and upper sides and feeds the opposite way, to the right and
    // down, which makes BottomRight.
    EXPECT_EQ(point.directions, Direction::BottomRight) << "the sides it lies on are against the gravity";
    EXPECT_EQ(point.view, SupplyViewType::Good);
    // The unknown name is dropped and Stone remains, so one bad name doesn't cost the whole
    // sequence.
    ASSERT_EQ(point.sequence.size(), 1u);
    EXPECT_EQ(point.sequence[0].level, 2);
    ASSERT_EQ(point.random.size(), 2u);
    EXPECT_EQ(point.random[0].weight, 3);
    EXPECT_EQ(point.random[0].direction, Direction::Left);
    EXPECT_EQ(point.random[1].weight, 1);
}

TEST_F(StageBuilderTest, ChangesNothingWhenTheMapIsWrong) {
    // This good build is the state that each failed one below must leave alone.
    ASSERT_TRUE(BuildCell({"Stone"}));
    const auto point = [](const std::string& items) {
        StageMapData map{.SetupData = {.MapWidth = 9, .MapHeight = 9}};
        map.genData.supplyData = {{.id = 0, .seq = items}};
        return map;
    };
    StageMapData twice = point("Red:1");
    twice.genData.supplyData.push_back(twice.genData.supplyData[0]);
    // In turn: an item without a number, one with a word for a number, two supply points with one
    // id, a negative width, and a size that is too large. The last has 3,600,000,000 cells, more
    // than a signed 32-bit number holds.
    for (const StageMapData& map : {point("Red"), point("Red:x"), twice, StageMapData{.SetupData = {.MapWidth = -1}},
                                    StageMapData{.SetupData = {.MapWidth = 60'000, .MapHeight = 60'000}}})
        EXPECT_FALSE(Build(map));
    for (const std::string item : {"lv", "lv.two", "lv.1000000", "Scale.99"}) EXPECT_FALSE(BuildCell({"Stone", item}));
    EXPECT_FALSE(BuildCell({"Curtain", "Curtain"}));
    // The cell from the first build is still there, so a build may not touch the old result until
    // the new map has proved good.
    EXPECT_EQ(StageBuilder::GetCellSetup(3, 4)->element, Stone);

    // With a record but no map the build has to report failure and not read through null.
    IngameState::SetStage(IngameState::GetStageRecord(), StageMapVersion::Version1, nullptr);
    EXPECT_FALSE(StageBuilder::Build());
    EXPECT_TRUE(BuildCell({"Red"})) << "it also goes on after that";
    EXPECT_EQ(UserData::GetPlayDB().StageId, 8'000'001);
}

TEST_F(StageBuilderTest, TakesOnlyWholeMaps) {
    const auto parse = [](std::string_view text) { return StageMapData::Parse(1, text); };
    EXPECT_EQ(parse("{"), nullptr);
    // Mission slots come in fours. A shorter list makes the whole map invalid, while the five
    // given below are cut to four.
    EXPECT_EQ(parse(R"({"SetupData":{"MissionInfos":[{"itemID":"Red"}]}})"), nullptr);
    const auto map = parse(R"({"SetupData":{"MapWidth":3,"MissionInfos":[{"itemID":"Red"},{},{},{},{"itemID":"Red"}]},
                               "genData":{"regenData":[{"elementID":"stone","count":2},{},{},{}]}})");
    ASSERT_TRUE(map);
    // The text names no star scores, so the default holds.
    EXPECT_EQ(map->SetupData.StarScore3, 50'000);
    // A score that just reaches the limit already earns the star: 19,999 gives one, 20,000 gives
    // two.
    EXPECT_EQ(map->SetupData.GetStarCount(19'999), 1);
    EXPECT_EQ(map->SetupData.GetStarCount(20'000), 2);
    EXPECT_EQ(map->SetupData.StartGravityType, Direction::Bottom);
    EXPECT_EQ(map->SetupData.MissionInfos.size(), 4u);
    EXPECT_TRUE(map->SetupData.IsMissionElement(Red));
    // The type comes from the object table, not from the map. Blue has a type there too, but is no
    // goal of this map and so gives Invalid.
    EXPECT_EQ(map->SetupData.GetMissionType(Red), MissionType::BreakChip);
    EXPECT_EQ(map->SetupData.GetMissionType(Blue), MissionType::Invalid);
    EXPECT_EQ(map->genData.regenData[0].element, Stone);
}

TEST_F(StageBuilderTest, KnowsTheStageThatIsPlayed) {
    EXPECT_EQ(IngameState::GetTurnCount(), 99) << "without a map";
    ASSERT_TRUE(Build({.SetupData = {.MapMove = 30, .GravityKind = "T"}}));
    EXPECT_EQ(IngameState::GetTurnCount(), 30);
    EXPECT_EQ(IngameState::GetGravityKind(), "T");
    EXPECT_EQ(IngameState::GetDifficulty(), StageDifficulty::Hard);
    ASSERT_TRUE(Build({.SetupData = {.MapMove = 30}}, 8'000'002));
    EXPECT_EQ(IngameState::GetTurnCount(), 20) << "the row goes before the map";
    IngameState::CurrentType = IngameType::Occupy;
    EXPECT_EQ(IngameState::GetDifficulty(), StageDifficulty::Normal);

    IngameState::Missions.clear();
    // Without missions the sum to reach is 0, and the answer has to be 0 too.
    EXPECT_EQ(IngameState::GetMissionDonePercent(), 0);
    IngameState::Missions.emplace_back(0, Red, 10).Reduce(6);
    IngameState::Missions.emplace_back(1, Blue, 5);
    // The percentage goes over all missions together: 6 of 10 and 0 of 5 make 6 of 15, which is
    // 40.
    EXPECT_EQ(IngameState::GetMissionDonePercent(), 40);
    IngameState::Missions.clear();

    IngameState::SetAddedStars(3);
    // Only stars beyond the saved ones are added. Nothing is saved for this stage yet, so all 3
    // count. After a save with 2 stars, 3 adds 1, and 1 adds 0 and not -1.
    EXPECT_EQ(IngameState::Outcome.addedStars, 3);
    UserData::Create<UserData::SavedStage>(UserData::GetCurrentStageId(), 2, 100, "");
    IngameState::SetAddedStars(3);
    EXPECT_EQ(IngameState::Outcome.addedStars, 1);
    IngameState::SetAddedStars(1);
    EXPECT_EQ(IngameState::Outcome.addedStars, 0);
}
