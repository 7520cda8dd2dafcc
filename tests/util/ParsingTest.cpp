/*
 * Pins down how loosely texts are read as numbers, lists with ranges, enum members and nested
 * brackets. A wrong number gives 0 and a wrong range gives no entries, while a name without a
 * member gives None and a line in the log. The bracket parser builds a tree of nodes with words
 * and children, and answers nothing at all for a text whose brackets close too often.
 */
#include "util/Parsing.h"
#include "engine/base/Log.h"
#include "protocol/Enums.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Parsing, ReadsNumbersAndTheirLists) {
    EXPECT_EQ(Parsing::ParseIntOrZero(" 12 "), 12);
    for (const char* wrong : {"", "1.5", "abc", "3000000000"}) EXPECT_EQ(Parsing::ParseIntOrZero(wrong), 0) << wrong;
    EXPECT_EQ(Parsing::ParseFloat("1,000.5"), 1000.5f);
    EXPECT_EQ(Parsing::ParseFloat("much"), 0);
    EXPECT_TRUE(Parsing::ParseBool("True"));
    EXPECT_FALSE(Parsing::ParseBool("yes"));

    EXPECT_THAT(Parsing::ParseIntArray("1,3~6,9"), ElementsAre(1, 3, 4, 5, 6, 9));
    EXPECT_THAT(Parsing::ParseIntArray("[1,-3~-1]"), ElementsAre(1, -3, -2, -1));
    // An empty place within a list counts as 0, though an empty text gives no entries.
    EXPECT_THAT(Parsing::ParseIntArray("5,,7"), ElementsAre(5, 0, 7));
    EXPECT_THAT(Parsing::ParseIntArray("6~3"), IsEmpty());
    // The missing end counts as 0, so the range runs from -2 up to 0.
    EXPECT_THAT(Parsing::ParseIntArray("-2~"), ElementsAre(-2, -1, 0));
    // A range of 2,147,483,648 numbers is dropped whole instead of being filled.
    EXPECT_THAT(Parsing::ParseIntArray("0~2147483647"), IsEmpty());
    EXPECT_THAT(Parsing::ParseIntArray("2147483646~2147483647"), ElementsAre(2147483646, 2147483647));
    EXPECT_THAT(Parsing::ParseIntArray(""), IsEmpty());
    EXPECT_THAT(Parsing::ParseIntArray("[]"), IsEmpty());
    // This reader knows no ranges: "1~2" is one unreadable number and becomes 0.
    EXPECT_THAT(Parsing::ParseIntList("1~2,3", ""), ElementsAre(0, 3));
    EXPECT_THAT(Parsing::ParseFloatArray("0.5,2"), ElementsAre(0.5f, 2));
    EXPECT_EQ(Parsing::RemoveWhiteSpace(" a\tb\u3000c\n"), "abc");
}

TEST(Parsing, ReadsNamesOfMembers) {
    EXPECT_EQ(Parsing::ParseDifficulty("hard"), StageDifficulty::Hard);
    EXPECT_EQ(Parsing::ParseDifficulty(""), StageDifficulty::None);

    EXPECT_EQ(Parsing::ToEnumMemberName("questType_PASS_WEEKLY_QUEST"), "PassWeeklyQuest");
    // What stands before the first underscore is dropped; a letter after a digit starts a new
    // word, so 3STAR becomes 3Star.
    EXPECT_EQ(Parsing::ToEnumMemberName("questType_3STAR_ALL"), "3StarAll");
    EXPECT_EQ(Parsing::ToEnumMemberName("plain"), "");
    using Parsing::ParseProtoEnumName;
    EXPECT_EQ(ParseProtoEnumName<ItemType>("itemType_CHOICE_CHARACTERPART"), ItemType::ChoiceCharacterpart);
    EXPECT_EQ(ParseProtoEnumName<RewardTableType>("rewardTableType_AttendanceReward"),
              RewardTableType::AttendanceReward);
    EXPECT_EQ(ParseProtoEnumName<QuestConditionType>("questConditionType_NORMAL_3STAR_CLEAR"),
              QuestConditionType::Normal3StarClear);
    EXPECT_EQ(ParseProtoEnumName<GuildMemberGrade>("guildMemberGrade_normal"), GuildMemberGrade::Normal);

    EXPECT_EQ(Parsing::GetModelEnumName<ItemType>(13), "itemType_CHOICE_CHARACTERPART");
    EXPECT_EQ(Parsing::GetModelEnumName<ItemType>(-1), "");
    EXPECT_EQ(Parsing::ParsePacketEnum<ErrorCode>("ZQ_RESPONSE_FAILED"), ErrorCode(20001));
    EXPECT_EQ(Parsing::ParseModelEnum<ItemType>("itemType_choice_characterpart"), std::nullopt);
}

TEST(Parsing, AnswersZeroForANameWithoutMemberAndLogsIt) {
    std::vector<std::string> lines;
    const auto before = Log::Redirect([&](Log::Level, std::string_view text) { lines.emplace_back(text); });
    EXPECT_EQ(Parsing::ParseDifficulty("soft"), StageDifficulty::None);
    EXPECT_EQ(Parsing::ParseProtoEnumName<DayPeriodType>("dayPeriodType_4DAYS"), DayPeriodType::None);
    // The receiver refers to the local lines, so the former one must be back before they go.
    Log::Redirect(before);
    EXPECT_THAT(lines, ElementsAre("StageDifficulty has no member soft", "DayPeriodType has no member 4Days"));
}

TEST(Parsing, ReadsBracketsWithinBrackets) {
    // The inner bracket becomes a child of its node and leaves no gap among the words; text after
    // the last bracket is ignored.
    const auto nodes = BracketListParser::Parse("[Normal, 3] [Hard,[a,b],5] left over");
    ASSERT_TRUE(nodes);
    ASSERT_EQ(nodes->size(), 2u);
    EXPECT_THAT(nodes->at(0).words, ElementsAre("Normal", "3"));
    EXPECT_THAT(nodes->at(0).children, IsEmpty());
    EXPECT_THAT(nodes->at(1).words, ElementsAre("Hard", "5"));
    ASSERT_EQ(nodes->at(1).children.size(), 1u);
    EXPECT_THAT(nodes->at(1).children[0].words, ElementsAre("a", "b"));

    EXPECT_THAT(*BracketListParser::Parse(""), IsEmpty());
    EXPECT_THAT(BracketListParser::Parse("[]")->at(0).words, IsEmpty());
    // Text before a bracket is skipped, and the unclosed one still counts as a node.
    EXPECT_THAT(BracketListParser::Parse("x[a],[b")->at(0).words, ElementsAre("a"));
    EXPECT_EQ(BracketListParser::Parse("x[a],[b")->size(), 2u);
    // Each bracket lies within the one before, so a parser that called itself for each level could
    // run out of stack.
    EXPECT_EQ(BracketListParser::Parse(std::string(100'000, '['))->size(), 1u);
    for (const char* wrong : {"]", "[a]]", "a,[b]"}) EXPECT_FALSE(BracketListParser::Parse(wrong)) << wrong;
}
