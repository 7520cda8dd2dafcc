// What a play costs: a heart, by day or by night, or nothing while they are endless.
#pragma once
#include "engine/scene/Component.h"

class Label;
class SpriteWidget;
enum class IngameType : int;

class UIHeartCost : public Component {
public:
    void Setup(IngameType type);
    bool IsEndless() const { return isEndless_; }
    void OnHidden() override { Listen(false); }

private:
    void Listen(bool on);
    void OnBuffTick(int64_t remaining);

    bool isShownAlways = true; // If not, it is shown only while leaving costs nothing.
    Ref<SpriteWidget> sprite;
    MaybeRef<Label> label;
    IngameType type_ = {};
    bool isEndless_ = false;
    DESCRIBE(UIHeartCost, Component, isShownAlways, sprite, label)
};
