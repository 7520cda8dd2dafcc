// A node of the scene: a name, a place, children and components.
#pragma once
#include "engine/base/Math.h"
#include "engine/base/Reflect.h"
#include <span>
#include <string>
#include <vector>

class Component;
class Scene;
struct SequenceTask;

class SceneObject final : public Object {
public:
    // Active, without components. Without a parent it is a root of the current scene.
    static SceneObject* Create(std::string name, SceneObject* parent = nullptr);

    std::string Name;

    // Engine layer, by which cameras choose what they draw.
    int Layer() const { return layer_; }
    void SetLayer(int layer) { layer_ = layer; }
    void SetLayerOfAll(int layer); // Includes all descendants.

    bool IsActiveSelf() const { return activeSelf_; } // The own flag.
    bool IsActive() const { return active_; }         // The own flag and those of all ancestors.
    void SetActive(bool active);                      // Sets the own flag; hooks run inside the call.

    // ---- Place: y up, greater z farther from the camera ----
    Vector3 LocalPosition() const { return localPosition_; }
    Quaternion LocalRotation() const { return localRotation_; }
    Vector3 LocalScale() const { return localScale_; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalScale(Vector3 scale);

    Vector3 Position() const;
    Quaternion Rotation() const;
    Vector3 Scale() const;
    void SetPosition(Vector3 position);
    void SetRotation(Quaternion rotation);

    const Matrix& ToWorld() const;
    Vector3 ToWorld(Vector3 point) const;
    Vector3 ToLocal(Vector3 point) const; // An axis without scale gives 0.
    // Changes whenever this object or one of its ancestors moves.
    uint32_t PlaceVersion() const;

    // ---- Tree ----
    SceneObject* Parent() const { return parent_; }
    // Becomes the last child; keeps its local values, or its place in the world. Without a parent: a root of its scene.
    void SetParent(SceneObject* parent, bool keepWorldPlace = false);
    int ChildCount() const { return int(children_.size()); }
    SceneObject* Child(int index) const; // Null outside the range.
    // Walk CopyOfChildren where the loop moves, pools or destroys them.
    std::span<SceneObject* const> Children() const { return children_; }
    std::vector<Ref<SceneObject>> CopyOfChildren() const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void MoveToFront() { SetSiblingIndex(0); }
    void MoveToEnd();
    bool IsBelow(const SceneObject& other) const; // True for the object itself, too.

    // ---- Finding: null if there is no such object ----
    SceneObject* FindChild(std::string_view path) const; // Direct child, or "a/b/c"; inactive ones too.
    SceneObject* FindBelow(std::string_view name);       // Searches this object and active descendants, depth first.
    std::string Path() const;                            // Path from the root, for log lines.

    template <class T> T* Get() const { return static_cast<T*>(GetComponent(T::StaticType())); }
    template <class T> T* Add() { return static_cast<T*>(AddComponent(T::StaticType())); }
    template <class T> T* GetOrAdd() {
        T* found = Get<T>();
        return found ? found : Add<T>();
    }
    // This object included, depth first in child order; inactive objects only when asked for.
    template <class T> T* GetBelow(bool inactiveToo = false) const {
        return static_cast<T*>(GetComponentBelow(T::StaticType(), inactiveToo));
    }
    template <class T> std::vector<T*> GetAllBelow(bool inactiveToo = false) const {
        std::vector<Component*> found;
        CollectBelow(T::StaticType(), inactiveToo, found);
        std::vector<T*> typed(found.size());
        std::transform(found.begin(), found.end(), typed.begin(), [](Component* c) { return static_cast<T*>(c); });
        return typed;
    }
    // Begins with this object.
    template <class T> T* GetAbove() const { return static_cast<T*>(GetComponentAbove(T::StaticType())); }

    Component* AddComponent(const TypeInfo& type); // Created and shown when it returns, if the object is active.
    Component* GetComponent(const TypeInfo& type, bool exactly = false) const;
    std::span<Component* const> Components() const { return components_; }

    // Calls a described method by name on all components of this object that have it. Broadcast: also of its active
    // descendants.
    void CallMethod(std::string_view method, const CallArgument& argument = {});
    void Broadcast(std::string_view method, const CallArgument& argument = {});

    void StopAllSequences(); // Hosted by its components, not by those of its children.

    // ---- Where it lives ----
    Scene* GetScene() const; // Null for an object that is part of an asset.
    void KeepForever();      // The root of this object survives every unload, with all below it.

    // A pooled object is alive although given back. The pool raises its use number when it goes back and again when it
    // is handed out, before it is activated; everything below takes the number of the nearest pooled object above.
    void RaiseUseNumber();
    int UseNumber() const override;

    const TypeInfo& GetType() const override { return StaticType(); }
    static const TypeInfo& StaticType();

private:
    friend struct SceneAccess;    // The life cycle.
    friend struct SequenceAccess; // The sequences hosted here.

    SceneObject() = default;
    ~SceneObject() override;

    Component* GetComponentBelow(const TypeInfo& type, bool inactiveToo) const;
    Component* GetComponentAbove(const TypeInfo& type) const;
    void CollectBelow(const TypeInfo& type, bool inactiveToo, std::vector<Component*>& found) const;

    SceneObject* parent_ = nullptr;
    std::vector<SceneObject*> children_;
    std::vector<Component*> components_;
    Scene* scene_ = nullptr;        // Set for roots alone.
    SequenceTask* tasks_ = nullptr; // The first of those hosted here.
    Vector3 localPosition_, localScale_{1, 1, 1};
    Quaternion localRotation_;
    int layer_ = 0;
    int useNumber_ = 0; // 0: not pooled.
    bool activeSelf_ = true, active_ = false, destroyed_ = false;
    mutable bool worldIsCurrent_ = false;
    mutable uint32_t placeVersion_ = 0;
    mutable Matrix world_;
};

// The object or component stays alive and valid until the destruction pass of the frame. Destroying twice is harmless.
void Destroy(Object* objectOrComponent);
// Destroyed when the call returns. Its memory is freed at the end of the frame, so that its own function can finish.
void DestroyNow(Object* objectOrComponent);

struct CopyOptions {
    bool startActive = true; // False: gets its parent and place before any hook runs.
    bool withChildren = true;
};
// Copies a whole subtree, of a template or a live object. References inside it point into the copy. Described fields
// and visible state are copied, the rest starts fresh. An active copy has run its hooks when the call returns.
SceneObject* Instantiate(SceneObject* source, SceneObject* parent = nullptr, CopyOptions options = {});
// The same under a parent with the parent's layer, at its origin, unturned, unscaled, active.
SceneObject* AddChild(SceneObject* parent, SceneObject* source);

// Adds a component of the same class with the same described fields.
Component* CopyComponent(const Component& source, SceneObject* target);

// Over all loaded scenes, active components only, in the order of their creation. A component is found already while
// its OnCreated runs.
Component* FindComponent(const TypeInfo& type);
std::vector<Component*> FindComponents(const TypeInfo& type);
template <class T> T* FindLoaded() {
    return static_cast<T*>(FindComponent(T::StaticType()));
}
