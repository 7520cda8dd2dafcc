/*
 * Feeds short CSV texts to the global tables and checks what their look-ups answer. A test goes
 * through Load, which parses the text and then lets the table derive its groups, orders and
 * ranges, and afterwards reads through the const reference it gets back. The texts are small but
 * chosen: rows out of order, doubled keys, empty columns and inactive rows, so that an answer
 * shows which rule picked it. The tables outlive a test, so each test loads the ones it asks. The
 * name test needs three of them together.
 */
#include "tables/Attendance.h"
#include "tables/Collection.h"
#include "tables/Const.h"
#include "tables/Credit.h"
#include "tables/EventHub.h"
#include "tables/GuildBattle.h"
#include "tables/IngameBalance.h"
#include "tables/IngameSpecialChipMatch.h"
#include "tables/League.h"
#include "tables/service/DiceEvent.h"
#include "tables/service/Push.h"
#include "tables/service/RankReward.h"
#include "tables/ShopSuggest.h"
#include "tables/Words.h"
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
// PostLoad has to follow Load, as it works on the rows just parsed. The template parameter hides
// the namespace Table inside this function. What comes back is the global object itself, not a
// copy, so a second Load of the same table changes what an earlier reference shows.
template <class Table> const Table& Load(Table& table, std::string_view csv) {
    table.Load(csv);
    table.PostLoad();
    return table;
}
// Keeps the order of the rows, so ElementsAre on the result checks sorting as well as membership.
// A null row would crash here.
template <class Row> std::vector<int> IdsOf(const std::vector<const Row*>& rows) {
    std::vector<int> ids;
    for (const auto* row : rows) ids.push_back(row->Id);
    return ids;
}
}

TEST(IngameSpecialChipMatchTable, FindsPairsInEitherOrder) {
    // Row 1 leaves Element2 empty, which reads as Invalid: a chip without a partner. Rows 2 and 3
    // are the same pair turned round, and the earlier one answers for both orders.
    const auto& table = Load(Table::IngameSpecialChipMatch, "Id,Element1,Element2,FxFlyMoveTime\n1,Vertical,,-2\n"
                                                            "2,Vertical,BigBomb,0.5\n3,BigBomb,Vertical,0\n");
    const auto idOf = [&](ChipElement a, ChipElement b) {
        // Takes the row for granted. A pair that may be missing has to be asked for directly, as
        // is done with Prism below.
        return table.TryGetIngameSpecialChipMatchByElements(a, b)->Id;
    };
    EXPECT_EQ(idOf(ChipElement::Vertical, ChipElement::Invalid), 1);
    EXPECT_EQ(idOf(ChipElement::Vertical, ChipElement::BigBomb), 2);
    EXPECT_EQ(idOf(ChipElement::BigBomb, ChipElement::Vertical), 2);
    EXPECT_EQ(table.TryGetIngameSpecialChipMatchByElements(ChipElement::Prism, ChipElement::Invalid), nullptr);
    // The -2 in the text does not survive: a negative time becomes 1, while 0.5 is kept.
    EXPECT_EQ(table.TryGetIngameSpecialChipMatchById(1)->FxFlyMoveTime, 1);
    EXPECT_EQ(table.TryGetIngameSpecialChipMatchById(2)->FxFlyMoveTime, 0.5f);
}

TEST(IngameTurnPurchaseTable, TheLastPriceOfAGroupHolds) {
    // Groups go by hundreds: 9 asks among 1, 2 and 3, and 204 among those from 201 on. The last of
    // a group is its highest Index, not its last line, since 3 stands first in the text. The
    // hundred of 101 has no rows and gives null.
    const auto& table = Load(Table::IngameTurnPurchase, "Index\n3\n1\n2\n201\n");
    EXPECT_EQ(table.TryGetLastOfGroup(9)->Index, 3);
    EXPECT_EQ(table.TryGetLastOfGroup(204)->Index, 201);
    EXPECT_EQ(table.TryGetLastOfGroup(101), nullptr);
    // Neither 150 nor 300 has a row, so the log type follows from the number alone.
    EXPECT_EQ(table.GetLogType(150), MorvLogType::KeepgoingTower);
    EXPECT_EQ(table.GetLogType(300), MorvLogType::KeepgoingNormal);
}

