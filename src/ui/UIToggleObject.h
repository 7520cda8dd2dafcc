// A toggle with a decoration for on and off. It only notifies code that registered for it.
#pragma once
#include "engine/scene/Component.h"

class UIToggleObject : public Component { // Stands beside a Toggle.
public:
    void SetValue(bool value, bool notify);
    bool GetValue() const;
    void SetCallback(const Delegate<void(bool)>& callback) { callback_ = callback; }
    void OnCreated() override;

private:
    void OnChangeToggle();

    MaybeRef<SceneObject> objDisable, objActive;
    Delegate<void(bool)> callback_;
    bool notifies_ = false;
    DESCRIBE(UIToggleObject, Component, objDisable, objActive)
};
