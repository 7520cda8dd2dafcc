// The first screen: starts the managers, and shows notice and intro to a new player.
#pragma once
#include "core/SceneSingleton.h"

class LauncherScene : public SceneSingleton<LauncherScene> {
public:
    void OnFirstFrame() override;

private:
    Sequence Launch();
    Sequence ShowAgeRating();
    void EndIntro() { isIntroOver_ = true; }
    void GoToTitle();

    Ref<SceneObject> objSceneLoading;   // Template of the scene-loading manager with its loading screen.
    MaybeRef<SceneObject> objAgeRating; // Template of the notice, with a tween of its alpha and a label.
    bool isIntroOver_ = false;          // It has ended, or was tapped away.
    DESCRIBE(LauncherScene, SceneSingleton<LauncherScene>, objSceneLoading, objAgeRating)
};

class EmptyScene : public SceneSingleton<EmptyScene> {
    DESCRIBE(EmptyScene, SceneSingleton<EmptyScene>)
};
