// A reward that flies out of the slot in which it was claimed.
#pragma once
#include "engine/scene/Component.h"
#include "protocol/Enums.h"

class ClipPlayer;
class UISlotItemTooltip;

class UIReward : public Component {
public:
    bool isPlaying = false;

    // Starts at the place of the target. The action runs once, whether the way ends by itself, by Finish or by hiding.
    void Play(DataGroupType type, int id, int count, SceneObject* target, const Action& onFinished);
    void Finish();

    void OnHidden() override;

private:
    Sequence PlayRoutine();
    void GoToTarget();
    void End();

    Ref<UISlotItemTooltip> itemSlot;
    Ref<ClipPlayer> animationReward;

    Action onFinished_;
    SequenceRef play_;
    Ref<SceneObject> target_;
    DESCRIBE(UIReward, Component, itemSlot, animationReward)
};
