// Copies of object trees.
#include "engine/base/Log.h"
#include "engine/scene/SceneAccess.h"

namespace {
// How the described fields of a class are copied, and those of the records in it. Gathered once.
struct CopyPlan {
    struct Bytes {
        uint32_t offset, size;
    };
    struct List {
        FieldInfo field;
        // Points into Plans(), where entries are neither moved nor erased.
        const CopyPlan* items;
    };
    std::vector<Bytes> numbers; // Neighbours are one entry.
    std::vector<FieldInfo> values;
    std::vector<FieldInfo> references;
    std::vector<List> lists; // Of what holds references; others are values.

    // Decides whether a record or list may be copied as a whole. One that holds references may
    // not, since those would go on pointing into the source tree.
    bool HoldsReferences() const { return !references.empty() || !lists.empty(); }
    // Offsets count from the start of the outermost object: a field at 8 in a record that lies at
    // 40 is entered as 48.
    void AddFields(const TypeInfo& type, uint32_t offset = 0) {
        for (const FieldInfo& field : type.AllFields()) Add({field.name, offset + field.offset, field.value});
    }
    void Add(const FieldInfo& field);
    // Fields of 4 bytes at 16 and 20 become one entry of 8 bytes at 16. One at 28 starts a new
    // entry, so the bytes in the gap, which may belong to a member that isn't described, are not
    // overwritten.
    void AddNumber(uint32_t offset, uint32_t size) {
        if (!numbers.empty() && numbers.back().offset + numbers.back().size == offset)
            numbers.back().size += size;
        else
            numbers.push_back({offset, size});
    }
};

// Keyed by the address of the type's or value's description, so one map serves classes and list
// items alike.
std::unordered_map<const void*, CopyPlan>& Plans() {
    static auto& plans = *new std::unordered_map<const void*, CopyPlan>;
    return plans;
}
const CopyPlan& PlanOf(const TypeInfo& type) {
    const auto [found, isNew] = Plans().try_emplace(&type);
    CopyPlan& plan = found->second; // Stays in its place while the records in it add their own.
    if (isNew) plan.AddFields(type);
    return plan;
}
const CopyPlan& PlanOf(const ValueInfo& item) {
    const auto [found, isNew] = Plans().try_emplace(&item);
    CopyPlan& plan = found->second;
    // The item counts as a single field at offset 0, so CopyFields handles list items just as it
    // does components.
    if (isNew) plan.Add({{}, 0, &item});
    return plan;
}

// The order of the cases matters. A record with references is dissolved into its fields and a list
// with references is copied item by item; those without fall through to the plainer cases below. A
// field that fits no case is left out of the plan, and the copy keeps the value it was made with.
void CopyPlan::Add(const FieldInfo& field) {
    const ValueInfo& value = *field.value;
    if (value.kind == ValueKind::Object)
        references.push_back(field);
    else if (value.kind == ValueKind::Record && PlanOf(value.record()).HoldsReferences())
        AddFields(value.record(), field.offset);
    else if (value.kind == ValueKind::List && PlanOf(*value.element).HoldsReferences())
        lists.push_back({field, &PlanOf(*value.element)});
    else if (value.kind < ValueKind::Text || value.kind == ValueKind::Enum || value.kind == ValueKind::Floats)
        AddNumber(field.offset, value.size);
    else if (value.copy)
        values.push_back(field);
}

// Works in two passes: CopyTree makes all objects and components and notes which came from which,
// then the fields are filled. In a single pass, a reference to something further down the tree
// would not yet have a counterpart to point to.
class Copier {
public:
    // Without children, a reference to a child of the source has no counterpart and still points
    // to the source's own child.
    explicit Copier(bool withChildren = true) : withChildren_(withChildren) {}

    SceneObject* Copy(const SceneObject& source) {
        SceneObject* copy = CopyTree(source);
        // CopyReference searches this list by halves, so it must be sorted by id before the first
        // field is copied.
        if (!std::ranges::is_sorted(copies_)) std::ranges::sort(copies_); // What is a copy itself is in order.
        for (const auto& [from, to] : components_) CopyFields(PlanOf(from->GetType()), to, from);
        return copy;
    }

