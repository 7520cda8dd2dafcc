// Stages: their difficulty, their turns and what clearing them gives. Their boards are in the maps.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"
#include "util/Parsing.h"

namespace Table {
struct tb_IngameStage {
    int Id = 0;
    int Version = 0; // The rules that the map was made for.
    StageDifficulty Difficult = StageDifficulty::None;
    std::string LevelFileName;
    int TurnCount = 0;      // 0: as the map says.
    int BalanceTableId = 0; // The IngameBalance row that new chips follow.
    int Re = 0;
    DataGroupType Dgt1 = DataGroupType::None;
    int Rid1 = 0, Rc1 = 0;
    DataGroupType Dgt2 = DataGroupType::None;
    int Rid2 = 0, Rc2 = 0;
    COLUMNS(tb_IngameStage, Id, Version, Difficult, LevelFileName, TurnCount, BalanceTableId, Re, Dgt1, Rid1, Rc1, Dgt2,
            Rid2, Rc2)
};

struct IngameStageTable : TableOf<&tb_IngameStage::Id> {
    const tb_IngameStage* TryGetIngameStageById(int id) const { return Find(id); }
};
extern IngameStageTable IngameStage;
}
