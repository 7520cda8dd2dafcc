/*
 * Fills the player's profile message from the saved account data and settles the price of a
 * nickname change. The price hangs on the saved count of changes, which paying raises, so the two
 * nickname functions have to agree on that count.
 */
#include "rules/characters/PlayerCards.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/quests/QuestManager.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"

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
    // A costume as companion leads to the block of its friend, so the level is the friend's. 0
    // means that there is no block.
    card.set_maincharacterlevel(character ? character->level : 0);
    card.set_accountno(UserData::GetAccountNo());
    card.set_backid(UserData::GetBackId());
    return card;
}

// ---- A new nickname ----

int GetNicknameChangePrice() {
    const bool isFirst = UserData::SavedBaseData::GetNameCount() == 0;
    return isFirst ? 0 : TableManager::GetConstInt(ConstKey::NicknamePrice);
}

void PayNicknameChange() {
    constexpr auto logType = MorvLogType::NameChangePrice;
    UserData::Transaction([] {
        // The price must be read before the count goes up. At count 0 it is 0, no gold entry is
        // written and the count becomes 1; from then on the constant is charged.
        if (const int price = GetNicknameChangePrice())
            RewardManager::AddGold(-price, logType, ClientLogManager::NewKey(logType));
        UserData::SavedBaseData::AddNameCount();
    });
}
}
