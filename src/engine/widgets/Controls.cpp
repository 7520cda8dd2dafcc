/*
 * Makes buttons, toggles, bars, sliders and text fields react to input and show their state. A
 * value control stores its new value, brings its picture up to date with ShowValue and then tells
 * listeners through RunChange; for toggles and bars SetSilently leaves out that last step. A
 * slider turns the pointer into a value with the same mapping that places the bar's thumb and
 * marks. Presses only set a state, and the per-frame methods carry it on: the button's movement,
 * the typing and the blinking caret. Text fields share one file-wide focus, so at most one of them
 * takes typed text at a time.
 */
#include "engine/widgets/Controls.h"
#include "engine/base/Text.h"
#include "engine/device/Application.h"
#include "engine/device/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetInput.h"

DESCRIBED(Button)
DESCRIBED(ValueControl)
DESCRIBED(Toggle)
DESCRIBED(ProgressBar)
DESCRIBED(Slider)
DESCRIBED(TextInput)

// ---- Button ----

namespace {
constexpr float PressTime = 0.07f, ReleaseTime = 0.16f;

// From pressed to rest, swinging out as far on the other side half way.
float DepthOnRelease(float progress) {
    // The wave runs 1, 0, -1 in the first half. There the second formula takes over at the same -1
    // and climbs to 0, for example -0.5 at three quarters, so there is no jump at the change.
    const float wave = std::cos(2 * Maths::Pi * progress);
    return progress < 0.5f ? wave : (wave - 1) / 2;
}
}

// Restarting the clock here matters because OnEachFrame measures both the press and the release
// from it.
void Button::OnPress(bool isDown) {
    isDown_ = isDown;
    sinceChange_ = 0;
    ShowState();
}

// Returns to rest at once. With the depth at 0 and the button up, OnEachFrame has nothing left to
// play when the button is shown again.
void Button::OnHidden() {
    isDown_ = false;
    ShowDepth(0);
    ShowState();
}

void Button::OnEachFrame() {
    // The release curve ends at exactly 0, which is what ends the work per frame. A press and
    // release between two frames leave the depth at 0 and so show no movement.
    if (!isDown_ && depth_ == 0) return;
    sinceChange_ += Time::UnscaledDelta();
    ShowDepth(isDown_ ? Maths::Clamp01(sinceChange_ / PressTime)
                      : DepthOnRelease(Maths::Clamp01(sinceChange_ / ReleaseTime)));
}

// Works from the rest values, never from the shown ones, so that repeated presses don't add up.
void Button::ShowDepth(float depth) {
    if (depth == depth_) return;
    depth_ = depth;
    // If other code, such as a tween, has written the value in the meantime, that is where it comes to rest.
    SceneObject& object = *GetObject();
    if (!(object.LocalScale() == shownScale_)) restScale_ = object.LocalScale();
    shownScale_ = restScale_ * ShownPart();
    object.SetLocalScale(shownScale_);
    if (!face) return;
    if (!(face->LocalPosition() == shownFace_)) restFace_ = face->LocalPosition();
    // The outward swing has a negative depth and doesn't lift the face: with a drop of 6, depth
    // 0.5 lowers it by 3 and depth -1 by nothing.
    shownFace_ = restFace_ - Vector3(0, drop * std::max(depth, 0.0f), 0);
    face->SetLocalPosition(shownFace_);
}

void Button::ShowState() {
    // Without a tweenTarget the button's own widget can still change its sprite, but the tint
    // further down is left out.
    Widget* target = tweenTarget ? tweenTarget.Get() : Get<Widget>();
    if (!target) return;
    if (auto* sprite = target->Get<SpriteWidget>(); sprite && !normalSprite.empty()) {
        // Disabled goes before pressed. A state without a sprite of its own falls back to the
        // normal one.
        const std::string& wanted = !IsEnabled() ? disabledSprite : isDown_ ? pressedSprite : normalSprite;
        sprite->SetSpriteName(wanted.empty() ? normalSprite : wanted);
    }
    // True only when the state has changed: the old isGrey_ equals the new IsEnabled() exactly
    // when a grey button becomes enabled or a plain one disabled. This spares the walk through the
    // whole face on each press.
    if (face && std::exchange(isGrey_, !IsEnabled()) == IsEnabled()) {
        for (Label* label : face->GetAllBelow<Label>(true)) label->SetDisabledLook(!IsEnabled());
        for (SpriteWidget* icon : face->GetAllBelow<SpriteWidget>(true)) icon->SetAlpha(IsEnabled() ? 1 : 0.45f);
    }
    if (!tweenTarget) return;
    // plainColor_ holds a value only while the tint is on, so a second call during the same press
    // can't tint the tinted colour again.
    if (isDown_ && !plainColor_) {
        plainColor_ = target->GetColor();
        target->SetColor(*plainColor_ * pressedColor);
    } else if (!isDown_ && plainColor_) {
        // The alpha is taken from the present colour, so that a fade that ran during the press
        // isn't undone.
        target->SetColor(plainColor_->WithAlpha(target->Alpha()));
        plainColor_.reset();
    }
}

