// The story before the first lesson: a row of animated pictures that the player may tap through.
#pragma once
#include "engine/scene/Component.h"

class ClipPlayer;
class Label;
class Panel;
class UICurtainAnimation;

class UIIntroView : public Component {
public:
    void Start(const Action& onFinished);
    void OnClicked_Step(); // Shows the next picture at once; after the last one the curtain falls.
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
    std::vector<Ref<ClipPlayer>> arrayAnimator; // One player for each picture.
    Ref<UICurtainAnimation> uiCurtainAnimation;
    float rewardSoundSeconds = 4.3f; // Seconds from the start of the last picture.
    Ref<Panel> panel;
    std::vector<LabelTextKeyPair> arrayLabelTextKeyPair;

    int step_ = -1;
    bool isStepPlaying_ = false;
    SequenceRef routine_;
    Action onFinished_;
    DESCRIBE(UIIntroView, Component, arrayStepObj, arrayAnimator, uiCurtainAnimation, rewardSoundSeconds, panel,
             arrayLabelTextKeyPair, OnClicked_Step)
};
