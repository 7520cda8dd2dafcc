/*
 * Keeps the player's one saved pass in step with the server's event, pays its rewards, and leads
 * from one pass to the next. Claims check the saved marks and the coin balance, then end in
 * MarkRewardReceived, which sets a mark or, for repeats, spends coins. SettleEnded pays an ended
 * pass in one transaction and keeps a copy of it in settledRuns, from which Begin can restore it.
 * LeaveOld reads the saved pass as the old one and Begin reads it as the new one, so the event
 * info has to change between these two calls.
 */
#include "rules/passes/PassState.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/EventRules.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/RewardTexts.h"
#include "rules/goods/SavedRemainReward.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassRules.h"
#include "rules/quests/QuestRules.h"
#include "rules/quests/SavedQuest.h"
#include "tables/Character.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/GameIds.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"

namespace Passes {
namespace {
using ClientLogManager::NewKey;
using UserData::SavedPassEvent, UserData::SavedQuest, UserData::SavedRemainReward;

constexpr int PassContentId = int(ServerEventKind::Pass);
// Claiming, dropping and the check for debts all go through this list; a type missing here would
// be neither paid nor cleared with the pass.
constexpr auto PassRemainTypes = {RemainRewardType::Pass, RemainRewardType::PassQuestDaily,
                                  RemainRewardType::PassQuestWeekly, RemainRewardType::PassQuestMonthly};

// Multiplies in 64 bits and clamps: 100'000 times 50'000 gives 2'147'483'647 instead of
// overflowing.
int Multiply(int a, int b) {
    return int(std::clamp<int64_t>(int64_t(a) * b, INT32_MIN, INT32_MAX));
}

void Append(RewardLines& lines, const std::optional<RewardLines>& more) {
    if (more) ::Append(lines, *more);
}

int GetPassCoins() {
    return RewardManager::GetCount(FixedItemId::Qelcoin);
}

// Goes by the saved group, not the running event, so a pass that has ended still finds its row
// until another takes its place.
const Table::tb_Pass* GetHeldPassRow() {
    return Table::Pass.TryGetPassByGroup(GetSavedGroup());
}

// A saved quest without a table row, or an achievement, does not hold a pass back.
bool IsReachedPassQuest(const SavedQuest* quest) {
    const auto* row = Table::Quest.TryGetQuestById(quest->questId);
    return row && row->QuestCategoryType != QuestCategoryType::Achieve && Rewards::ClaimOf(*row).isOpen();
}

// Such a pass needs no settlement: the player has hardly seen it.
bool OwesNothing(const SavedPassEvent& pass) {
    // One coin, one waiting reward or one reached quest is enough to owe something; CutOldBlock
    // then holds the pass for its settlement.
    return !pass.CheckJoin() && !IsHeldPurchased() && GetPassCoins() == 0 &&
           std::ranges::none_of(PassRemainTypes, HasRemainReward) &&
           std::ranges::none_of(SavedQuest::GetAllQuestInfo(), IsReachedPassQuest);
}

// The bus is looked up inside the callback, since it may be gone by the time that runs.
void TellOfPass() {
    UserData::WhenStored([] {
        if (!EventBus::HasNoInstance())
            EventBus::GetEvent<ContentUpdatedEvent>().SetContentType(ServerEventKind::Pass).Raise();
    });
}

// Has to run before ResetLocalState, which empties the balance copied here. The oldest run is at
// the front: with 5, 6, 7 and 8 kept, settling 9 drops 5. Settling 7 again replaces its entry and
// moves it to the end.
void KeepSettledRun(SavedPassEvent& pass) {
    constexpr size_t mostRuns = 4;
    std::erase_if(pass.settledRuns, [&](const auto& run) { return run.id == pass.id; });
    if (pass.settledRuns.size() == mostRuns) pass.settledRuns.erase(pass.settledRuns.begin());
    // A purchase time of 0 stands for a run that was not bought, and Begin reads it that way.
    pass.settledRuns.push_back({pass.id, GetPassCoins(), UserData::GetPassCoinBase(),
                                IsHeldPurchased() ? UserData::GetPassTime() : 0, pass.rewards, pass.rewardRecords});
}

void ResetPassQuests() { // Rewards that were reached, but not claimed, wait from then on.
    for (const auto category : Quests::PassCategories) SavedQuest::ResetQuest(category, TimeStamp::GetDayOfWeek());
}

// ---- Claims and marks ----

constexpr int GetRewardMarkIndex(int rewardId, PassSide side) {
    // Both sides of a step share one set of marks: row 1'205 uses 1'205 for free and 1'001'205 for
    // paid. Row ids must stay below 1'000'000, or the two ranges would overlap.
    return side == PassSide::Paid ? rewardId + 1'000'000 : rewardId;
}

std::optional<RewardLines> ClaimStep(const Table::tb_PassReward& row, PassSide side) {
    const Rewards::Claim claim = Rewards::ClaimOf(row, side);
    // Callers may pass steps that are out of reach or already taken; these give an empty result
    // here.
    if (!claim.isOpen()) return {};
    return Rewards::ClaimReward(claim, row.GetReward(side));
}

// Pays all due repeats as one reward: 2 repeats of 3 items become a single grant of 6.
std::optional<RewardLines> ClaimRepeatRewards(const Table::tb_Pass& pass) {
    const int times = GetRepeatRewardCount();
    if (times == 0) return {};
    return Rewards::ClaimReward(Rewards::ClaimOfRepeats(pass), {pass.RepeatDataGroupType, pass.RepeatRewardId,
                                                                Multiply(pass.RepeatRewardCount, times)});
}

// Repeats leave no mark; spending the coins is what prevents a second claim. With a last goal of
// 1'000, 100 points a repeat and 1'250 coins, 200 are taken and 50 stay towards the next one. The
// count is worked out anew, so the balance must not have changed since ClaimRepeatRewards read it.
bool MarkRepeatRewards() {
    const auto* pass = GetHeldPassRow();
    if (!pass) return false;
    const int coins = GetRepeatRewardCount() * pass->RepeatReqPoint;
    RewardManager::AddPassCoin(-coins, MorvLogType::PassRepeatReward, NewKey(MorvLogType::PassRepeatReward));
    return true;
}

void TakeBackStep(const Table::tb_PassReward& row, PassSide side) {
    // Without a mark nothing was given, and the negative grant below would take goods that came
    // from elsewhere.
    if (!IsRewardReceived(row.Id, side)) return;
    // With its mark cleared, the step can be claimed again.
    GetSaved()->ResetIndexed(GetRewardMarkIndex(row.Id, side));
    const auto [type, id, count] = row.GetReward(side);
    if (side == PassSide::Paid && type == DataGroupType::Character)
        UserData::SavedCharacter::TakeSkin(id);
    else
        RewardManager::GiveReward(type, id, -count, MorvLogType::Admin, NewKey(MorvLogType::Admin));
}

const Table::tb_PassReward* FindStep(int step) {
    const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(GetSavedGroup());
    if (!rows) return nullptr;
    const auto found = std::ranges::find(*rows, step, &Table::tb_PassReward::Step);
    return found == rows->end() ? nullptr : *found;
}
}

// ---- Running pass ----

const ServerEventDB* GetCurrentEvent() {
    return ServerEvents::GetRunning(PassContentId);
}
int GetCurrentUniqueId() {
    const auto* event = GetCurrentEvent();
    return event ? event->UniqueId : 0;
}
int GetCurrentGroup() {
    const auto* event = GetCurrentEvent();
    return event ? event->Group : 0;
}

// There is one record for whichever pass the player holds. It can belong to an earlier event than
// the running one, and callers have to expect null.
SavedPassEvent* GetSaved() {
    return SavedPassEvent::GetSavedPassEvent(PassContentId);
}
int GetSavedGroup() {
    const auto* pass = GetSaved();
    return pass ? pass->eventGroup : 0;
}
// Checks only that some pass is running; the saved one may still be its predecessor, so the
// callers below compare the ids too.
SavedPassEvent* GetRunningSaved() {
    return GetCurrentEvent() ? GetSaved() : nullptr;
}
int GetRunningSavedGroup() {
    const auto* pass = GetRunningSaved();
    return pass ? pass->eventGroup : 0;
}

// Asks for the event itself, because comparing with GetCurrentUniqueId would let an id of 0 match
// while no pass is running.
bool IsRunningUniqueId(int uniqueId) {
    const auto* event = GetCurrentEvent();
    return event && event->UniqueId == uniqueId;
}
bool IsCurrentPurchased() {
    return IsRunningUniqueId(UserData::GetPassUniqueId());
}
// Stays true after the pass has ended, which lets the settlement still pay the paid side.
bool IsHeldPurchased() {
    const auto* pass = GetSaved();
    return pass && pass->id == UserData::GetPassUniqueId();
}
// A time of 0 means no purchase, so it fails even when the time asked for is 0.
bool IsBoughtUntil(int time) {
    return UserData::GetPassTime() != 0 && UserData::GetPassTime() >= time;
}
bool IsCurrentJoined() {
    const auto* pass = GetRunningSaved();
    return pass && IsRunningUniqueId(pass->id) && pass->CheckJoin();
}
void SetCurrentJoined() {
    auto* pass = GetRunningSaved();
    if (pass && IsRunningUniqueId(pass->id)) pass->SetJoin();
}

// True from the very second of the end until SetRewarded, so a pass is settled once. A pass whose
// start still lies ahead does not count as ended.
bool IsEndedUnrewarded() {
    const auto* pass = GetSaved();
    const int64_t now = TimeStamp::GetServerNow();
    return pass && pass->id != 0 && now >= pass->startTime && now >= pass->endTime && !pass->CheckRewarded();
}
// While no pass is running the current id is 0, so coins of a pass that has ended count as
// another's.
bool HasCoinsFromOther() {
    const auto* pass = GetSaved();
    return pass && UserData::GetPassCoin() > 0 && pass->id != GetCurrentUniqueId();
}
// The saved pass decides; the running event is asked only when nothing is saved.
bool IsQel() {
    return IsQelGroup(GetSaved() ? GetSavedGroup() : GetCurrentGroup());
}
// A new run of the same group is not stale, although its id differs.
bool IsStaleBlock() {
    const auto* pass = GetSaved();
    return pass && pass->id != GetCurrentUniqueId() && pass->eventGroup != GetCurrentGroup() &&
           !IsQelGroup(pass->eventGroup);
}
int GetCoinGoldValue(int coins) {
    return Multiply(coins, TableManager::GetConstInt(ConstKey::PassCoinGold));
}
// goldenMedals are coins that an earlier settlement of this run already turned into gold. If 300
// were restored and the player now has 340, only 40 are paid; a balance below 300 pays nothing.
int GetGoldAtEnd() {
    const auto* pass = GetSaved();
    return GetCoinGoldValue(std::max(0, GetPassCoins() - (pass ? pass->goldenMedals : 0)));
}

// ---- What a bought pass gives ----

int GetMaxHeart(int passUniqueId) {
    return TableManager::GetConstInt(IsRunningUniqueId(passUniqueId) ? ConstKey::MaxHeartWithPass : ConstKey::MaxHeart);
}
int GetCurrentMaxHeart() {
    return GetMaxHeart(UserData::GetPassUniqueId());
}

int GetTrialCharacterId() {
    const auto* pass = IsCurrentPurchased() ? GetHeldPassRow() : nullptr;
    return pass ? pass->TrialCharacterId : 0;
}
// The purchase is asked here too: without it GetTrialCharacterId gives 0, which would match a
// character whose ReferenceId is 0.
bool IsTrialCharacter(int characterId) {
    const auto* row = Table::Character.TryGetCharacterById(characterId);
    return row && IsCurrentPurchased() && row->ReferenceId == GetTrialCharacterId();
}

// ---- Its rewards ----

bool IsRewardReceived(int rewardId, PassSide side) {
    const auto* pass = GetSaved();
    return pass && pass->CheckIndexed(GetRewardMarkIndex(rewardId, side));
}

// A step counts only for the group of the saved pass, so a row of another pass cannot open with
// these coins. Repeats need just the last goal here; whether a full repeat is due is for
// GetRepeatRewardCount to say.
bool HasEnoughPoints(MorvLogType logType, int rewardId) {
    const auto* pass = GetSaved();
    if (!pass) return false;
    switch (logType) {
    case MorvLogType::PassFreeReward:
    case MorvLogType::PassPaidReward: {
        const auto* row = Table::PassReward.TryGetPassRewardById(rewardId);
        return row && row->Group == pass->eventGroup && GetPassCoins() >= row->GoalCount;
    }
    case MorvLogType::PassRepeatReward:
        return GetHeldPassRow() && GetPassCoins() >= Table::PassReward.GetFinalGoalCountByGroup(pass->eventGroup);
    default: return true;
    }
}

int GetRepeatPoints() {
    if (!IsHeldPurchased() || !GetHeldPassRow()) return 0;
    return std::max(0, GetPassCoins() - Table::PassReward.GetFinalGoalCountByGroup(GetSavedGroup()));
}

// Only full repeats count: 250 points at 100 each give 2. A requirement of 0 turns repeats off and
// would otherwise divide by zero.
int GetRepeatRewardCount() {
    const auto* pass = GetHeldPassRow();
    return pass && pass->RepeatReqPoint > 0 ? GetRepeatPoints() / pass->RepeatReqPoint : 0;
}

// The group has to be that of the saved pass, since HasEnoughPoints refuses any other. Steps taken
// earlier are skipped by their marks, so calling this again pays only what is new.
RewardLines ClaimRewards(int passId, int group) {
    const auto* rows = Table::PassReward.TryGetPassRewardsByGroup(group);
    if (!rows) return {};
    const bool isBought = passId == UserData::GetPassUniqueId();
    RewardLines granted;
    const bool isStored = UserData::Transaction([&] {
        for (const auto* row : *rows) {
            // The balance is read again for each row, so coins granted by one step count for the
            // next. Rows have to be in order of rising goals, as the first one out of reach ends
            // the loop.
            if (row->GoalCount > GetPassCoins()) break;
            Append(granted, ClaimStep(*row, PassSide::Free));
            if (isBought) Append(granted, ClaimStep(*row, PassSide::Paid));
        }
        const auto* pass = Table::Pass.TryGetPassByGroup(group);
        if (pass && isBought) Append(granted, ClaimRepeatRewards(*pass));
    });
    // If the transaction was not stored, the caller must not show rewards the player did not keep.
    return isStored ? granted : RewardLines();
}

// The id 0 stands for the repeated reward, which has no row. For a step, the log is written only
// once the mark is set; it has one text for each side, and the other side gets the default text.
bool MarkRewardReceived(int rewardId, PassSide side, const RewardLines& granted) {
    auto* pass = GetSaved();
    if (!pass) return false;
    if (rewardId == 0) return MarkRepeatRewards();
    const auto* row = Table::PassReward.TryGetPassRewardById(rewardId);
    if (!row || !pass->SetIndexed(GetRewardMarkIndex(rewardId, side))) return false;
    const std::string rewards = RewardTexts::FormatAll(granted);
    const bool isPaid = side == PassSide::Paid;
    ClientLogManager::WritePassProgressRewardLog(
        IsHeldPurchased(), row->Step, row->GoalCount, GetPassCoins(), ServerEvents::FormatDate(pass->endTime), pass->id,
        isPaid ? Texts::DefaultText : rewards, isPaid ? rewards : Texts::DefaultText);
    return true;
}

// Goes through the normal claim, so a step that is out of reach, already taken or not bought gives
// nothing.
void GiveStepReward(int step, PassSide side) {
    if (const auto* row = FindStep(step)) ClaimStep(*row, side);
}
// The transaction keeps the mark and the goods together.
void TakeBackStepReward(int step, PassSide side) {
    if (const auto* row = FindStep(step)) UserData::Transaction([&] { TakeBackStep(*row, side); });
}

// ---- Its end, and the next one ----

RewardLines ClaimAllQuests() {
    RewardLines granted;
    const bool isStored = UserData::Transaction([&] {
        // This has to come first: it moves the reached rewards into the waiting lists that the
        // loop then pays out.
        ResetPassQuests();
        for (const auto remainType : PassRemainTypes) Append(granted, ClaimRemainRewards(remainType));
    });
    return isStored ? granted : RewardLines();
}

RewardLines SettleEnded() {
    if (!IsEndedUnrewarded()) return {};
    RewardLines granted;
    const bool isStored = UserData::Transaction([&] {
        // In this order: quests bring coins, coins reach steps, and what is left of them becomes gold.
        granted = ClaimAllQuests();
        auto& pass = *GetSaved();
        // Only these have steps.
        if (IsQelGroup(pass.eventGroup)) Append(granted, ClaimRewards(pass.id, pass.eventGroup));
        if (const int gold = GetGoldAtEnd(); gold > 0)
            RewardManager::AddGold(gold, MorvLogType::PasscoinToGold, NewKey(MorvLogType::PasscoinToGold));
        // Comes after the steps and the gold, so the copy holds the new marks and the coins
        // already turned into gold, and before the reset that clears them.
        KeepSettledRun(pass);
        ResetLocalState();
        ResetTrial();
        // Has to be set before UpdateEventInfo, which puts the next pass into this same record.
        pass.SetRewarded();
        const auto* next = ServerEvents::Get(PassContentId); // The next pass has waited for this settlement.
        if (next && next->UniqueId != pass.id) pass.UpdateEventInfo(*next);
        TellOfPass();
    });
    return isStored ? granted : RewardLines();
}

// Expects the saved pass to carry its new id already. If that id is among the settled runs, the
// pass was settled before its real end, and its purchase, coins and marks are put back.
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
        // This adds to the balance, so LeaveOld must have emptied it first.
        RewardManager::AddPassCoin(run->medals, MorvLogType::ResetEvent, NewKey(MorvLogType::ResetEvent));
        UserData::SetPassCoinBase(run->waitingMedals);
        pass.join = 1;
        // Remembers that these coins were already paid as gold, so GetGoldAtEnd leaves them out.
        pass.goldenMedals = run->medals;
        pass.rewards = run->rewards;
        pass.rewardRecords = run->rewardRecords;
        // The iterator is invalid from here on, so every field has to be copied before; saving
        // comes after, so that the removal is stored as well.
        pass.settledRuns.erase(run);
        pass.UpdateDataToDB();
    }
    TellOfPass();
}

