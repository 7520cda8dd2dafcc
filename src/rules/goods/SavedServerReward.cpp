/*
 * Remembers which rewards of the service the player has received, all in one block with a fixed
 * id. Marks come in three forms: lists of numbers, a single latest id or time, and a mark with a
 * date for what is received once. The Check methods read them, the Set methods write them and
 * mostly tell whether the mark was new, and the Reset methods open rewards again for a new event.
 * Rewards::ClaimOfService joins a check and its mark into a Claim for each log type handled here.
 */
#include "rules/goods/SavedServerReward.h"
#include "engine/base/Text.h"
#include "rules/events/EventRules.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/GoodsLog.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/RewardTexts.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Attendance.h"
#include "userdata/BlankBlocks.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SavedServerReward)

namespace {
constexpr auto None = RewardStateType::None, Received = RewardStateType::Received;

// Looked up on every call and not kept, so the helpers below work on the block that is current at
// that moment.
SavedServerReward& Block() {
    return SavedServerReward::GetSavedServerReward();
}

RewardStateType ReceivedIf(bool isReceived) {
    return isReceived ? Received : None;
}

bool Holds(const std::vector<int>& list, int number) {
    return std::ranges::find(list, number) != list.end();
}
bool Holds(const std::vector<IdTime>& list, int id) {
    return std::ranges::find(list, id, &IdTime::id) != list.end();
}
void RemoveFirst(std::vector<IdTime>& list, int id) {
    const auto found = std::ranges::find(list, id, &IdTime::id);
    // An id that isn't there is left alone, since erasing the end of a list is undefined. Only the
    // first match goes.
    if (found != list.end()) list.erase(found);
}

// ---- Marks: each returns whether it is new ----

bool AddMark(std::vector<int>& list, int number) {
    // A known number writes nothing, so a repeated call costs no save and tells the caller that
    // the reward was taken before.
    if (Holds(list, number)) return false;
    list.push_back(number);
    Block().UpdateDataToDB();
    return true;
}

bool SetMark(int& mark, int value) {
    // There is room for one value, so a new one replaces the old and the earlier event is
    // forgotten.
    if (mark == value) return false;
    mark = value;
    Block().UpdateDataToDB();
    return true;
}

// The mark of a reward that is received once is above 0 from then on.
bool SetOnce(int& mark, int& date, int value) {
    if (mark > 0) return false;
    // The value must be above 0. With 0 the date would be set, but the reward would still count as
    // open.
    mark = value;
    date = TimeStamp::GetServerNow();
    Block().UpdateDataToDB();
    return true;
}

void ResetOnce(int& mark, int& date) {
    // Nothing is saved if the reward wasn't received.
    if (mark < 1) return;
    mark = date = 0;
    Block().UpdateDataToDB();
}

// ---- Attendance ----

RewardStateType CheckAttendance(int heldUniqueId, const std::vector<IdTime>& rewards, int eventUniqueId, int tableId) {
    // Table id 0 and a foreign event count as received, so nothing can be claimed from them. If
    // the block holds event 12, a question about event 13 gives Received although the list has no
    // such row. A new event must therefore pass through ResetAttendance first.
    return ReceivedIf(tableId == 0 || eventUniqueId != heldUniqueId || Holds(rewards, tableId));
}

void ResetAttendance(int& heldUniqueId, std::vector<IdTime>& rewards, const ServerEventDB& event) {
    // The id and the list change together: marks left from the old event would close rows of the
    // new one.
    heldUniqueId = event.UniqueId;
    rewards.clear();
    Block().UpdateDataToDB();
}

std::string GetPeriodText(ServerEventKind content) {
    const auto* event = ServerEvents::Get(int(content));
    // The event may be gone by now. The log then gets the default text for its period.
    return event ? ServerEvents::FormatPeriod(*event) : Texts::DefaultText;
}

void MarkAttendance(std::vector<IdTime>& rewards, int eventUniqueId, int tableId, ServerEventKind content) {
    // Nothing is checked here, so the caller must have made sure that the row is open, or it would
    // be listed twice.
    rewards.push_back({tableId, TimeStamp::GetServerNow()});
    Block().UpdateDataToDB();
    // The mark is already saved at this point. A row missing from the table costs only the log,
    // not the mark.
    if (const auto* row = Table::AttendanceReward.TryGetAttendanceRewardById(tableId))
        ClientLogManager::WriteAttendCountLog(eventUniqueId, row->WeekCount, row->Step, GetPeriodText(content),
                                              fmt::format("{}:{}", row->RewardId, row->RewardCount));
}
}

