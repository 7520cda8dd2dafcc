// A number of one or two digits that a gimmick shows.
#pragma once
#include "engine/scene/Component.h"

class SpriteRenderer;

class DigitView : public Component {
protected:
    // {} in the name of the sprites is replaced by the digit.
    void ShowNumber(int number, std::string_view sprites);

private:
    Ref<SpriteRenderer> spriteCount1; // Shown for one digit. Each group of digits has a parent object of its own.
    std::vector<Ref<SpriteRenderer>> spriteCount2; // Tens and units.
    DESCRIBE(DigitView, Component, spriteCount1, spriteCount2)
};

// The number of what has to wait for its turn.
class GimmickOrderRemove : public DigitView {
public:
    void SetDigits(int order, bool active) {
        ShowNumber(order, active ? "Blocks/OrderDigit_{}" : "Blocks/OrderDigitOff_{}");
    }
    DESCRIBE(GimmickOrderRemove, DigitView)
};
