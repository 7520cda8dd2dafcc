// The player's hearts in the currency bar: those of the day or of the night, with the time until the next one
// comes back, or how much longer they are unlimited.
#pragma once
#include "core/StateWatch.h"

class Label;

class UIHeartInfo : public StateWatch {
public:
    void ShowState() override;
    SceneObject* GetHeartTarget() const { return objHeart; }

private:
    struct Look {
        SceneObject *counted, *endless;
        Label *count, *time, *endlessTime;
    };
    Look GetLook(bool isNight) const;
    void ShowRefillTime(Label* label, bool isNight);
    void OnClicked_Add();

    Ref<SceneObject> objHeart;
    Ref<SceneObject> objNormal, objInfinity;
    Ref<Label> labelHeartCount, labelHeartTime, labelInfinityTime;
    Ref<SceneObject> objNightHeart, objNHeartInfinity;
    Ref<Label> labelNightHeartCount, labelNightHeartTime, labelNHeartInfinityTime;
    Ref<Label> labelHelpCount; // Gifts that wait in the heart pocket.
    Ref<SceneObject> objAdd;
    DESCRIBE(UIHeartInfo, StateWatch, objHeart, objNormal, objInfinity, labelHeartCount, labelHeartTime,
             labelInfinityTime, objNightHeart, objNHeartInfinity, labelNightHeartCount, labelNightHeartTime,
             labelNHeartInfinityTime, labelHelpCount, objAdd, OnClicked_Add)
};