void ResetLocalState() {
    UserData::WhenStored([] {
        LocalPrefs::SetQelPassSeenRewardLevel(1);
        LocalPrefs::SetQelPassPaidRevealShown(false);
    });
    UserData::SetPassCoinBase(0);
    // Taking away exactly the balance brings it to zero; an empty balance writes no entry.
    if (const int coins = GetPassCoins(); coins > 0)
        RewardManager::AddPassCoin(-coins, MorvLogType::ResetEvent, NewKey(MorvLogType::ResetEvent));
}

// Finds the trial character through the saved group, so it has to run before the next pass
// replaces that group.
void ResetTrial() {
    UserData::SetPassTrialCharacterReddot(0);
    const auto* pass = GetHeldPassRow();
    if (pass && pass->TrialCharacterId) UserData::SavedCharacter::ResetTrialEquipSkin(pass->TrialCharacterId);
}

void LeaveOld() {
    auto& pass = *GetSaved();
    // A rewarded pass is left out because its coins are gone by now, and keeping it again would
    // replace the full copy with an empty one.
    if (IsQelGroup(pass.eventGroup) && !pass.CheckRewarded()) {
        ClaimRewards(pass.id, pass.eventGroup); // The first step needs no medals.
        KeepSettledRun(pass);                   // A clock that is set back would bring that gift again.
    }
    // Has to happen before ReplaceTimeAttackQuest, whose draw is refused once the count has
    // reached its limit.
    UserData::SetTimeAttackQuestCount(0);
    ResetPassQuests();
    ResetLocalState();
    ResetTrial();
    ReplaceTimeAttackQuest();
    // Drops the waiting rewards unpaid. It comes last because ResetPassQuests may just have added
    // some.
    for (const auto remainType : PassRemainTypes) ResetRemainRewards(remainType);
}