SavedServerReward::SavedServerReward() {
    Key = MakeSyncKey(Kind, FixedId);
}

SavedServerReward& SavedServerReward::GetSavedServerReward() {
    return FindOrBlank<SavedServerReward>(FixedId);
}

// ---- Attendance ----

RewardStateType SavedServerReward::CheckWeeklyAttendReceived(int eventUniqueId, int tableId) {
    return CheckAttendance(Block().weeklyAttendUniqueId, Block().weeklyAttendRewardsRe, eventUniqueId, tableId);
}
bool SavedServerReward::SetWeeklyAttendReward(int eventUniqueId, int tableId) {
    // This check also turns away id 0 and other events, so the list holds rows of the held event
    // only.
    if (CheckWeeklyAttendReceived(eventUniqueId, tableId) == Received) return false;
    MarkAttendance(Block().weeklyAttendRewardsRe, eventUniqueId, tableId, ServerEventKind::AttendW);
    return true;
}
void SavedServerReward::ReSetWeeklyAttendSingleReward(int tableId) {
    // Opens one row again and leaves the rest of the week as it is.
    RemoveFirst(Block().weeklyAttendRewardsRe, tableId);
    Block().UpdateDataToDB();
}
void SavedServerReward::ResetWeeklyAttendData(const ServerEventDB& event) {
    ResetAttendance(Block().weeklyAttendUniqueId, Block().weeklyAttendRewardsRe, event);
}

RewardStateType SavedServerReward::CheckMonthlyAttendReceived(int eventUniqueId, int tableId) {
    return CheckAttendance(Block().monthlyAttendUniqueId, Block().monthlyAttendRewardsRe, eventUniqueId, tableId);
}
bool SavedServerReward::SetMonthlyAttendReward(int eventUniqueId, int tableId) {
    // Works like the weekly rewards, but with an event id and a list of its own, so the two can
    // run side by side.
    if (CheckMonthlyAttendReceived(eventUniqueId, tableId) == Received) return false;
    MarkAttendance(Block().monthlyAttendRewardsRe, eventUniqueId, tableId, ServerEventKind::AttendM);
    return true;
}
void SavedServerReward::ReSetMonthlyAttendSingleReward(int tableId) {
    RemoveFirst(Block().monthlyAttendRewardsRe, tableId);
    Block().UpdateDataToDB();
}
void SavedServerReward::ResetMonthlyAttendData(const ServerEventDB& event) {
    ResetAttendance(Block().monthlyAttendUniqueId, Block().monthlyAttendRewardsRe, event);
}

// ---- Received once ----

RewardStateType SavedServerReward::CheckLoginReceived() {
    return ReceivedIf(Block().loginReward > 0);
}
bool SavedServerReward::SetLoginReward(int rewardCount) {
    // The mark is the number of goods received, not an event id, so a count of 0 would leave the
    // reward open.
    return SetOnce(Block().loginReward, Block().loginRewardDate, rewardCount);
}
void SavedServerReward::ResetLoginReward() {
    ResetOnce(Block().loginReward, Block().loginRewardDate);
}

RewardStateType SavedServerReward::CheckPlayReceived() {
    // Any event closes this reward. The mark holds the id of the event it came from, but a later
    // event doesn't open it by itself; that takes ResetPlayReward.
    return ReceivedIf(Block().playReward > 0);
}
bool SavedServerReward::SetPlayReward(int eventUniqueId) {
    return SetOnce(Block().playReward, Block().playRewardDate, eventUniqueId);
}
void SavedServerReward::ResetPlayReward() {
    ResetOnce(Block().playReward, Block().playRewardDate);
}

RewardStateType SavedServerReward::CheckPlayReceived2() {
    return ReceivedIf(Block().play2Reward > 0);
}
bool SavedServerReward::SetPlayReward2(int eventUniqueId) {
    // The second play reward has its own mark and date, so receiving the first doesn't close it.
    return SetOnce(Block().play2Reward, Block().play2RewardDate, eventUniqueId);
}
void SavedServerReward::ResetPlayReward2() {
    ResetOnce(Block().play2Reward, Block().play2RewardDate);
}

RewardStateType SavedServerReward::CheckPreReserveReceived() {
    return ReceivedIf(Block().preReward > 0);
}
bool SavedServerReward::SetPreReserveReward(int eventUniqueId) {
    return SetOnce(Block().preReward, Block().preRewardDate, eventUniqueId);
}
void SavedServerReward::ResetPreReserveReward() {
    ResetOnce(Block().preReward, Block().preRewardDate);
}

