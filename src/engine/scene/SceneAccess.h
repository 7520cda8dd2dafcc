// The life cycle of objects and components, for the sources of this folder.
//
// Each call works in strokes: it first marks everything concerned, then calls the hooks. A hook may change all of it,
// so the condition is tested again before each. What is destroyed keeps its memory until the end of the frame; that is
// why plain pointers are safe within one call.
#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Scene.h"

struct SceneAccess {
    // How far a component has come.
    enum Stage : uint8_t {
        Known = 1,       // Found by type, and called by the passes.
        Created = 2,     // OnCreated has begun.
        Shown = 4,       // OnShown has begun, OnHidden has not.
        AwaitsFrame = 8, // Listed for OnFirstFrame.
        HadFirstFrame = 16,
        Dying = 32,     // It can't be enabled any more.
        Destroyed = 64, // OnDestroyed has begun, if it was due.
        InPasses = 128  // Listed for the frame's hooks, from when it is shown until some time after it is hidden.
    };

    // ---- Life cycle (LifeCycle.cpp) ----
    // Needed after a change of the object's own flag, its parent or its scene.
    static void Refresh(SceneObject& object);
    static void Start(Component& component);  // A new one, when its object is active.
    static void Create(Component& component); // This and the next ones do nothing unless their hook is due.
    static void Show(Component& component);
    static void Hide(Component& component);
    static void TellParentChanged(SceneObject& tree);
    static void Destroy(std::span<SceneObject* const> trees);
    static void Destroy(Component& component);
    static bool CanHostSequences(const Component& component) {
        return component.object_->active_ && !(component.stage_ & Destroyed);
    }
    static void DestroyPending();
    static void FreeDestroyed();

    // ---- All components that were ever active (Passes.cpp) ----
    static void Register(Component& component);
    static void Forget(std::span<Component* const> destroyed);
    static void JoinPasses(Component& component);
    static void LeavePasses(); // Takes hidden components out of the passes.
    static void AwaitFirstFrame(Component& component);
    static void RunFirstFrames();
    static void RunPass(Component::Hook hook, std::string_view name, const std::function<void(Component&)>& call);

    // ---- Tree (SceneObject.cpp) ----
    static SceneObject* Make(std::string name); // Belongs to no scene yet.
    static Component* MakeComponent(SceneObject& object, const TypeInfo& type);
    static SceneObject* MakeLike(const SceneObject& source);                  // Without children and components.
    static Component* MakeLike(const Component& source, SceneObject& object); // Without its fields.
    static void Join(SceneObject& object, SceneObject* parent, Scene* scene); // Puts it last among its siblings.
    static void Leave(SceneObject& object);
    static std::vector<SceneObject*>& Siblings(const SceneObject& object);
    static void InvalidatePlace(SceneObject& object);

    // ---- Copies (Instantiate.cpp) ----
    static SceneObject* Copy(const SceneObject& source, bool withChildren = true); // Belongs to no scene yet.

    // ---- Scenes (Scene.cpp) ----
    static Scene& PersistentScene();
    static Scene* MakeScene(const std::string& name); // Inactive, with what the registered maker puts there.
    static void ActivateScene(Scene& scene);
    static Scene* TakeOldest(std::string_view name);
    static void DestroyScene(Scene& scene);

    // Fields that hold a handle, whatever its type: all handles look alike.
    static Ref<Object> ReadHandle(const void* field) {
        Ref<Object> handle;
        std::memcpy(static_cast<void*>(&handle), field, sizeof handle);
        return handle;
    }
    static void WriteHandle(void* field, const Ref<Object>& handle) {
        std::memcpy(field, static_cast<const void*>(&handle), sizeof handle);
    }

private:
    struct BeingHidden;
    static bool ShouldBeActive(const SceneObject& object);
    static void Activate(SceneObject& object);
    static void Deactivate(SceneObject& object);
    static void FinishHiding(SceneObject& object);
    static void CallDestroyed(Component& component);
    static void Bury(SceneObject& tree);
    static void Bury(Component& component);
    template <class F> static void EachComponent(SceneObject& tree, const F& call);
};
