/*
 * Keeps the tree of objects, their places in the world, and the search for children and
 * components. A root knows its scene and other objects reach it through their parent, so changes
 * of the tree go through Leave and then Join, followed by Refresh where the active state may
 * change. World matrices are computed on demand: setters only mark the subtree outdated, and
 * ToWorld brings an object and its ancestors up to date. New components are attached by
 * MakeComponent and get their first hooks through Start.
 */
#include "engine/scene/SceneObject.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/SceneAccess.h"
#include "engine/scene/SequenceTask.h"

SceneObject::~SceneObject() = default;

const TypeInfo& SceneObject::StaticType() {
    static const TypeInfo type{.name = "SceneObject"};
    return type;
}

SceneObject* SceneObject::Create(std::string name, SceneObject* parent) {
    SceneObject* object = SceneAccess::Make(std::move(name));
    SceneAccess::Join(*object, parent, Scene::Current());
    // Only after Join, because the active state depends on the parent or the scene.
    SceneAccess::Refresh(*object);
    return object;
}

SceneObject* SceneAccess::Make(std::string name) {
    auto* object = new SceneObject;
    object->Name = std::move(name);
    return object;
}

void SceneObject::SetLayerOfAll(int layer) {
    layer_ = layer;
    for (SceneObject* child : children_) child->SetLayerOfAll(layer);
}

void SceneObject::SetActive(bool active) {
    // The object's own wish; active_ also depends on the ancestors and the scene, so under an
    // inactive parent only this flag changes.
    activeSelf_ = active;
    SceneAccess::Refresh(*this);
}

// ---- Place ----

void SceneObject::SetLocalPosition(Vector3 position) {
    localPosition_ = position;
    SceneAccess::InvalidatePlace(*this);
}

void SceneObject::SetLocalRotation(Quaternion rotation) {
    localRotation_ = rotation;
    SceneAccess::InvalidatePlace(*this);
}

void SceneObject::SetLocalScale(Vector3 scale) {
    localScale_ = scale;
    SceneAccess::InvalidatePlace(*this);
}

// Everything below an outdated place is outdated already, so the walk ends there.
void SceneAccess::InvalidatePlace(SceneObject& object) {
    if (!object.worldIsCurrent_) return;
    object.worldIsCurrent_ = false;
    for (SceneObject* child : object.children_) InvalidatePlace(*child);
}

const Matrix& SceneObject::ToWorld() const {
    if (worldIsCurrent_) return world_;
    world_ = Matrix::From(localPosition_, localRotation_, localScale_);
    // Asks the parent first, which keeps the rule that InvalidatePlace relies on: a current place
    // has only current places above it. With a parent at x 10, unturned and unscaled, a local x of
    // 2 gives 12.
    if (parent_) world_ = parent_->ToWorld() * world_;
    worldIsCurrent_ = true;
    ++placeVersion_;
    return world_;
}

uint32_t SceneObject::PlaceVersion() const {
    // Brings the place up to date first, so that a change still waiting is counted. Several
    // changes between two queries raise the number by one.
    ToWorld();
    return placeVersion_;
}

Vector3 SceneObject::ToWorld(Vector3 point) const {
    return ToWorld().Point(point);
}

Vector3 SceneObject::ToLocal(Vector3 point) const {
    return ToWorld().Inverse().Point(point);
}

Vector3 SceneObject::Position() const {
    return ToWorld().Column(3);
}

Quaternion SceneObject::Rotation() const {
    // Multiplied from the local rotations and not read from the matrix, where scale is mixed in.
    return parent_ ? parent_->Rotation() * localRotation_ : localRotation_;
}

namespace {
// The lengths along the turned axes, with their signs.
Vector3 ScaleOf(const Matrix& place, Quaternion rotation) {
    // Turning each column back leaves its length on its own axis. If the rotation turns x into y
    // and column 0 is (0, 2, 0), it comes back as (2, 0, 0), so the x scale is 2. A mirrored axis
    // comes out negative.
    const Quaternion back = rotation.Inverse();
    return {(back * place.Column(0)).x, (back * place.Column(1)).y, (back * place.Column(2)).z};
}
}

Vector3 SceneObject::Scale() const {
    return parent_ ? ScaleOf(ToWorld(), Rotation()) : localScale_;
}

void SceneObject::SetPosition(Vector3 position) {
    SetLocalPosition(parent_ ? parent_->ToLocal(position) : position);
}

void SceneObject::SetRotation(Quaternion rotation) {
    // Takes the parent's share out: with the parent turned by 30 degrees and 90 wanted about the
    // same axis, the local rotation becomes 60.
    SetLocalRotation(parent_ ? parent_->Rotation().Inverse() * rotation : rotation);
}

