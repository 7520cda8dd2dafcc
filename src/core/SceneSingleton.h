// The controllers of the screens: each stands in its screen's template, and is there as long as that is loaded.
#pragma once
#include "engine/scene/Component.h"
#include "util/SceneType.h"

class Anchor;
class Camera;
class InputDispatcher;

// What a screen is to show: the meaning of the numbers is its own.
struct SceneParam {
    int value1 = 0, value2 = 0, value3 = 0, value4 = 0, value5 = 0;
    bool operator==(const SceneParam&) const = default;
};

class SceneController : public Component {
public:
    MaybeRef<Camera> MainCamera;
    std::vector<Ref<InputDispatcher>> arrayCameraEventSystem; // switched off, the screen takes no touches
    MaybeRef<Camera> blurCamera;

    // ---- Steps that the flow between the screens calls, for each screen to override ----
    virtual Sequence Preload();                      // for main screens only: runs behind the loading screen
    virtual Sequence EnterFromTitle();               // runs after Preload, before the loading screen goes
    virtual void StartScene() {}                     // called while the loading screen goes
    virtual void StartWith(const SceneParam* param); // called when it opens over another screen or is returned to
    virtual std::optional<SceneParam> GetEscapeParam() const { return {}; } // for StartWith, to show the same again
    virtual void OnScreenOpenedAbove() {}                                   // lets a stage refuse moves
    virtual bool ProcessEsc();                                              // the back key; true when it was used
    virtual bool AskBeforeClosing() { return false; }                       // before the window closes; true: wait

    virtual SceneType GetSceneType() const { return SceneType::None; } // set by screens that open over others
    virtual void SetSceneActive(bool active); // showing a hidden screen closes all popups first
    virtual bool IsSceneActive() const;       // true even when another screen lies above it
    virtual void Init();
    virtual void CloseScene(); // returns to the screen before it, or to the lobby
    virtual void Release();
    virtual void SetBlur(bool on);
    virtual void SetCameraEventSystemsEnabled(bool on);
    virtual void OnChangeScreenEv();
    void RegisterScreenChanged(); // call it again after the event bus was emptied

    void MakePersistent() { GetObject()->KeepForever(); }
    void UpdateAnchors();
    void SetMainCameraEnabled(bool on);
    Sequence RefreshAnchorsNextFrame();

    void OnDestroyed() override;

private:
    std::vector<Ref<Anchor>> anchors_; // all anchors below the controller
    Ref<SceneObject> blurObject_;

    DESCRIBE(SceneController, Component, MainCamera, arrayCameraEventSystem, blurCamera)
};

template <class T, class Base = SceneController> class SceneSingleton : public Base {
public:
    static T* GetInstance() { // null when its screen isn't loaded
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