// Returns true if the old pass must stay until it is settled, and false if the new event may
// replace it.
bool CutOldBlock(const ServerEventDB& newEvent) {
    auto* pass = GetSaved();
    if (!pass || pass->id == 0 || pass->id == newEvent.UniqueId || pass->CheckRewarded()) return false;
    if (OwesNothing(*pass)) return false;
    if (pass->endTime >= newEvent.StartTime) {
        const int64_t now = TimeStamp::GetServerNow();
        pass->startTime = std::min(pass->startTime, now); // A start in the future comes from a clock that was ahead.
        // With a start of 100, an end of 900 and the time at 800, a new pass that began at 500
        // sets the end to 100; one that begins at 850 sets it to 800. Either way IsEndedUnrewarded
        // holds at once.
        pass->endTime = newEvent.StartTime <= now ? pass->startTime : now;
        pass->UpdateDataToDB();
    }
    return true;
}

// ---- Its quests ----

const ServerEventDB* GetEventForQuests() {
    // Works until CloseTime, but gives nothing for a run that is already rewarded or while another
    // pass is held.
    const auto* event = ServerEvents::Get(PassContentId);
    const auto* pass = GetSaved();
    if (!event || event->CloseTime < uint32_t(TimeStamp::GetServerNow())) return nullptr;
    const bool isOfThisRun = !pass || (pass->id == event->UniqueId && !pass->CheckRewarded());
    return isOfThisRun ? event : nullptr;
}

