// A page of the characters' screen: it lies over the list, and CharacterScene shows one at a time.
#pragma once
#include "engine/scene/Component.h"

class Camera;

class UICharacterBaseView : public Component {
public:
    virtual void Open() { GetObject()->SetActive(true); }
    virtual void Close() { GetObject()->SetActive(false); }
    virtual bool HandleBack() { return false; } // true: the page has taken the back key, and stays
    Camera* GetCamera() const { return mainCamera; }
    void SetCamera(Camera* camera) { mainCamera = camera; }

protected:
    MaybeRef<Camera> mainCamera;
    DESCRIBE(UICharacterBaseView, Component, mainCamera)
};