TEST(CollectionTable, GathersMembersUnderTheirHead) {
    // The head of a group is the row whose Id equals its GroupId; it brings the reward and the
    // order. OrderId 1 puts 20 before 10. Row 12 is inactive and does not become a member.
    const auto& table = Load(Table::Collection, "Id,GroupId,TitleLocale,RewardID,OrderId,Active\n"
                                                "10,10,TEN,5,2,1\n11,10,,,,1\n12,10,,,,0\n20,20,,,1,1\n31,30,,,,1\n");
    EXPECT_THAT(table.GetGroupIds(), ElementsAre(20, 10));
    EXPECT_THAT(IdsOf(table.TryGetCollectionGroupById(10)->Members), ElementsAre(10, 11));
    EXPECT_EQ(table.TryGetCollectionGroupById(10)->RewardId, 5);
    // Row 31 names a head that does not exist. Its group can still be found, but its GroupId stays
    // 0 and GetGroupIds leaves it out. Callers can't take a non-null group for a complete one.
    EXPECT_EQ(table.TryGetCollectionGroupById(30)->GroupId, 0);
}

TEST(LeagueTables, TakeTurnsByLevelAndRewardRanks) {
    // MinusTurn is a percentage of the turns, rounded down: 25 percent of 30 is 7.5, which takes
    // 7. A level uses the last row that starts at or below it, so 19 still counts as 10 and 99 as
    // 20. Level 0 lies below the first row and loses nothing.
    const auto& turns = Load(Table::LeagueTurnInfo, "LeagueLevel,MinusTurn\n1,0\n10,10\n20,25\n");
    for (const auto& [level, minus] : std::map<int, int>{{0, 0}, {9, 0}, {10, 3}, {19, 3}, {20, 7}, {99, 7}})
        EXPECT_EQ(turns.GetMinusTurnCount(30, level), minus) << level;

    // Both rows span ranks 1 to 3, ends included. The second also has an OldRank of 2, and there
    // rank 2 is found while rank 1 is not, although the span covers it.
    const auto& rewards = Load(Table::LeagueReward, "Id,EventType,Grade,StartRank,LastRank,OldRank\n"
                                                    "1,eventType_GUILD_TOWER,leagueGrade_NEW_GOLD,1,3,0\n"
                                                    "2,eventType_GUILD_TOWER,leagueGrade_GOLD,1,3,2\n");
    const auto find = [&](LeagueGrade grade, int rank) {
        return rewards.TryGetLeagueRewardByRank(EventType::GuildTower, grade, rank);
    };
    EXPECT_EQ(find(LeagueGrade::NewGold, 3)->Id, 1);
    EXPECT_EQ(find(LeagueGrade::NewGold, 4), nullptr);
    EXPECT_EQ(find(LeagueGrade::Gold, 2)->Id, 2);
    EXPECT_EQ(find(LeagueGrade::Gold, 1), nullptr);
}

