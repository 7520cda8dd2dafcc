// The controls of the developers' panel. Each names a command, and calls back with a text when it is applied.
#pragma once
#include "engine/scene/Component.h"

// Declares a common base and four controls that turn a tap, a tick, a typed text or a number into
// a call of a command. The base keeps the label and the command, and each derived class decides in
// OnApply what it passes on. Init, or one of the text field's two variants of it, has to come
// first, since it supplies the name and the callback.
class Label;
class Slider;
class TextInput;

class CheatControlBase : public Component {
public:
    using Command = Delegate<void(const std::string&)>;
    virtual void Init(const std::string& name, const Command& command);
    virtual void OnApply() = 0;
    DESCRIBE(CheatControlBase, Component, labelName, OnApply)

protected:
    std::string GetCommandName() const;
    Ref<Label> labelName;
    Command command_;
};

class CheatButtonControl : public CheatControlBase {
public:
    void OnApply() override;
    DESCRIBE(CheatButtonControl, CheatControlBase)
};

class CheatCheckBoxControl : public CheatControlBase {
public:
    // Shows the starting state without running the command; only OnApply does that.
    void SetInitValue(bool isCheck) { SetCheck(isCheck); }
    void SetCheck(bool isChecked);
    void OnApply() override;

private:
    Ref<SceneObject> check;
    bool isChecked_ = false;
    DESCRIBE(CheatCheckBoxControl, CheatControlBase, check)
};

// Beside the plain command it can hold a callback that also gets the control and one that also
// gets the name. Each Init variant sets one and leaves the others alone.
class InputButtonCtrl : public CheatControlBase {
public:
    using ControlCommand = Delegate<void(InputButtonCtrl*, const std::string&)>;
    using NamedCommand = Delegate<void(const std::string& name, const std::string&)>;
    void InitWithControl(const std::string& name, const ControlCommand& command);
    void InitWithName(const std::string& name, const NamedCommand& command);
    TextInput* GetInput() const;
    void SetInput(TextInput* input);
    void SetInitValue(const std::string& value);
    void OnApply() override;

private:
    Ref<TextInput> textInput;
    // The text last set or applied. It does not follow the typing until OnApply.
    std::string value_;
    ControlCommand controlCommand_;
    NamedCommand namedCommand_;
    DESCRIBE(InputButtonCtrl, CheatControlBase, textInput)
};

// The field and the slider show one number, value_. A change in either is stored there first, then
// both are redrawn from it.
class CheatSliderControl : public CheatControlBase { // Whole numbers.
public:
    void SetRange(int current, int min, int max);
    void OnApply() override; // Takes what is typed, even beyond the range.

private:
    void UpdateUISlider();
    void OnValueChangeUISlider();
    Ref<TextInput> textInput;
    Ref<Slider> valueSlider;
    // All are 0 until SetRange is called, so until then moving the slider can only choose 0.
    int value_ = 0, minimum_ = 0, maximum_ = 0;
    DESCRIBE(CheatSliderControl, CheatControlBase, textInput, valueSlider, OnValueChangeUISlider)
};
