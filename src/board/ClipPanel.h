// On the panel that frames the board: what is drawn over the board's cells is placed by it.
#pragma once
#include "engine/scene/Component.h"

class ClipPanel : public Component {
public:
    SceneObject* GetPivotTransform() const { return obj_Pivot; }
    Vector3 GetPanelPivotPosition() const { return GetObject()->LocalPosition() + obj_Pivot->LocalPosition(); }

private:
    Ref<SceneObject> obj_Pivot;
    DESCRIBE(ClipPanel, Component, obj_Pivot)
};