TEST(RankRewardTable, GradesReachDownToTheNextThreshold) {
    // A grade reaches from its own Sum, exclusive, down to the Sum of the grade below, inclusive.
    // So grade 3 holds 1 to 9, grade 2 holds 10 to 49, and 50 is already grade 1. Of the two rows
    // of grade 2 the first one, with 50, sets the border; with 70, the value 50 would still be
    // grade 2. The row of grade 0 takes no part.
    const auto& table =
        Load(Table::RankReward, "Id,EventType,Group,Number,Sum,Grade\n1,eventType_GUILD_TOWER,5,1,10,3\n"
                                "2,eventType_GUILD_TOWER,5,2,100,1\n3,eventType_GUILD_TOWER,5,2,50,2\n"
                                "4,eventType_GUILD_TOWER,5,9,70,2\n5,eventType_GUILD_TOWER,5,0,5,0\n");
    const auto gradeOf = [&](int value) {
        return table.TryGetGradeRewardByValue(EventType::GuildTower, 5, value)->Grade;
    };
    EXPECT_EQ(gradeOf(1), 3);
    EXPECT_EQ(gradeOf(10), 2);
    EXPECT_EQ(gradeOf(50), 1);
    // A value of 0 earns no grade, not even the lowest.
    EXPECT_EQ(table.TryGetGradeRewardByValue(EventType::GuildTower, 5, 0), nullptr);
    EXPECT_EQ(table.TryGetGradeRewardByValue(EventType::GuildTower, 6, 9), nullptr);
    // Rows 2 and 3 share Number 2, and the earlier one is found.
    EXPECT_EQ(table.TryGetRankRewardByNumber(5, EventType::GuildTower, 2)->Id, 2);
}

TEST(GuildTables, ListFloorsFromTheTop) {
    // Floors stand in the text as 1, 3, 2, so neither direction comes for free. An unknown group
    // has -1 as its top floor, which can't be mistaken for a real floor here.
    const auto& tower = Load(Table::GuildTower, "Id,Group,Floor\n71,7,1\n73,7,3\n72,7,2\n");
    EXPECT_THAT(IdsOf(*tower.TryGetFloorsByGroup(7)), ElementsAre(73, 72, 71));
    EXPECT_EQ(tower.GetTopFloorByGroup(7), 3);
    EXPECT_EQ(tower.GetTopFloorByGroup(8), -1);
}

TEST(DiceEventRewardTable, SortsRowsByTheirPlace) {
    // Plain fields, holes and the last field together make up the board, while gage and random
    // rows stay out of it. The last gage reward is the one with the highest Step: row 3 with 3,
    // although row 5 comes later. Group 6 has nothing but a gage, so its Step 1 must not turn up
    // as a field of the board.
    const auto& table =
        Load(Table::DiceEventReward, "Id,GroupId,DiceRewardType,Step,DataGroupType\n"
                                     "1,5,diceEventRewardType_BOARD,1,\n2,5,diceEventRewardType_BOARD_HOLE,2,\n"
                                     "3,5,diceEventRewardType_GAGE,3,dataGroupType_CHARACTER\n"
                                     "4,5,diceEventRewardType_BOARD_LAST,4,\n5,5,diceEventRewardType_GAGE,1,\n"
                                     "6,5,diceEventRewardType_RANDOM,0,\n7,6,diceEventRewardType_GAGE,1,\n");
    EXPECT_THAT(IdsOf(*table.TryGetBoardRewardsByGroupId(5)), ElementsAre(1, 2, 4));
    EXPECT_EQ(table.TryGetLastGageRewardByGroupId(5)->Id, 3);
    EXPECT_EQ(table.TryGetCharacterGageRewardByGroupId(5)->Id, 3);
    EXPECT_EQ(table.TryGetLastBoardRewardByGroupId(5)->Id, 4);
    EXPECT_EQ(table.TryGetRandomRewardByGroupId(5)->Id, 6);
    EXPECT_EQ(table.GetBoardCountByGroupId(6), 0);
    EXPECT_EQ(table.TryGetBoardRewardByGroupIdAndStep(6, 1), nullptr);
}

