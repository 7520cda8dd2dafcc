// A figure that rests, and now and then does something of its own accord.
#pragma once
#include "engine/scene/Component.h"

class Gestures : public Component {
public:
    std::string rest = "Side_Idle";
    std::vector<std::string> gestures{"Side_Happy", "Side_Hello", "Side_Idle_1"};
    float firstAfter = 3, shortestRest = 3, longestRest = 9; // Seconds.

    void OnShown() override { StartSequence(Live()); }

private:
    Sequence Live();
    DESCRIBE(Gestures, Component, rest, gestures, firstAfter, shortestRest, longestRest)
};
