// Offers of the season pass, and its end: each kind of pass has popups of its own.
#pragma once
#include "engine/base/Delegate.h"

namespace PassPopups {
void OpenSalesPitch(int group, const Action& onClose);
void OpenPurchased(int group);   // the thanks
void OpenUnavailable(int group); // settles the pass that has ended
}