TEST(AttendanceRewardTable, TellsWeeksFromMonths) {
    // A WeekCount of 0 marks a monthly reward, a higher one the week it belongs to. Group 6 is
    // monthly only: its highest week is 0, and asking for a week gives nullopt, not an empty list.
    const auto& table = Load(Table::AttendanceReward, "Id,GroupId,WeekCount\n1,5,2\n2,5,1\n3,5,0\n4,6,0\n");
    EXPECT_THAT(IdsOf(*table.TryGetWeekRewardsByGroupId(5)), ElementsAre(1, 2));
    EXPECT_THAT(IdsOf(*table.TryGetWeekRewardsByGroupIdAndWeekCount(5, 1)), ElementsAre(2));
    EXPECT_THAT(IdsOf(*table.TryGetMonthlyRewardsByGroupId(5)), ElementsAre(3));
    EXPECT_EQ(table.GetMaxWeekCountByGroupId(5), 2);
    EXPECT_EQ(table.GetMaxWeekCountByGroupId(6), 0);
    EXPECT_EQ(table.TryGetWeekRewardsByGroupIdAndWeekCount(6, 1), std::nullopt);
}

TEST(EventHubTable, FallsBackToTheRowOfTheKind) {
    // TableId 0 marks the row that stands for a whole kind. Kinds are read without regard to case,
    // so row 2 is the fallback for table 3. Experiment goes to that row even though row 3 matches
    // exactly. GetSkin has no such row, so a miss stays null.
    const auto& table = Load(Table::EventHub, "Id,EventHubType,TableId\n1,MonthlyAttendance,7\n2,monthlyattendance,0\n"
                                              "3,Experiment,3\n4,Experiment,0\n5,GetSkin,1\n");
    EXPECT_EQ(table.TryGetEventHubByTypeAndTableId(EventHubType::MonthlyAttendance, 7)->Id, 1);
    EXPECT_EQ(table.TryGetEventHubByTypeAndTableId(EventHubType::MonthlyAttendance, 3)->Id, 2);
    EXPECT_EQ(table.TryGetEventHubByTypeAndTableId(EventHubType::Experiment, 3)->Id, 4);
    EXPECT_EQ(table.TryGetEventHubByTypeAndTableId(EventHubType::GetSkin, 3), nullptr);
}

TEST(PushTable, ListsOnlyWhatIsActive) {
    // GetPushes leaves out row 5 for its PushType but keeps the inactive row 1. The lists by
    // category want an active row and a category, which row 4 lacks. For HeartFull the inactive
    // row is passed over in favour of row 2, and None finds nothing although row 3 leaves that
    // column empty.
    const auto& table = Load(Table::Push, "Id,PushType,PushCategory,NotificationType,IsActive\n1,0,Normal,HeartFull,0\n"
                                          "2,0,Normal,HeartFull,1\n3,0,Guild,,1\n4,0,,WishLampEnd,1\n5,1,Normal,,1\n");
    EXPECT_THAT(IdsOf(table.GetPushes()), ElementsAre(1, 2, 3, 4));
    EXPECT_THAT(IdsOf(table.NormalPushes), ElementsAre(2));
    EXPECT_THAT(IdsOf(table.GuildPushes), ElementsAre(3));
    EXPECT_EQ(table.TryGetPushByNotificationType(PushNotificationType::HeartFull)->Id, 2);
    EXPECT_EQ(table.TryGetPushByNotificationType(PushNotificationType::None), nullptr);
}

TEST(CreditTable, ListsNumberedLinesInOrder) {
    // Only rows with a number as Id are lines of the credits, and they are sorted as numbers: as
    // text, 10 would come before 2. The word blank in a column stands for an empty text.
    const auto& table = Load(Table::Credit, "Id,EN1,EN2\n10,last,\ntitle,Thanks,\n2,first,blank\n");
    ASSERT_EQ(table.GetCreditLines().size(), 2u);
    EXPECT_EQ(table.GetCreditLines()[0]->GetTexts(false), std::pair(std::string("first"), std::string()));
    EXPECT_EQ(table.TryGetCreditById("title")->EN1, "Thanks");
}

