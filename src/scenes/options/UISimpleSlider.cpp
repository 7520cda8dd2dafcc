/*
 * Wraps the Slider on its own object and hands its changes on as plain numbers. SetValue notes in
 * isTold_ whether its change is to be reported; OnChangeSlider reads that note and sets it back to
 * true. Without a Slider, setters do nothing and getters give 0.
 */
#include "scenes/options/UISimpleSlider.h"
#include "engine/widgets/Controls.h"
#include "ui/Parts.h"

DESCRIBED(UISimpleSlider)

Slider* UISimpleSlider::GetSlider() const {
    return Get<Slider>();
}

void UISimpleSlider::OnCreated() {
    if (Slider* slider = GetSlider()) slider->onChange.Add({this, &UISimpleSlider::OnChangeSlider});
}

void UISimpleSlider::SetValue(float value, bool isTold) {
    Slider* slider = GetSlider();
    if (!slider) return;
    // Noted before the slider moves, since OnChangeSlider reads it when the change arrives.
    isTold_ = isTold;
    slider->SetValue(value);
}

void UISimpleSlider::OnChangeSlider() {
    if (!GetSlider()) return;
    const float value = GetValue();
    // Painted for silent changes, too.
    SetShown(objDisable, value <= 0);
    SetShown(objActive, value > 0);
    // Only the change by SetValue may be silent: the next one is the player's.
    if (std::exchange(isTold_, true)) onChange_(std::max(value, 0.0f));
}

float UISimpleSlider::GetValue() const {
    const Slider* slider = GetSlider();
    return slider ? slider->Value() : 0;
}

int UISimpleSlider::GetNumberOfSteps() const {
    const Slider* slider = GetSlider();
    return slider ? slider->Stops() : 0;
}

void UISimpleSlider::SetNumberOfSteps(int count) {
    if (Slider* slider = GetSlider()) slider->SetStops(count);
}