// ---- Toggle, progress bar, slider ----

void ValueControl::RunChange() {
    // A listener may set the value again from inside onChange: the new value is kept and shown,
    // but listeners aren't called a second time for it.
    if (isRunning_) return;
    isRunning_ = true;
    try {
        onChange();
    } catch (...) {
        // Without this, one exception would leave the control mute for good.
        isRunning_ = false;
        throw;
    }
    isRunning_ = false;
}

// Silent for this toggle only: others of its group that were on are switched off with SetValue and
// tell their listeners. Those calls pass false and return early, so they don't come back here.
// Group 0 means no group.
void Toggle::SetSilently(bool value) {
    value_ = value;
    ShowValue();
    if (!value || group == 0) return;
    for (Component* component : FindComponents(StaticType())) {
        auto* other = static_cast<Toggle*>(component);
        if (other != this && other->group == group && other->value_) other->SetValue(false);
    }
    // Those that are hidden beside it too: else two are on once they are shown again.
    const Panel* panel = GetObject()->GetAbove<Panel>();
    for (Toggle* other : panel ? panel->GetObject()->GetAllBelow<Toggle>(true) : std::vector<Toggle*>())
        if (other != this && other->group == group && other->value_) other->SetValue(false);
}

// Listeners of the toggles that go off run before those of this one.
void Toggle::SetValue(bool value) {
    SetSilently(value);
    RunChange();
}

void Toggle::OnClick() {
    // In a group, a click on the toggle that is on does nothing, so clicking can't leave the group
    // without a choice.
    if (group == 0 || !value_) SetValue(!value_);
}

void Toggle::ShowValue() {
    if (activeObject) activeObject->SetActive(value_);
    if (inactiveObject) inactiveObject->SetActive(!value_);
}

