// The contents of packages: all of their entries, or some that are drawn at each opening.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
struct tb_ItemPackage {
    int Id = 0, PackageId = 0;
    int GetCount = 0; // How many entries an opening draws; 0: all.
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int ItemId = 0, ItemCount = 0;
    float Rate = 0; // The weight in a draw.

    COLUMNS(tb_ItemPackage, Id, PackageId, GetCount, DataGroupType, ItemId, ItemCount, Rate)
};

struct PackageGroup {
    int PackageId = 0;
    int PickCount = 0; // 0: all.
    std::vector<int> RowIds;
    std::vector<float> Rates; // Each rate belongs to the row at its place.

    std::vector<int> PickRowIds() const; // Draws one opening. Empty, and a line in the log, when that fails.
};

struct ItemPackageTable : TableOf<&tb_ItemPackage::Id> {
    const tb_ItemPackage* TryGetItemPackageById(int id) const { return Find(id); }
    const PackageGroup* TryGetPackageGroupById(int packageId) const;
    void PostLoad() override;

private:
    std::unordered_map<int, PackageGroup> groups_;
};
extern ItemPackageTable ItemPackage;
}
