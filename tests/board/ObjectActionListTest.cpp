/*
 * Checks how the options of an action are read and that the motions named in code exist in the
 * loaded lists. The first test builds an action by hand and reads it by index; the second looks up
 * names by group, or by a single name where no group is given.
 */
#include "board/views/ObjectActionList.h"
#include "board/views/ActionNames.h"
#include "tests/board/TextBoard.h"
#include <gtest/gtest.h>

TEST(ObjectActionList, ReadsOptionsAsTheTypeThatTheyAreDeclaredAs) {
    // The order matters, since the getters below address these options by index, from 0 to 4.
    const ObjectAction action{.Name = "Action",
                              .OptionValue = {{OptionValueType::Float, "0.5"},
                                              {OptionValueType::Vector, "1,2,3"},
                                              {OptionValueType::Vector, "1,2"},
                                              {OptionValueType::Int, "7"},
                                              {OptionValueType::Bool, "true"}}};
    EXPECT_EQ(action.GetOptionFloat(0), 0.5f);
    EXPECT_EQ(action.GetOptionVector(1), Vector3(1, 2, 3));
    // A vector with two of its three numbers gives the zero vector, not a partly filled (1, 2, 0).
    EXPECT_EQ(action.GetOptionVector(2), Vector3());
    EXPECT_EQ(action.GetOptionInt(3), 7);
    // The declared type has to fit the getter: the text "7" is not converted, and the result is 0.
    // An index past the end gives 0 as well.
    EXPECT_EQ(action.GetOptionFloat(3), 0) << "an Int option is no float";
    EXPECT_TRUE(action.GetOptionBool(4));
    EXPECT_EQ(action.GetOptionInt(5), 0) << "there is none";
}

// A motion whose name in the data differs from the code's would silently be left out.
TEST(ObjectActionList, HasAllMotionsThatTheCodeNames) {
    const TextBoard board("R G\n");
    using namespace ActionName;
    // Maps a group to the actions expected in it. A map holds a key once, so further actions
    // belong in the group's existing entry; a second entry for it would be dropped without an
    // error.
    const std::map<std::string_view, std::vector<std::string_view>> groups = {
        {Fall, {CellTime, BreakDelay, FallSpeed}},
        {ChipAppear, {Appear, LargeAppear}},
        {CellAppear, {CoverAppear, SlotAppear}},
        {Launch, {Launch, RocketFlight}},
        {Magnet, {PullCurve, CellDuration, StartDelay}},
        {Shuffle, {Gather, Spread}},
        {Intro, {IntroStart, IntroRow}},
        {StageStart, {StartWaveDelay, StartWaveStep}},
        {Periodic, {PeriodicWaveStep, PeriodicInterval}},
        {MissionWave, {MissionWaveDelay, MissionWavePop, MissionWaveRing, GlowBatch, GlowWait}},
        {Fever, {FeverFlight, TurnCounterGrows, TurnCounterRests}},
        {ClipPanelMove, {LeastTime, MostTime, Speed, MoveCurve}},
    };
    for (const auto& [group, actions] : groups)
        for (const std::string_view action : actions)
            EXPECT_TRUE(ObjectActionList::GetAction(group, action)) << group << " " << action;
    for (const std::string_view name :
         {ReturnToRest, Bump, WaveNudge, MissionFlight, NumberFlight, BoardSlide, HudMove})
        EXPECT_TRUE(ObjectActionList::GetSelfNamedAction(name)) << name;
    // An unknown action has to come back as false, or the lookups above could not fail.
    EXPECT_FALSE(ObjectActionList::GetAction(Fall, "Nothing"));
    EXPECT_FALSE(ObjectActionList::GetGroup(""));
}
