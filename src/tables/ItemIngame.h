// The items that act in a stage: start items, taken along to it, and boosters, used during play.
#pragma once
#include "tables/Table.h"
#include "util/ChipElement.h"
#include "util/Elements.h"

enum class IngameItemKind { None, Starter, Booster, Coupon, Max };
DESCRIBE_ENUM(IngameItemKind, None, Starter, Booster, Coupon, Max)
enum class IngameItemUseType { None, ChangeChip, BreakChip, BreakChipStripe, BreakChipColor, Max };
DESCRIBE_ENUM(IngameItemUseType, None, ChangeChip, BreakChip, BreakChipStripe, BreakChipColor, Max)
// The targets that a booster may be used on, one bit each.
enum class BoostRelationType { Invalid = 0, Normal = 2, SpecialChip = 4, ETC = 8, All = 14 };
DESCRIBE_ENUM(BoostRelationType, Invalid, Normal, SpecialChip, ETC, All)

namespace Table {
struct tb_ItemIngame {
    int Id = 0;     // The Item row has the same id.
    int ShopID = 0; // The product that sells it.
    std::string CountKey;
    IngameItemKind ItemType = IngameItemKind::None;
    IngameItemUseType UseType = IngameItemUseType::None;
    std::string NameAlias, DescAlias;
    BoostRelationType BoostRelation = BoostRelationType::Invalid;
    std::string ObjectName; // The object that a start item places, or its effect.
    std::string Parameter;  // Its number, as in its description.
    std::string InduceFx, StartFx, TouchFx, StartSfx, TouchSfx, ApplySfx;
    int StartStageID = 0; // The first stage that offers it.

    ChipElement GetObjectElement() const;

    COLUMNS(tb_ItemIngame, Id, ShopID, CountKey, ItemType, UseType, NameAlias, DescAlias, BoostRelation, ObjectName,
            Parameter, InduceFx, StartFx, TouchFx, StartSfx, TouchSfx, ApplySfx, StartStageID)
};

struct ItemIngameTable : TableOf<&tb_ItemIngame::Id> {
    const tb_ItemIngame* TryGetItemIngameById(int id) const { return Find(id); }
    const tb_ItemIngame* TryGetItemIngameByKind(IngameItemKind kind, IngameItemUseType use,
                                                std::string_view objectName) const;
};
extern ItemIngameTable ItemIngame;
}