RewardStateType SavedServerReward::CheckReturnReceived(int time) {
    // The mark is the latest return that was rewarded, and earlier ones count as received too.
    // With a mark of 500, a return at 400 is closed and one at 600 is open.
    return ReceivedIf(Block().returnReward >= time);
}
bool SavedServerReward::SetReturnReward(int time) {
    // The check goes first because SetMark would also accept an older time, which would open later
    // returns again.
    return CheckReturnReceived(time) == None && SetMark(Block().returnReward, time);
}

// ---- Guild ----

bool SavedServerReward::GetContributionRewardedFlag(int weeklyId) {
    // Weeks are compared by order, not for equality, so a week before the last rewarded one is
    // closed as well. This needs weekly ids that grow.
    return Block().guildContributionRewardId >= weeklyId;
}
bool SavedServerReward::SetGuildContributionReward(int weeklyId) {
    return !GetContributionRewardedFlag(weeklyId) && SetMark(Block().guildContributionRewardId, weeklyId);
}
void SavedServerReward::ResetContributionRewardForCheat() {
    // With the mark at 0, weeks with an id above 0 are open again.
    SetMark(Block().guildContributionRewardId, 0);
}

RewardStateType SavedServerReward::CheckFloorRewardReceived(int /*eventUniqueId*/, int floor) {
    // The event isn't compared, so floors stay closed until ResetAllTowerData empties the list.
    // Floor 0 has no reward and counts as received.
    return ReceivedIf(floor == 0 || Holds(Block().guildTowerFloors, floor));
}
bool SavedServerReward::SetGuildFloorReward(int /*eventUniqueId*/, int floor) {
    return floor != 0 && AddMark(Block().guildTowerFloors, floor);
}
bool SavedServerReward::SetGuildTowerClearCountReward(int /*eventUniqueId*/, int clearCount) {
    return AddMark(Block().guildTowerClearCounts, clearCount);
}
bool SavedServerReward::SetGuildTowerRankReward(int eventUniqueId) {
    // The mark is the event itself. The same event gives false, and another one takes its place.
    return SetMark(Block().guildTowerRankRewardId, eventUniqueId);
}
void SavedServerReward::ResetAllTowerData(const ServerEventDB& /*event*/) {
    // The mark of the rank reward stays, because it names its event and so can't close the reward
    // of another one.
    Block().guildTowerFloors.clear();
    Block().guildTowerClearCounts.clear();
    Block().UpdateDataToDB();
}

RewardStateType SavedServerReward::CheckOccupyItemRewardReceived(int /*eventUniqueId*/, int tableId) {
    // As with the floors, the list belongs to the current run and must be emptied by
    // ResetAllOccupyData when a new one begins.
    return ReceivedIf(tableId == 0 || Holds(Block().guildOccupyItems, tableId));
}
bool SavedServerReward::SetGuildOccupyItemReward(int /*eventUniqueId*/, int tableId) {
    return tableId != 0 && AddMark(Block().guildOccupyItems, tableId);
}
bool SavedServerReward::CheckOccupyRankRewardReceived(int eventUniqueId) {
    return Block().guildOccupyRankRewardId == eventUniqueId;
}
bool SavedServerReward::SetGuildOccupyRankReward(int eventUniqueId) {
    return SetMark(Block().guildOccupyRankRewardId, eventUniqueId);
}
void SavedServerReward::ResetAllOccupyData(const ServerEventDB& /*event*/) {
    // The rank mark is kept here too, for the same reason as in the tower.
    Block().guildOccupyItems.clear();
    Block().UpdateDataToDB();
}

bool SavedServerReward::CheckConquestRankRewardReceived(int eventUniqueId) {
    return Block().guildConquestRankRewardId == eventUniqueId;
}
bool SavedServerReward::SetGuildConquestRankReward(int eventUniqueId) {
    return SetMark(Block().guildConquestRankRewardId, eventUniqueId);
}

int SavedServerReward::GetGuildAttendReward() {
    return Block().guildAttendDate;
}
bool SavedServerReward::SetGuildAttendReward(int time) {
    // False means that this very time is already stored. Whether a day has passed since then is
    // for the caller to decide.
    return SetMark(Block().guildAttendDate, time);
}
int SavedServerReward::GetGuildHeartReqDate() {
    return Block().guildHeartReqDate;
}
bool SavedServerReward::SetGuildHeartReqDate(int time) {
    // Unlike the other marks, the same time again is no failure, so the result of SetMark is
    // dropped.
    SetMark(Block().guildHeartReqDate, time);
    return true;
}

