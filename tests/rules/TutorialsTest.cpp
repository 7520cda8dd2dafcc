/*
 * Runs a table of cases through Tutorials::CheckTrigger. Each row sets the condition that a
 * tutorial is stored with against the value reported when the trigger fires, and says whether the
 * tutorial starts. No player state is set up here, so the answers hang on the two texts and on
 * what the bare fixture provides.
 */
#include "rules/tutorial/TutorialTriggers.h"
#include "tests/rules/Fixture.h"

namespace {
class TutorialsTest : public PlayerTest {};
}

TEST_F(TutorialsTest, TutorialsStartOnTheirConditions) {
    using enum TutorialTrigger;
    struct Case {
        TutorialTrigger trigger;
        const char *condition, *value;
        bool starts;
    };
    // "Normal,30" is met by level 31 of the same mode but not by Night. Bracketed groups are
    // alternatives, and the bound itself counts: "League,5" meets [League,5]. Text that can't be
    // read, such as "abc" or a doubled bracket, starts nothing.
    const Case cases[] = {{LevelClear, "10015", "10015", true},
                          {LevelClear, "10015", "10016", false},
                          {LevelClear, "abc", "10015", false},
                          {FirstOpenMenu, "League", "League", true},
                          {FirstOpenMenu, "League", "Character", false},
                          {FirstOpenMenu, "League,X", "League", false},
                          {FirstOpenMenu, "Character,dataGroupType_ITEM,1,999999", "Character", false},
                          {OverLevelPopupOpen, "Normal,30", "Normal,31", true},
                          {OverLevelPopupOpen, "Normal,30", "Night,31", false},
                          {OverClearLevelMode, "[Normal,30][League,5]", "League,5", true},
                          {OverClearLevelMode, "[Normal,30][League,5]", "League,4", false},
                          {OverClearLevelMode, "[Normal,30][League,5]", "Night,3", false},
                          {OverClearLevelMode, "[Normal,30]]", "Normal,30", false},
                          {GetReward, "Item,21", "Item,21", true},
                          {GetReward, "Item", "Item,21", false},
                          {FirstWishLamp, "", "", true}};
    for (const Case& c : cases)
        EXPECT_EQ(Tutorials::CheckTrigger(c.trigger, c.condition, c.value), c.starts)
            << c.condition << " / " << c.value;
}
