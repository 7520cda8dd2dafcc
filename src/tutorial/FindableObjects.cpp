#include "tutorial/FindableObjects.h"
#include "engine/base/Log.h"
#include "engine/widgets/Controls.h"

void UIFindableObject::ReadType() {
    if (FindableType != TutorialTarget::None || EnumValue.empty()) return;
    if (const auto type = ParseEnum<TutorialTarget>(EnumValue))
        FindableType = *type;
    else
        Log::Error("{}: expected a target of tutorials, found '{}'", GetObject()->Path(), EnumValue);
}

void UIFindableObject::OnShown() {
    if (EnumValue.empty()) return;
    ReadType();
    FindableObjectRegistry::Register(this);
}

void UIFindableObject::OnDestroyed() {
    FindableObjectRegistry::Unregister(this);
}

void UIFindableButton::OnCreated() {
    UIFindableObject::OnCreated();
    const Widget* widget = Get<Widget>();
    const auto below = widget ? std::nullopt : Widgets::BoundsBelow(*GetObject(), GetObject());
    const Rect box = widget ? widget->LocalBox() : Rect();
    _size = below ? below->Size().XY() : Vector2{box.width, box.height};
    _center = below ? below->Center().XY() : box.Center();
}

void UIFindableButton::InvokeEvents() {
    if (Button* button = Get<Button>()) button->onClick();
}

// ---- The registry ----

UIFindableObject* FindableObjectRegistry::Get(TutorialTarget target) {
    if (HasNoInstance()) return nullptr;
    const auto& findables = GetInstance().findables_;
    const auto found = findables.find(target);
    return found == findables.end() ? nullptr : found->second.Get();
}

void FindableObjectRegistry::Register(UIFindableObject* findable) {
    if (findable && findable->FindableType != TutorialTarget::None)
        GetInstance().findables_[findable->FindableType] = findable;
}

void FindableObjectRegistry::Unregister(UIFindableObject* findable) {
    if (findable && !HasNoInstance()) GetInstance().findables_.erase(findable->FindableType);
}

void FindableObjectRegistry::Clear() {
    if (!HasNoInstance()) GetInstance().findables_.clear();
}
