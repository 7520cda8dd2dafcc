// The player's hearts in the currency bar: those of the day or of the night, with the time until the next one
// comes back, or how much longer they are unlimited.
#pragma once
#include "engine/scene/Component.h"

class Label;

class UIHeartInfo : public Component {
public:
    void Refresh();
    void RefreshHelpCount(); // Gifts that wait in the heart pocket.
    void RefreshTexts();     // The language has changed.
    SceneObject* GetHeartTarget() const { return objHeart; }

    void OnShown() override;
    void OnHidden() override;

private:
    struct Hearts; // Day and night have a set each.
    struct Look {
        SceneObject *counted, *endless;
        Label *count, *time, *endlessTime;
    };
    const Hearts& GetHearts() const;
    Look GetLook() const;
    void ShowState(const SceneObject* shown);
    void ShowCounted();
    void ShowEndless();
    void OnEndlessTick(int64_t remaining);
    void StopFollowing();
    void ShowRefillTime();
    Sequence WaitForRefill();
    void OnClicked_Add();

    Ref<SceneObject> objHeart;
    Ref<SceneObject> objNormal, objInfinity;
    Ref<Label> labelHeartCount, labelHeartTime, labelInfinityTime;
    Ref<SceneObject> objNightHeart, objNHeartInfinity;
    Ref<Label> labelNightHeartCount, labelNightHeartTime, labelNHeartInfinityTime;
    Ref<Label> labelHelpCount;
    Ref<SceneObject> objAdd;

    bool isNight_ = false; // As shown at the last refresh.
    DESCRIBE(UIHeartInfo, Component, objHeart, objNormal, objInfinity, labelHeartCount, labelHeartTime,
             labelInfinityTime, objNightHeart, objNHeartInfinity, labelNightHeartCount, labelNightHeartTime,
             labelNHeartInfinityTime, labelHelpCount, objAdd, OnClicked_Add)
};
