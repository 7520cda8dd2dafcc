// A button with an icon, and the time that is left for what it opens.
#pragma once
#include "core/StateWatch.h"

class Label;
class SpriteWidget;

class UIHudUnit : public StateWatch {
public:
    using Clicked = Delegate<void(int id, unsigned endTime)>;
    // Without a countdown of this key it is completed.
    void Setup(std::string_view icon, int id, unsigned endTime, bool showReddot, std::string_view countdownKey,
               const Clicked& onClick);
    void Clear() { isCounting_ = false; }
    void ShowState() override;

private:
    void OnClicked_HUD();

    Ref<Label> labelTime, labelComplete;
    Ref<SpriteWidget> spriteIcon;
    Ref<SceneObject> objReddot;
    bool isCounting_ = false;
    int id_ = 0;
    unsigned endTime_ = 0; // Server time.
    Clicked onClick_;
    DESCRIBE(UIHudUnit, StateWatch, labelTime, labelComplete, spriteIcon, objReddot, OnClicked_HUD)
};
