// A price: its currency, and an amount whose colour shows whether the player can afford it.
#pragma once
#include "core/StateWatch.h"
#include "util/ItemKinds.h"

class Label;
class SpriteWidget;

class UICostUnit : public StateWatch {
public:
    void SetCost(GoodsType type, int amount);
    void ShowState() override;
    static int GetOwnedAmount(GoodsType type);

private:
    Ref<Label> labelCost;
    Ref<SpriteWidget> spriteIcon;
    GoodsType type_{};
    int amount_ = 0;
    DESCRIBE(UICostUnit, StateWatch, labelCost, spriteIcon)
};
