// The abilities that friends add to a stage or to the wish lamp, by their level.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
struct tb_CharacterAbility {
    int Id = 0;
    std::string Desc, Locale, SkinLocale;
    AbilityType Type = AbilityType::None;
    std::string Icon;
    int ConnectId = 0;                    // The item that it works on.
    std::vector<std::string> ConnectChip; // The board objects that it picks from.
    int AddCount = 0, RepeatTurn = 0;
    float BaseStat = 0; // For a costume, what owning it adds.
    std::vector<float> AddStat10, AddStat20, AddStat30, AddStat40, AddStat50, AddStat60; // One for each level.
    std::vector<float> LevelStats;                                                       // The sums.

    float GetStatByLevel(int level) const;

    COLUMNS(tb_CharacterAbility, Id, Desc, Locale, SkinLocale, Type, Icon, ConnectId, ConnectChip, AddCount, RepeatTurn,
            BaseStat, AddStat10, AddStat20, AddStat30, AddStat40, AddStat50, AddStat60)
};

struct CharacterAbilityTable : TableOf<&tb_CharacterAbility::Id> {
    const tb_CharacterAbility* TryGetCharacterAbilityById(int id) const { return Find(id); }
    void PostLoad() override;
};
extern CharacterAbilityTable CharacterAbility;
}