// Empty slots are left out, so a position in the list does not tell the slot.
std::vector<const Table::tb_Quest*> GetTodayQuests() {
    constexpr int lastSlot = 6;
    std::vector<const Table::tb_Quest*> quests;
    for (int slot = 1; slot <= lastSlot; ++slot)
        if (const auto* quest = GetQuestBySlot(TimeStamp::GetDayOfWeek(), slot)) quests.push_back(quest);
    return quests;
}

// Looking up slot 2 can change saved data: if no quest is held, it draws one and counts the draw.
// The excluded id matters only for that draw.
const Table::tb_Quest* GetQuestBySlot(int day, int slot, int excludedId) {
    switch (slot) {
    case 1: return Table::Quest.PassBaseQuest;
    case 2: {
        if (const int heldId = UserData::GetTimeAttackQuestId()) {
            const auto* held = Table::Quest.TryGetQuestById(heldId);
            // A held id without a table row is replaced by a new draw, which does not ask for the
            // limit.
            return held ? held : DrawTimeAttackQuest(0);
        }
        const bool mayDraw =
            UserData::GetTimeAttackQuestCount() < TableManager::GetConstInt(ConstKey::TimeAttackDrawLimit);
        return mayDraw ? DrawTimeAttackQuest(excludedId) : nullptr;
    }
    case 3:
    case 4:
    case 5:
    case 6: {
        // Day 2 and slot 3 look up the key 2'001.
        const int id = Table::Quest.GetDailyQuestIdByGroup(MakeDailyQuestId(day, slot));
        return id ? Table::Quest.TryGetQuestById(id) : nullptr;
    }
    default: return nullptr;
    }
}

