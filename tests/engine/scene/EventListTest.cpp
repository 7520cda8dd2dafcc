/*
 * Changes a list from inside its own actions: what is removed no longer runs, and what is added
 * waits for the next call.
 */
#include "engine/scene/EventList.h"
#include "tests/engine/scene/Probe.h"

using testing::ElementsAre;

using EventLists = SceneTest;

namespace {
void First() {
    Events().push_back("first");
}
void Second() {
    Events().push_back("second");
}
}

TEST_F(EventLists, MayChangeWhileTheyRun) {
    static EventList list;
    list = {};
    static const Action remove([] { list.Remove(First); });
    static const Action add([] { list.Add(Second); });
    list.Add(remove);
    list.Add(add);
    list.Add(First);
    list();
    EXPECT_THAT(TakeEvents(), testing::IsEmpty());
    list.Add(Second); // There already.
    list();
    EXPECT_THAT(TakeEvents(), ElementsAre("second"));

    // Setting the list drops Second too, although it was still to come in this very call.
    list.Set([] { list.Set(First); });
    list.Add(Second);
    list();
    EXPECT_THAT(TakeEvents(), testing::IsEmpty());
    list();
    EXPECT_THAT(TakeEvents(), ElementsAre("first"));
}
