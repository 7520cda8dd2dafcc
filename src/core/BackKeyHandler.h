// Passes the device's back key to the first of these that handles it: the lesson, the top popup, the current screen,
// the main screen.
#pragma once
#include "engine/scene/Component.h"

class BackKeyHandler : public Component {
public:
    void OnEachFrame() override;
    static void HandleBackKey();
    DESCRIBE(BackKeyHandler, Component)
};