// The id, the count and the fresh progress are stored together. If there is nothing to draw, the
// count stays as it is.
const Table::tb_Quest* DrawTimeAttackQuest(int excludedId) {
    const auto* quest = Table::Quest.DrawPassTimeQuest(excludedId);
    if (!quest) return nullptr;
    UserData::Transaction([&] {
        UserData::SetTimeAttackQuestId(quest->Id);
        UserData::SetTimeAttackQuestCount(UserData::GetTimeAttackQuestCount() + 1);
        if (auto* progress = SavedQuest::GetSavedQuest(*quest)) progress->ResetQuestBaseData(); // Its time begins now.
    });
    return quest;
}

// Called for the draw that the lookup makes, not for its result; a quest that is still held stays.
void RefreshTimeAttackQuest(int excludedId) {
    if (GetCurrentEvent()) GetQuestBySlot(TimeStamp::GetDayOfWeek(), 2, excludedId);
}

void ReplaceTimeAttackQuest() {
    const int replacedId = UserData::GetTimeAttackQuestId();
    // While an id is held, the lookup returns that quest and draws nothing, so it is cleared
    // first. The old id is passed on to keep it out of the new draw.
    UserData::SetTimeAttackQuestId(0);
    RefreshTimeAttackQuest(replacedId);
}

