// A number of one or two digits that a gimmick shows.
#pragma once
#include "engine/scene/Component.h"

class SpriteRenderer;

class DigitView : public Component {
protected:
    // In the sprites of this name, in which {} stands for the digit.
    void ShowNumber(int number, std::string_view sprites);

private:
    Ref<SpriteRenderer> sprCount1;              // one digit; each group of digits stands below an object of its own
    std::vector<Ref<SpriteRenderer>> sprCount2; // tens and units
    DESCRIBE(DigitView, Component, sprCount1, sprCount2)
};

// Of those that have to wait for their turn.
class GimmickOrderRemove : public DigitView {
public:
    void SetDigits(int order, bool active) {
        ShowNumber(order, active ? "Blocks/OrderDigit_{}" : "Blocks/OrderDigitOff_{}");
    }
    DESCRIBE(GimmickOrderRemove, DigitView)
};
