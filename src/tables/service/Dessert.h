// The dessert cafe.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
// Describes the rows for desserts, their ingredients and the slots with their rewards, each with a
// table that finds a row by its Id. COLUMNS names every field of its row, so a new field has to be
// added there as well. The tables keep no look-ups of their own beside the rows.
struct tb_Dessert {
    int Id = 0;
    std::string Locale, Desc;
    int Cooktime = 0, Getpoint = 0, Reqmember = 0;
    std::vector<int> MaterialID, MaterialCount;
    COLUMNS(tb_Dessert, Id, Locale, Desc, Cooktime, Getpoint, Reqmember, MaterialID, MaterialCount)
};

struct DessertTable : TableOf<&tb_Dessert::Id> {
    const tb_Dessert* TryGetDessertById(int id) const { return Find(id); }
};
extern DessertTable Dessert;

struct tb_DessertIngredient {
    int Id = 0;
    std::string Locale, Desc;
    std::vector<float> Getrate;
    COLUMNS(tb_DessertIngredient, Id, Locale, Desc, Getrate)
};

struct DessertIngredientTable : TableOf<&tb_DessertIngredient::Id> {
    const tb_DessertIngredient* TryGetDessertIngredientById(int id) const { return Find(id); }
};
extern DessertIngredientTable DessertIngredient;

struct tb_DessertSlot {
    int Id = 0;
    std::string Desc;
    int Score = 0;
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    COLUMNS(tb_DessertSlot, Id, Desc, Score, DataGroupType, RewardId, RewardCount)
};

// Slots can also be counted. The count is the number of rows and not the highest Id: rows 1, 2 and
// 5 give 3.
struct DessertSlotTable : TableOf<&tb_DessertSlot::Id> {
    const tb_DessertSlot* TryGetDessertSlotById(int id) const { return Find(id); }
    int GetCount() const { return int(GetRows().Size()); }
};
extern DessertSlotTable DessertSlot;
}
