// Makes a picture of 1600 × 720 units, with its children, cover the whole screen, whatever its shape.
#pragma once
#include "engine/scene/Component.h"

class Backdrop : public Component {
public:
    void OnShown() override { Cover(); }
    void OnEachFrame() override { Cover(); }

private:
    void Cover();
    DESCRIBE(Backdrop, Component)
};
