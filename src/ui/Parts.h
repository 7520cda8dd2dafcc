// Parts of a widget that its template may leave out.
#pragma once
#include "engine/scene/Component.h"

inline void SetShown(SceneObject* part, bool isShown) {
    if (part) part->SetActive(isShown);
}
inline void SetShown(Component* part, bool isShown) {
    if (part) SetShown(part->GetObject(), isShown);
}

Sequence ShowNotice(Ref<SceneObject> notice, float seconds = 1.3f); // It pops in, stays for a while, and goes.