// ---- Piggy bank ----

void SavedServerReward::ResetGatherData(const ServerEventDB& event) {
    auto& block = Block();
    // Id, score, step and purchases must change together, since the getters trust the id to tell
    // whose numbers these are.
    block.gatherUniqueId = event.UniqueId;
    block.gatherScore = block.gatherStep = 0;
    block.gatherPurchase.clear();
    block.UpdateDataToDB();
}
int SavedServerReward::GetGatherStep(int eventUniqueId) {
    // Numbers of another event read as 0, so a new event starts from the beginning even before the
    // reset.
    return eventUniqueId == Block().gatherUniqueId ? Block().gatherStep : 0;
}
int SavedServerReward::GetGatherScore(int eventUniqueId) {
    return eventUniqueId == Block().gatherUniqueId ? Block().gatherScore : 0;
}
int SavedServerReward::AddGatherScore(int /*eventUniqueId*/, int score) {
    auto& block = Block();
    // Added in 64 bits and kept from 0 to the highest int. A score of 30 with -50 added gives 0.
    block.gatherScore = int(std::clamp<int64_t>(int64_t(block.gatherScore) + score, 0, INT32_MAX));
    block.UpdateDataToDB();
    return block.gatherScore;
}
RewardStateType SavedServerReward::CheckPiggyPurchase(int eventUniqueId, int step) {
    // Steps take the place of table rows, so step 0 and a foreign event count as purchased.
    return CheckAttendance(Block().gatherUniqueId, Block().gatherPurchase, eventUniqueId, step);
}
bool SavedServerReward::SetPiggyPurchaseTime(int eventUniqueId, int step) {
    if (CheckPiggyPurchase(eventUniqueId, step) == Received) return false;
    Block().gatherPurchase.push_back({step, TimeStamp::GetServerNow()});
    Block().UpdateDataToDB();
    return true;
}
void SavedServerReward::ResetPiggyPurchaseTime(int step) {
    RemoveFirst(Block().gatherPurchase, step);
    Block().UpdateDataToDB();
}
bool SavedServerReward::SetGatherStep(int eventUniqueId, int step) {
    // Step, score and purchase are stored as one, so the bank can't move on without its purchase
    // being marked. The result is that of the transaction; a step that was already marked doesn't
    // make it false.
    return Transaction([&] {
        Block().gatherStep = step;
        Block().gatherScore = 0;
        Block().UpdateDataToDB();
        SetPiggyPurchaseTime(eventUniqueId, step);
    });
}
void SavedServerReward::SetPiggyBack(int step, int score) {
    auto& block = Block();
    block.gatherStep = step;
    block.gatherScore = score;
    // Set to step 2, the bank loses the purchase mark of step 3, and marks of other steps stay.
    RemoveFirst(block.gatherPurchase, step + 1); // The bank is open at this step, and the next one isn't bought yet.
    block.UpdateDataToDB();
}

// ---- Of the block ----

RewardStateType SavedServerReward::CheckClearRewardReceived(int /*eventUniqueId*/, int clearCount) const {
    // These two read the block they are called on, while the static checks look up the current
    // block first.
    return ReceivedIf(Holds(guildTowerClearCounts, clearCount));
}
RewardStateType SavedServerReward::CheckRankRewardReceived(int eventUniqueId) const {
    return ReceivedIf(guildTowerRankRewardId == eventUniqueId);
}

// The pointer leads into this block and is null for a type without a list, so it must be tested
// and not be kept longer than the block.
const std::vector<std::string>* SavedServerReward::GetGuildTimeCheckList(TimeCheckListType type) const {
    switch (type) {
    case TimeCheckListType::GetPassPresent: return &getPassPresents;
    case TimeCheckListType::ShopPassPresent: return &shopPassPresents;
    case TimeCheckListType::ShopGuildPresent: return &shopGuildPresents;
    case TimeCheckListType::PurchaseItems: return &purchaseItems;
    default: return nullptr;
    }
}
bool SavedServerReward::CheckTimeTargetSame(TimeCheckListType type, std::string_view value1, std::string_view value2) {
    switch (type) {
    case TimeCheckListType::GetPassPresent:
    case TimeCheckListType::ShopPassPresent:
    case TimeCheckListType::ShopGuildPresent: return value1 == value2;
    // For purchases only the part before the colon counts: "7:100" and "7:200" are the same
    // target. The other lists need the whole text to match.
    case TimeCheckListType::PurchaseItems: return Text::Cut(value1, ":").first == Text::Cut(value2, ":").first;
    default: return false;
    }
}
std::string SavedServerReward::GetTimeCheckTargetKey(int time, const std::string& requesterId) {
    // The requester comes first, so that cutting the key at the colon gives the id back. "ann" at
    // 500 becomes "ann:500".
    return fmt::format("{}:{}", requesterId, time);
}

