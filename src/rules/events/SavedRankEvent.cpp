/*
 * Runs the player's side of a ranking: UpdateEventInfo begins a run, Join stores its key and end,
 * AddScore adds points, and SetRewarded closes it. The field step moves from None to Progress to
 * Received, and with redisKey, score1 and lastTime it decides whether the reward can be collected.
 * Step rewards are marked apart from that, in rewards and rewardRecords. A league's reward holds
 * up its next run until it is collected, so SetRewarded and UpdateEventInfo depend on each other
 * there.
 */
#include "engine/base/JsonRecord.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "protocol/PCommon.pb.h"
#include "rules/events/SavedEvents.h"
#include "tables/League.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "userdata/Reddots.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"
#include "util/ServerEventKind.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"
#include "util/Values.h"

namespace UserData {
namespace {
constexpr std::string_view LeagueKeyPrefix = "league";
// The number must stay below this factor, or it would run over into the grade.
constexpr int LeagueKeyGradeFactor = 10'000'000;
constexpr int NoGrade = 99;
}

SavedRankEvent::SavedRankEvent(const ServerEventDB& event) {
    Key = MakeSyncKey(Kind, event.ContentId); // UpdateEventInfo begins its first run.
}

SavedRankEvent* SavedRankEvent::GetSavedRankEvent(int eventId) {
    return FindBlock<SavedRankEvent>(eventId);
}

// ---- Runs ----

void SavedRankEvent::UpdateEventInfo(const ServerEventDB& event) {
    const auto content = ServerEventKind(event.ContentId);
    // Asked before SetEventInfo, as the answer needs the old run's id, key and score. An
    // uncollected league reward would be lost with the reset below.
    if (content == ServerEventKind::AllClearRank && CanReceiveReward(event.ContentId))
        return Log::Debug("league {} still has a reward to collect", id);

    SetEventInfo(event);
    redisKey.clear();
    score1 = score2 = rank = lastTime = joinTime = playTime = grade = 0;
    step = EventProgressType::None;
    rewards.clear();
    rewardRecords.clear();
    records.clear();
    UpdateDataToDB();
    AnnounceRun(content);
}

void SavedRankEvent::AnnounceRun(ServerEventKind content) {
    switch (content) {
    case ServerEventKind::RunningRank: return ClearRunningEventInfo();
    case ServerEventKind::Experiment: return AddReddot(ReddotType::Experiment, 0);
    case ServerEventKind::EventShop: return AddReddot(ReddotType::Eventshop, 0);
    case ServerEventKind::ExperimentNight: return AddReddot(ReddotType::ExperimentNight, 0);
    case ServerEventKind::StepReward: AddReddot(ReddotType::Stepreward, 0); return LocalPrefs::SetStepRewardFlag(false);
    default: return;
    }
}

void SavedRankEvent::Join(const std::string& rankKey, int endTime) {
    // A rank key must not be empty: an empty one means not joined, and the reward would stay out
    // of reach.
    redisKey = rankKey;
    lastTime = endTime;
    step = EventProgressType::Progress;
    joinTime = TimeStamp::GetServerNow();
    UpdateDataToDB();
}

void SavedRankEvent::AddScore(int score, int /*stage*/, const ServerEventDB& event) {
    score1 += Values::ClampDelta(score1, score, INT32_MAX);
    playTime = TimeStamp::GetServerNow();
    UpdateDataToDB();
    // For the league, the run id and the new total also go to the player's own league data, so
    // this comes after the addition.
    if (event.ContentId != int(ServerEventKind::AllClearRank)) return;
    SetLeagueUniqueId(event.UniqueId);
    SetLeagueScore(score1);
}

int SavedRankEvent::AddGrade() {
    ++grade;
    UpdateDataToDB();
    return grade;
}

// ---- The reward of the ranking ----

bool SavedRankEvent::HasEnded() const {
    // Before a join lastTime is 0 and this is true, which is why both callers test redisKey as
    // well.
    return TimeStamp::GetServerNow() >= lastTime;
}

bool SavedRankEvent::CanReceiveReward(int contentId) const {
    if (id < 1 || score1 < 1 || redisKey.empty() || step == EventProgressType::Received) return false;
    if (HasEnded()) return true;
    // RunningRank can be collected before the end, as soon as the score reaches the target; other
    // contents wait for lastTime.
    return contentId == int(ServerEventKind::RunningRank) &&
           score1 >= TableManager::GetConstInt(ConstKey::RunningRankTarget);
}

bool SavedRankEvent::CanReceiveRewardWithoutPlay() const {
    // Differs from CanReceiveReward in that a score of 0 is enough, and that no content can
    // collect early.
    return id >= 1 && !redisKey.empty() && step != EventProgressType::Received && HasEnded();
}

void SavedRankEvent::SetRewarded() {
    step = EventProgressType::Received;
    const auto content = ServerEventKind(eventId);
    if (content == ServerEventKind::RunningRank) redisKey.clear();
    // The record must be made before the scores are cleared below. Its first field takes the id of
    // the run, not that of the content.
    if (content == ServerEventKind::BlockMaking)
        records.push_back(ToJson(BlockEventInfo{id, redisKey, rank, score1, joinTime, TimeStamp::GetServerNow()}));
    if (content == ServerEventKind::RunningRank || content == ServerEventKind::BlockMaking) {
        score1 = score2 = rank = 0;
        // These two contents go on within the same run, so grade counts the rewards collected so
        // far.
        ++grade;
    }
    UpdateDataToDB();
    // By now step is Received, so UpdateEventInfo will let the next league in.
    if (content == ServerEventKind::AllClearRank) // The schedule announces the next league again: it was refused.
        TimerManager::SetTimer(TimerManager::KeySchedule, TimeStamp::GetServerNow());
}

void SavedRankEvent::ResetRewarded() {
    step = EventProgressType::Progress;
    UpdateDataToDB();
}

// ---- The rewards of its steps ----

bool SavedRankEvent::CheckIndexed(int index) const {
    return std::ranges::find(rewards, index) != rewards.end();
}

bool SavedRankEvent::SetIndexed(int index) {
    if (!AddMark(index, rewards, rewardRecords)) return false;
    UpdateDataToDB();
    return true;
}

void SavedRankEvent::ResetIndexed(int index) {
    if (RemoveMark(index, rewards, rewardRecords)) UpdateDataToDB();
}

void SavedRankEvent::SetRankKeyIndexed() {
    // The date in the key serves as the index, in the same list as the steps. A key without a date
    // gives 0 and marks nothing.
    if (const int date = TimeStamp::ParseDateKeyFromKey(redisKey)) SetIndexed(date);
}

bool SavedRankEvent::CheckRankKeyIndexed() const {
    const int date = TimeStamp::ParseDateKeyFromKey(redisKey);
    // A key without a date counts as marked, so that nothing seems left to collect.
    return date == 0 || CheckIndexed(date);
}

// ---- The league ----

std::string SavedRankEvent::MakeLeagueKey(int grade, int number) {
    // Grade 3 and number 42 give "league:30000042". The product is taken in 64 bits, as from grade
    // 215 on it would exceed an int.
    return fmt::format("{}:{}", LeagueKeyPrefix, int64_t(grade) * LeagueKeyGradeFactor + number);
}

int SavedRankEvent::GetLeagueGrade() const {
    const auto parts = Text::Split(redisKey, ":");
    // The division undoes MakeLeagueKey: 30000042 / 10000000 is 3.
    if (parts.size() == 2 && parts[0] == LeagueKeyPrefix)
        if (const auto number = Text::ParseLong(parts[1])) return int(*number / LeagueKeyGradeFactor);
    // In keys of four or more parts the grade is the fourth; 0 or text that isn't a number falls
    // through to NoGrade.
    if (parts.size() >= 4)
        if (const int number = Text::ParseInt(parts[3]).value_or(0)) return number;
    return NoGrade;
}

QuestConditionType SavedRankEvent::GetLeagueGradeQuestConditionType() const {
    const int leagueGrade = GetLeagueGrade();
    // This also catches NoGrade, if the table has no such row, before the value is used as a
    // LeagueGrade.
    if (!Table::LeagueGrade.TryGetLeagueGradeByGrade(leagueGrade)) return QuestConditionType::None;
    switch (LeagueGrade(leagueGrade)) {
    case LeagueGrade::NewGold: return QuestConditionType::LeagueGradeGold;
    case LeagueGrade::NewPlatinum: return QuestConditionType::LeagueGradePlatinum;
    case LeagueGrade::NewDia:
    case LeagueGrade::NewDia2:
    case LeagueGrade::NewDia3:
    case LeagueGrade::NewDia4:
    case LeagueGrade::NewDia5: return QuestConditionType::LeagueGradeDia;
    default: return QuestConditionType::None;
    }
}

// ---- For the service ----

PMRankEvent SavedRankEvent::GetRankPacketData() const {
    PMRankEvent message;
    message.set_eventuniqueid(id);
    message.set_eventid(eventId);
    message.set_rediskey(redisKey);
    message.set_score(score1);
    message.set_lasttime(lastTime);
    message.set_jointime(joinTime);
    return message;
}

void SavedRankEvent::TakeDifference(SavedBlock& serverData) {
    const auto& other = static_cast<SavedRankEvent&>(serverData);
    // Just the scores, the period and the group decide; a difference in step, grade or rewards
    // alone doesn't keep the local state. The cast relies on getting a block of the same class.
    if (score1 != other.score1 || score2 != other.score2 || startTime != other.startTime || endTime != other.endTime ||
        eventGroup != other.eventGroup)
        KeepLocalState();
}
}
