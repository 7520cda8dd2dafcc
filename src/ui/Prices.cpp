#include "ui/Prices.h"
#include "engine/base/Format.h"
#include "engine/widgets/Label.h"

namespace Prices {
void Show(Label& label, int price, bool canPay) {
    constexpr Color tooDear = Color::FromRgb(0xffb3a8); // As light as it can be and still look red beside white.
    constexpr Label::Edge readable{Color::FromRgb(0x5a1020), 0.24f}; // Makes the red readable on every button.
    label.SetText(Text::Format("{0:N0}", price));
    label.SetColor(canPay ? Color::White : tooDear);
    label.SetEdge(canPay ? std::nullopt : std::optional(readable));
}

void ShowReady(Label& caption, bool isReady) {
    caption.SetOutline(isReady ? Color::FromRgb(0x085455) : Color::FromRgb(0x2d2d2e));
}
}
