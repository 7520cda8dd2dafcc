/*
 * Switches objects and components on and off and destroys them, calling their hooks on the way.
 * Refresh compares the state an object should have with active_ and hands over to Activate or
 * Deactivate, which mark the subtree before a hook runs. Destroying hides first, then calls
 * OnDestroyed, then detaches the trees and puts them into the buried lists, which FreeDestroyed
 * empties later. Requests made through Destroy(Object*) wait in pending until DestroyPending.
 * Since hooks can call back into all this, the bits in stage_ decide whether a hook is still due.
 */
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"
#include "engine/scene/SceneAccess.h"
#include "engine/scene/SequenceTask.h"

namespace {
// The objects that one call of the life cycle has marked. These calls nest, so all share one stack of memory.
template <class T> class Collected {
public:
    // Cuts the shared stack back to where this collection began, so collections of one type must
    // end in the reverse order of their making.
    ~Collected() { all_.resize(from_); }
    // Only the newest collection of a type may grow: an item added to an outer one would fall into
    // the inner one's range and be cut off with it.
    void Add(T& item) { all_.push_back(&item); }
    bool IsEmpty() const { return all_.size() == from_; }
    template <class F> void Each(const F& call) const {
        // Fixed before the calls, and items are read by index, because a hook may push a nested
        // collection and make the vector reallocate. With from_ 3 and size 5, items 3 and 4 are
        // called, while a nested collection starts at 5.
        const size_t end = all_.size();
        for (size_t i = from_; i < end; ++i) call(*all_[i]);
    }

private:
    inline static std::vector<T*>& all_ = *new std::vector<T*>;
    const size_t from_ = all_.size();
};

int hidesRunning = 0; // While this isn't 0, an inactive component may still wait for its OnHidden.

std::vector<Ref<Object>>& pending = *new std::vector<Ref<Object>>;
std::vector<SceneObject*>& buriedObjects = *new std::vector<SceneObject*>;
std::vector<Component*>& buriedComponents = *new std::vector<Component*>;
}

// Objects that were just marked inactive. First all hooks run, then the sequences end.
struct SceneAccess::BeingHidden {
    void Add(SceneObject& object) {
        for (Component* component : object.components_)
            if (component->stage_ & Shown) components.Add(*component);
        if (object.tasks_) hosts.Add(object);
    }
    void Finish() const {
        components.Each(Hide);
        hosts.Each([](SceneObject& host) {
            // A hook may have activated the host again, and then its sequences go on.
            if (!host.active_) SequenceAccess::StopAll(host);
        });
    }
    Collected<Component> components;
    Collected<SceneObject> hosts;
};

template <class F> void SceneAccess::EachComponent(SceneObject& tree, const F& call) {
    for (Component* component : tree.components_) call(*component);
    for (SceneObject* child : tree.children_) EachComponent(*child, call);
}

// ---- Showing and hiding ----

bool SceneAccess::ShouldBeActive(const SceneObject& object) {
    if (!object.activeSelf_ || object.destroyed_) return false;
    // One look upwards is enough, since the parent's active_ already takes in its own ancestors.
    // An object with neither parent nor scene stays inactive.
    return object.parent_ ? object.parent_->active_ : object.scene_ && object.scene_->isActive_;
}

void SceneAccess::Refresh(SceneObject& object) {
    if (ShouldBeActive(object) == object.active_) return;
    object.active_ ? Deactivate(object) : Activate(object);
}

void SceneAccess::Activate(SceneObject& object) {
    if (hidesRunning) {
        // Components below may still carry Shown from the unfinished hiding. Without this, Hide
        // would pass over them as active again and Show as already shown, so they would miss both
        // hooks.
        FinishHiding(object);
        if (object.active_ || !ShouldBeActive(object)) return;
    }
    Collected<Component> components;
    const auto mark = [&](const auto& self, SceneObject& active) -> void {
        active.active_ = true;
        for (Component* component : active.components_) {
            Register(*component);
            components.Add(*component);
        }
        // A child that is switched off itself keeps its whole subtree inactive.
        for (SceneObject* child : active.children_)
            if (child->activeSelf_ && !child->destroyed_) self(self, *child);
    };
    mark(mark, object);
    // Two loops, so that OnCreated has run for the whole subtree before the first OnShown: A and B
    // get created A, created B, shown A, shown B.
    components.Each(Create);
    components.Each(Show);
}