void SavedServerReward::TakeDifference(SavedBlock& /*serverData*/) {
    // The service's copy isn't even compared; this block is written again as it stands.
    UpdateDataToDB(); // Marks of this device win over those of the service.
}
}

// Builds the claim for one reward: isOpen tells whether it can still be received, and mark records
// that it was. Both are functions that read the block when they are called, so a claim made early
// still sees later changes. What row means depends on the log type: a week, a floor, a table row
// or a count.
Rewards::Claim Rewards::ClaimOfService(MorvLogType logType, int run, int row) {
    using Server = UserData::SavedServerReward;
    const auto claim = [&](auto isOpen, auto mark) {
        // The mark is copied into the new function, because the claim outlives this call. These
        // marks don't need the lines that were granted.
        return Claim{.logType = logType, .isOpen = isOpen, .mark = [mark](const RewardLines&) { mark(); }};
    };
    // The run is the mark: without one the reward could be claimed for ever.
    const auto claimOfRun = [&](RewardStateType (*check)(), bool (*set)(int)) {
        const auto mark = [=](const RewardLines& lines) {
            // The set method returns true only for a new mark, so marking twice doesn't log the
            // reward twice.
            if (set(run)) ClientLogManager::WriteRewardInfoLog(row, run, RewardTexts::FormatItems(lines), logType);
        };
        return Claim{.logType = logType,
                     .isOpen = [=] { return run > 0 && check() != RewardStateType::Received; },
                     .mark = mark};
    };
    // States other than Received count as open.
    const auto isNew = [](RewardStateType state) { return state != RewardStateType::Received; };
    switch (logType) {
    case MorvLogType::GuildContributionReward:
        // The row is the weekly id here, and the run isn't used.
        return claim([=] { return !Server::GetContributionRewardedFlag(row); },
                     [=] { Server::SetGuildContributionReward(row); });
    case MorvLogType::IngameClearTowerBonus:
        return claim([=] { return isNew(Server::CheckFloorRewardReceived(run, row)); },
                     [=] { Server::SetGuildFloorReward(run, row); });
    case MorvLogType::GuildOccupyItemFoothold:
        return claim([=] { return isNew(Server::CheckOccupyItemRewardReceived(run, row)); },
                     [=] { Server::SetGuildOccupyItemReward(run, row); });
    case MorvLogType::WeeklyAttendReward:
        return claim([=] { return isNew(Server::CheckWeeklyAttendReceived(run, row)); },
                     [=] { Server::SetWeeklyAttendReward(run, row); });
    case MorvLogType::MonthlyAttendReward:
    case MorvLogType::MonthlyAttendBonusReward:
        // The bonus shares the list of the monthly rewards, so its rows need table ids that differ
        // from theirs.
        return claim([=] { return isNew(Server::CheckMonthlyAttendReceived(run, row)); },
                     [=] { Server::SetMonthlyAttendReward(run, row); });
    case MorvLogType::AccountLoginReward:
        // The row is the number of goods, which becomes the mark. A row of 0 would leave no mark,
        // so it is closed from the start.
        return claim([=] { return row > 0 && isNew(Server::CheckLoginReceived()); },
                     [=] { Server::SetLoginReward(row); });
    case MorvLogType::PrereserveReward:
        return claimOfRun(&Server::CheckPreReserveReceived, &Server::SetPreReserveReward);
    case MorvLogType::PlayReward1: return claimOfRun(&Server::CheckPlayReceived, &Server::SetPlayReward);
    case MorvLogType::PlayReward2: return claimOfRun(&Server::CheckPlayReceived2, &Server::SetPlayReward2);
    // A log type unknown here gives a claim that is never open and marks nothing.
    default: return claim([] { return false; }, [] {}); // Rewards of other themes have their own ClaimOf.
    }
}
