/*
 * Lists the open zones in map order and maps each of their stages to a zone on loading. The
 * look-ups by stage first reduce the id to its base id and answer 0 for a stage without an open
 * zone.
 */
#include "tables/Zone.h"
#include "engine/base/Log.h"
#include "util/GameIds.h"

Table::ZoneTable Table::Zone;

namespace Table {
int ZoneTable::GetZoneIdByStage(int stageId) const {
    const auto found = zonesByStage_.find(Stages::ToBaseId(stageId));
    return found == zonesByStage_.end() ? 0 : found->second;
}

int ZoneTable::GetZoneIdByStageAndMode(int stageId, IngameType mode) const {
    return mode == IngameType::League ? LeagueZoneId : GetZoneIdByStage(stageId);
}

void ZoneTable::PostLoad() {
    openZones_.clear();
    for (const auto& [id, row] : GetRows())
        if (row.Open) openZones_.push_back(&row);
    std::ranges::stable_sort(openZones_, {}, &tb_Zone::OrderId);

    zonesByStage_.clear();
    int lastStage = 0, lastZone = 0;
    for (const tb_Zone* zone : openZones_) {
        // If two zones claim a stage, the one earlier on the map keeps it.
        for (int stage = zone->StartStage; stage <= zone->LastStage; ++stage)
            if (!zonesByStage_.emplace(stage, zone->Id).second)
                Log::Error("stage {} stands in the zones {} and {}", stage, zonesByStage_[stage], zone->Id);
        if (zone->GetStageCount() > 0 && zone->LastStage > lastStage) lastStage = zone->LastStage, lastZone = zone->Id;
    }
    // If the highest stage is 240, stage 241 leads to the same zone. Without open zones this adds
    // stage 1 with zone 0, which reads as none.
    zonesByStage_.emplace(lastStage + 1, lastZone);
}
}
