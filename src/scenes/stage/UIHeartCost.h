// A heart, by day or by night: what a play costs.
#pragma once
#include "engine/scene/Component.h"

class Label;
class SpriteWidget;
enum class IngameType : int;

class UIHeartCost : public Component {
public:
    void ShowIfEndless(IngameType type); // Shown only while the next play is free.
    void ShowLoss();                     // The price of leaving the present play.
    void OnHidden() override { Listen(false); }

private:
    void Listen(bool on);
    void OnBuffTick(int64_t remaining);
    void ShowHeart(bool isEndless);

    Ref<SpriteWidget> sprite;
    MaybeRef<Label> label;
    int heart_ = 0; // The item.
    DESCRIBE(UIHeartCost, Component, sprite, label)
};