float ProgressBar::Value() const {
    // With 5 stops, 0.6 becomes 2.4 steps, rounded to 2, and so 0.5. Fewer than 2 stops mean no
    // steps. value_ itself stays unrounded, so a later SetStops rounds from the exact value.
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

void ProgressBar::OnLateFrame() {
    // The box may have changed size since it was last shown, and every place is worked out from
    // seen_.
    if (const Widget* widget = Get<Widget>(); widget && !(widget->LocalBox() == seen_)) ShowValue();
}

// For a box from -100 to 100 with a thumbInset of 10, value 0 lies at -90, 0.5 at 0 and 1 at 90.
float ProgressBar::PlaceOf(float value) const {
    const float low = isVertical ? seen_.y : seen_.x, high = isVertical ? seen_.Top() : seen_.Right();
    return Maths::Lerp(low + thumbInset, high - thumbInset, value);
}

// The inverse of PlaceOf: in that box, a point at 45 gives 135 / 180 = 0.75. A box with no room
// between the insets gives 0 instead of a division by zero.
float ProgressBar::ValueAt(Vector2 point) const {
    const float low = PlaceOf(0), high = PlaceOf(1);
    return high > low ? Maths::Clamp01(((isVertical ? point.y : point.x) - low) / (high - low)) : 0;
}

void ProgressBar::ShowValue() {
    const Widget* widget = Get<Widget>();
    if (!widget) return;
    // Must come before PlaceOf, which reads seen_.
    seen_ = widget->LocalBox();
    const float value = Value(), end = PlaceOf(value);
    if (foreground) ShowForeground(end);
    if (thumb) Place(*thumb, end);
    // Spreads the marks evenly from 0 to 1: three stand at 0, 0.5 and 1. The lower bound of 1
    // keeps a single mark at 0 rather than dividing by zero. Empty entries are skipped but keep
    // their place in the row.
    const auto partOf = [](const auto& row, size_t i) { return float(i) / float(std::max<size_t>(row.size() - 1, 1)); };
    for (size_t i = 0; i < marks.size(); ++i)
        if (marks[i]) Place(*marks[i], PlaceOf(partOf(marks, i)));
    for (size_t i = 0; i < reachedMarks.size(); ++i) {
        if (!reachedMarks[i]) continue;
        Place(*reachedMarks[i], PlaceOf(partOf(reachedMarks, i)));
        // The small tolerance keeps a mark lit when rounding leaves the value a hair below it.
        reachedMarks[i]->SetActive(value >= partOf(reachedMarks, i) - 0.001f);
    }
}

void ProgressBar::Place(SceneObject& object, float along) const {
    const Vector2 middle = seen_.Center();
    const Vector2 place = isVertical ? Vector2{middle.x, along} : Vector2{along, middle.y};
    object.SetLocalPosition({place.x, place.y, object.LocalPosition().z});
}

void ProgressBar::ShowForeground(float end) {
    const float value = Value();
    foreground->SetEnabled(value > 0);
    Rect box{seen_.x + inset, seen_.y + inset, seen_.width - 2 * inset, seen_.height - 2 * inset};
    auto* sprite = foreground->Get<SpriteWidget>();
    // A filled sprite keeps the size of the whole box and cuts its own picture, so only the other
    // kinds are resized.
    if (sprite && sprite->FillType() == SpriteFill::Filled) {
        sprite->SetFillAmount(value);
    } else if (thumb) { // Hidden below it.
        // The bar reaches to the thumb's middle, not to its share of the box: with a box from -100
        // to 100, no inset, a thumbInset of 10 and value 0.25, the width is 55 and not 50.
        isVertical ? box.height = end - box.y : box.width = end - box.x;
    } else {
        (isVertical ? box.height : box.width) *= value;
    }
    foreground->SetSize(Maths::Round(box.width), Maths::Round(box.height));
    // Adding the pivot's share of the size keeps the lower left corner fixed, so the bar grows
    // from there whatever its pivot.
    const Vector2 place = Vector2(box.x, box.y) + foreground->PivotOffset() * box.Size();
    SceneObject& object = *foreground->GetObject();
    object.SetLocalPosition({place.x, place.y, object.LocalPosition().z});
}

void Slider::OnPress(bool isDown) {
    // The value jumps to the pointer on the press itself, before any drag.
    isDown ? FollowPointer() : onDragFinished();
}

void Slider::OnDrag(Vector2) {
    FollowPointer();
}

void Slider::FollowPointer() {
    const Camera* camera = WidgetInput::CurrentCamera();
    if (!camera) return;
    const Vector3 point = GetObject()->ToLocal(camera->ScreenToWorld(Vector3(WidgetInput::PointerPosition())));
    const float before = Value();
    SetSilently(ValueAt(point.XY()));
    // Compares the rounded values, so with stops listeners hear only of a new stop, not of each
    // movement between two.
    if (Value() != before) RunChange();
}

// ---- Text input ----

namespace {
Ref<TextInput> focused;
// Cursor and limit count characters, while the string is cut by bytes; ByteOf leads from one to
// the other.
int CountOf(std::string_view text) {
    return int(Text::Characters(text).size());
}
size_t ByteOf(std::string_view text, int character) {
    const auto characters = Text::Characters(text);
    // An index past the end gives the end of the text, so Delete behind the last character erases
    // nothing.
    return character < int(characters.size()) ? size_t(characters[character].data() - text.data()) : text.size();
}
}

bool TextInput::HasFocus() const {
    return focused == this;
}

bool TextInput::IsTyping() {
    return focused != nullptr;
}

void TextInput::SetFocus(bool focus) {
    if (focus == HasFocus()) return;
    if (!focus) {
        // Cleared before ShowValue, which asks HasFocus to choose between placeholder, text and
        // caret.
        focused = nullptr;
        Input::StopTyping();
        return ShowValue();
    }
    // The former field gives up first, so that its StopTyping comes before the StartTyping below
    // and doesn't end it.
    if (focused) focused->SetFocus(false);
    focused = this;
    cursor_ = CountOf(value_);
    caretSince_ = Time::RealNow();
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

// Takes the text as it is: characterLimit and onValidate apply only to what Insert adds.
void TextInput::SetValue(std::string_view value) {
    value_ = value;
    cursor_ = CountOf(value_);
    ShowValue();
    RunChange();
}

void TextInput::Insert(std::string_view typed) {
    if (typed.empty()) return;
    int count = CountOf(value_); // Once: what is pasted may be a whole book.
    size_t place = ByteOf(value_, cursor_);
    while (!typed.empty()) {
        char32_t character = Text::TakeCharacter(typed);
        // Control characters such as line breaks are dropped. With a limit of 5, pasting "xyz"
        // behind "abc" gives "abcxy".
        if (character < ' ' || (characterLimit > 0 && count >= characterLimit)) continue;
        // The check sees the text as it has grown so far, and may replace the character or refuse
        // it with 0.
        if (onValidate) character = onValidate(value_, cursor_, character);
        if (!character) continue;
        std::string bytes;
        Text::AppendCharacter(bytes, character);
        value_.insert(place, bytes);
        // Byte place and cursor move on together, so the next character lands behind this one.
        place += bytes.size();
        ++cursor_, ++count;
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
    const int cursorBefore = cursor_;
    if (Input::IsKeyTyped(Key::Backspace) && cursor_ > 0) Erase(cursor_ - 1, 1);
    if (Input::IsKeyTyped(Key::Delete)) Erase(cursor_, 1);
    if (Input::IsKeyTyped(Key::Left)) cursor_ = std::max(cursor_ - 1, 0);
    if (Input::IsKeyTyped(Key::Right)) cursor_ = std::min(cursor_ + 1, CountOf(value_));
    if (Input::IsKeyTyped(Key::Home)) cursor_ = 0;
    if (Input::IsKeyTyped(Key::End)) cursor_ = CountOf(value_);
    // A quick press and its release fall into one frame.
    const bool withControl = Input::IsKeyHeld(Key::Control) || Input::IsKeyUp(Key::Control);
    if (withControl && Input::IsKeyTyped(Key::V)) Insert(Application::Clipboard());
    Insert(Input::TypedText());
    if (value_ != before) RunChange(); // First, since listeners may refuse a text that is far too long to show.
    // Restarting the blink keeps the caret visible while the user types or moves it.
    if (value_ != before || cursor_ != cursorBefore) caretSince_ = Time::RealNow();
    ShowValue();
    const auto touches = Input::Touches();
    const bool isTouched = Input::IsButtonDown(0) || std::ranges::any_of(touches, [](const Touch& touch) {
                               return touch.phase == TouchPhase::Began;
                           });
    // A touch on the field itself keeps the focus; one anywhere else ends it.
    const bool leaves = isTouched && WidgetInput::Pressed() != GetObject();
    if (Input::IsKeyDown(Key::Return)) {
        // Focus goes first, so a listener of onSubmit can give it to this or another field and it
        // stays there.
        SetFocus(false);
        onSubmit();
    } else if (leaves)
        SetFocus(false);
}

void TextInput::ShowValue() {
    if (label) {
        // Text still being composed is shown at the cursor but isn't part of value_ yet.
        const std::string shown = value_.substr(0, ByteOf(value_, cursor_)) + (HasFocus() ? Input::Composition() : "") +
                                  value_.substr(ByteOf(value_, cursor_));
        // Typed text has to appear literally, even when it looks like markup.
        label->SetUsesMarkup(false);
        const bool asks = shown.empty() && !HasFocus();
        label->SetText(asks ? placeholder : shown);
        label->SetAlpha(asks ? 0.55f : 1);
    }
    if (!caret) return;
    constexpr double blink = 0.5;
    // Visible for the first half second after caretSince_, hidden for the next, and so on: shown
    // at 0.3, hidden at 0.7.
    caret->GetObject()->SetActive(HasFocus() && std::fmod(Time::RealNow() - caretSince_, blink * 2) < blink);
    if (!label) return;
    const Vector2 place = label->Layout().PlaceOf(ByteOf(value_, cursor_), label->LocalBox(), label->PivotOffset().y);
    // Goes through world space because the caret need not have the same parent as the label.
    const Vector3 world = label->GetObject()->ToWorld(Vector3(place));
    const SceneObject* parent = caret->GetObject()->Parent();
    caret->GetObject()->SetLocalPosition(parent ? parent->ToLocal(world) : world);
}
