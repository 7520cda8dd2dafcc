// What templates, clips and tweens know of widgets.
#include "engine/animation/Clip.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"

namespace {
// The topmost widgets below an object that has none itself.
void CollectTopmost(SceneObject& object, std::vector<BoxComponent*>& boxes) {
    if (BoxComponent* box = object.Get<BoxComponent>()) return boxes.push_back(box);
    for (SceneObject* child : object.Children()) CollectTopmost(*child, boxes);
}
std::vector<BoxComponent*> Topmost(SceneObject& object) {
    std::vector<BoxComponent*> boxes;
    CollectTopmost(object, boxes);
    return boxes;
}

std::optional<float> ReadAlpha(SceneObject& object) {
    const auto boxes = Topmost(object);
    return boxes.empty() ? std::nullopt : std::optional(boxes.front()->Alpha());
}

bool WriteAlpha(SceneObject& object, float alpha) {
    const auto boxes = Topmost(object);
    for (BoxComponent* box : boxes) {
        if (box->GetType().Is(Panel::StaticType()))
            static_cast<Panel*>(box)->SetAlpha(alpha);
        else
            static_cast<Widget*>(box)->SetAlpha(alpha);
    }
    return !boxes.empty();
}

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
        panel->SetBaseRegion({-width / 2, -height / 2, width, height});
    } else
        throw JsonError("a size needs a widget or a panel");
}

// "margins": [left, bottom, right, top] from the sides of the next box above, or one number for all. A side that is
// null follows nothing.
void SetMargins(SceneObject& object, const Json& margins) {
    BoxComponent* box = object.Get<BoxComponent>();
    const BoxComponent* above = object.Parent() ? object.Parent()->GetAbove<BoxComponent>() : nullptr;
    if (!box || !above) throw JsonError("margins need a widget or a panel here, and another one above");
    const auto follow = [&](SideAnchor& side, size_t i, float relative, int inwards) {
        const Json margin = margins.IsList() ? margins[i] : margins;
        side = margin.IsNumber() ? SideAnchor{above->GetObject(), relative, inwards * margin.AsInt()} : SideAnchor();
    };
    follow(box->leftSide, 0, 0, 1);
    follow(box->bottomSide, 1, 0, 1);
    follow(box->rightSide, 2, 1, -1);
    follow(box->topSide, 3, 1, -1);
}

// "pin": ["BottomLeft", 18, 62] holds the object so far from that point of the next box above.
void SetPin(SceneObject& object, const Json& pin) {
    const auto side = ParseEnum<Pivot>(pin[0].AsText());
    if (!side) throw JsonError("expected [\"TopLeft\", x, y] or another of the nine points of a box");
    Pin* added = object.GetOrAdd<Pin>();
    added->side = *side;
    added->offset = {pin[1].AsFloat(), pin[2].AsFloat()};
}

const bool taught = [] {
    TweenAlpha::AddTarget({ReadAlpha, WriteAlpha});
    ClipProperty::Add("width", {1, OnWidget([](Widget& widget, auto v) { widget.SetWidth(Maths::Round(v[0])); })});
    ClipProperty::Add("height", {1, OnWidget([](Widget& widget, auto v) { widget.SetHeight(Maths::Round(v[0])); })});
    ClipProperty::Add("color", {4, OnWidget([](Widget& widget, auto v) {
                                    widget.SetColor({v[0], v[1], v[2], v[3]});
                                })});
    ClipProperty::Add("sprite", {0, {}, [](SceneObject& object, const std::string& name) {
                                     if (auto* widget = object.Get<SpriteWidget>()) widget->SetSpriteName(name);
                                 }});
    Templates::AddWord("size", SetSize);
    Templates::AddWord("margins", SetMargins);
    Templates::AddWord("pin", SetPin);
    return true;
}();
}
