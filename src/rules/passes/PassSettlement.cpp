#include "rules/passes/PassSettlement.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedRemainReward.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassRewards.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestRules.h"
#include "rules/quests/SavedQuest.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"

namespace Passes {
namespace {
using ClientLogManager::NewKey;
using UserData::SavedPassEvent, UserData::SavedQuest;

constexpr auto PassRemainTypes = {RemainRewardType::Pass, RemainRewardType::PassQuestDaily,
                                  RemainRewardType::PassQuestWeekly, RemainRewardType::PassQuestMonthly};

bool IsReachedPassQuest(const SavedQuest* quest) {
    const auto* row = Table::Quest.TryGetQuestById(quest->questId);
    return row && row->QuestCategoryType != QuestCategoryType::Achieve && Rewards::ClaimOf(*row).isOpen();
}

// Such a pass needs no settlement: the player has hardly seen it.
bool OwesNothing(const SavedPassEvent& pass) {
    return !pass.CheckJoin() && !IsHeldPurchased() && RewardManager::GetPassCoin() == 0 &&
           std::ranges::none_of(PassRemainTypes, HasRemainReward) &&
           std::ranges::none_of(SavedQuest::GetAllQuestInfo(), IsReachedPassQuest);
}

// Only these passes have steps. The first needs no medals, but its gift waits until the player may open a pass.
RewardLines ClaimSteps(const SavedPassEvent& pass) {
    const bool mayClaim = IsOpen() || RewardManager::GetPassCoin() > 0;
    return IsQelGroup(pass.eventGroup) && mayClaim ? ClaimRewards(pass.id, pass.eventGroup) : RewardLines();
}

void KeepSettledRun(SavedPassEvent& pass) {
    constexpr size_t mostRuns = 4;
    std::erase_if(pass.settledRuns, [&](const auto& run) { return run.id == pass.id; });
    if (pass.settledRuns.size() == mostRuns) pass.settledRuns.erase(pass.settledRuns.begin());
    pass.settledRuns.push_back({pass.id, RewardManager::GetPassCoin(), UserData::GetPassCoinBase(),
                                IsHeldPurchased() ? UserData::GetPassTime() : 0, pass.rewards, pass.rewardRecords});
}

void ResetPassQuests() { // Rewards that were reached, but not claimed, wait from then on.
    for (const auto category : Quests::PassCategories) SavedQuest::ResetQuest(category, TimeStamp::GetDayOfWeek());
}
}

int GetCoinGoldValue(int coins) {
    const int64_t gold = int64_t(coins) * TableManager::GetConstInt(ConstKey::PassCoinGold);
    return int(std::clamp<int64_t>(gold, INT32_MIN, INT32_MAX));
}
int GetGoldAtEnd() {
    const auto* pass = GetSaved();
    return GetCoinGoldValue(std::max(0, RewardManager::GetPassCoin() - (pass ? pass->goldenMedals : 0)));
}

RewardLines ClaimAllQuests() {
    RewardLines granted;
    const bool isStored = UserData::Transaction([&] {
        ResetPassQuests();
        for (const auto remainType : PassRemainTypes)
            Append(granted, ClaimRemainRewards(remainType).value_or(RewardLines()));
    });
    return isStored ? granted : RewardLines();
}

RewardLines SettleEnded() {
    if (!IsEndedUnrewarded()) return {};
    RewardLines granted;
    const bool isStored = UserData::Transaction([&] {
        // In this order: quests bring medals, medals reach steps, and what is left of them becomes gold.
        granted = ClaimAllQuests();
        auto& pass = *GetSaved();
        Append(granted, ClaimSteps(pass));
        if (const int gold = GetGoldAtEnd(); gold > 0)
            RewardManager::AddGold(gold, MorvLogType::PasscoinToGold, NewKey(MorvLogType::PasscoinToGold));
        KeepSettledRun(pass);
        ResetLocalState();
        ResetTrial();
        pass.SetRewarded();
        // The next pass has waited for this settlement.
        const auto* next = ServerEvents::Get(int(ServerEventKind::Pass));
        if (next && next->UniqueId != pass.id) BeginRun(*next);
    });
    return isStored ? granted : RewardLines();
}

void ResetLocalState() {
    UserData::WhenStored([] {
        LocalPrefs::SetQelPassSeenRewardLevel(1);
        LocalPrefs::SetQelPassPaidRevealShown(false);
    });
    UserData::SetPassCoinBase(0);
    if (const int coins = RewardManager::GetPassCoin(); coins > 0)
        RewardManager::AddPassCoin(-coins, MorvLogType::ResetEvent, NewKey(MorvLogType::ResetEvent));
}

void ResetTrial() {
    UserData::SetPassTrialCharacterReddot(0);
    const auto* pass = GetSavedRow();
    if (pass && pass->TrialCharacterId) UserData::SavedCharacter::ResetTrialEquipSkin(pass->TrialCharacterId);
}

// ---- The next pass ----

namespace {
// An old pass that owes the player something is held until it is settled, but ends now.
bool HoldOld(const ServerEventDB& newEvent) {
    auto* pass = GetSaved();
    if (!pass || pass->id == 0 || pass->id == newEvent.UniqueId || pass->CheckRewarded()) return false;
    if (OwesNothing(*pass)) return false;
    if (pass->endTime >= newEvent.StartTime) {
        const int64_t now = TimeStamp::GetServerNow();
        pass->startTime = std::min(pass->startTime, now); // A start in the future comes from a clock that was ahead.
        pass->endTime = newEvent.StartTime <= now ? pass->startTime : now;
        pass->UpdateDataToDB();
    }
    return true;
}

void LeaveOld() {
    auto& pass = *GetSaved();
    if (IsQelGroup(pass.eventGroup) && !pass.CheckRewarded()) {
        ClaimSteps(pass);
        KeepSettledRun(pass); // A clock that is set back would bring that gift again.
    }
    UserData::SetTimeAttackQuestCount(0);
    ResetPassQuests();
    ResetLocalState();
    ResetTrial();
    ReplaceTimeAttackQuest();
    for (const auto remainType : PassRemainTypes) ResetRemainRewards(remainType);
}

// Starts new quests, and restores what was settled too early by a fast clock.
void Begin() {
    auto& pass = *GetSaved();
    // The same pass comes again every few seasons, and finds its quests as the last one left them.
    if (const auto* quests = Table::Quest.TryGetQuestsByGroup(pass.eventGroup))
        for (const auto* row : *quests)
            if (auto* quest = SavedQuest::GetSavedQuest(row->Id)) quest->ResetByUniqueId(pass.id);
    const auto run = std::ranges::find(pass.settledRuns, pass.id, &UserData::SettledPassRun::id);
    if (run != pass.settledRuns.end()) {
        if (run->boughtUntil != 0) {
            UserData::SetPassUniqueId(pass.id);
            UserData::SetPassTime(run->boughtUntil);
        }
        RewardManager::AddPassCoin(run->medals, MorvLogType::ResetEvent, NewKey(MorvLogType::ResetEvent));
        UserData::SetPassCoinBase(run->waitingMedals);
        pass.join = 1;
        pass.goldenMedals = run->medals;
        pass.rewards = run->rewards;
        pass.rewardRecords = run->rewardRecords;
        pass.settledRuns.erase(run);
        pass.UpdateDataToDB();
    }
}
}

void BeginRun(const ServerEventDB& event) {
    if (HoldOld(event)) return;
    UserData::Transaction([&] {
        LeaveOld();
        GetSaved()->UpdateEventInfo(event);
        Begin();
    });
}
}
