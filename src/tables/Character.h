// Friends and their costumes: a friend, which is the base, refers to itself, a costume to its friend.
#pragma once
#include "protocol/Enums.h"
#include "tables/SummonQuest.h"
#include "tables/Table.h"

namespace Table {
struct tb_Character {
    int Id = 0;
    std::string Locale, Desc, LocalePieceName, LocalePieceDesc;
    int ReferenceId = 0;
    int Ability = 0, Grade = 0, SkinGrade = 0;
    GetType AcquireType = GetType::None;
    int GetTableId = 0; // The row of the table that the way of acquiring it names.
    std::string Atlas, Icon, ChrPrefabs;
    int Order = 0;
    bool Active = false;
    std::string BundleName, LocaleAcquire;
    std::vector<std::string> LocaleHello, LocaleHappy, LocaleSad;
    std::vector<IngameType> BonusIngameType; // Play modes in which the ability is stronger.
    std::vector<float> BonusIngameValue;     // The amounts for BonusIngameType.

    bool IsBase() const { return Id == ReferenceId; }
    float GetBonusIngameValue(IngameType mode) const;

    DESCRIBE_RECORD(tb_Character, void, Id, Locale, Desc, LocalePieceName, LocalePieceDesc, ReferenceId, Ability, Grade,
                    SkinGrade, AcquireType, GetTableId, Atlas, Icon, ChrPrefabs, Order, Active, BundleName,
                    LocaleAcquire, LocaleHello, LocaleHappy, LocaleSad, BonusIngameType, BonusIngameValue)
};

struct CharacterTable : TableOf<&tb_Character::Id> {
    std::vector<const tb_Character*> ActiveCharacters;
    std::vector<int> BaseCharacterIds, SkinIds;                          // Active ones.
    std::unordered_map<int, std::vector<int>> CharacterIdsByReferenceId; // The friend and its costumes.

    const tb_Character* TryGetCharacterById(int id) const { return Find(id); }
    const tb_Character* TryGetActiveCharacterById(int id) const;
    std::vector<int> GetBaseCharacterIdsByGrade(int grade) const;
    const std::vector<int>* GetCharacterIdsByReferenceId(int baseId) const;
    void PostLoad() override;
};
extern CharacterTable Character;

// Friends who are invited, once quests are met and a price is paid.
struct tb_CharacterGet {
    int GroupId = 0; // The friend.
    std::vector<int> CharId;
    std::vector<CharacterGetCondition> QuestCondition;
    std::vector<int> QuestValue;
    int ReqDia = 0, ReqGold = 0, ReqSkincoin = 0;
    std::vector<SummonQuest> SummonQuests; // Made of the columns.
    COLUMNS(tb_CharacterGet, GroupId, CharId, QuestCondition, QuestValue, ReqDia, ReqGold, ReqSkincoin)
};

struct CharacterGetTable : TableOf<&tb_CharacterGet::GroupId> {
    const tb_CharacterGet* TryGetCharacterGetByGroupId(int groupId) const { return Find(groupId); }
    void PostLoad() override;
};
extern CharacterGetTable CharacterGet;
}
