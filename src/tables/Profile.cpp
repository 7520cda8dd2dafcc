/*
 * Loading gathers the active profile rows once, and the search for a default walks that list, so
 * an inactive default is passed over.
 */
#include "tables/Profile.h"

Table::ProfileTable Table::Profile;
Table::PhotoAlbumTable Table::PhotoAlbum;

namespace Table {
const tb_Profile* ProfileTable::TryGetActiveProfileById(int id) const {
    const tb_Profile* row = Find(id);
    return row && row->Active ? row : nullptr;
}

int ProfileTable::GetFirstDefault(ProfileType type) const {
    for (const tb_Profile* row : activeProfiles_)
        if (row->GetType == GetType::Default && row->ProfileType == type) return row->Id;
    return 0;
}

void ProfileTable::PostLoad() {
    // Emptied first, so that loading again leaves no row twice.
    activeProfiles_.clear();
    for (const auto& [id, row] : GetRows())
        if (row.Active) activeProfiles_.push_back(&row);
}
}
