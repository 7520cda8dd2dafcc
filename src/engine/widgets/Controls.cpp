#include "engine/widgets/Controls.h"
#include "engine/base/Text.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetInput.h"

// ---- Button ----

void Button::OnPress(bool isDown) {
    isDown_ = isDown;
    ShowState();
}

void Button::OnHidden() {
    isDown_ = false;
    ShowState();
}

void Button::ShowState() {
    Widget* target = tweenTarget ? tweenTarget.Get() : Get<Widget>();
    if (!target) return;
    if (auto* sprite = target->Get<SpriteWidget>(); sprite && !normalSprite.empty()) {
        const std::string& wanted = !IsEnabled() ? disabledSprite : isDown_ ? pressedSprite : normalSprite;
        sprite->SetSpriteName(wanted.empty() ? normalSprite : wanted);
    }
    if (!tweenTarget) return;
    if (isDown_ && !plainColor_) {
        plainColor_ = target->GetColor();
        target->SetColor(*plainColor_ * pressedColor);
    } else if (!isDown_ && plainColor_) {
        target->SetColor(plainColor_->WithAlpha(target->Alpha()));
        plainColor_.reset();
    }
}

// ---- Toggle, progress bar, slider ----

void ValueControl::RunChange() {
    if (isRunning_) return;
    isRunning_ = true;
    const Ref<ValueControl> self = this;
    try {
        onChange();
    } catch (...) {
        if (self) isRunning_ = false;
        throw;
    }
    if (self) isRunning_ = false;
}

void Toggle::SetSilently(bool value) {
    value_ = value;
    ShowValue();
    if (!value || group == 0) return;
    for (Component* component : FindComponents(StaticType())) {
        auto* other = static_cast<Toggle*>(component);
        if (other != this && other->group == group && other->value_) other->SetValue(false);
    }
}

void Toggle::SetValue(bool value) {
    SetSilently(value);
    RunChange();
}

void Toggle::OnClick() {
    if (group == 0 || !value_) SetValue(!value_);
}

void Toggle::ShowValue() {
    if (activeObject) activeObject->SetActive(value_);
    if (inactiveObject) inactiveObject->SetActive(!value_);
}

float ProgressBar::Value() const {
    return stops_ < 2 ? value_ : Maths::Round(value_ * (stops_ - 1)) / float(stops_ - 1);
}

void ProgressBar::SetSilently(float value) {
    value_ = Maths::Clamp01(value);
    ShowValue();
}

void ProgressBar::SetValue(float value) {
    SetSilently(value);
    RunChange();
}

void ProgressBar::SetStops(int count) {
    stops_ = count;
    ShowValue();
}

void ProgressBar::OnCreated() {
    if (foreground) {
        fullSize_ = {float(foreground->Width()), float(foreground->Height())};
        const Rect box = foreground->LocalBox();
        const Vector3 corner = GetObject()->ToLocal(foreground->GetObject()->ToWorld({box.x, box.y, 0}));
        track_ = {corner.x, corner.y, box.width, box.height};
    }
    ShowValue();
}

void ProgressBar::ShowValue() {
    const float value = Value();
    if (foreground && fullSize_.x > 0) {
        auto* sprite = foreground->Get<SpriteWidget>();
        if (sprite && sprite->FillType() == SpriteFill::Filled)
            sprite->SetFillAmount(value);
        else if (isVertical)
            foreground->SetHeight(Maths::Round(fullSize_.y * value));
        else
            foreground->SetWidth(Maths::Round(fullSize_.x * value));
    }
    if (!thumb) return;
    const Vector2 end = isVertical ? Vector2{track_.Center().x, track_.y + track_.height * value}
                                   : Vector2{track_.x + track_.width * value, track_.Center().y};
    const Vector3 world = GetObject()->ToWorld(Vector3(end));
    const SceneObject* parent = thumb->Parent();
    thumb->SetLocalPosition({(parent ? parent->ToLocal(world) : world).XY(), thumb->LocalPosition().z});
}

void Slider::OnPress(bool isDown) {
    isDown ? FollowPointer() : onDragFinished();
}

void Slider::OnDrag(Vector2) {
    FollowPointer();
}

void Slider::FollowPointer() {
    const Camera* camera = WidgetInput::CurrentCamera();
    if (!camera || track_.width <= 0 || track_.height <= 0) return;
    const Vector3 point = GetObject()->ToLocal(camera->ScreenToWorld(Vector3(WidgetInput::PointerPosition())));
    const float value =
        Maths::Clamp01(isVertical ? (point.y - track_.y) / track_.height : (point.x - track_.x) / track_.width);
    const float before = Value();
    SetSilently(value);
    if (Value() != before) RunChange();
}

