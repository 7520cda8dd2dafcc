/*
 * Works out what the next level of a friend takes and carries the step out. GetLevelUpState only
 * reads the saved block and the tables; LevelUp judges by that state, then pays and raises the
 * level in one transaction.
 */
#include "rules/characters/LevelUp.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Grade.h"
#include "userdata/UserData.h"

using UserData::SavedCharacter;

bool LevelUpState::HasEnoughParts() const {
    return next && parts >= next->PartCount;
}

LevelUpState Characters::GetLevelUpState(int baseCharacterId) {
    const auto* block = SavedCharacter::GetSavedCharacter(baseCharacterId);
    const int grade = GetBaseGrade(baseCharacterId);
    const auto* row = Table::Grade.TryGetGradeById(grade);
    LevelUpState state;
    if (block) {
        state.parts = block->partCount;
        // A stored level below 1 counts as 1; a friend without a block has level 1 and no parts.
        state.level = std::max(block->level, 1);
    }
    // Without a grade row the maximum equals the current level, so next stays null and LevelUp
    // refuses.
    state.maxLevel = row ? row->MaxLevel : state.level;
    if (state.level < state.maxLevel)
        state.next = Table::CharacterLevel.TryGetCharacterLevelByGradeAndLevel(grade, state.level + 1);
    return state;
}

std::optional<int> Characters::LevelUp(int baseCharacterId) {
    const LevelUpState state = GetLevelUpState(baseCharacterId);
    // HasEnoughParts must stand before the gold check, since it is what rules out a null next.
    if (!SavedCharacter::GetIsActivatedCharacter(baseCharacterId) || !state.HasEnoughParts() ||
        RewardManager::GetGold() < state.next->ReqGold)
        return {};
    int surplusGold = 0;
    const bool isStored = UserData::Transaction([&] {
        const auto newKey = [&] {
            return ClientLogManager::NewKey(MorvLogType::Levelup, RewardTableType::CharacterLevel, state.next->Id);
        };
        RewardManager::AddGold(-state.next->ReqGold, MorvLogType::Levelup, newKey());
        auto* block = SavedCharacter::GetSavedCharacter(baseCharacterId);
        block->LevelUP(state.next->Level, -state.next->PartCount, MorvLogType::Levelup, state.next->ReqGold, newKey());
        // LevelUP has already changed the block, so this sees the new level and the parts left
        // after payment.
        if (block->level < state.maxLevel || block->partCount == 0) return;
        constexpr auto returned = MorvLogType::FullupCharacterReturn;
        // With 7 parts left and a ToGold of 100 this gives 700. It must be worked out before the
        // next line sets partCount to 0.
        surplusGold = block->partCount * Table::Grade.TryGetGradeById(GetBaseGrade(baseCharacterId))->ToGold;
        block->AddPartCount(-block->partCount, returned, ClientLogManager::NewKey(returned), false);
        RewardManager::AddGold(surplusGold, returned, ClientLogManager::NewKey(returned));
    });
    if (!isStored) return {};
    RewardManager::CharacterDataChanged = true;
    return surplusGold;
}
