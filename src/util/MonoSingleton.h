// The managers of the program: components of which there is one, alive from their first use on.
//
//     class TimerManager : public MonoSingleton<TimerManager> {
//     public:
//         static CountdownTimer& SetTimer(…);   // operations are static: TimerManager::SetTimer(…)
//         void Init() override;                 // may be called twice
//         DESCRIBE(TimerManager, MonoSingleton<TimerManager>)
//     };
//
// An operation that only takes back what was done (RemoveListener, Despawn, StopTimer …) tests HasNoInstance itself, so
// that tearing down never makes a manager.
#pragma once
#include "engine/scene/Component.h"
#include "util/SceneType.h"

class Manager : public Component {
public:
    virtual void Init() {} // Only by GetInstance: a manager that templates place calls it in its own OnCreated.
    virtual void Release() {}
    // The main screen has gone, and with it all listeners of the event bus: subscribe again, and let go of what
    // belonged to it. On the way to the title the player's state and the tables go too.
    virtual void OnMainSceneLeft(SceneType /*next*/) {}
    void MakePersistent() { GetObject()->KeepForever(); }
    DESCRIBE(Manager, Component)
};

template <class T> class MonoSingleton : public Manager {
public:
    // The one that a template placed, or a new one. Of several placed, the first is kept.
    static T& GetInstance() {
        T* instance = instance_;
        return instance ? *instance : FindOrMake();
    }
    static bool HasNoInstance() { return !instance_; }

    // Whichever copy is destroyed, the next use looks for the manager again.
    void OnDestroyed() override { instance_ = nullptr; }

private:
    static T& FindOrMake();
    inline static Ref<T> instance_;
};

template <class T> T& MonoSingleton<T>::FindOrMake() {
    const std::vector<Component*> loaded = FindComponents(T::StaticType());
    instance_ = loaded.empty() ? nullptr : static_cast<T*>(loaded.front());
    if (loaded.size() == 1) return *instance_;
    if (!instance_) {
        T* made = SceneObject::Create(std::string(T::StaticType().name))->template Add<T>();
        instance_ = made;
    }
    instance_->Init();
    return *instance_;
}
