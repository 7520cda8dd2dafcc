// A slider that only reports changes by the player.
#pragma once
#include "engine/scene/Component.h"

class Slider;

class UISimpleSlider : public Component { // Belongs on the slider's object.
public:
    void SetValue(float value, bool isTold);
    float GetValue() const;       // 0 without a slider.
    int GetNumberOfSteps() const; // 0 without a slider.
    void SetNumberOfSteps(int count);
    void SetCallback(const Delegate<void(float)>& onChange) { onChange_ = onChange; }
    void OnChangeSlider();

    void OnCreated() override;

private:
    Slider* GetSlider() const;

    Ref<SceneObject> objDisable, objActive; // Shown at zero, and above zero.
    bool isTold_ = false;
    Delegate<void(float)> onChange_;
    DESCRIBE(UISimpleSlider, Component, objDisable, objActive, OnChangeSlider)
};
