// Numbers that appear over the board for a moment. Each is on the root of a template.
#pragma once
#include "engine/scene/Component.h"
#include "util/Elements.h"

class ClipPlayer;
class Label;
class ParticleSystem;

// The number of a combo, with a word of praise. Play its effect first, then call Show.
class ComboDisplayInfo : public Component {
public:
    void Show(int combo);
    static int GetSizeStep(int combo); // 0 to 4.

private:
    Ref<Label> labelCombo;
    Ref<ParticleSystem> praiseBurst; // Shown with a word of praise from the first step on.
    DESCRIBE(ComboDisplayInfo, Component, labelCombo, praiseBurst)
};

// How many blocks were made.
class BlockMakingDisplayInfo : public Component {
public:
    void Show(int count);

private:
    Sequence GoBack();
    Ref<SceneObject> tfParent; // Its clip moves what lies below.
    Ref<Label> labelCount;
    Ref<ClipPlayer> aniBlockMakingInfo;
    DESCRIBE(BlockMakingDisplayInfo, Component, tfParent, labelCount, aniBlockMakingInfo)
};

// The points of a match rise from it, and go back to their pool by themselves.
class ScoreDisplayInfo : public Component {
public:
    float durationTime = 0.8f;
    static void ShowOver(const std::vector<SceneObject*>& chips, ChipElement element, int score);

private:
    Sequence GoBack();
    Ref<Label> labelScore;
    DESCRIBE(ScoreDisplayInfo, Component, durationTime, labelScore)
};