TEST(ShopSuggestTable, FitsByWhatIsMissing) {
    const auto fits = [](const std::string& condition, std::string goods, std::string amount) {
        return ShopSuggestConditionTree(condition).Evaluate({{"Goods", goods}, {"Amount", amount}});
    };
    // 500 lies in the Range and 501 passes by Over, so either bracket is enough; 0 meets neither.
    // Names ignore case, spaces after commas are allowed, and the unknown word nested in Over
    // spoils nothing.
    const std::string gold = "[CheckGoods, Gold[Range,1,500]] [checkgoods,Gold[Over,500[Nonsense]]]";
    EXPECT_TRUE(fits(gold, "Gold,extra", "500"));
    EXPECT_TRUE(fits(gold, "Gold", "501"));
    EXPECT_FALSE(fits(gold, "Gold", "0"));
    EXPECT_FALSE(fits(gold, "Diamond", "5"));
    EXPECT_FALSE(fits("[CheckGoods,Gold][CheckGoods,Diamond]", "Diamond", "5"));
    // Without an Amount to compare, Over can't hold. The same goes for empty or broken conditions
    // below: they fit nothing instead of everything.
    EXPECT_FALSE(ShopSuggestConditionTree("[Over,5]").Evaluate({}));
    for (const char* empty : {"", "[]", "[Nonsense]", "[CheckGoods", "]"}) EXPECT_FALSE(fits(empty, "Gold", "5"));

    // The Param is quoted because its condition contains a comma. Rows of one banner keep the
    // order of the text, 5 before 2.
    const auto& table =
        Load(Table::ShopSuggest, "Id,BannerType,Param\n5,NotEnoughGoods,\"[Over,5]\"\n2,notenoughgoods,\n");
    EXPECT_THAT(IdsOf(*table.TryGetShopSuggestsByBannerType(ShopSuggestBannerType::NotEnoughGoods)), ElementsAre(5, 2));
    EXPECT_TRUE(table.TryGetShopSuggestsByBannerType(ShopSuggestBannerType::NotEnoughGoods)
                    ->front()
                    ->GetCondition()
                    .Evaluate({{"Amount", "6"}}));
}

TEST(Words, KeepNamesAndChatsFriendly) {
    // The patterns and the mask length come from Const, so it is loaded along with the word lists.
    // The first pattern describes what a name must not contain: anything but letters and spaces,
    // where the placeholder also covers ä and digits.
    Load(Table::Const, "ID,Value\nChatMaskLength,3\nNicknameFirstPattern,[^{letters} ]\nNicknameThirdPattern,^x\n");
    Load(Table::ForbiddenWordFull, "Key,Chat\n1,admin\n");
    const auto& names = Load(Table::ForbiddenWordPart, "Key,Chat\n1,weed\n2,thistles\n");
    EXPECT_TRUE(names.IsAllowed("Märzhase 3"));
    // Words of the full list forbid a name only as a whole, so admin stops ADMIN but not Admin
    // Ann. Words of the part list forbid it anywhere inside, as weed in WEEDS, though a space
    // between breaks the match.
    EXPECT_TRUE(names.IsAllowed("Admin Ann"));
    EXPECT_FALSE(names.IsAllowed("ADMIN"));
    EXPECT_FALSE(names.IsAllowed("Sea WEEDS"));
    EXPECT_TRUE(names.IsAllowed("We ed"));
    EXPECT_TRUE(names.IsAllowed("thistles")); // Longer than the parts that are tried.
    EXPECT_FALSE(names.IsAllowed("Rose!"));
    EXPECT_FALSE(names.IsAllowedByThirdPattern("xylo"));

    const auto& chat = Load(Table::ForbiddenChat, "Key,Chat\n1,mud\n2,mud pie\n3,\n4,ox\n");
    // The longer entry wins, or Mud Pie would leave its second word readable. A mask has as many
    // stars as the word has letters, but at most ChatMaskLength: 3 for Mud Pie, 2 for Ox. The
    // empty entry masks nothing.
    EXPECT_EQ(chat.Mask("Mud Pie, MUD and an Ox"), "***, *** and an **");
}
