// The root of the drawn board.
#pragma once
#include "util/MonoSingleton.h"

class ClipPanel;

class StageMainBoard : public MonoSingleton<StageMainBoard> {
public:
    Ref<ClipPanel> panel_Clip;
    static Vector3 GetBoardPanelPosition();
    DESCRIBE(StageMainBoard, MonoSingleton<StageMainBoard>, panel_Clip)
};
