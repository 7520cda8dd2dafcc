// The popups as the flow between the screens sees them. Who opens one asks ui/PopupScene.h.
#pragma once
#include "core/SceneSingleton.h"

class PopupHost : public SceneController {
public:
    static PopupHost* Get(); // null when it isn't loaded

    virtual void CloseAll() = 0;
    virtual void ForgetScreen() = 0; // closes all that points at things of the screen
    virtual void Relocalize() = 0;   // the language has changed

protected:
    inline static Ref<PopupHost> current;
};
