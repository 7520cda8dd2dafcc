// Show and hide objects automatically. They are used in templates; no code calls them.
#pragma once
#include "core/StateWatch.h"

class Label;

// A badge for the reward of the first login, from a certain stage on until it is received.
class UIAccountRewardActivator : public StateWatch {
public:
    void ShowState() override;

private:
    Ref<SceneObject> objReward;
    MaybeRef<Label> labelRewardCount;
    DESCRIBE(UIAccountRewardActivator, StateWatch, objReward, labelRewardCount)
};

// A hint for players who have not touched the screen for a while.
class UIAutoActivator : public Component {
public:
    void OnShown() override;
    void OnFirstFrame() override;
    void OnHidden() override;

private:
    void Restart();
    Sequence WaitForTouch();

    float delaySeconds = 1;
    std::string delayConstKey;  // A constant that replaces the delay.
    bool isPopupCheck = false;  // Shows nothing while a popup is open.
    Ref<SceneObject> objActive; // The object that it shows.
    DESCRIBE(UIAutoActivator, Component, delaySeconds, delayConstKey, isPopupCheck, objActive)
};

class UIPlatformActivator : public Component { // An object for one kind of device.
public:
    enum class PlatformType { Android, Ios };
    DESCRIBE_NESTED_ENUM(PlatformType, Android, Ios)
    void OnCreated() override;

private:
    PlatformType platformType = PlatformType::Android;
    DESCRIBE(UIPlatformActivator, Component, platformType)
};
