#include "board/IngameClock.h"
#include "tables/Names.h"
#include "tables/TableManager.h"

DESCRIBED(IngameClock)

void IngameClock::Init() {
    unit = baseUnit_ = TableManager::GetConstFloat(ConstKey::BoardUnit);
}

int IngameClock::ToTicks(float seconds) {
    const float ticks = seconds / unit;
    return std::isfinite(ticks) ? Maths::Floor(ticks) : 0;
}

int IngameClock::ToTicksMinusOne(float seconds) {
    return std::max(0, ToTicks(seconds) - 1);
}
