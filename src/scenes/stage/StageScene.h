// The screen on which a stage is played.
#pragma once
#include "core/SceneSingleton.h"

class StageScene : public SceneSingleton<StageScene> {
public:
    void StartHintTimer();
    void StopHintTimer();
    DESCRIBE(StageScene, SceneSingleton<StageScene>)
};
