// What a player presses, drags and types into. Each needs a BoxCollider on its object.
#pragma once
#include "engine/scene/EventList.h"
#include "engine/widgets/Widget.h"

class Label;
class SpriteWidget;

class Button : public Component { // disabled: takes the touch but runs nothing
public:
    EventList onClick;
    std::string normalSprite, pressedSprite, disabledSprite; // the last two may be empty
    Ref<Widget> tweenTarget;                                 // tinted on press; none: no tint
    Color pressedColor{0.86f, 0.86f, 0.86f, 1}, disabledColor{0.6f, 0.6f, 0.6f, 1};

    void OnShown() override;
    void OnHidden() override;
    void OnPress(bool isDown) override;
    void OnClick() override;

private:
    void ApplyState(bool isDown);
    bool isDown_ = false;
    Color plainColor_;

    DESCRIBE(Button, Component, onClick, normalSprite, pressedSprite, disabledSprite, tweenTarget, pressedColor,
             disabledColor)
};

// Runs after every set by code, also with an equal value, and after every real change by the player. While it runs, a
// further set stores the value and does not run it again.
class ValueControl : public Component {
public:
    EventList onChange;
    static ValueControl* Current(); // whose list runs now

protected:
    void RunChange();

private:
    bool isRunning_ = false;
    DESCRIBE(ValueControl, Component, onChange)
};

class Toggle : public ValueControl {
public:
    bool Value() const { return value_; }
    void SetValue(bool value);
    void SetSilently(bool value);
    int group = 0; // of several in a group, one is on
    Ref<SceneObject> activeObject, inactiveObject;

    void OnCreated() override;
    void OnClick() override;

private:
    void ShowValue();
    bool value_ = false;
    DESCRIBE(Toggle, ValueControl, value_, group, activeObject, inactiveObject)
};

class ProgressBar : public ValueControl {
public:
    float Value() const; // 0 to 1, at the nearest stop
    void SetValue(float value);
    void SetSilently(float value);
    int Stops() const { return stops_; }
    void SetStops(int count); // 0: none; does not run the change list

    Ref<Widget> foreground; // grows with the value
    Ref<SceneObject> thumb;
    bool isVertical = false, isInverted = false;

    void OnCreated() override;

protected:
    virtual void ShowValue();

private:
    float value_ = 1;
    int stops_ = 0;
    DESCRIBE(ProgressBar, ValueControl, value_, stops_, foreground, thumb, isVertical, isInverted)
};

class Slider : public ProgressBar { // a progress bar that the player drags
public:
    CallbackList<> onDragFinished;
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 delta) override;
    void OnDragEnd() override;
    DESCRIBE(Slider, ProgressBar)
};

class TextInput : public ValueControl {
public:
    const std::string& Value() const { return value_; }
    void SetValue(std::string_view value);
    bool HasFocus() const;
    void SetFocus(bool focus);

    EventList onSubmit;
    // (text so far, position, character) → the character to take, or 0 to drop it. Characters are code points.
    Delegate<char32_t(const std::string&, int, char32_t)> onValidate;
    Ref<Label> label;
    std::string placeholder;
    int characterLimit = 0; // 0: none
    bool hideDeviceInput = false;

    void OnShown() override;
    void OnHidden() override;
    void OnEachFrame() override;
    void OnPress(bool isDown) override;

private:
    void ShowValue();
    std::string value_;
    int cursor_ = 0;
    DESCRIBE(TextInput, ValueControl, value_, onSubmit, label, placeholder, characterLimit, hideDeviceInput)
};
