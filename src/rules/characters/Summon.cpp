/*
 * Works out whether a group of friends can be invited, and carries out the invitation. The group's
 * table row supplies quests, whose progress is counted afresh on each request, and up to three
 * prices. CanSummon needs both to be satisfied; Summon asks it again before it gives the friend
 * and takes the price in one transaction.
 */
#include "rules/characters/Summon.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/CharacterLog.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Character.h"
#include "userdata/UserData.h"

namespace Characters {
namespace {
// Level and Charcount look at the player as a whole. Other conditions count the friends listed in
// the row who pass the quest's check: with three listed, two owned and one of those passing, the
// progress is 1.
int CountProgress(const Table::tb_CharacterGet& row, const Table::SummonQuest& quest) {
    if (quest.Condition == CharacterGetCondition::Level) return UserData::GetMaxStageId();
    if (quest.Condition == CharacterGetCondition::Charcount) return GetOwnedCount();
    return int(std::ranges::count_if(row.CharId, [&](int id) {
        const auto* character = UserData::SavedCharacter::GetSavedCharacter(id);
        return character && character->CheckCharacterGetState(quest);
    }));
}

struct Price {
    int itemId, amount;
};
// Shared by the check and the payment, so both work with the same items and amounts.
std::array<Price, 3> GetPrices(const Table::tb_CharacterGet& row) {
    return {{{FixedItemId::Diamond, row.ReqDia},
             {FixedItemId::Gold, row.ReqGold},
             {FixedItemId::Skinpart, row.ReqSkincoin}}};
}
}

std::vector<Table::SummonQuest> GetSummonQuests(int group) {
    const auto* row = Table::CharacterGet.TryGetCharacterGetByGroupId(group);
    if (!row) return {};
    // This is a copy, so the progress of this player never gets into the shared table row.
    auto quests = row->SummonQuests;
    for (auto& quest : quests) quest.Progress = CountProgress(*row, quest);
    return quests;
}

bool CanSummon(int group) {
    const auto* row = Table::CharacterGet.TryGetCharacterGetByGroupId(group);
    // Needed although GetSummonQuests handles an unknown group too: it returns an empty list
    // there, which all_of would take as fulfilled.
    if (!row) return false;
    const auto isMet = [](const Table::SummonQuest& quest) { return quest.Progress >= quest.Target; };
    const auto isAffordable = [](const Price& price) {
        // An amount of zero or less asks for nothing. Owning exactly the price is enough.
        return price.amount <= 0 || RewardManager::GetCount(price.itemId) >= price.amount;
    };
    return std::ranges::all_of(GetSummonQuests(group), isMet) && std::ranges::all_of(GetPrices(*row), isAffordable);
}

void Summon(int group) {
    if (!CanSummon(group)) return;
    // CanSummon has returned false for a group without a row, so the pointer can be dereferenced.
    const auto& row = *Table::CharacterGet.TryGetCharacterGetByGroupId(group);
    constexpr auto logType = MorvLogType::PurchaseOrder;
    UserData::Transaction([&] {
        // The friend is given first: if that is refused, the lambda ends before any price is
        // taken.
        if (!RewardManager::GiveCharacter(group, logType)) return;
        for (const auto& [itemId, amount] : GetPrices(row))
            if (amount > 0) RewardManager::AddItem(itemId, -amount, logType, ClientLogManager::NewKey(logType));
        ClientLogManager::WriteSummonLog(group, GetBaseGrade(group), row.ReqGold, row.ReqDia, row.ReqSkincoin);
    });
}

// The id must be an active base friend got by summoning and not owned yet; its ReferenceId is the
// group that CanSummon expects.
bool CanBeSummoned(int id) {
    const auto* row = Table::Character.TryGetActiveCharacterById(id);
    return row && row->IsBase() && row->AcquireType == GetType::Summon && !UserData::SavedCharacter::IsOwned(id) &&
           CanSummon(row->ReferenceId);
}
bool HasSummonable() {
    return std::ranges::any_of(Table::Character.BaseCharacterIds, CanBeSummoned);
}
}
