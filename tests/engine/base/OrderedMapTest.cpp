/*
 * Checks a map that iterates in order of insertion, through repeated keys, removals, copies and
 * moves.
 */
#include "engine/base/OrderedMap.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;

TEST(OrderedMap, KeepsTheOrderOfInsertionAndTheFirstValueOfAKey) {
    OrderedMap<std::string, int> map{{"rose", 1}, {"aster", 2}};
    EXPECT_FALSE(map.Insert("rose", 9));
    map["daisy"] += 3;
    map["aster"] = 4;
    EXPECT_THAT(map, ElementsAre(Pair("rose", 1), Pair("aster", 4), Pair("daisy", 3)));

    int* daisy = map.Find("daisy");
    EXPECT_TRUE(map.Remove("rose"));
    EXPECT_FALSE(map.Remove("rose"));
    // A key that was removed and inserted again goes to the end.
    map.Insert("rose", 5);
    // Pointers to values must survive the removal and insertion of other entries.
    EXPECT_EQ(daisy, map.Find("daisy"));
    EXPECT_EQ(map.Find("tulip"), nullptr);

    auto copy = map;
    const auto moved = std::move(map);
    // Changing the copy must leave the moved map as it was.
    copy.Remove("aster");
    EXPECT_THAT(copy, ElementsAre(Pair("daisy", 3), Pair("rose", 5)));
    EXPECT_THAT(moved, ElementsAre(Pair("aster", 4), Pair("daisy", 3), Pair("rose", 5)));
    EXPECT_EQ(*moved.Find("aster"), 4);
}
