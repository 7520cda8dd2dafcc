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

private:
    void ShowHeart(bool isNight, bool isEndless);

    Ref<SpriteWidget> sprite;
    MaybeRef<Label> label;
    DESCRIBE(UIHeartCost, Component, sprite, label)
};
