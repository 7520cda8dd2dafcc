/*
 * Finds the hub entry for a kind of event and its table id, with the row of table id 0 as the
 * fallback. PostLoad groups the rows by kind, and both the public lookup and its own check for
 * duplicates search these groups through FindExactly.
 */
#include "tables/EventHub.h"
#include "engine/base/Log.h"

Table::EventHubTable Table::EventHub;
Table::SeasonEventTable Table::SeasonEvent;

namespace Table {
const tb_EventHub* EventHubTable::FindExactly(EventHubType type, int tableId) const {
    if (const RowList* rows = byType_.Find(type))
        for (const tb_EventHub* row : *rows)
            if (row->TableId == tableId) return row;
    return nullptr;
}

const tb_EventHub* EventHubTable::TryGetEventHubByTypeAndTableId(EventHubType type, int tableId) const {
    // All experiments share one entry.
    const bool isShared = type == EventHubType::Experiment || type == EventHubType::ExperimentNight;
    const tb_EventHub* own = isShared ? nullptr : FindExactly(type, tableId);
    // If a kind has rows for 0 and 7, then 7 gets its own row and 8 gets that of 0. Without a row
    // for 0, the result for 8 is null.
    return own ? own : FindExactly(type, 0);
}

void EventHubTable::PostLoad() {
    byType_.Clear();
    for (const auto& [id, row] : GetRows()) {
        if (row.EventHubType == EventHubType::None) continue;
        // This must run before the row is added, or the row would find itself. A duplicate is
        // still added, but FindExactly stops at the earlier one.
        if (FindExactly(row.EventHubType, row.TableId))
            Log::Error("event hub {}: {} {} has an entry already", id, EnumText(row.EventHubType), row.TableId);
        byType_[row.EventHubType].push_back(&row);
    }
}
}
