// The words for widgets that templates, clips and tweens know.
#include "engine/animation/Clip.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"

namespace {
// An object without a widget or panel fades the topmost ones below it.
std::optional<float> ReadAlpha(SceneObject& object) {
    if (const BoxComponent* box = object.Get<BoxComponent>()) return box->Alpha();
    // The first alpha found, depth first, stands for the whole group, although WriteAlpha sets
    // every topmost box in it.
    for (SceneObject* child : object.Children())
        if (const auto alpha = ReadAlpha(*child)) return alpha;
    return std::nullopt;
}

// Stops at the first box on each branch, so boxes below another box keep their own alpha. False
// means that no box was found.
bool WriteAlpha(SceneObject& object, float alpha) {
    BoxComponent* box = object.Get<BoxComponent>();
    if (!box) {
        bool isWritten = false;
        // The |= has no short circuit: the remaining children are written too after one has
        // succeeded.
        for (SceneObject* child : object.Children()) isWritten |= WriteAlpha(*child, alpha);
        return isWritten;
    }
    // Whatever isn't a Panel is cast to Widget unchecked, so another kind of BoxComponent would
    // need its own branch here.
    if (box->GetType().Is(Panel::StaticType()))
        static_cast<Panel*>(box)->SetAlpha(alpha);
    else
        static_cast<Widget*>(box)->SetAlpha(alpha);
    return true;
}

// Wraps a change of a widget as a setter for clips that passes over objects without one. The
// change reads v by index unchecked, so the count given to ClipProperty::Add must cover what it
// reads.
template <class F> auto OnWidget(F change) {
    return [change](SceneObject& object, std::span<const float> v) {
        if (Widget* widget = object.Get<Widget>()) change(*widget, v);
    };
}

void SetSize(SceneObject& object, const Json& size) {
    if (Widget* widget = object.Get<Widget>())
        widget->SetSize(size[0].AsInt(), size[1].AsInt());
    else if (Panel* panel = object.Get<Panel>()) {
        const float width = size[0].AsFloat(), height = size[1].AsFloat();
        // The region is centred on the object: a size of 200 × 100 gives {-100, -50, 200, 100}.
        panel->SetBaseRegion({-width / 2, -height / 2, width, height});
    } else
        throw JsonError("a size needs a widget or a panel");
}

// "margins": [left, bottom, right, top] from the sides of the next box above, or one number for all. A side that is
// null follows nothing.
void SetMargins(SceneObject& object, const Json& margins) {
    BoxComponent* box = object.Get<BoxComponent>();
    // The search starts at the parent, so that a box can't follow itself.
    const BoxComponent* above = object.Parent() ? object.Parent()->GetAbove<BoxComponent>() : nullptr;
    if (!box || !above) throw JsonError("margins need a widget or a panel here, and another one above");
    const auto follow = [&](SideAnchor& side, size_t i, float relative, int inwards) {
        const Json margin = margins.IsList() ? margins[i] : margins;
        // Positive margins shrink the box: 10 puts the left side at 0 plus 10 and the right side
        // at 1 minus 10.
        side = margin.IsNumber() ? SideAnchor{above->GetObject(), relative, inwards * margin.AsInt()} : SideAnchor();
    };
    follow(box->leftSide, 0, 0, 1);
    follow(box->bottomSide, 1, 0, 1);
    follow(box->rightSide, 2, 1, -1);
    follow(box->topSide, 3, 1, -1);
}

// "pin": ["BottomLeft", 18, 62] holds the object at this distance from that point of the box around it.
void SetPin(SceneObject& object, const Json& pin) {
    const auto side = ParseEnum<Pivot>(pin[0].AsText());
    // Checked before the Pin is added, so a wrong name leaves the object as it was.
    if (!side) throw JsonError("expected [\"TopLeft\", x, y] or another of the nine points of a box");
    Pin* added = object.GetOrAdd<Pin>();
    added->side = *side;
    added->offset = {pin[1].AsFloat(), pin[2].AsFloat()};
}

// The constant only gives the lambda something to initialise, which registers the words at program
// start without a call from elsewhere.
const bool taught = [] {
    TweenAlpha::AddTarget({ReadAlpha, WriteAlpha});
    ClipProperty::Add("width", {1, OnWidget([](Widget& widget, auto v) { widget.SetWidth(Maths::Round(v[0])); })});
    ClipProperty::Add("height", {1, OnWidget([](Widget& widget, auto v) { widget.SetHeight(Maths::Round(v[0])); })});
    ClipProperty::Add("color", {4, OnWidget([](Widget& widget, auto v) {
                                    widget.SetColor({v[0], v[1], v[2], v[3]});
                                })});
    // Takes a name instead of numbers, hence the count of 0 and the empty setter.
    ClipProperty::Add("sprite", {0, {}, [](SceneObject& object, const std::string& name) {
                                     if (auto* widget = object.Get<SpriteWidget>()) widget->SetSpriteName(name);
                                 }});
    Templates::AddWord("size", SetSize);
    Templates::AddWord("margins", SetMargins);
    Templates::AddWord("pin", SetPin);
    return true;
}();
}
