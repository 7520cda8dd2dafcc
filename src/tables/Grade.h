// The grades of friends, and what each of their levels costs.
#pragma once
#include "tables/Table.h"
#include "util/GameIds.h"

namespace Table {
struct tb_Grade {
    int Id = 0; // Counts from 1, without a gap.
    std::string Locale, Desc;
    std::string ReferenceColor; // Without a leading #.
    int MaxLevel = 0;
    int ToGold = 0; // The worth of a surplus charm at the top level.
    COLUMNS(tb_Grade, Id, Locale, Desc, ReferenceColor, MaxLevel, ToGold)
};

struct GradeTable : TableOf<&tb_Grade::Id> {
    const tb_Grade* TryGetGradeById(int id) const { return Find(id); }
};
extern GradeTable Grade;

struct tb_CharacterLevel {
    int Id = 0; // Grade × 100 + level.
    int Grade = 0, Level = 0;
    int PartCount = 0, ReqGold = 0; // The price of the way from the level below.
    COLUMNS(tb_CharacterLevel, Id, Grade, Level, PartCount, ReqGold)
};

struct CharacterLevelTable : TableOf<&tb_CharacterLevel::Id> {
    const tb_CharacterLevel* TryGetCharacterLevelById(int id) const { return Find(id); }
    const tb_CharacterLevel* TryGetCharacterLevelByGradeAndLevel(int grade, int level) const {
        return Find(Characters::MakeLevelId(grade, level));
    }
};
extern CharacterLevelTable CharacterLevel;
}
