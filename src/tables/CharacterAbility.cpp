/*
 * Turns the steps of each ability into finished sums by level at load time, so that GetStatByLevel
 * only has to pick one.
 */
#include "tables/CharacterAbility.h"
#include "engine/base/Log.h"

Table::CharacterAbilityTable Table::CharacterAbility;

namespace Table {
namespace {
float RoundToTenths(float value) {
    return float(std::nearbyint(double(value) * 10) / 10); // Halves to even.
}
}

float tb_CharacterAbility::GetStatByLevel(int level) const {
    if (LevelStats.empty()) return BaseStat;
    // Level 1 is index 0. Levels outside the list take its nearest end.
    return LevelStats[size_t(std::clamp(level, 1, int(LevelStats.size())) - 1)];
}

void CharacterAbilityTable::PostLoad() {
    for (auto& [id, row] : Rows()) {
        if (row.Type == AbilityType::None) Log::Error("ability {}: expected a type, found none", id);
        row.LevelStats.clear();
        float stat = row.BaseStat;
        // The sum runs on unrounded: base 1 with steps 0.25 and 0.25 gives 1.2 and 1.5.
        for (const auto* band :
             {&row.AddStat10, &row.AddStat20, &row.AddStat30, &row.AddStat40, &row.AddStat50, &row.AddStat60})
            for (float step : *band) row.LevelStats.push_back(RoundToTenths(stat += step));
    }
}
}
