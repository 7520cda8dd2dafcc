/*
 * Derives the look-ups of characters and the quest lists of those to invite from the loaded rows.
 * Each PostLoad clears its earlier results first, so a reload doesn't double them.
 */
#include "tables/Character.h"

Table::CharacterTable Table::Character;
Table::CharacterGetTable Table::CharacterGet;

namespace Table {
namespace {
// These conditions take the number of CharIds as their target, the other two their own value.
bool IsGroupGetCondition(CharacterGetCondition condition) {
    return condition != CharacterGetCondition::Charcount && condition != CharacterGetCondition::Level;
}
}

// The first entry for the mode counts, and entries without a partner in the other list are
// ignored. An inactive character gives 0.
float tb_Character::GetBonusIngameValue(IngameType mode) const {
    if (mode == IngameType::None || !Active) return 0;
    for (size_t i = 0; i < std::min(BonusIngameType.size(), BonusIngameValue.size()); ++i)
        if (BonusIngameType[i] == mode) return BonusIngameValue[i];
    return 0;
}

const tb_Character* CharacterTable::TryGetActiveCharacterById(int id) const {
    const tb_Character* row = Find(id);
    return row && row->Active ? row : nullptr;
}

std::vector<int> CharacterTable::GetBaseCharacterIdsByGrade(int grade) const {
    std::vector<int> ids;
    // Find can't give null here, as PostLoad took the ids from this table's rows.
    for (int id : BaseCharacterIds)
        if (Find(id)->Grade == grade) ids.push_back(id);
    return ids;
}

const std::vector<int>* CharacterTable::GetCharacterIdsByReferenceId(int baseId) const {
    const auto found = CharacterIdsByReferenceId.find(baseId);
    return found == CharacterIdsByReferenceId.end() ? nullptr : &found->second;
}

void CharacterTable::PostLoad() {
    ActiveCharacters.clear();
    BaseCharacterIds.clear();
    SkinIds.clear();
    CharacterIdsByReferenceId.clear();
    for (const auto& [id, row] : GetRows()) {
        // Inactive rows stay out of all four look-ups, but Find still returns them.
        if (!row.Active) continue;
        ActiveCharacters.push_back(&row);
        (row.IsBase() ? BaseCharacterIds : SkinIds).push_back(id);
        CharacterIdsByReferenceId[row.ReferenceId].push_back(id);
    }
}

void CharacterGetTable::PostLoad() {
    for (auto& [id, row] : Rows()) {
        row.SummonQuests.clear();
        for (size_t i = 0; i < std::min(row.QuestCondition.size(), row.QuestValue.size()); ++i) {
            const auto condition = row.QuestCondition[i];
            // With three CharIds and a value of 20, a group condition gets target 3 and keeps the
            // 20 in the last field; Level gets target 20.
            const int target = IsGroupGetCondition(condition) ? int(row.CharId.size()) : row.QuestValue[i];
            row.SummonQuests.push_back({condition, target, 0, row.QuestValue[i]});
        }
    }
}
}
