// Where and for how long players have a right to refunds.
#pragma once

namespace Shop {
// Whether the rules for refunds are shown: no region that the game is offered in asks for it.
constexpr bool IsRefundRuleMode() {
    return false;
}
int GetRefundPeriodDays();   // For purchases with money; Korea has a rule of its own.
bool IsRefundNoticeRegion(); // Japan.
}
