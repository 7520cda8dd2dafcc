// The controllers of the screens: each stands in its screen's template, and is there as long as that is loaded.
#pragma once
#include "core/SceneType.h"
#include "engine/scene/Component.h"

class Anchor;
class Camera;
class InputDispatcher;

class SceneController : public Component {
public:
    Ref<Camera> MainCamera;
    std::vector<Ref<InputDispatcher>> ArrayCameraEventSystem; // off: the screen takes no touches
    Ref<Camera> BlurCamera;

    virtual SceneType GetSceneType() const { return SceneType::None; }
    // Showing a hidden screen closes all popups first.
    virtual void SetSceneActive(bool active);
    virtual bool IsSceneActive() const; // its own flag, whatever is above it
    virtual void Init();
    virtual void CloseScene(); // and back to the screen before it
    virtual void Release();
    virtual void SetBlur(bool on);
    virtual void SetCameraEventSystemsEnabled(bool on);
    virtual void OnChangeScreenEv();

    void MakePersistent() { GetObject()->KeepForever(); }
    void UpdateAnchors();
    void SetMainCameraEnabled(bool on);
    Sequence RefreshAnchorsNextFrame();

    void OnDestroyed() override;

private:
    std::vector<Ref<Anchor>> anchors_; // all below the controller
    Ref<SceneObject> blurObject_;

    DESCRIBE(SceneController, Component, MainCamera, ArrayCameraEventSystem, BlurCamera)
};

template <class T> class SceneSingleton : public SceneController {
public:
    static T* GetInstance() { // none: its screen is not loaded
        if (!instance_) instance_ = FindLoaded<T>();
        return instance_;
    }
    static bool HasNoInstance() { return !instance_; }

    void OnCreated() override {
        instance_ = static_cast<T*>(this);
        Init();
    }
    void OnDestroyed() override {
        instance_ = nullptr;
        SceneController::OnDestroyed();
    }

private:
    inline static Ref<T> instance_;
};
