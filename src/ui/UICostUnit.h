// A price: its currency, and an amount whose colour shows whether the player can afford it.
#pragma once
#include "engine/scene/Component.h"
#include "util/ItemKinds.h"

class Label;
class SpriteWidget;

class UICostUnit : public Component {
public:
    void SetCost(GoodsType type, int amount);
    static int GetOwnedAmount(GoodsType type);

private:
    Ref<Label> labelCost;
    Ref<SpriteWidget> spriteIcon;
    DESCRIBE(UICostUnit, Component, labelCost, spriteIcon)
};
