// A page of the characters' screen. It covers the list, and CharacterScene shows one at a time.
#pragma once
#include "core/StateWatch.h"

class Camera;

class UICharacterBaseView : public StateWatch {
public:
    virtual void Open() { GetObject()->SetActive(true); }
    virtual void Close() { GetObject()->SetActive(false); }
    virtual bool HandleBack() { return false; } // True if the page handled the back key and stays open.
    Camera* GetCamera() const { return mainCamera; }
    void SetCamera(Camera* camera) { mainCamera = camera; }

protected:
    MaybeRef<Camera> mainCamera;
    DESCRIBE(UICharacterBaseView, StateWatch, mainCamera)
};