// ---- Rewards that wait to be taken ----

void AddRemainReward(RemainRewardType remainType, DataGroupType type, int id, int count, MorvLogType logType) {
    SavedRemainReward::AddRemainReward(remainType, type, id, count, logType, 0);
}

bool HasRemainReward(RemainRewardType remainType) {
    const auto* waiting = SavedRemainReward::GetSavedRemainReward(int(remainType));
    return waiting && !waiting->listReward.empty();
}

// Without a record the result is empty; with one it is a list, which has no lines if nothing
// waited or the transaction was not stored.
std::optional<RewardLines> ClaimRemainRewards(RemainRewardType remainType) {
    auto* waiting = SavedRemainReward::GetSavedRemainReward(int(remainType));
    if (!waiting) return {};
    RewardLines granted;
    const bool isStored = UserData::Transaction([&] {
        // Runs over a copy, so a grant that touches the waiting list cannot upset the loop.
        for (const auto& reward : std::vector(waiting->listReward)) {
            const auto logType = MorvLogType(reward.log);
            Append(granted, RewardManager::GiveReward(DataGroupType(reward.type), reward.id, reward.count, logType,
                                                      NewKey(logType)));
        }
        // Clearing belongs to the same transaction as the grants, or a reward could be paid twice.
        waiting->ResetRemainRewardData();
    });
    return isStored ? granted : RewardLines();
}

// Discards what waits without granting it; ClaimRemainRewards is the one that pays.
void ResetRemainRewards(RemainRewardType remainType) {
    auto* waiting = SavedRemainReward::GetSavedRemainReward(int(remainType));
    if (waiting) waiting->ResetRemainRewardData();
}
}
