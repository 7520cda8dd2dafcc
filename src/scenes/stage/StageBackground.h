// The place behind the board: by the mode of the stage, or by how hard it is.
#pragma once
#include "engine/scene/Component.h"

class StageBackground : public Component {
public:
    void OnCreated() override;
    DESCRIBE(StageBackground, Component)
};