void SceneAccess::Deactivate(SceneObject& object) {
    BeingHidden hidden;
    const auto mark = [&](const auto& self, SceneObject& below) -> void {
        below.active_ = false;
        hidden.Add(below);
        for (SceneObject* child : below.children_)
            if (child->active_) self(self, *child);
    };
    mark(mark, object);
    // A count and not a flag, because an OnHidden hook can deactivate further objects.
    ++hidesRunning;
    hidden.Finish();
    --hidesRunning;
}

// For what is shown or destroyed while an outer call still hides it.
void SceneAccess::FinishHiding(SceneObject& object) {
    BeingHidden hidden;
    const auto find = [&](const auto& self, SceneObject& below) -> void {
        // Destroy may pass a tree that is active; Deactivate deals with that one next.
        if (below.active_) return;
        hidden.Add(below);
        for (SceneObject* child : below.children_) self(self, *child);
    };
    find(find, object);
    // The outer call will reach the same components later, but Hide then finds Shown cleared and
    // does nothing.
    hidden.Finish();
}

void SceneAccess::Start(Component& component) {
    // Nothing is lost here: Activate makes up for all three steps once the object becomes active.
    if (!component.object_->active_) return;
    Register(component);
    Create(component);
    Show(component);
}

void SceneAccess::Create(Component& component) {
    if (component.stage_ & (Created | Destroyed) || !component.object_->active_) return;
    // Set before the hook, so that an activation from within OnCreated can't call it a second
    // time.
    component.stage_ |= Created;
    component.isInOnlyHook_ = true;
    Guarded(&component, "OnCreated", [&] { component.OnCreated(); });
    component.isInOnlyHook_ = false;
}

void SceneAccess::Show(Component& component) {
    // Created must be set, Shown and Destroyed clear. Known and Created give 3, of which the mask
    // leaves 2, so it goes on; with Shown the stage is 7, the mask leaves 6, and it returns.
    if ((component.stage_ & (Created | Shown | Destroyed)) != Created || !component.IsActiveAndEnabled()) return;
    // Set before the hook, so that SetEnabled(false) inside OnShown finds the bit and gets its
    // OnHidden.
    component.stage_ |= Shown;
    JoinPasses(component);
    AwaitFirstFrame(component);
    Guarded(&component, "OnShown", [&] { component.OnShown(); });
}

void SceneAccess::Hide(Component& component) {
    if (!(component.stage_ & Shown) || component.IsActiveAndEnabled()) return;
    component.stage_ &= ~Shown;
    Guarded(&component, "OnHidden", [&] { component.OnHidden(); });
}

void SceneAccess::TellParentChanged(SceneObject& tree) {
    // Collected first, because a hook may change the lists that EachComponent walks.
    Collected<Component> components;
    EachComponent(tree, [&](Component& component) {
        if (component.hooks_ & Component::ParentChanged && component.stage_ & Created) components.Add(component);
    });
    components.Each([](Component& component) {
        if (component.stage_ & Destroyed) return;
        Guarded(&component, "OnParentChanged", [&] { component.OnParentChanged(); });
    });
}

// ---- Destroying ----

// Objects that the hidden hooks move out live on; those that the destroyed hooks move in die too.
void SceneAccess::Destroy(std::span<SceneObject* const> trees) {
    Collected<SceneObject> dying;
    for (SceneObject* tree : trees) {
        // Skips a tree that is listed twice or that an outer call is already destroying.
        if (std::exchange(tree->destroyed_, true)) continue;
        dying.Add(*tree);
    }
    dying.Each([](SceneObject& tree) {
        if (hidesRunning) FinishHiding(tree);
        if (tree.active_) Deactivate(tree);
    });
    // Repeats until a round finds nothing new. If A's OnDestroyed adds a component C to the tree,
    // round 2 marks C without a hook, since C was never created, and round 3 is empty and ends the
    // loop.
    for (bool isDone = false; !isDone;) {
        Collected<Component> components;
        const auto mark = [&](const auto& self, SceneObject& object) -> void {
            // From here on SetParent refuses to move the object, so it can't leave the dying tree
            // any more.
            object.destroyed_ = true;
            for (Component* component : object.components_)
                if (!(component->stage_ & Destroyed)) components.Add(*component);
            for (SceneObject* child : object.children_) self(self, *child);
        };
        dying.Each([&](SceneObject& tree) { mark(mark, tree); });
        components.Each(CallDestroyed);
        isDone = components.IsEmpty();
    }
    dying.Each([](SceneObject& tree) {
        // If the list holds both a tree and an object below it, burying the tree has already
        // retired the other.
        if (!tree.IsAlive()) return;
        Leave(tree);
        Bury(tree);
    });
}

