// Gives the device's back key to whoever answers it: the tutorial, the top popup, the screen that is shown, or the main
// one.
#pragma once
#include "engine/scene/Component.h"

class BackKeyHandler : public Component {
public:
    void OnEachFrame() override;
    static void HandleBackKey();
    DESCRIBE(BackKeyHandler, Component)
};