// ---- Text input ----

namespace {
Ref<TextInput> focused;
int CountOf(std::string_view text) {
    return int(Text::Characters(text).size());
}
size_t ByteOf(std::string_view text, int character) {
    const auto characters = Text::Characters(text);
    return character < int(characters.size()) ? size_t(characters[character].data() - text.data()) : text.size();
}
}

bool TextInput::HasFocus() const {
    return focused == this;
}

void TextInput::SetFocus(bool focus) {
    if (focus == HasFocus()) return;
    if (!focus) {
        focused = nullptr;
        Input::StopTyping();
        return ShowValue();
    }
    if (focused) focused->SetFocus(false);
    focused = this;
    cursor_ = CountOf(value_);
    const Camera* camera = WidgetInput::CurrentCamera();
    const Widget* box = Get<Widget>();
    Rect place;
    if (camera && box) {
        const auto corners = box->WorldCorners();
        const Vector2 from = camera->WorldToScreen(corners[0]).XY(), to = camera->WorldToScreen(corners[2]).XY();
        place = {from.x, from.y, to.x - from.x, to.y - from.y};
    }
    Input::StartTyping(place);
    ShowValue();
}

void TextInput::SetValue(std::string_view value) {
    value_ = value;
    cursor_ = CountOf(value_);
    ShowValue();
    RunChange();
}

void TextInput::Insert(std::string_view typed) {
    while (!typed.empty()) {
        char32_t character = Text::TakeCharacter(typed);
        if (character < ' ' || (characterLimit > 0 && CountOf(value_) >= characterLimit)) continue;
        if (onValidate) character = onValidate(value_, cursor_, character);
        if (!character) continue;
        std::string bytes;
        Text::AppendCharacter(bytes, character);
        value_.insert(ByteOf(value_, cursor_), bytes);
        ++cursor_;
    }
}

void TextInput::Erase(int from, int count) {
    const size_t start = ByteOf(value_, from);
    value_.erase(start, ByteOf(value_, from + count) - start);
    cursor_ = from;
}

void TextInput::OnShown() {
    ShowValue();
}

void TextInput::OnPress(bool isDown) {
    if (isDown) SetFocus(true);
}

void TextInput::OnEachFrame() {
    if (!HasFocus()) return;
    const std::string before = value_;
    if (Input::IsKeyTyped(Key::Backspace) && cursor_ > 0) Erase(cursor_ - 1, 1);
    if (Input::IsKeyTyped(Key::Delete)) Erase(cursor_, 1);
    if (Input::IsKeyTyped(Key::Left)) cursor_ = std::max(cursor_ - 1, 0);
    if (Input::IsKeyTyped(Key::Right)) cursor_ = std::min(cursor_ + 1, CountOf(value_));
    if (Input::IsKeyTyped(Key::Home)) cursor_ = 0;
    if (Input::IsKeyTyped(Key::End)) cursor_ = CountOf(value_);
    Insert(Input::TypedText());
    ShowValue();
    if (value_ != before) RunChange();
    const bool leaves = Input::IsButtonDown(0) && WidgetInput::Pressed() != GetObject();
    if (Input::IsKeyDown(Key::Return)) {
        SetFocus(false);
        onSubmit();
    } else if (leaves)
        SetFocus(false);
}

void TextInput::ShowValue() {
    if (label) {
        const std::string shown = value_.substr(0, ByteOf(value_, cursor_)) + (HasFocus() ? Input::Composition() : "") +
                                  value_.substr(ByteOf(value_, cursor_));
        label->SetUsesMarkup(false);
        label->SetText(shown.empty() && !HasFocus() ? placeholder : shown);
    }
    if (!caret) return;
    constexpr double blink = 0.5;
    caret->GetObject()->SetActive(HasFocus() && std::fmod(Time::RealNow(), blink * 2) < blink);
    if (!label) return;
    const Vector2 place = label->Layout().PlaceOf(ByteOf(value_, cursor_), label->LocalBox(), label->PivotOffset().y);
    const Vector3 world = label->GetObject()->ToWorld(Vector3(place));
    const SceneObject* parent = caret->GetObject()->Parent();
    caret->GetObject()->SetLocalPosition(parent ? parent->ToLocal(world) : world);
}
