/*
 * Moves the player's whole state between the saved rows and the messages of the service.
 * ApplyUserGameData builds new account, money and stage rows from a message, limits them, and
 * swaps them in within one transaction before the counts and the play state are loaded again.
 * BuildUserGameData and BuildUserBrief go the other way. Clear resets the saved data first and
 * then what other parts hold in memory.
 */
#include "rules/service/ServiceData.h"
#include "protocol/PClientData.pb.h"
#include "protocol/PCommon.pb.h"
#include "protocol/Protocol.h"
#include "protocol/SharedFields.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/PendingRewards.h"
#include "rules/goods/RewardManager.h"
#include "rules/passes/WishLamps.h"
#include "rules/shop/ShopSale.h"
#include "rules/stages/PlayState.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"

namespace UserData {
namespace {
// Far from where adding to them would overflow.
void LimitAmounts(AccountDB& account, MoneyDB& money, StageDB& stage) {
    // Two amounts at this limit add up to 2'000'000'000, which still fits into an int. Negative
    // amounts become 0.
    constexpr int highest = 1'000'000'000;
    for (int* amount : {&money.Gold,
                        &money.FreeGold,
                        &money.Diamond,
                        &money.FreeDiamond,
                        &money.SkinPart,
                        &money.Heart,
                        &money.NHeart,
                        &stage.MaxStageId,
                        &stage.CurrentStageId,
                        &account.StarCount,
                        &account.UsedStarCount,
                        &account.TowerTicket,
                        &account.PaidTowerTicket,
                        &account.Oheart,
                        &account.PaidOheart,
                        &account.PassCoin,
                        &account.EventCoin,
                        &account.ConquestPoint,
                        &account.WishCount,
                        &account.ContinueClear,
                        &account.MaxContinueClear,
                        &account.NightContinueClear,
                        &account.MaxNightContinueClear,
                        &account.LeagueContinueClear,
                        &account.LeagueClearCount,
                        &account.NightClearCount,
                        &account.PlayCountLeague})
        *amount = std::clamp(*amount, 0, highest);
}
}

void ApplyUserGameData(const PMUserGameData& data) {
    // The rows start out empty rather than as copies of the present ones, so a field that the
    // message does not carry falls back to its default. Whatever must survive has to be copied
    // over by hand, as is done for MaxLeagueContinueClear.
    AccountDB account;
    MoneyDB money;
    StageDB stage;
    Protocol::CopyFields(data, account);
    Protocol::CopyFields(data, money);
    Protocol::CopyFields(data, stage);
    money.HeartRemoveTick = Protocol::ToTicks(data.heartremovetime());
    money.NHeartRemoveTick = Protocol::ToTicks(data.nheartremovetime());
    LimitAmounts(account, money, stage);
    account.MaxLeagueContinueClear = GetAccountDB().MaxLeagueContinueClear; // The service does not know it.

    // The rows in memory and the saved ones change together, so no mixture of old and new state is
    // stored.
    const bool isDone = Transaction([&] {
        GetAccountDB() = account;
        GetMoneyDB() = money;
        GetStageDB() = stage;
        SaveRecord(account);
        SaveRecord(money);
        SaveRecord(stage);
    });
    if (!isDone || !RewardManager::IsReady()) return; // Before that, readers of the rows will see the change anyway.
    // RewardManager and PlayState hold values taken from the rows, which would be out of date
    // without this.
    RewardManager::LoadCounts();
    PlayState::Init();
}
}

namespace PlayState {
namespace {
int GetMainCharacterLevel() {
    const auto* block = UserData::SavedCharacter::GetSavedCharacter(UserData::GetMainCharacterId());
    // A main character without a saved block counts as level 0.
    return block ? block->level : 0;
}
}

PMUserBrief BuildUserBrief() {
    PMUserBrief brief;
    Protocol::CopyFields(UserData::GetAccountDB(), brief);
    brief.set_maincharacterlevel(GetMainCharacterLevel());
    brief.set_maxstageid(UserData::GetMaxStageId());
    // Gold and diamonds are taken from the counts of RewardManager, not from the money row.
    brief.set_gold(RewardManager::GetGold());
    brief.set_diamond(RewardManager::GetDiamond());
    return brief;
}

PMUserGameData BuildUserGameData() {
    // Raised before anything is copied, so every message built has a higher number than the last,
    // whether or not it is sent.
    UserData::SetSyncNo(UserData::GetSyncNo() + 1);
    PMUserGameData data;
    Protocol::CopyFields(UserData::GetAccountDB(), data);
    Protocol::CopyFields(UserData::GetMoneyDB(), data);
    Protocol::CopyFields(UserData::GetStageDB(), data);
    data.set_language(LocalPrefs::GetLanguageCode());
    *data.mutable_heartremovetime() = Protocol::ToTimestamp(UserData::GetHeartRemoveTick());
    *data.mutable_nheartremovetime() = Protocol::ToTimestamp(UserData::GetNHeartRemoveTick());
    data.set_clearedstageid(UserData::GetLastClearedStageId());
    data.set_maincharacterlevel(GetMainCharacterLevel());
    return data;
}

void Clear() {
    if (!UserData::ResetAll()) return; // First, or a player who stays would lose the rest.
    Boosters::ResetSlots();
    PendingRewards::ClearPurchaseRewards();
    Characters::ChosenSort = CharacterSortType::GradeLow;
    Reset();
    Shop::PeriodEvents.clear();
    Shop::SaleInfosStarted = false;
    WishLamps::Clear();
    LocalPrefs::ResetAll();
}
}
