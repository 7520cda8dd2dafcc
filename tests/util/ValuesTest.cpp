/*
 * Checks small helpers for bounded changes, lists of ids, shuffling and chances, and the mapping
 * between hub entries and server events. Lists and mapping are checked by going there and back.
 * Chances are counted over 100,000 rolls from a fixed seed, so that the counts can be held to
 * narrow limits.
 */
#include "util/Values.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"
#include <gmock/gmock.h>
#include <numeric>

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Values, ChangesStayWithinTheirBounds) {
    EXPECT_EQ(Values::ClampDelta(5, -8, 10), -5);
    EXPECT_EQ(Values::ClampDelta(5, 8, 10), 5);
    EXPECT_EQ(Values::ClampDelta(5, 3, 10), 3);
    // The plain sum would be 4,000,000,000 and overflow an int; only the 100,000,000 up to the
    // bound are granted.
    EXPECT_EQ(Values::ClampDelta(2'000'000'000, 2'000'000'000, 2'100'000'000), 100'000'000);
    EXPECT_EQ(Values::ClampDeltaAtZero(5, -8), -5);
    EXPECT_EQ(Values::AddWithFloorOne(1, -3), 1);
    EXPECT_EQ(Values::AddWithFloorOne(3, 4), 7);
    EXPECT_EQ(TimeStamp::NormalizeUnixSeconds(9'999'999'999), 9'999'999'999);
    // From 10,000,000,000 on a number is taken for milliseconds and divided by 1000.
    EXPECT_EQ(TimeStamp::NormalizeUnixSeconds(10'000'000'000), 10'000'000);
}

TEST(Values, ListsOfIdsReadBackAsTheyWereWritten) {
    for (const std::vector<int>& list : {std::vector<int>{}, {7}, {1, -2, 300}})
        EXPECT_EQ(Values::ParseColonIntList(Values::JoinIntList(list)), list);
    EXPECT_THAT(Values::ParseColonIntList(":4::5:"), ElementsAre(4, 5));
    EXPECT_THAT(Values::ParseColonIntList("4:x:5"), ElementsAre(4, 5)) << "what can be read is kept";
    EXPECT_THAT(Values::SplitToList("Red,,Blue"), ElementsAre("Red", "Blue"));
    EXPECT_THAT(Values::SplitToListBy("a", ""), IsEmpty());
}

TEST(Values, ShufflingKeepsAllAndFollowsItsSeed) {
    std::vector<int> first(50), second;
    std::iota(first.begin(), first.end(), 0);
    const auto sorted = second = first;
    Values::ShuffleListSeeded(first, 5);
    Values::ShuffleListSeeded(second, 5);
    EXPECT_EQ(first, second);
    EXPECT_NE(first, sorted);
    Values::ShuffleList(first);
    EXPECT_NE(first, second);
    EXPECT_THAT(first, testing::UnorderedElementsAreArray(sorted));
}

TEST(Values, ChancesIncludeTheirOwnPercent) {
    const auto countOf = [](float percent) {
        int count = 0;
        for (int i = 0; i < 100'000; ++i) count += Values::RollPercent(percent);
        return count;
    };
    Random::SetSeed(1);
    EXPECT_EQ(countOf(250), 100'000);
    // 20 percent wins 21 times in 100, as if a roll from 0 to 99 won up to and including 20; hence
    // 0 percent still wins once in 100.
    EXPECT_NEAR(countOf(20), 21'000, 500);
    EXPECT_NEAR(countOf(0), 1'000, 150);
}

TEST(ServerEvents, KnowsTheServerEventOfEachHubEntry) {
    EXPECT_EQ(ServerEvents::ToKind(EventHubType::MarketReward), ServerEventKind::PlayReward2);
    EXPECT_EQ(ServerEvents::ToKind(EventHubType::None), ServerEventKind::All);
    EXPECT_EQ(ServerEvents::ToHubType(ServerEventKind::EventShop), EventHubType::None);
    // The way back works only while no two hub entries share a kind.
    for (const EnumEntry& entry : EnumTableOf(EventHubType{}).Entries())
        EXPECT_EQ(ServerEvents::ToHubType(ServerEvents::ToKind(EventHubType(entry.value))), EventHubType(entry.value));
}
