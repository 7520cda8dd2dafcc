// Pictures of 1600 × 720 units behind a whole screen.
#pragma once
#include "engine/scene/Component.h"

class Backdrop : public Component { // Makes a picture, with its children, cover the screen, whatever its shape.
public:
    void OnShown() override { Cover(); }
    void OnEachFrame() override { Cover(); }

private:
    void Cover();
    float uprightMiddle = 0; // What upright windows show in the middle, so that they cut nobody in two.
    DESCRIBE(Backdrop, Component, uprightMiddle)
};

// Within such a picture: what belongs together there, as a group of animals. In upright windows, which show only its
// middle, it is made smaller, so that all of it is seen.
class Gathering : public Component {
public:
    void OnShown() override { Fit(); }
    void OnEachFrame() override { Fit(); }

private:
    void Fit();
    float ground = 0; // The height that stays: that of their feet.
    DESCRIBE(Gathering, Component, ground)
};
