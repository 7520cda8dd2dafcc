// The controllers of the screens. Each is part of its screen's template, and exists as long as that is loaded.
#pragma once
#include "core/StateWatch.h"
#include "util/SceneType.h"

class Anchor;
class Camera;
class InputDispatcher;

// Tells a screen what to show: the meaning of the numbers is its own.
struct SceneParam {
    int value1 = 0, value2 = 0, value3 = 0, value4 = 0, value5 = 0;
    bool operator==(const SceneParam&) const = default;
};

class SceneController : public StateWatch {
public:
    MaybeRef<Camera> MainCamera;
    std::vector<Ref<InputDispatcher>> arrayCameraEventSystem; // Switched off, the screen takes no touches.
    MaybeRef<Camera> blurCamera;                              // Without one, popups don't blur the screen.

    // ---- Steps that the flow between the screens calls, for each screen to override ----
    virtual Sequence Preload();                      // For main screens only: runs behind the loading screen.
    virtual Sequence EnterFromTitle();               // Runs after Preload, before the loading screen goes.
    virtual void StartScene() {}                     // Called once the loading screen has gone.
    virtual void StartWith(const SceneParam* param); // Called when it opens over another screen or is returned to.
    virtual std::optional<SceneParam> GetEscapeParam() const { return {}; } // For StartWith, to show the same again.
    virtual void OnScreenOpenedAbove() {}                                   // Lets a stage refuse moves.
    virtual bool OnBackKey();                                               // The back key; true when it was used.
    virtual bool AskBeforeClosing() { return false; }                       // Before the window closes; true: wait.

    virtual SceneType GetSceneType() const { return SceneType::None; } // Set by screens that open over others.
    virtual void SetSceneActive(bool active); // Showing a hidden screen closes all popups first.
    virtual bool IsSceneActive() const;       // True even if another screen covers it.
    virtual void Init();
    virtual void CloseScene(); // Returns to the screen before it, or to the lobby.
    virtual void Release();
    virtual void SetBlur(bool on);
    virtual void SetCameraEventSystemsEnabled(bool on);
    virtual void OnScreenChanged();
    void RegisterScreenChanged(); // Call it again after the event bus was emptied.

    void MakePersistent() { GetObject()->KeepForever(); }
    void UpdateAnchors();
    void SetMainCameraEnabled(bool on);
    Sequence RefreshAnchorsNextFrame();

    void OnDestroyed() override;

private:
    std::vector<Ref<Anchor>> anchors_; // All anchors below the controller.
    Ref<SceneObject> blurObject_;

    DESCRIBE(SceneController, StateWatch, MainCamera, arrayCameraEventSystem, blurCamera)
};

template <class T, class Base = SceneController> class SceneSingleton : public Base {
public:
    static T* GetInstance() { // Null when its screen isn't loaded.
        if (!instance_) instance_ = FindLoaded<T>();
        return instance_;
    }
    static bool HasNoInstance() { return !instance_; }

    void OnCreated() override {
        instance_ = static_cast<T*>(this);
        this->Init();
    }
    void OnDestroyed() override {
        instance_ = nullptr;
        Base::OnDestroyed();
    }

private:
    inline static Ref<T> instance_;
};
