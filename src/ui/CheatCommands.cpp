/*
 * Changes the player's saved data directly, for testing: it adds character parts and items,
 * records stages as cleared and resets buffs. It also answers what the player can afford and what
 * a character's ability is worth at its saved level. The changes go through RewardManager and the
 * UserData classes, and goods are logged with a cause and a new key. Changes that touch several
 * records are wrapped in one UserData::Transaction.
 */
#include "ui/CheatCommands.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedItem.h"
#include "rules/log/ClientLogManager.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "userdata/UserData.h"

void CheatCommandHelper::AddCharacterParts(int characterId, int count, bool isRandomPart) {
    UserData::Transaction([&] {
        constexpr MorvLogType cause = MorvLogType::System;
        // The count is split into parts the character can still use and gold for the rest. Either
        // share may be zero and is then skipped, and each grant is logged under its own key.
        const auto parts = RewardManager::SplitSurplusCharacterParts(characterId, count);
        if (parts.usable > 0)
            UserData::SavedCharacter::AddPartCount(characterId, parts.usable, cause, ClientLogManager::NewKey(cause),
                                                   isRandomPart);
        if (parts.gold > 0) RewardManager::AddGold(parts.gold, cause, ClientLogManager::NewKey(cause));
    });
}

void CheatCommandHelper::GiveItem(int itemId, int count) {
    constexpr MorvLogType cause = MorvLogType::Admin;
    // A function rather than a value, so that the fallback below logs under a new key instead of
    // repeating the one already handed to GiveReward.
    const auto key = [] { return ClientLogManager::NewKey(cause); };
    // Some items are never a reward.
    if (RewardManager::GiveReward(DataGroupType::Item, itemId, count, cause, key()).empty())
        RewardManager::AddItem(itemId, count, cause, key());
}

void CheatCommandHelper::ClearStages(int last, int stars) {
    UserData::Transaction([=] {
        constexpr int score = 50'000;
        // Stages count from 1. What UpdateStageRecord returns for a stage goes straight into that
        // zone's star count, so the record has to be updated first.
        for (int stage = 1; stage <= last; ++stage)
            UserData::SavedZone::AddZoneStarCount(stage,
                                                  UserData::SavedStage::UpdateStageRecord(stage, score, stars, ""));
        // Progress is never lowered: with stage 35 reached, clearing up to 20 leaves 35, while
        // clearing up to 40 gives 41.
        PlayState::SetMaxStage(std::max(last + 1, UserData::GetMaxStageId()));
    });
    // Runs after the transaction, so that PlayState starts again from the finished records.
    PlayState::Init();
}

void CheatCommandHelper::EndBuffs(int buffId) {
    for (UserData::SavedBuff* buff : UserData::SavedBuff::GetAllBuffInfo()) buff->ResetTime(buffId);
}

bool CheatCommandHelper::CanAffordItems(const std::vector<std::pair<int, int>>& items) {
    return RewardManager::HasAllItems(items);
}

bool CheatCommandHelper::CanAffordItem(int itemId, int count) {
    return RewardManager::HasItem(itemId, count);
}

std::optional<std::map<int, float>> CheatCommandHelper::GetAbilityValues(int characterId) {
    const auto* owned = UserData::SavedCharacter::GetSavedCharacter(characterId);
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    const auto* ability = row ? Table::CharacterAbility.TryGetCharacterAbilityById(row->Ability) : nullptr;
    // Both are needed: the saved character supplies the level, the ability's row the value at that
    // level. Otherwise there is no map at all, not an empty one.
    if (!owned || !ability) return std::nullopt;
    return std::map<int, float>{{ability->Id, ability->GetStatByLevel(owned->level)}};
}

std::map<AbilityType, float> CheatCommandHelper::GetAbilityValuesByType(int characterId) {
    std::map<AbilityType, float> sums;
    // A missing character becomes an empty map here, so the caller gets no sums. A type's sum
    // starts at 0 when it is first added to.
    for (const auto& [id, value] : GetAbilityValues(characterId).value_or(std::map<int, float>()))
        if (const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(id)) sums[ability->Type] += value;
    return sums;
}
