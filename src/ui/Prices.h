// How prices look, wherever they stand.
#pragma once

class Label;

namespace Prices {
// White, or red with a dark edge where the player can't pay it: its button keeps its colour, and leads to where more
// is.
void Show(Label& label, int price, bool canPay);
}
