// The switch between day and night, in the lobby and on the garden map.
#pragma once
#include "engine/scene/Component.h"

class SpriteWidget;

class UIModeChange : public Component {
public:
    void Setup(const Action& onClick);
    void RefreshMode();
    void SetOpen(bool isOpen); // A closed one is grey and changes nothing, but still reports taps.
    bool IsOpen() const { return isOpen_; }
    void OnClicked_Change();

private:
    std::vector<Ref<SpriteWidget>> spriteBody; // The day's face, then the night's.
    Action onClick_;
    bool isOpen_ = true;
    DESCRIBE(UIModeChange, Component, spriteBody, OnClicked_Change)
};
