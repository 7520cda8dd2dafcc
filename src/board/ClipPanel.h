// Sits on the panel that frames the board. Everything drawn over the cells is placed relative to it.
#pragma once
#include "engine/scene/Component.h"

class ClipPanel : public Component {
public:
    SceneObject* GetPivotTransform() const { return objPivot; }
    Vector3 GetPanelPivotPosition() const { return GetObject()->LocalPosition() + objPivot->LocalPosition(); }

private:
    Ref<SceneObject> objPivot;
    DESCRIBE(ClipPanel, Component, objPivot)
};
