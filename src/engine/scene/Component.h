// A behaviour of a scene object. The layer calls its hooks; each may activate, hide, destroy, move or pool any object.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Sequence.h"

class Component : public Object {
public:
    SceneObject* GetObject() const { return object_; }

    // If false: no per-frame hooks, no drawing, no touches, no tween or clip progress. Its sequences continue.
    bool IsEnabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return enabled_ && object_ && object_->IsActive(); }

    // ---- Hooks: public in the classes that override them ----
    virtual void OnCreated() {}    // Runs once, when the object is first active; template fields are filled.
    virtual void OnShown() {}      // Runs each time the object is active and the component enabled; after OnCreated.
    virtual void OnFirstFrame() {} // Runs once, before the first step or frame hook, at the latest before it is drawn.
    virtual void OnFixedStep() {}  // Runs every frame while active and enabled, like the next two.
    virtual void OnEachFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnParentChanged() {} // Runs when this object or one above it got another parent.
    virtual void OnBeforeDrawing() {}
    virtual void OnHidden() {}    // Runs each time the condition of OnShown becomes false; always before OnDestroyed.
    virtual void OnDestroyed() {} // Runs once, only if OnCreated has run.

    virtual void OnFocusChanged(bool /*hasFocus*/) {}
    virtual void OnPaused(bool /*isPaused*/) {}
    virtual void OnQuit() {}

    // Widget input, sent to all components of the object that was hit.
    virtual void OnHover(bool /*isOver*/) {}
    virtual void OnPress(bool /*isDown*/) {}
    virtual void OnDragStart() {}
    virtual void OnDrag(Vector2 /*delta in widget units*/) {}
    virtual void OnDragEnd() {}
    virtual void OnClick() {}

    // ---- Step sequences, hosted here: they die when the object is hidden or this is destroyed ----
    SequenceRef StartSequence(Sequence sequence); // Runs to its first wait inside the call.
    // The keeper is set before the body runs, and not after.
    void StartSequence(SequenceRef& keeper, Sequence sequence);
    static void StopSequence(const SequenceRef& sequence);
    void StopAllSequences();

    // False if the class describes no such method.
    bool CallMethod(std::string_view method, const CallArgument& argument = {});

    template <class T> T* Get() const { return object_->Get<T>(); }

    int UseNumber() const override { return object_ ? object_->UseNumber() : 0; }
    // Handlers bound in hooks that come once holds for all uses of a pooled object.
    int UseToBind() const override { return isInOnlyHook_ ? 0 : UseNumber(); }
    const TypeInfo& GetType() const override { return StaticType(); }
    static const TypeInfo& StaticType();

    // The passes over all components call only the classes that override their hook. A class may state its place in
    // them (default 0, lower first):   static constexpr int HookOrder = 10;
    enum Hook : unsigned {
        FixedStep = 1,
        EachFrame = 2,
        LateFrame = 4,
        FirstFrame = 8,
        BeforeDrawing = 16,
        Application = 32,
        ParentChanged = 64
    };
    template <class C> static void DescribeHooks(TypeInfo& type) {
        const auto mark = [&](bool isOverridden, Hook hook) { type.hooks |= isOverridden ? hook : 0u; };
        mark(!std::is_same_v<decltype(&C::OnFixedStep), void (Component::*)()>, FixedStep);
        mark(!std::is_same_v<decltype(&C::OnEachFrame), void (Component::*)()>, EachFrame);
        mark(!std::is_same_v<decltype(&C::OnLateFrame), void (Component::*)()>, LateFrame);
        mark(!std::is_same_v<decltype(&C::OnFirstFrame), void (Component::*)()>, FirstFrame);
        mark(!std::is_same_v<decltype(&C::OnBeforeDrawing), void (Component::*)()>, BeforeDrawing);
        mark(!std::is_same_v<decltype(&C::OnParentChanged), void (Component::*)()>, ParentChanged);
        mark(!std::is_same_v<decltype(&C::OnFocusChanged), void (Component::*)(bool)> ||
                 !std::is_same_v<decltype(&C::OnPaused), void (Component::*)(bool)> ||
                 !std::is_same_v<decltype(&C::OnQuit), void (Component::*)()>,
             Application);
        if constexpr (requires { C::HookOrder; }) type.order = C::HookOrder;
    }

protected:
    Component() = default;
    ~Component() override;

private:
    friend class SceneObject;
    friend struct SceneAccess;

    SceneObject* object_ = nullptr;
    uint32_t shownIn_ = 0; // Number of the pass over all components in or after which it was shown.
    uint8_t stage_ = 0;    // Bits of SceneAccess: how far its life cycle has come.
    uint8_t hooks_ = 0;    // Bits of the hooks that its class overrides.
    bool enabled_ = true;
    bool isInOnlyHook_ = false; // OnCreated or OnFirstFrame runs.
};
