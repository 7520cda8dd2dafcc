// The purchase of the season's pass.
#pragma once

namespace Passes {
bool ApplyPurchase(); // False if no pass is running or the player has it already.
bool ApplyPurchaseWithReward();
void EndPurchased();
bool HasCurrent();
}
