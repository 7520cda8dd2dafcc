#include "rules/characters/PlayerCards.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/SavedPhotoAlbum.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/quests/QuestManager.h"
#include "rules/SavedBaseData.h"
#include "tables/Character.h"
#include "tables/Names.h"
#include "tables/Profile.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"

int PhotoAlbumEntry::GetCollectedCount() const {
    return block ? block->count : 0;
}

namespace Characters {
// ---- Characters that are summoned ----

namespace {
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
std::array<Price, 3> GetPrices(const Table::tb_CharacterGet& row) {
    return {{{FixedItemId::Diamond, row.ReqDia},
             {FixedItemId::Gold, row.ReqGold},
             {FixedItemId::Skinpart, row.ReqSkincoin}}};
}
}

std::vector<Table::SummonQuest> GetSummonQuests(int group) {
    const auto* row = Table::CharacterGet.TryGetCharacterGetByGroupId(group);
    if (!row) return {};
    auto quests = row->SummonQuests;
    for (auto& quest : quests) quest.Progress = CountProgress(*row, quest);
    return quests;
}

bool CanSummon(int group) {
    const auto* row = Table::CharacterGet.TryGetCharacterGetByGroupId(group);
    if (!row) return false;
    const auto isMet = [](const Table::SummonQuest& quest) { return quest.Progress >= quest.Target; };
    const auto isAffordable = [](const Price& price) {
        return price.amount <= 0 || RewardManager::GetCount(price.itemId) >= price.amount;
    };
    return std::ranges::all_of(GetSummonQuests(group), isMet) && std::ranges::all_of(GetPrices(*row), isAffordable);
}

void Summon(int group) {
    if (!CanSummon(group)) return;
    const auto& row = *Table::CharacterGet.TryGetCharacterGetByGroupId(group);
    constexpr auto logType = MorvLogType::PurchaseOrder;
    UserData::Transaction([&] {
        if (!RewardManager::GiveCharacter(group, logType)) return;
        for (const auto& [itemId, amount] : GetPrices(row))
            if (amount > 0)
                RewardManager::AddItem(itemId, -amount, logType, ClientLogManager::CreateLogContext(logType).key);
        ClientLogManager::WriteSummonLog(group, GetBaseGrade(group), row.ReqGold, row.ReqDia, row.ReqSkincoin);
    });
}
}

namespace PlayerCards {
// ---- The player's own card ----

PMUserProfileDetail BuildOwn() {
    PMUserProfileDetail card;
    card.set_accountid(UserData::GetAccountId());
    card.set_frameid(UserData::GetFrameId());
    card.set_profileid(UserData::GetProfileId());
    card.set_nickname(UserData::GetNickname());
    card.set_maxstage(UserData::GetMaxStageId());
    card.set_maincharacter(UserData::GetMainCharacterId());
    card.set_passuniqueid(UserData::GetPassUniqueId());
    card.set_starcount(UserData::GetStarCount());
    card.set_charactercount(Characters::GetOwnedCount());
    card.set_achievecount(QuestManager::GetTotalClearedStepCount());
    const auto* character = UserData::SavedCharacter::GetSavedCharacter(UserData::GetMainCharacterId());
    card.set_maincharacterlevel(character ? character->level : 0);
    card.set_accountno(UserData::GetAccountNo());
    card.set_backid(UserData::GetBackId());
    return card;
}

std::optional<PhotoAlbumSummary> GetPhotoAlbumSummary() {
    if (Table::PhotoAlbum.GetRows().IsEmpty()) return {};
    PhotoAlbumSummary summary;
    for (const auto& [id, row] : Table::PhotoAlbum.GetRows()) {
        summary.entries.push_back({id, UserData::SavedPhotoAlbum::GetSavedPhotoAlbum(id), &row});
        if (row.FileName.empty()) continue;
        ++summary.albumCount;
        summary.completedCount += UserData::SavedPhotoAlbum::IsCompleted(id);
    }
    return summary;
}

// ---- A new nickname ----

int GetNicknameChangePrice() {
    const bool isFirst = UserData::SavedBaseData::GetNameCount() == 0;
    return isFirst ? 0 : TableManager::GetConstInt(ConstKey::NicknamePrice);
}

void PayNicknameChange() {
    constexpr auto logType = MorvLogType::NameChangePrice;
    UserData::Transaction([] {
        if (const int price = GetNicknameChangePrice())
            RewardManager::AddGold(-price, logType, ClientLogManager::CreateLogContext(logType).key);
        UserData::SavedBaseData::AddNameCount();
    });
}
}
