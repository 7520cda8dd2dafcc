#include "ui/CheatControls.h"
#include "engine/base/Text.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "rules/log/ClientLogManager.h"

DESCRIBED(CheatControlBase)
DESCRIBED(CheatButtonControl)
DESCRIBED(CheatCheckBoxControl)
DESCRIBED(InputButtonCtrl)
DESCRIBED(CheatSliderControl)

void CheatControlBase::Init(const std::string& name, const Command& command) {
    GetObject()->Name = name;
    labelName->SetText(name);
    command_ = command;
}

std::string CheatControlBase::GetCommandName() const {
    return labelName->Text();
}

void CheatButtonControl::OnApply() {
    command_("");
    ClientLogManager::WriteBuilderLog(GetCommandName());
}

void CheatCheckBoxControl::SetCheck(bool IsActive) {
    m_isCheck = IsActive;
    check->SetActive(IsActive);
}

void CheatCheckBoxControl::OnApply() {
    SetCheck(!m_isCheck);
    command_(GetCommandName());
}

// ---- A text ----

void InputButtonCtrl::InitWithControl(const std::string& name, const ControlCommand& command) {
    Init(name, {});
    controlCommand_ = command;
}

void InputButtonCtrl::InitWithName(const std::string& name, const NamedCommand& command) {
    Init(name, {});
    namedCommand_ = command;
}

TextInput* InputButtonCtrl::GetInput() const {
    return textInput;
}
void InputButtonCtrl::SetInput(TextInput* input) {
    textInput = input;
}

void InputButtonCtrl::SetInitValue(const std::string& value) {
    m_currentValue = value;
    textInput->SetValue(value);
}

void InputButtonCtrl::OnApply() {
    m_currentValue = textInput->Value();
    command_(m_currentValue);
    controlCommand_(this, m_currentValue);
    namedCommand_(GetCommandName(), m_currentValue);
    ClientLogManager::WriteBuilderLog(GetCommandName() + ":" + m_currentValue);
}

// ---- A number ----

void CheatSliderControl::SetRange(int current, int min, int max) {
    m_currentValue = current;
    m_minValue = min;
    m_maxValue = max;
    UpdateUISlider();
}

void CheatSliderControl::UpdateUISlider() {
    textInput->SetValue(std::to_string(m_currentValue));
    const float range = std::max(float(m_maxValue) - float(m_minValue), 1.0f);
    valueSlider->SetSilently(std::max(float(m_currentValue) - float(m_minValue), 0.0f) / range);
}

void CheatSliderControl::OnValueChangeUISlider() {
    const int chosen = m_minValue + int(valueSlider->Value() * (float(m_maxValue) - float(m_minValue)));
    if (chosen == m_currentValue) return;
    m_currentValue = chosen;
    UpdateUISlider();
    command_(std::to_string(m_currentValue));
}

void CheatSliderControl::OnApply() {
    const auto typed = Text::ParseInt(textInput->Value());
    if (!typed) return;
    m_currentValue = int(*typed);
    UpdateUISlider();
    command_(std::to_string(m_currentValue));
}
