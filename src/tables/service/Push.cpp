/*
 * Sorts the rows into lists at load, which the lookup by type then scans. The lists point at the
 * table's own rows and are emptied first, so loading again adds nothing twice.
 */
#include "tables/service/Push.h"

Table::PushTable Table::Push;

namespace Table {
const tb_Push* PushTable::TryGetPushByNotificationType(PushNotificationType type) const {
    // None is the default of a row, so without this check an active row with no type set would
    // match.
    if (type == PushNotificationType::None) return nullptr;
    for (const tb_Push* row : Pushes)
        if (row->IsActive && row->NotificationType == type) return row;
    return nullptr;
}

void PushTable::PostLoad() {
    Pushes.clear();
    NormalPushes.clear();
    GuildPushes.clear();
    for (const auto& [id, row] : GetRows()) {
        if (row.PushType != 0) continue;
        Pushes.push_back(&row);
        if (row.IsActive && row.PushCategory == PushCategory::Normal) NormalPushes.push_back(&row);
        if (row.IsActive && row.PushCategory == PushCategory::Guild) GuildPushes.push_back(&row);
    }
}
}
