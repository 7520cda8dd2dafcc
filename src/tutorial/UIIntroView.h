// The story before the first tutorial: a row of animated pictures that the player may tap through.
#pragma once
#include "engine/scene/Component.h"

class ClipPlayer;
class Label;
class Panel;
class UICurtainAnimation;

class UIIntroView : public Component {
public:
    void Start(const Action& onFinished);
    void OnClicked_Step(); // goes on at once; through the last picture the curtain leads
    bool HandleBack();     // true: the story runs, and takes the key
    bool isPlaying = false;

private:
    struct LabelTextKeyPair {
        Ref<Label> label;
        std::string localeKey;
        DESCRIBE_RECORD(LabelTextKeyPair, void, label, localeKey)
    };
    void GoToStep(int step);
    Sequence PlayStep(int step);
    void Next(bool withCurtain);
    Sequence Close(bool withCurtain);
    void Finish();
    void ResetSteps();

    std::vector<Ref<SceneObject>> arrayStepObj;
    std::vector<Ref<ClipPlayer>> arrayAnimator; // one for each step
    Ref<UICurtainAnimation> uiCurtainAnimation;
    float rewardSoundSeconds = 4.3f; // into the last step
    Ref<Panel> panel;
    std::vector<LabelTextKeyPair> arrayLabelTextKeyPair;

    int step_ = -1;
    bool isStepPlaying_ = false;
    SequenceRef routine_;
    Action onFinished_;
    DESCRIBE(UIIntroView, Component, arrayStepObj, arrayAnimator, uiCurtainAnimation, rewardSoundSeconds, panel,
             arrayLabelTextKeyPair, OnClicked_Step)
};
