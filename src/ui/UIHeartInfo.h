// The player's hearts in the currency bar: those of the day or of the night, with the time until the next one comes
// back, or how long they are still without end.
#pragma once
#include "engine/scene/Component.h"

class Label;

class UIHeartInfo : public Component {
public:
    void Refresh();
    void RefreshHelpCount(); // gifts that wait in the heart pocket
    void RefreshTexts();     // the language has changed
    SceneObject* GetHeartTarget() const { return obj_Heart; }

    void OnShown() override;
    void OnHidden() override;

private:
    struct Hearts; // what differs between day and night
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

    Ref<SceneObject> obj_Heart;
    Ref<SceneObject> obj_Normal, obj_Infinity;
    Ref<Label> label_HeartCount, label_HeartTime, label_InfinityTime;
    Ref<SceneObject> objNightHeart, objNHeartInfinity;
    Ref<Label> labelNightHeartCount, labelNightHeartTime, labelNHeartInfinityTime;
    Ref<Label> label_HelpCount;
    Ref<SceneObject> obj_Add;

    bool isNight_ = false; // as it was at the last refresh
    DESCRIBE(UIHeartInfo, Component, obj_Heart, obj_Normal, obj_Infinity, label_HeartCount, label_HeartTime,
             label_InfinityTime, objNightHeart, objNHeartInfinity, labelNightHeartCount, labelNightHeartTime,
             labelNHeartInfinityTime, label_HelpCount, obj_Add, OnClicked_Add)
};
