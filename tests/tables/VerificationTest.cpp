/*
 * Checks what VerifyTables reports about tables that contradict each other. Each test names a few
 * tables with their CSV text; all tables are reloaded, the check runs, and its findings are taken
 * from the list that TableManager shares. Each expected text names the table, the row or group,
 * and mostly the column at fault.
 */
#include "tables/AllTables.h"
#include "tables/TableManager.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::UnorderedElementsAre;

namespace {
// The faults that the check finds in these tables, all others being empty.
std::vector<std::string> FindingsIn(const std::map<std::string_view, std::string_view>& tables) {
    // A name that no table bears is silently passed over, so a misspelt one shows only as a
    // missing finding.
    for (const auto& [name, table, stays] : Table::AllTables())
        table.Load(tables.contains(name) ? tables.at(name) : "");
    // A second loop, so that each table has its new rows before the first PostLoad runs.
    for (const auto& [name, table, stays] : Table::AllTables()) table.PostLoad();
    TableManager::listTableVerificationResult.clear();
    TableManager::VerifyTables();
    // Takes the findings and leaves the shared list empty for whoever runs the check next.
    auto findings = std::exchange(TableManager::listTableVerificationResult, {});
    // That table is empty in these tests and would add this line to their results. The text has to
    // match the message exactly.
    std::erase(findings, "GuildContribution rows: expected 12, found 0");
    return findings;
}
}

TEST(VerifyTables, NamesTableRowAndColumnOfWhatIsMissing) {
    // Rows 10 and 14 of the shop are there to be accepted: item 1 exists, and a profile's target
    // is not looked up. A character part is looked up among the characters.
    EXPECT_THAT(FindingsIn({{"Item", "Id,Type,MaxCount,UiMaxCount\n1,itemType_GOLD,,\n2,itemType_HEART,9,9\n"},
                            {"Shop", "Id,DataGroupType,TargetId\n10,dataGroupType_ITEM,1\n11,dataGroupType_ITEM,99\n"
                                     "12,dataGroupType_CHARACTERPART,5\n13,,1\n14,dataGroupType_PROFILE,5\n"},
                            {"Buff", "Id,ItemId\n2,1\n"}}),
                ElementsAre("Item 2: MaxCount and UiMaxCount exclude each other",
                            "Shop 11: TargetId: there is no item 99", "Shop 12: TargetId: there is no character 5",
                            "Shop 13: TargetId: there is no reward",
                            "Buff 2: ItemId: item 1 of type Gold can't be made unlimited"));
}

TEST(VerifyTables, FollowsChainsAndSums) {
    EXPECT_THAT(FindingsIn({{"PassReward", "Id,PreId,NextId\n1,0,2\n2,1,3\n3,2,0\n"}}), ElementsAre());
    // One wrong cell gives two findings: step 3 names 1 as its predecessor, so 2 leads to a step
    // that doesn't point back, and 1 leads to 2 instead of 3.
    EXPECT_THAT(FindingsIn({{"PassReward", "Id,PreId,NextId\n1,0,2\n2,1,3\n3,1,0\n"}}),
                ElementsAre("PassReward 2: NextId: step 3 does not follow this one",
                            "PassReward 3: PreId: step 1 does not lead here"));
    // Points run on from one adventure to the next: 200 asks for 50 after the 20 of 100, which
    // leaves 30 for its missions, but they give 10 + 10.
    EXPECT_THAT(FindingsIn({{"StarAdventure", "Id,ReferenceId,Point,DataGroupType,Active\n100,100,20,Profile,1\n"
                                              "101,100,20,Profile,1\n200,200,50,Profile,1\n201,200,10,Profile,1\n"
                                              "202,200,10,Profile,1\n"}}),
                ElementsAre("StarAdventure 200: Point: its missions have 20 in sum, expected 30"));
    // The Id of a level is the grade times 100 plus the level, so 203 is a third level of grade 2.
    EXPECT_THAT(FindingsIn({{"Grade", "Id,MaxLevel\n1,2\n2,2\n"}, {"CharacterLevel", "Id\n102\n202\n203\n"}}),
                ElementsAre("Grade 2: MaxLevel: 2 is not the last level of the grade"));
}

TEST(VerifyTables, AsksForTheRewardsOfGuildRankings) {
    // Guild tower 2 fails twice, for its stage and for its group without a reward. The order of
    // the findings is left open here.
    EXPECT_THAT(
        FindingsIn({{"IngameStage", "Id\n5\n"},
                    {"GuildTower", "Id,Group,StageId,DataGroupType1\n1,1,5,Profile\n2,2,6,Profile\n"},
                    {"RankReward", "Id,EventType,EventTypeValue,Group,DataGroupType\n"
                                   "1,eventType_GUILD_TOWER,101,1,Profile\n2,eventType_GUILD_TOWER,7,1,Profile\n"}}),
        UnorderedElementsAre("GuildTower 2: StageId: there is no stage 6", "GuildTower group 2: has no RankReward",
                             HasSubstr("RankReward 2: EventTypeValue: expected 101")));
}
