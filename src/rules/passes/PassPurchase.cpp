/*
 * Gives the player the pass of the current event and ends it again. Both purchase functions run
 * ApplyPass, which works in one transaction: it settles the earlier pass, stores the new one, pays
 * the saved coin base, adds hearts and claims the first paid step. A pass that comes as a reward
 * goes the same way through the RewardKind declared here. EndPurchased clears the stored pass and
 * brings the hearts down to the limit that holds without one.
 */
#include "rules/passes/PassPurchase.h"
#include "rules/characters/CharacterLog.h"
#include "rules/characters/Characters.h"
#include "rules/events/EventRules.h"
#include "rules/events/PassState.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardKinds.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardTexts.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassLog.h"
#include "rules/passes/PassRewards.h"
#include "rules/passes/PassSettlement.h"
#include "tables/Pass.h"
#include "tables/Shop.h"
#include "userdata/UserData.h"

namespace Passes {
namespace {
constexpr auto LogType = MorvLogType::BuyPass;

LogKey NewKey(RewardTableType tableType = RewardTableType::None, int tableId = 0) {
    return ClientLogManager::NewKey(LogType, tableType, tableId);
}

// Null if no event is running or its group has no pass in the table.
const Table::tb_Pass* GetCurrentPassRow() {
    const auto* event = GetCurrentEvent();
    return event ? Table::Pass.TryGetPassByGroup(event->Group) : nullptr;
}

// The buyer gets what the medals so far would have brought with the pass. Returns the amount.
int PayPassCoinBase() {
    const int coins = IsQel() ? 0 : UserData::GetPassCoinBase();
    if (coins > 0) RewardManager::AddPassCoin(coins, LogType, NewKey());
    // Cleared even when nothing was paid, so that a later purchase can't pay the same base again.
    UserData::SetPassCoinBase(0);
    return coins;
}

void GrantPassReward(const Table::tb_Pass& pass, const ServerEventDB& event, int paidCoins) {
    RewardLines lines = RewardManager::GiveReward(pass.DataGroupType, pass.RewardId, pass.RewardCount, LogType,
                                                  NewKey(RewardTableType::Pass, pass.Group));
    // Grants nothing: PayPassCoinBase has already added the coins, and this line only makes them
    // appear in the log text.
    if (paidCoins > 0) lines.push_back({DataGroupType::Item, FixedItemId::Qelcoin, paidCoins, 0, LogType});
    if (pass.GuildDataGroupType != DataGroupType::None) // The service gives the guild its share.
        lines.push_back({pass.GuildDataGroupType, pass.GuildRewardId, pass.GuildRewardCount, 0, LogType});
    const auto* product = Table::Shop.TryGetPassShopByGroup(pass.Group);
    ClientLogManager::WritePassActiveLog(pass.Group, product ? product->Id : 0, ServerEvents::FormatDate(event.EndTime),
                                         RewardTexts::FormatItems(lines), event.UniqueId);
}

void StartPassTrial(int characterId) {
    ClientLogManager::WriteCharacterActiveLog(characterId, Characters::GetBaseGrade(characterId),
                                              Characters::GetAcquireLogCode(characterId, LogType));
    UserData::SetPassTrialCharacterReddot(characterId);
}

// withReward decides only about GrantPassReward: without it the pass's own reward isn't given and
// no PassActive line is written.
bool ApplyPass(bool withReward) {
    const auto* event = GetCurrentEvent();
    const auto* pass = GetCurrentPassRow();
    if (!pass || IsCurrentPurchased()) return false;
    return UserData::Transaction([&] {
        // Must come before the next two lines, which overwrite the id and end time of the earlier
        // pass.
        SettleEnded(); // The pass before it is still owed to its buyer.
        UserData::SetPassUniqueId(event->UniqueId);
        UserData::SetPassTime(int(event->EndTime));
        const int paidCoins = PayPassCoinBase();
        RewardManager::AddHeart(GetMaxHeart(event->UniqueId), LogType, NewKey());
        if (withReward) GrantPassReward(*pass, *event, paidCoins);
        if (pass->TrialCharacterId) StartPassTrial(pass->TrialCharacterId);
        // Comes after the id and the coins are stored, because the claim checks that the pass is
        // held and that the coins reach the step's goal.
        GiveStepReward(1, PassSide::Paid);
    });
}
}

bool ApplyPurchase() {
    return ApplyPass(false);
}
bool ApplyPurchaseWithReward() {
    return ApplyPass(true);
}

static const RewardKind passes(
    DataGroupType::Pass,
    [](int id, int count, MorvLogType logType, LogKey, RewardLines& granted) {
        // A refused purchase adds no line, so the list names the pass only if it was really
        // applied.
        if (ApplyPurchaseWithReward()) granted.push_back({DataGroupType::Pass, id, count, 0, logType});
    },
    [](int, int) { return IsCurrentPurchased(); });

void EndPurchased() {
    UserData::Transaction([] {
        UserData::SetPassUniqueId(0);
        UserData::SetPassTime(0);
        const int maximum = GetMaxHeart(0);
        // The surplus is taken by adding a negative amount: 8 hearts with a limit of 5 add -3. A
        // limit of 0 leaves the hearts alone.
        if (maximum > 0 && RewardManager::GetHeart() > maximum)
            RewardManager::AddHeart(maximum - RewardManager::GetHeart(), LogType, NewKey());
    });
}

bool HasCurrent() {
    return GetCurrentPassRow();
}
}
