/*
 * Implements the panel's controls: a button, a check box, a text field and a slider with a text
 * field. Init gives a control its name and command; OnApply then reads the control's state and
 * passes it to the command as a string. The label holds the command's name, which is read back
 * from there whenever it is needed.
 */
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
    // Object and label get the same name. GetCommandName reads the label, so changing its text
    // later also changes the name that commands and logs receive.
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

void CheatCheckBoxControl::SetCheck(bool isChecked) {
    isChecked_ = isChecked;
    check->SetActive(isChecked);
}

void CheatCheckBoxControl::OnApply() {
    // The state flips before the command runs. The command gets the control's name, not the new
    // state.
    SetCheck(!isChecked_);
    command_(GetCommandName());
}

// ---- A text ----

void InputButtonCtrl::InitWithControl(const std::string& name, const ControlCommand& command) {
    // Passing the control's own command_ leaves it as it was, so only the callback with the
    // control is new.
    Init(name, command_);
    controlCommand_ = command;
}

void InputButtonCtrl::InitWithName(const std::string& name, const NamedCommand& command) {
    Init(name, command_);
    namedCommand_ = command;
}

TextInput* InputButtonCtrl::GetInput() const {
    return textInput;
}
void InputButtonCtrl::SetInput(TextInput* input) {
    textInput = input;
}

void InputButtonCtrl::SetInitValue(const std::string& value) {
    value_ = value;
    textInput->SetValue(value);
}

void InputButtonCtrl::OnApply() {
    // The text is stored first, then goes to all three callbacks, whichever of them was set, and
    // last to the log.
    value_ = textInput->Value();
    command_(value_);
    controlCommand_(this, value_);
    namedCommand_(GetCommandName(), value_);
    ClientLogManager::WriteBuilderLog(GetCommandName() + ":" + value_);
}

// ---- A number ----

void CheatSliderControl::SetRange(int current, int min, int max) {
    value_ = current;
    minimum_ = min;
    maximum_ = max;
    UpdateUISlider();
}

void CheatSliderControl::UpdateUISlider() {
    textInput->SetValue(std::to_string(value_));
    // At least 1, so that equal limits don't divide by zero. For 30 between 10 and 50 the slider
    // stands at 20 / 40 = 0.5.
    const float range = std::max(float(maximum_) - float(minimum_), 1.0f);
    valueSlider->SetSilently(std::max(float(value_) - float(minimum_), 0.0f) / range);
}

void CheatSliderControl::OnValueChangeUISlider() {
    // Cuts off the fraction: at 0.58 of the range 0 to 10, 5.8 becomes 5. Small moves that give
    // the same whole number stop at the next line and don't run the command again.
    const int chosen = minimum_ + int(valueSlider->Value() * (float(maximum_) - float(minimum_)));
    if (chosen == value_) return;
    value_ = chosen;
    UpdateUISlider();
    command_(std::to_string(value_));
}

void CheatSliderControl::OnApply() {
    const auto typed = Text::ParseInt(textInput->Value());
    // Text that is not a number changes nothing and runs no command.
    if (!typed) return;
    value_ = int(*typed);
    UpdateUISlider();
    command_(std::to_string(value_));
}
