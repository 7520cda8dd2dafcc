/*
 * Works out which steps of a pass the player has reached, and lets the reward on each side of a
 * step be received once. ClaimStep asks ClaimOf for a claim, which carries the check and the
 * marking as callbacks, and hands it to Rewards::ClaimReward with the reward. MarkRewardReceived
 * then sets a mark in the saved pass and writes the log line; for repeated rewards it takes the
 * used coins away instead. ClaimRewards goes through all steps in reach in one transaction, and
 * TakeBackStepReward undoes a single step.
 */
#include "rules/passes/PassRewards.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/EventRules.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/RewardTexts.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassLog.h"
#include "tables/Pass.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"

namespace Rewards {
Claim ClaimOf(const Table::tb_PassReward& step, PassSide side) {
    const auto logType = side == PassSide::Paid ? MorvLogType::PassPaidReward : MorvLogType::PassFreeReward;
    // The callbacks copy the id, so the claim needs no reference to the row after ClaimOf returns.
    // The paid side also requires the pass; both sides require enough coins and a mark not yet
    // set.
    const auto isOpen = [logType, side, id = step.Id] {
        return (side == PassSide::Free || Passes::IsHeldPurchased()) && Passes::HasEnoughPoints(logType, id) &&
               !Passes::IsRewardReceived(id, side);
    };
    const auto mark = [side, id = step.Id](const RewardLines& lines) { Passes::MarkRewardReceived(id, side, lines); };
    return {.logType = logType, .isOpen = isOpen, .mark = mark, .tableId = step.Id};
}

// The mark callback passes reward id 0, which makes MarkRewardReceived use up coins instead of
// setting a mark. The claim therefore opens again as soon as enough coins have gathered.
Claim ClaimOfRepeats(const Table::tb_Pass& pass) {
    return {.logType = MorvLogType::PassRepeatReward,
            .isOpen = [] { return Passes::GetRepeatRewardCount() > 0; },
            .mark = [](const RewardLines& lines) { Passes::MarkRewardReceived(0, PassSide::Paid, lines); },
            .tableId = pass.Group};
}
}

