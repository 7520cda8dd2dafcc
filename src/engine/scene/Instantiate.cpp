// Copies of object trees.
#include "engine/base/Log.h"
#include "engine/scene/SceneAccess.h"

namespace {
// The described fields of a class, bases first, gathered once.
struct PlannedField {
    FieldInfo info;
    bool holdsReferences;
};
using FieldPlan = std::vector<PlannedField>;
const FieldPlan& PlanOf(const TypeInfo& type);

bool HoldsReferences(const ValueInfo& value) {
    if (value.kind == ValueKind::List) return HoldsReferences(*value.element);
    if (value.kind != ValueKind::Record) return value.kind == ValueKind::Object;
    return std::ranges::any_of(PlanOf(value.record()), &PlannedField::holdsReferences);
}

const FieldPlan& PlanOf(const TypeInfo& type) {
    static auto& plans = *new std::unordered_map<const TypeInfo*, FieldPlan>;
    const auto [found, isNew] = plans.try_emplace(&type);
    FieldPlan& plan = found->second;
    if (isNew)
        for (const FieldInfo& field : type.AllFields()) plan.push_back({field, HoldsReferences(*field.value)});
    return plan;
}

class Copier {
public:
    explicit Copier(bool withChildren = true) : withChildren_(withChildren) {}

    SceneObject* Copy(const SceneObject& source) {
        SceneObject* copy = CopyTree(source);
        std::ranges::sort(copies_);
        for (const auto& [from, to] : components_) CopyFields(from->GetType(), to, from);
        return copy;
    }

    void CopyFields(const TypeInfo& type, void* to, const void* from) {
        for (const auto& [field, holdsReferences] : PlanOf(type)) {
            if (holdsReferences)
                CopyValue(*field.value, field.In(to), field.In(from));
            else if (field.value->copy)
                field.value->copy(field.In(to), field.In(from));
        }
    }

private:
    SceneObject* CopyTree(const SceneObject& source) {
        SceneObject* copy = SceneAccess::MakeLike(source);
        copies_.emplace_back(source.Id(), copy);
        for (Component* component : source.Components()) {
            Component* twin = SceneAccess::MakeLike(*component, *copy);
            copies_.emplace_back(component->Id(), twin);
            components_.emplace_back(component, twin);
        }
        if (withChildren_)
            for (const SceneObject* child : source.Children()) SceneAccess::Join(*CopyTree(*child), copy, nullptr);
        return copy;
    }

    void CopyValue(const ValueInfo& value, void* to, const void* from) {
        if (value.kind == ValueKind::Record) return CopyFields(value.record(), to, from);
        if (value.kind == ValueKind::Object) return CopyReference(to, from);
        const size_t size = value.listSize(from);
        value.listResize(to, size);
        for (size_t i = 0; i < size; ++i)
            CopyValue(*value.element, value.listAt(to, i), value.listAt(const_cast<void*>(from), i));
    }

    // References inside the tree point into the copy, others stay as they are.
    void CopyReference(void* to, const void* from) {
        const Ref<Object> target = SceneAccess::ReadHandle(from);
        const auto twin = std::ranges::lower_bound(copies_, std::pair(target.Id(), (Object*)nullptr));
        const bool isInside = twin != copies_.end() && twin->first == target.Id();
        SceneAccess::WriteHandle(to, isInside ? Ref<Object>(twin->second) : target);
    }

    const bool withChildren_;
    std::vector<std::pair<int, Object*>> copies_; // Keyed by their source's id.
    std::vector<std::pair<const Component*, Component*>> components_;
};
}

SceneObject* SceneAccess::MakeLike(const SceneObject& source) {
    SceneObject* copy = Make(source.Name);
    copy->localPosition_ = source.localPosition_;
    copy->localRotation_ = source.localRotation_;
    copy->localScale_ = source.localScale_;
    copy->layer_ = source.layer_;
    copy->activeSelf_ = source.activeSelf_;
    return copy;
}

Component* SceneAccess::MakeLike(const Component& source, SceneObject& object) {
    Component* copy = MakeComponent(object, source.GetType());
    copy->enabled_ = source.enabled_;
    return copy;
}

SceneObject* SceneAccess::Copy(const SceneObject& source, bool withChildren) {
    return Copier(withChildren).Copy(source);
}

SceneObject* Instantiate(SceneObject* source, SceneObject* parent, CopyOptions options) {
    if (!source) {
        Log::Error("there is nothing to copy{}", parent ? " below " + parent->Path() : "");
        return nullptr;
    }
    SceneObject* copy = SceneAccess::Copy(*source, options.withChildren);
    if (!options.startActive) copy->SetActive(false);
    SceneAccess::Join(*copy, parent, Scene::Current());
    SceneAccess::Refresh(*copy);
    return copy;
}

SceneObject* AddChild(SceneObject* parent, SceneObject* source) {
    SceneObject* child = Instantiate(source, parent, {.startActive = false});
    if (!child) return nullptr;
    if (parent) child->SetLayer(parent->Layer());
    child->SetLocalPosition(Vector3::Zero);
    child->SetLocalRotation({});
    child->SetLocalScale(Vector3::One);
    child->SetActive(true);
    return child;
}

Component* CopyComponent(const Component& source, SceneObject* target) {
    Component* copy = SceneAccess::MakeLike(source, *target);
    Copier().CopyFields(source.GetType(), copy, &source);
    SceneAccess::Start(*copy);
    return copy;
}