// ---- Tree ----

std::vector<SceneObject*>& SceneAccess::Siblings(const SceneObject& object) {
    // Stands in for an object without parent and scene. It must stay empty, as all such objects
    // share it.
    static std::vector<SceneObject*> none;
    if (object.parent_) return object.parent_->children_;
    return object.scene_ ? object.scene_->roots_ : none;
}

void SceneAccess::Join(SceneObject& object, SceneObject* parent, Scene* scene) {
    object.parent_ = parent;
    // Only roots hold a scene, so moving a root moves its whole subtree with it. The caller must
    // have taken the object out of its old list.
    object.scene_ = parent ? nullptr : scene;
    if (parent || scene) Siblings(object).push_back(&object);
    InvalidatePlace(object);
}

void SceneAccess::Leave(SceneObject& object) {
    auto& siblings = Siblings(object);
    // The last ones come and go most often.
    const auto found = std::find(siblings.rbegin(), siblings.rend(), &object);
    // A reverse iterator's base lies one element further on. In A, B, C with B found, found.base()
    // is C, and after std::next it is B.
    if (found != siblings.rend()) siblings.erase(std::next(found).base());
    object.parent_ = nullptr;
    object.scene_ = nullptr;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlace) {
    if (destroyed_) return;
    // IsBelow counts an object as below itself, so this refuses the object as its own parent as
    // well as a cycle.
    if (parent && (parent->IsBelow(*this) || !parent->IsAlive()))
        return Log::Error("{}: can't move below {}", Path(), parent->Path());

    // This and the next values are read before Leave, which clears parent_ and scene_.
    const bool isNewParent = parent != parent_;
    const Matrix place = keepWorldPlace ? ToWorld() : Matrix();
    const Quaternion rotation = keepWorldPlace ? Rotation() : Quaternion();
    // Without a new parent the object becomes a root of the scene it was in.
    Scene* const scene = GetScene();
    SceneAccess::Leave(*this);
    SceneAccess::Join(*this, parent, scene);
    if (keepWorldPlace) {
        // The place as seen from the new parent; a root's local place is its world place.
        const Matrix local = parent ? parent->ToWorld().Inverse() * place : place;
        SetLocalPosition(local.Column(3));
        // Must precede ScaleOf below, which uses the new localRotation_.
        SetRotation(rotation);
        const Vector3 scale = ScaleOf(local, localRotation_);
        // Below a parent scaled to nothing the old value stays, and counts again when the parent grows.
        SetLocalScale({scale.x != 0 ? scale.x : localScale_.x, scale.y != 0 ? scale.y : localScale_.y,
                       scale.z != 0 ? scale.z : localScale_.z});
    }
    // Comes after the place is set, so that hooks called from here see the final one.
    SceneAccess::Refresh(*this);
    // Joining the same parent again only moves the object to the end of its siblings, without this
    // hook.
    if (isNewParent) SceneAccess::TellParentChanged(*this);
}

SceneObject* SceneObject::Child(int index) const {
    return index >= 0 && index < ChildCount() ? children_[size_t(index)] : nullptr;
}

std::vector<Ref<SceneObject>> SceneObject::CopyOfChildren() const {
    // Handles in a list of their own let the caller change the children while walking it.
    return {children_.begin(), children_.end()};
}

