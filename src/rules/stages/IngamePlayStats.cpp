#include "rules/stages/IngamePlayStats.h"
#include "engine/base/Log.h"

namespace IngamePlayStats {
void CountItemUsed(int /*itemId*/) {
    NOT_BUILT();
}
void CountItemPurchase(int /*itemId*/) {
    NOT_BUILT();
}
void CountSpecialChipMade(ChipElement /*element*/) {
    NOT_BUILT();
}
void SetFirstKeepgoingFlag() {
    NOT_BUILT();
}
void Reset() {
    NOT_BUILT();
}
}
