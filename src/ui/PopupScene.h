// Opens popups over every screen, each under a camera of its own, and gives the top one the back key.
#pragma once
#include "core/SceneSingleton.h"

class PopupScene : public SceneSingleton<PopupScene> {
public:
    void CloseAllPopups();       // without their close callbacks; those of the wish lamp stay
    void RelocalizeOpenPopups(); // the language has changed
    bool ProcessEsc() override;
    DESCRIBE(PopupScene, SceneSingleton<PopupScene>)
};
