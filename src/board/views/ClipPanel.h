// Sits on the panel that frames the board. Everything drawn over the cells is placed relative to it.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/scene/Component.h"

class ClipPanel : public Component {
public:
    SceneObject* GetPivotTransform() const { return objPivot; }
    Vector3 GetPanelPivotPosition() const { return GetObject()->LocalPosition() + objPivot->LocalPosition(); }

    // Both take longer for a longer way. With a duration above 0, the panel takes that.
    void MovePanel(Vector3 to, bool instant, float duration = 0);
    // False if the pivot is there already. The callback gets the same value once the move has ended.
    bool MovePivot(Vector3 to, bool instant, const Delegate<void(bool)>& finished = {});
    bool IsPivotMoving() const;
    float GetPivotMoveDuration(Vector3 to) const; // In seconds.

private:
    Ref<SceneObject> objPivot;
    DESCRIBE(ClipPanel, Component, objPivot)
};