    // Both pointers must be to objects of the type that the plan was made for, since the same
    // offsets are applied to each.
    void CopyFields(const CopyPlan& plan, void* to, const void* from) {
        for (const auto [offset, size] : plan.numbers)
            std::memcpy(static_cast<char*>(to) + offset, static_cast<const char*>(from) + offset, size);
        for (const FieldInfo& field : plan.values) field.value->copy(field.In(to), field.In(from));
        for (const FieldInfo& field : plan.references) CopyReference(field.In(to), field.In(from));
        for (const auto& [field, items] : plan.lists) CopyList(*field.value, *items, field.In(to), field.In(from));
    }

private:
    // Notes objects as well as components, since a described field may refer to either. The root
    // is left without a parent; Instantiate joins it.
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

    void CopyList(const ValueInfo& list, const CopyPlan& items, void* to, const void* from) {
        const size_t size = list.listSize(from);
        // Brought to the source's length first, so that items the new component already had are
        // overwritten or dropped. Items that hold lists themselves lead back here through
        // CopyFields.
        list.listResize(to, size);
        for (size_t i = 0; i < size; ++i)
            CopyFields(items, list.listAt(to, i), list.listAt(const_cast<void*>(from), i));
    }

    // References inside the tree point into the copy, others stay as they are.
    void CopyReference(void* to, const void* from) {
        const Ref<Object> target = SceneAccess::ReadHandle(from);
        if (target.Id() == 0) return SceneAccess::WriteHandle(to, target); // As most are.
        // Finds the first entry whose id is not lower, which may belong to another object. With
        // the ids 10, 12 and 15, a search for 13 ends at 15, so the id is compared once more and
        // the reference stays as it is.
        const auto twin = std::ranges::lower_bound(copies_, std::pair(target.Id(), (Object*)nullptr));
        const bool isInside = twin != copies_.end() && twin->first == target.Id();
        SceneAccess::WriteHandle(to, isInside ? Ref<Object>(twin->second) : target);
    }

    const bool withChildren_;
    std::vector<std::pair<int, Object*>> copies_; // Keyed by their source's id.
    std::vector<std::pair<const Component*, Component*>> components_;
};
}

// Copies only the object's own state, straight into the fields; components and children are up to
// CopyTree.
SceneObject* SceneAccess::MakeLike(const SceneObject& source) {
    SceneObject* copy = Make(source.Name);
    copy->localPosition_ = source.localPosition_;
    copy->localRotation_ = source.localRotation_;
    copy->localScale_ = source.localScale_;
    copy->layer_ = source.layer_;
    copy->activeSelf_ = source.activeSelf_;
    return copy;
}

// Takes over the enabled state only; the described fields follow in CopyFields, once the whole
// tree exists.
Component* SceneAccess::MakeLike(const Component& source, SceneObject& object) {
    Component* copy = MakeComponent(object, source.GetType());
    copy->enabled_ = source.enabled_;
    return copy;
}

SceneObject* SceneAccess::Copy(const SceneObject& source, bool withChildren) {
    return Copier(withChildren).Copy(source);
}

// Returns null, after logging, if there is no source, so callers must check. The copy gets its
// fields first, then its parent, and is refreshed last, when the tree is complete.
SceneObject* Instantiate(SceneObject* source, SceneObject* parent, CopyOptions options) {
    if (!source) {
        Log::Error("there is nothing to copy{}", parent ? " below " + parent->Path() : "");
        return nullptr;
    }
    SceneObject* copy = SceneAccess::Copy(*source, options.withChildren);
    // Done before the copy is joined and refreshed. The opposite option doesn't activate anything:
    // a copy of an inactive source stays inactive, since MakeLike took over that state.
    if (!options.startActive) copy->SetActive(false);
    SceneAccess::Join(*copy, parent, Scene::Current());
    SceneAccess::Refresh(*copy);
    return copy;
}

SceneObject* AddChild(SceneObject* parent, SceneObject* source) {
    // Kept inactive until layer, position, rotation and scale are set, so that hooks run by the
    // activation find them final. It ends up active even if the source was not.
    SceneObject* child = Instantiate(source, parent, {.startActive = false});
    if (!child) return nullptr;
    if (parent) child->SetLayer(parent->Layer());
    child->SetLocalPosition(Vector3::Zero);
    child->SetLocalRotation({});
    child->SetLocalScale(Vector3::One);
    child->SetActive(true);
    return child;
}

// The target must not be null. This Copier has noted no copies, so all references stay as they
// are, even those to the source's own object.
Component* CopyComponent(const Component& source, SceneObject* target) {
    Component* copy = SceneAccess::MakeLike(source, *target);
    Copier().CopyFields(PlanOf(source.GetType()), copy, &source);
    // Comes after the fields are filled, because OnCreated counts on them.
    SceneAccess::Start(*copy);
    return copy;
}
