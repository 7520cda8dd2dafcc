// The screen on which a stage is played.
#pragma once
#include "core/SceneSingleton.h"

class StageScene : public SceneSingleton<StageScene> {
public:
    int BoardWidth = 0, BoardHeight = 0; // of the map, in cells

    void StartHintTimer();
    void StopHintTimer();
    DESCRIBE(StageScene, SceneSingleton<StageScene>)
};