void SceneAccess::Destroy(Component& component) {
    if (component.stage_ & (Dying | Destroyed)) return;
    SceneObject& object = *component.object_;
    component.stage_ |= Dying;
    // Must precede CallDestroyed, whose Hide passes over a component that still counts as active
    // and enabled.
    component.enabled_ = false;
    CallDestroyed(component);
    SequenceAccess::StopIf(object, [&](const SequenceTask& task) { return task.host == &component; });
    // Going on would list the component twice in buriedComponents, and FreeDestroyed would delete
    // it twice.
    if (!component.IsAlive()) return; // The whole object was destroyed in the meantime.
    std::erase(object.components_, &component);
    Bury(component);
}

void SceneAccess::CallDestroyed(Component& component) {
    Hide(component); // Moved in while an outer call still hides it.
    if (component.stage_ & Destroyed) return;
    component.stage_ |= Destroyed;
    if (component.stage_ & Created) Guarded(&component, "OnDestroyed", [&] { component.OnDestroyed(); });
}

void SceneAccess::Bury(SceneObject& tree) {
    for (Component* component : tree.components_) Bury(*component);
    for (SceneObject* child : tree.children_) Bury(*child);
    tree.Retire();
    buriedObjects.push_back(&tree);
}

void SceneAccess::Bury(Component& component) {
    component.Retire();
    buriedComponents.push_back(&component);
}

// Objects that a first frame destroys are not drawn either.
void SceneAccess::DestroyPending() {
    do {
        // The list is taken out first, so that hooks which ask for more destruction fill a new one
        // and not the one being walked.
        for (const Ref<Object>& target : std::exchange(pending, {})) DestroyNow(target);
        RunFirstFrames();
    } while (!pending.empty());
}

void SceneAccess::FreeDestroyed() {
    constexpr int framesBetween = 32;
    // Sweeps hidden components out of the passes on frames 32, 64 and so on; until then RunPass
    // skips them by their stage.
    if (Time::FrameNumber() % framesBetween == 0) LeavePasses();
    const auto components = std::exchange(buriedComponents, {});
    const auto objects = std::exchange(buriedObjects, {});
    // Must come before the deletes: it reads the components' stage and type, and the lists it
    // clears hold plain pointers.
    Forget(components);
    for (Component* component : components) delete component;
    for (SceneObject* object : objects) delete object;
}

void Destroy(Object* target) {
    // Only queues: the target keeps its state and its hooks until DestroyPending runs.
    if (target) pending.push_back(target);
}

void DestroyNow(Object* target) {
    // A null target fails both casts, so nothing happens.
    if (auto* object = dynamic_cast<SceneObject*>(target))
        SceneAccess::Destroy({&object, 1});
    else if (auto* component = dynamic_cast<Component*>(target))
        SceneAccess::Destroy(*component);
}

// ---- Components ----

const TypeInfo& Component::StaticType() {
    // Made on first use, so the registration below works in whatever order the program's statics
    // are set up.
    static const TypeInfo type{.name = "Component"};
    return type;
}
[[maybe_unused]] static const bool isDescribed = Reflection::Register("Component", &Component::StaticType);

Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
    if (stage_ & (SceneAccess::Dying | SceneAccess::Destroyed)) return;
    // Stored before the call, as Show and Hide test it. If the object is inactive, Show does
    // nothing and the flag counts at the next Activate.
    enabled_ = enabled;
    enabled ? SceneAccess::Show(*this) : SceneAccess::Hide(*this);
}

bool Component::CallMethod(std::string_view method, const CallArgument& argument) {
    const MethodInfo* found = GetType().FindMethod(method);
    if (found && !(stage_ & SceneAccess::Destroyed)) found->Call(this, argument);
    // Tells whether the type has the method, not whether it ran: for a destroyed component it can
    // be true without a call.
    return found;
}
