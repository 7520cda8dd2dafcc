#include "board/IngameClock.h"
#include "tables/Names.h"
#include "tables/TableManager.h"

DESCRIBED(IngameClock)

void IngameClock::Init() {
    unit = baseUnit = TableManager::GetConstFloat(ConstKey::BoardUnit);
}

int IngameClock::ToTicks(float seconds) {
    const float ticks = seconds / unit;
    return std::isfinite(ticks) ? Maths::Floor(ticks) : 0;
}

int IngameClock::ToTicksMinusOne(float seconds) {
    return std::max(0, ToTicks(seconds) - 1);
}

void IngameClock::ScaleUnit(float a) {
    unit = baseUnit + (6625 * a - 401) * baseUnit;
}