namespace Passes {
namespace {
using ClientLogManager::NewKey;

void Append(RewardLines& lines, const std::optional<RewardLines>& more) {
    if (more) ::Append(lines, *more);
}

constexpr int GetRewardMarkIndex(int rewardId, PassSide side) {
    // Both sides share one set of marks, with the paid side shifted: row 205 uses 205 for free and
    // 1'000'205 for paid. Row ids must stay below 1'000'000, or the two ranges would meet.
    return side == PassSide::Paid ? rewardId + 1'000'000 : rewardId;
}

std::optional<RewardLines> ClaimStep(const Table::tb_PassReward& row, PassSide side) {
    const Rewards::Claim claim = Rewards::ClaimOf(row, side);
    if (!claim.isOpen()) return {};
    return Rewards::ClaimReward(claim, row.GetReward(side));
}

std::optional<RewardLines> ClaimRepeatRewards(const Table::tb_Pass& pass) {
    const int times = GetRepeatRewardCount();
    if (times == 0) return {};
    // Multiplied in 64 bits and then clamped: 50'000 times 50'000 is 2'500'000'000, which doesn't
    // fit an int and becomes 2'147'483'647.
    const int64_t count = int64_t(pass.RepeatRewardCount) * times;
    return Rewards::ClaimReward(Rewards::ClaimOfRepeats(pass), {pass.RepeatDataGroupType, pass.RepeatRewardId,
                                                                int(std::clamp<int64_t>(count, INT32_MIN, INT32_MAX))});
}

bool MarkRepeatRewards() {
    const auto* pass = GetSavedRow();
    if (!pass) return false;
    // Takes only the coins of whole rewards: with 250 coins past the last goal and 100 needed for
    // each, 200 go and 50 stay. The count is worked out anew, so the coins must still be those
    // that the claim was counted from.
    const int coins = GetRepeatRewardCount() * pass->RepeatReqPoint;
    RewardManager::AddPassCoin(-coins, MorvLogType::PassRepeatReward, NewKey(MorvLogType::PassRepeatReward));
    return true;
}

void TakeBackStep(const Table::tb_PassReward& row, PassSide side) {
    // Without a mark nothing was received, so taking a step back twice removes its goods only
    // once.
    if (!IsRewardReceived(row.Id, side)) return;
    GetSaved()->ResetIndexed(GetRewardMarkIndex(row.Id, side));
    const auto [type, id, count] = row.GetReward(side);
    if (side == PassSide::Paid && type == DataGroupType::Character)
        UserData::SavedCharacter::TakeSkin(id);
    else
        RewardManager::GiveReward(type, id, -count, MorvLogType::Admin, NewKey(MorvLogType::Admin));
}

bool HasUnreceivedReward(const Table::tb_PassReward& row) {
    const auto waits = [&](PassSide side) {
        // A side without a reward never gets to be received, so it must not count as waiting.
        return row.GetReward(side).type != DataGroupType::None && !IsRewardReceived(row.Id, side);
    };
    return waits(PassSide::Free) || (IsCurrentPurchased() && waits(PassSide::Paid));
}

// Searches the group of the saved pass by step number, which is not the row id that marks and
// claims go by.
const Table::tb_PassReward* FindStep(int step) {
    const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(GetSavedGroup());
    if (!rows) return nullptr;
    const auto found = std::ranges::find(*rows, step, &Table::tb_PassReward::Step);
    return found == rows->end() ? nullptr : *found;
}
}

// ---- Steps ----

const Table::tb_PassReward* GetRewardStepForPoints(int group, int coins) {
    const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(group);
    if (!rows || rows->empty()) return nullptr;
    // Relies on rows in rising order of goals. With goals 0, 100 and 300, 120 coins give the row
    // of 300, and 500 coins give the last row, as no goal is left.
    const auto next = std::ranges::find_if(*rows, [&](const auto* row) { return row->GoalCount > coins; });
    return next == rows->end() ? rows->back() : *next;
}

int GetReachedStep(int group, int coins) {
    const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(group);
    if (!rows || rows->empty()) return 0;
    // A group with rows gives at least 1, even below its first goal; 0 means that there are no
    // rows. If steps 1, 2 and 3 have the goals 0, 100 and 300, 120 coins give 2.
    int step = 1;
    for (const auto* row : *rows) {
        if (row->GoalCount > coins) break;
        step = row->Step;
    }
    return step;
}

int GetFocusStep() {
    const auto* pass = GetSaved();
    const auto* rows = pass ? Table::PassReward.TryGetPassRewardsByGroup(pass->eventGroup) : nullptr;
    if (!rows || rows->empty()) return 0;
    const int coins = RewardManager::GetPassCoin();
    const auto stepOf = [](int id) {
        const auto* row = Table::PassReward.TryGetPassRewardById(id);
        return row ? row->Step : 0;
    };
    for (const auto* row = rows->front(); row; row = Table::PassReward.TryGetPassRewardById(row->NextId)) {
        // The first goal out of reach ends the walk, and the focus stays on the step before it, or
        // 0 if there is none.
        if (coins < row->GoalCount) return stepOf(row->PreId);
        // Tested after the goal, so the earliest reached step with something to receive wins over
        // later ones.
        if (HasUnreceivedReward(*row)) return row->Step;
        if (row->NextId == 0) return stepOf(row->PreId);
    }
    return 0;
}

bool HasRewardToReceive() {
    const auto* pass = GetSaved();
    if (!pass) return false;
    // The walk goes back from the step that the coins are heading for. That step is usually still
    // out of reach, but it is the last row once all goals are met, so each row is tested against
    // the coins.
    const int coins = RewardManager::GetPassCoin();
    // The first row is not asked: what it gives comes with the purchase.
    for (const auto* row = GetRewardStepForPoints(pass->eventGroup, coins); row && row->PreId != 0;
         row = Table::PassReward.TryGetPassRewardById(row->PreId))
        if (coins >= row->GoalCount && HasUnreceivedReward(*row)) return true;
    return false;
}

// ---- Claims ----

bool IsRewardReceived(int rewardId, PassSide side) {
    const auto* pass = GetSaved();
    return pass && pass->CheckIndexed(GetRewardMarkIndex(rewardId, side));
}

bool HasEnoughPoints(MorvLogType logType, int rewardId) {
    const auto* pass = GetSaved();
    if (!pass) return false;
    switch (logType) {
    case MorvLogType::PassFreeReward:
    case MorvLogType::PassPaidReward: {
        const auto* row = Table::PassReward.TryGetPassRewardById(rewardId);
        // The row must belong to the saved pass's group, so that these coins can't open a step of
        // another group.
        return row && row->Group == pass->eventGroup && RewardManager::GetPassCoin() >= row->GoalCount;
    }
    case MorvLogType::PassRepeatReward:
        return GetSavedRow() &&
               RewardManager::GetPassCoin() >= Table::PassReward.GetFinalGoalCountByGroup(pass->eventGroup);
    default: return true;
    }
}

int GetRepeatPoints() {
    if (!IsHeldPurchased() || !GetSavedRow()) return 0;
    // Never negative: with a last goal of 1000, 900 coins give 0 and 1250 give 250. Without the
    // pass there are no repeat points at all.
    return std::max(0, RewardManager::GetPassCoin() - Table::PassReward.GetFinalGoalCountByGroup(GetSavedGroup()));
}

int GetRepeatRewardCount() {
    const auto* pass = GetSavedRow();
    // The divisor is tested first, so a pass without a repeat cost gives 0. The division drops the
    // rest: 250 points at 100 each make 2 rewards.
    return pass && pass->RepeatReqPoint > 0 ? GetRepeatPoints() / pass->RepeatReqPoint : 0;
}

RewardLines ClaimRewards(int passId, int group) {
    const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(group);
    if (!rows) return {};
    // The paid side and the repeated rewards are claimed only if passId is the stored pass.
    const bool isBought = passId == UserData::GetPassUniqueId();
    RewardLines granted;
    const bool isStored = UserData::Transaction([&] {
        for (const auto* row : *rows) {
            // Stopping here needs rows in rising order of goals. The coins are read anew for each
            // row, so coins granted on the way count.
            if (row->GoalCount > RewardManager::GetPassCoin()) break;
            Append(granted, ClaimStep(*row, PassSide::Free));
            if (isBought) Append(granted, ClaimStep(*row, PassSide::Paid));
        }
        const auto* pass = Table::Pass.TryGetPassByGroup(group);
        if (pass && isBought) Append(granted, ClaimRepeatRewards(*pass));
    });
    // If the transaction fails, the gathered lines are dropped, so the caller doesn't report goods
    // that weren't stored.
    return isStored ? granted : RewardLines();
}

bool MarkRewardReceived(int rewardId, PassSide side, const RewardLines& granted) {
    auto* pass = GetSaved();
    if (!pass) return false;
    // Repeated rewards have neither a row nor a mark, so they leave before the lookup and write no
    // progress line.
    if (rewardId == 0) return MarkRepeatRewards();
    const auto* row = Table::PassReward.TryGetPassRewardById(rewardId);
    // An unknown row or a mark that isn't set ends the call before the log line is written.
    if (!row || !pass->SetIndexed(GetRewardMarkIndex(rewardId, side))) return false;
    const std::string rewards = RewardTexts::FormatAll(granted);
    const bool isPaid = side == PassSide::Paid;
    ClientLogManager::WritePassProgressRewardLog(IsHeldPurchased(), row->Step, row->GoalCount,
                                                 RewardManager::GetPassCoin(), ServerEvents::FormatDate(pass->endTime),
                                                 pass->id, isPaid ? Texts::DefaultText : rewards,
                                                 isPaid ? rewards : Texts::DefaultText);
    return true;
}

void GiveStepReward(int step, PassSide side) {
    // ClaimStep checks the claim itself, so a step that isn't open gives nothing; like an unknown
    // step, it is passed over silently.
    if (const auto* row = FindStep(step)) ClaimStep(*row, side);
}
void TakeBackStepReward(int step, PassSide side) {
    // One transaction covers both the mark and the goods, so that they change together.
    if (const auto* row = FindStep(step)) UserData::Transaction([&] { TakeBackStep(*row, side); });
}
}
