// How prices look, wherever they are shown.
#pragma once

class Label;

namespace Prices {
// White, or light red with a dark edge if the player can't afford it. The button keeps its colour, because it then
// opens the shop.
void Show(Label& label, int price, bool canPay);
void ShowReady(Label& caption, bool isReady); // The edge of a text on a button tells whether a tap does something.
}
