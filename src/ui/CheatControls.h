// The controls of the developers' panel. Each names a command, and calls back with a text when it is applied.
#pragma once
#include "engine/scene/Component.h"

class Label;
class Slider;
class TextInput;

class CheatControlBase : public Component {
public:
    using Command = Delegate<void(const std::string&)>;
    virtual void Init(const std::string& name, const Command& command);
    virtual void OnApply() = 0;
    DESCRIBE(CheatControlBase, Component, m_name, OnApply)

protected:
    std::string GetCommandName() const;
    Ref<Label> m_name;
    Command command_;
};

class CheatButtonControl : public CheatControlBase {
public:
    void OnApply() override;
    DESCRIBE(CheatButtonControl, CheatControlBase)
};

class CheatCheckBoxControl : public CheatControlBase {
public:
    void SetInitValue(bool isCheck) { SetCheck(isCheck); }
    void SetCheck(bool IsActive);
    void OnApply() override;

private:
    Ref<SceneObject> m_check;
    bool m_isCheck = false;
    DESCRIBE(CheatCheckBoxControl, CheatControlBase, m_check)
};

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
    Ref<TextInput> m_input;
    std::string m_currentValue;
    ControlCommand controlCommand_;
    NamedCommand namedCommand_;
    DESCRIBE(InputButtonCtrl, CheatControlBase, m_input)
};

class CheatSliderControl : public CheatControlBase { // whole numbers
public:
    void SetRange(int current, int min, int max);
    void OnApply() override; // takes what is typed, also beyond the range

private:
    void UpdateUISlider();
    void OnValueChangeUISlider();
    Ref<TextInput> m_input;
    Ref<Slider> m_slider;
    int m_currentValue = 0, m_minValue = 0, m_maxValue = 0;
    DESCRIBE(CheatSliderControl, CheatControlBase, m_input, m_slider, OnValueChangeUISlider)
};
