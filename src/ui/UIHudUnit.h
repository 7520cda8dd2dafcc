// A button with an icon, and the time that is left for what it opens.
#pragma once
#include "engine/scene/Component.h"

class Label;
class SpriteWidget;

class UIHudUnit : public Component {
public:
    using Clicked = Delegate<void(int id, unsigned endTime)>;
    // Follows the countdown of this key; without one it is completed.
    void Setup(std::string_view icon, int id, unsigned endTime, bool showReddot, std::string_view countdownKey,
               const Clicked& onClick);
    void Clear();
    void OnHidden() override { Clear(); }

private:
    void ShowCompleted(bool isCompleted);
    void OnTick(int64_t remaining);
    void OnClicked_HUD();

    Ref<Label> labelTime, labelComplete;
    Ref<SpriteWidget> spriteIcon;
    Ref<SceneObject> objReddot;
    std::string countdownKey_; // The countdown that it follows; empty: none.
    int id_ = 0;
    unsigned endTime_ = 0; // Server time.
    Clicked onClick_;
    DESCRIBE(UIHudUnit, Component, labelTime, labelComplete, spriteIcon, objReddot, OnClicked_HUD)
};
