// A curtain that is drawn before or behind a story.
#pragma once
#include "engine/scene/Component.h"

class ClipPlayer;

class UICurtainAnimation : public Component {
public:
    enum class CurtainKind { Open, Close };
    void Play(CurtainKind kind, const Action& onDone = {}); // Replaces a running one, whose onDone is never called.
    Sequence WaitUntilDone();
    bool IsPlaying() const { return play_ != nullptr; } // False once it is hidden.

private:
    Sequence PlayRoutine(CurtainKind kind, Action onDone);
    Ref<ClipPlayer> clipPlayer; // Has the clips Open and Close.
    SequenceRef play_;
    DESCRIBE(UICurtainAnimation, Component, clipPlayer)
};
