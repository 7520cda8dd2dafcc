// The interface through which the flow between the screens controls the popups. ui/PopupScene.h opens them.
#pragma once
#include "core/SceneSingleton.h"

class PopupHost : public SceneController {
public:
    static PopupHost* Get(); // Null when it isn't loaded.

    virtual void CloseAll() = 0;     // Before another screen opens.
    virtual void ForgetScreen() = 0; // Closes everything that speaks of the screen or points at its objects.
    virtual void Relocalize() = 0;   // The language has changed.

protected:
    inline static Ref<PopupHost> current;
};
