#include "scenes/passes/PassPopups.h"
#include "engine/base/Log.h"

void PassPopups::OpenSalesPitch(int, const Action&) {
    NOT_BUILT();
}
void PassPopups::OpenPurchased(int) {
    NOT_BUILT();
}
void PassPopups::OpenUnavailable(int) {
    NOT_BUILT();
}