int SceneObject::SiblingIndex() const {
    const auto& siblings = SceneAccess::Siblings(*this);
    return int(std::ranges::find(siblings, this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = SceneAccess::Siblings(*this);
    // Only an object in no list finds it empty; the clamp below would get an upper bound of -1.
    if (siblings.empty()) return;
    const auto from = siblings.begin() + SiblingIndex();
    const auto to = siblings.begin() + std::clamp(index, 0, int(siblings.size()) - 1);
    // Shifts those in between by one and keeps their order. In A, B, C, D, moving B to 2 gives A,
    // C, B, D, and moving D to 1 gives A, D, B, C.
    from < to ? std::rotate(from, from + 1, to + 1) : std::rotate(to, from, from + 1);
}

void SceneObject::MoveToEnd() {
    SetSiblingIndex(std::numeric_limits<int>::max());
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    for (const SceneObject* object = this; object; object = object->parent_)
        if (object == &other) return true;
    return false;
}

// ---- Finding ----

SceneObject* SceneObject::FindChild(std::string_view path) const {
    const auto [name, rest] = Text::Cut(path, "/");
    // The first child with the name decides: for "Arm/Hand" a second "Arm" isn't tried, even if
    // the first has no "Hand". Inactive children count too.
    for (SceneObject* child : children_)
        if (child->Name == name) return rest.empty() ? child : child->FindChild(rest);
    return nullptr;
}

SceneObject* SceneObject::FindBelow(std::string_view name) {
    // Tested without regard to active_, while inactive children are left out with all below them.
    // A match deep in the first child comes before the second child itself.
    if (Name == name) return this;
    for (SceneObject* child : children_)
        if (child->active_)
            if (SceneObject* found = child->FindBelow(name)) return found;
    return nullptr;
}

std::string SceneObject::Path() const {
    return parent_ ? parent_->Path() + "/" + Name : Name;
}

Component* SceneObject::GetComponent(const TypeInfo& type, bool exactly) const {
    for (Component* component : components_) {
        const TypeInfo& found = component->GetType();
        // Exactly means this very type; otherwise types for which Is holds count as well. The
        // component added first wins.
        if (exactly ? &found == &type : found.Is(type)) return component;
    }
    return nullptr;
}

Component* SceneObject::GetComponentBelow(const TypeInfo& type, bool inactiveToo) const {
    if (!inactiveToo && !active_) return nullptr;
    if (Component* found = GetComponent(type)) return found;
    for (const SceneObject* child : children_)
        if (Component* found = child->GetComponentBelow(type, inactiveToo)) return found;
    return nullptr;
}

Component* SceneObject::GetComponentAbove(const TypeInfo& type) const {
    // Starts with the object itself, and inactive ones count too.
    for (const SceneObject* object = this; object; object = object->parent_)
        if (Component* found = object->GetComponent(type)) return found;
    return nullptr;
}

void SceneObject::CollectBelow(const TypeInfo& type, bool inactiveToo, std::vector<Component*>& found) const {
    if (!inactiveToo && !active_) return;
    for (Component* component : components_)
        if (component->GetType().Is(type)) found.push_back(component);
    // Appends to what the caller passed in, each object before its children.
    for (const SceneObject* child : children_) child->CollectBelow(type, inactiveToo, found);
}

// ---- Components ----

Component* SceneAccess::MakeComponent(SceneObject& object, const TypeInfo& type) {
    // Keeps the cast below valid, and gives null for types that can't be made, which AddComponent
    // passes on.
    if (!type.create || !type.Is(Component::StaticType())) {
        Log::Error("{}: {} is no component that can be added", object.Path(), type.name);
        return nullptr;
    }
    auto* component = static_cast<Component*>(type.create());
    component->object_ = &object;
    component->hooks_ = uint8_t(type.hooks);
    object.components_.push_back(component);
    return component;
}

Component* SceneObject::AddComponent(const TypeInfo& type) {
    Component* component = SceneAccess::MakeComponent(*this, type);
    // On an active object, OnCreated and a due OnShown have run before the caller gets the
    // component.
    if (component) SceneAccess::Start(*component);
    return component;
}

namespace {
void CallAll(const std::vector<Component*>& components, std::string_view method, const CallArgument& argument) {
    // Handles, since a called method may destroy receivers further on; those are skipped.
    const std::vector<Ref<Component>> receivers(components.begin(), components.end());
    for (Component* receiver : receivers)
        if (receiver) receiver->CallMethod(method, argument);
}
}

void SceneObject::CallMethod(std::string_view method, const CallArgument& argument) {
    CallAll(components_, method, argument);
}

void SceneObject::Broadcast(std::string_view method, const CallArgument& argument) {
    std::vector<Component*> receivers = components_;
    // The object's own components receive the call even if it is inactive; below it, inactive
    // branches are left out.
    for (const SceneObject* child : children_) child->CollectBelow(Component::StaticType(), false, receivers);
    CallAll(receivers, method, argument);
}

void SceneObject::StopAllSequences() {
    SequenceAccess::StopAll(*this);
}

// ---- Where it lives ----

Scene* SceneObject::GetScene() const {
    return parent_ ? parent_->GetScene() : scene_;
}

void SceneObject::KeepForever() {
    // Only a root belongs to a scene directly, so the whole tree up to the topmost parent is
    // moved.
    if (parent_) return parent_->KeepForever();
    if (!scene_ || destroyed_) return;
    SceneAccess::Leave(*this);
    SceneAccess::Join(*this, nullptr, &SceneAccess::PersistentScene());
}

void SceneObject::RaiseUseNumber() {
    static int last = 0; // One count for all components shows which was created first.
    // Counts from 1, which leaves 0 to mean that no number was given.
    useNumber_ = ++last;
}

int SceneObject::UseNumber() const {
    // The nearest number upwards counts, so raising it on one object covers those below that have
    // none of their own.
    for (const SceneObject* object = this; object; object = object->parent_)
        if (object->useNumber_) return object->useNumber_;
    return 0;
}
