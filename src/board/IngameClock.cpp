#include "board/IngameClock.h"
#include "tables/Names.h"
#include "tables/TableManager.h"

DESCRIBED(IngameClock)

void IngameClock::Init() {
    Unit = baseUnit = TableManager::GetConstFloat(ConstKey::BoardUnit);
}

int IngameClock::ToTicks(float seconds) {
    const float ticks = seconds / Unit;
    return std::isfinite(ticks) ? Maths::Floor(ticks) : 0;
}

int IngameClock::ToTicksMinusOne(float seconds) {
    return std::max(0, ToTicks(seconds) - 1);
}

void IngameClock::ScaleUnit(float a) {
    Unit = baseUnit + (6625 * a - 401) * baseUnit;
}
