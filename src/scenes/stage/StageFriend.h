// The friend whom the player took along watches from beside the board, where there is room, and shares joy and grief.
#pragma once
#include "engine/scene/Component.h"

class FigureObject;
class SpriteWidget;
enum class CharacterAniState;

// The same friend on a popup, in this mood for as long as that is open. Null if nobody came along.
FigureObject* ShowFriendOnPopup(SceneObject* place, CharacterAniState mood);

class StageFriend : public Component {
public:
    void OnShown() override;
    void OnEachFrame() override;
    void OnHidden() override;

private:
    void Stand();
    void Act(CharacterAniState state);

    Ref<SceneObject> place;
    Ref<SpriteWidget> stump;
    UseRef<FigureObject> figure_;
    int seenCombo_ = 0;
    bool isActing_ = false, wasOver_ = false;
    DESCRIBE(StageFriend, Component, place, stump)
};
