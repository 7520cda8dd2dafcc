// The widgets that a player presses, drags and types into. Each needs a BoxCollider on its object.
#pragma once
#include "engine/scene/EventList.h"
#include "engine/widgets/Widget.h"

class Label;

class Button : public Component { // Disabled: takes the touch but runs nothing.
public:
    EventList onClick;
    std::string normalSprite, pressedSprite, disabledSprite; // Sprites of the target; the last two may be empty.
    MaybeRef<Widget> tweenTarget;                            // Empty: no tint.
    Color pressedColor{0.86f, 0.86f, 0.86f, 1};

    // Its children follow the press by `drop` units, and turn grey when it is disabled.
    MaybeRef<SceneObject> face;
    float drop = 3;
    float give = 0; // Part of its size by which a press shrinks it, and by which it then swings out.
    float ShownPart() const { return 1 - give * depth_; } // Of its size.

    void OnCreated() override { ShowState(); }
    void OnShown() override { ShowState(); }
    void OnHidden() override;
    void OnPress(bool isDown) override;
    void OnClick() override { onClick(); }
    void OnEachFrame() override;

private:
    void ShowState();
    void ShowDepth(float depth); // 0 at rest, 1 pressed, below 0 while it swings out.
    bool isDown_ = false;
    std::optional<Color> plainColor_; // The target's colour without a tint.
    bool isGrey_ = false;
    float depth_ = 0, sinceChange_ = 0;
    Vector3 restScale_, shownScale_, restFace_, shownFace_;
    DESCRIBE(Button, Component, onClick, normalSprite, pressedSprite, disabledSprite, tweenTarget, pressedColor, face,
             drop, give)
};

// Runs its list after every set by code, also with an equal value, and after every real change by the player. While the
// list runs, a further set stores the value and does not run it again.
class ValueControl : public Component {
public:
    EventList onChange;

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
    int group = 0; // Only one checkbox of a group is on.
    MaybeRef<SceneObject> activeObject, inactiveObject;

    void OnCreated() override { ShowValue(); }
    void OnClick() override;

private:
    void ShowValue();
    bool value_ = false;
    DESCRIBE(Toggle, ValueControl, value_, group, activeObject, inactiveObject)
};

class ProgressBar : public ValueControl { // The bar runs along the widget of its object.
public:
    float Value() const; // 0 to 1, at the nearest stop.
    void SetValue(float value);
    void SetSilently(float value);
    void SetStops(int count); // Fewer than 2: no stops. Does not run the change list.
    int Stops() const { return stops_; }
    float WayOfThumb() const { return PlaceOf(1) - PlaceOf(0); } // In units of this object.

    MaybeRef<Widget> foreground;                // A child that grows with the value; a filled sprite is filled instead.
    float inset = 0;                            // Distance between the widget's sides and those of the full foreground.
    MaybeRef<SceneObject> thumb;                // A child that is placed at the end of the foreground.
    float thumbInset = 0;                       // Distance between the thumb's last place and the widget's end.
    std::vector<Ref<SceneObject>> marks;        // Children of a child, spread evenly over the way.
    std::vector<Ref<SceneObject>> reachedMarks; // The same, but each shows only once the value has reached it.
    bool isVertical = false;

    void OnShown() override { ShowValue(); }
    void OnLateFrame() override;

protected:
    // The place of a value along the widget, and the value at a point, in the space of this object.
    float PlaceOf(float value) const;
    float ValueAt(Vector2 point) const;

private:
    void ShowValue();
    void ShowForeground(float end);
    void Place(SceneObject& object, float along) const;
    float value_ = 1;
    int stops_ = 0;
    Rect seen_; // The widget's box when the value was last shown.
    DESCRIBE(ProgressBar, ValueControl, value_, stops_, foreground, inset, thumb, thumbInset, marks, reachedMarks,
             isVertical)
};

class Slider : public ProgressBar { // A progress bar that the player drags.
public:
    CallbackList<> onDragFinished;
    void OnPress(bool isDown) override;
    void OnDrag(Vector2 delta) override;

private:
    void FollowPointer();
    DESCRIBE(Slider, ProgressBar)
};

class TextInput : public ValueControl {
public:
    const std::string& Value() const { return value_; }
    void SetValue(std::string_view value);
    bool HasFocus() const;
    void SetFocus(bool focus);
    static bool IsTyping(); // Into any input.

    EventList onSubmit;
    // (text so far, position, character) → the character to take, or 0 to drop it. All are counted in code points.
    Delegate<char32_t(const std::string&, int, char32_t)> onValidate;
    Ref<Label> label;
    Ref<Widget> caret;       // Blinks where the next character goes.
    std::string placeholder; // Shown while there is no text.
    int characterLimit = 0;  // 0: none.

    void OnShown() override;
    void OnHidden() override { SetFocus(false); }
    void OnEachFrame() override;
    void OnPress(bool isDown) override;

private:
    void Insert(std::string_view typed);
    void Erase(int from, int count);
    void ShowValue();
    std::string value_;
    int cursor_ = 0;        // Characters before it.
    double caretSince_ = 0; // It blinks from then on: whoever types sees it.
    DESCRIBE(TextInput, ValueControl, value_, onSubmit, label, caret, placeholder, characterLimit)
};
