/*
 * Keeps two decorations in step with the Toggle on the same object, one for on and one for off.
 * The callback runs only for a change that SetValue announced with notify.
 */
#include "ui/UIToggleObject.h"
#include "engine/widgets/Controls.h"

DESCRIBED(UIToggleObject)

void UIToggleObject::OnCreated() {
    if (Toggle* toggle = Get<Toggle>()) toggle->onChange.Add({this, &UIToggleObject::OnChangeToggle});
}

void UIToggleObject::SetValue(bool value, bool notify) {
    Toggle* toggle = Get<Toggle>();
    if (!toggle) return;
    // Set before the toggle changes, because OnChangeToggle reads it and clears it again.
    notifies_ = notify;
    toggle->SetValue(value);
}

bool UIToggleObject::GetValue() const {
    const Toggle* toggle = Get<Toggle>();
    return toggle && toggle->Value();
}

void UIToggleObject::OnChangeToggle() {
    const bool value = GetValue();
    if (objDisable) objDisable->SetActive(!value);
    if (objActive) objActive->SetActive(value);
    if (std::exchange(notifies_, false)) callback_(value);
}
