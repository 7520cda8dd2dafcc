/*
 * Works out from a repeating schedule which events run today and passes them to
 * ServerEvents::Apply as messages. Feed keeps the schedule, sets a timer for the next midnight,
 * saves title events to the local preferences, and then applies the other events in one
 * transaction. After each event the player joins its ranking, if it has one. At the end all
 * unsynced rows are marked as seen, as no service answers for them. When the timer runs out, the
 * same schedule is fed again.
 */
#include "rules/service/LocalSchedule.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/content/TextAsset.h"
#include "protocol/PEventModel.pb.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"
#include "rules/service/EventRuns.h"
#include "tables/League.h"
#include "userdata/UserData.h"
#include "util/LocalPrefs.h"
#include "util/TimerManager.h"
#include "util/TimeStamp.h"

namespace LocalSchedule {
namespace {
// Nothing if there is no run now.
std::optional<PMServerEvent> FindRun(const Entry& entry) {
    int year = 0, month = 0, day = 0;
    if (std::sscanf(entry.firstDay.c_str(), "%d-%d-%d", &year, &month, &day) != 3) {
        Log::Error("schedule of content {}: expected a day like 2026-01-07, found '{}'", entry.contentId,
                   entry.firstDay);
        return {};
    }
    const std::chrono::sys_days first = std::chrono::year(year) / month / day;
    const auto today = std::chrono::floor<std::chrono::days>(TimeStamp::GetServerDateTime());
    const int daysSince = int((today - first).count());
    // For a first day of 2026-01-07, 3 days long and repeated every 7, 2026-01-15 is day 8, and 8
    // % 7 = 1 lies within the run. On 2026-01-17 the rest is 3, so there is none. The check of
    // everyDays must stand before the division, which would fail on 0.
    if (daysSince < 0 || entry.everyDays < 1 || daysSince % entry.everyDays >= entry.days) return {};

    // In the same example 8 / 7 gives run 1, which lasts from 2026-01-14 to the start of
    // 2026-01-17.
    const int run = daysSince / entry.everyDays;
    const int64_t start = TimeStamp::ToUnixSeconds(first + std::chrono::days(run * entry.everyDays));
    const int64_t end = start + int64_t(entry.days) * TimeStamp::SecondsPerDay;
    PMServerEvent event;
    // Each run has its own id, counted from 1, by which ServerEvents::Apply tells a new run from a
    // repeated announcement.
    event.set_id(run + 1);
    event.set_contentid(entry.contentId);
    event.set_key(entry.key != 0 ? entry.key : entry.contentId);
    if (!entry.groups.empty()) event.set_group(entry.groups[size_t(run) % entry.groups.size()]);
    event.set_starttime(start);
    event.set_endtime(end);
    event.set_closetime(end);
    event.set_questfinishtime(end);
    event.set_shopfinishtime(end);
    return event;
}

// The service puts each player into a ranking; here they are alone in it.
void JoinRanking(const PMServerEvent& event, int leagueGrade) {
    const auto* ranking = UserData::SavedRankEvent::GetSavedRankEvent(event.contentid());
    // Feed comes by every day, also in the middle of a run. Only a ranking that belongs to this
    // run and has no reward state yet is joined.
    if (!ranking || ranking->id != event.id() || ranking->GetRewardState() != EventProgressType::None) return;
    const bool isLeague = event.contentid() == int(ServerEventKind::AllClearRank);
    const std::string key =
        isLeague ? UserData::SavedRankEvent::MakeLeagueKey(leagueGrade, event.id())
                 : UserData::SavedEvent::GetRankKey(event.contentid(), UserData::GetNation(), event.starttime());
    ServerEvents::JoinRank(event.id(), event.key(), key, int(event.endtime()));
}

// A player who cleared a stage in the last league came first there, and moves up.
int ChooseNextLeagueGrade() {
    const auto* league = UserData::SavedRankEvent::GetSavedRankEvent(int(ServerEventKind::AllClearRank));
    const auto* grade = league ? Table::LeagueGrade.TryGetLeagueGradeByGrade(league->GetLeagueGrade()) : nullptr;
    // Without an earlier league, or with a grade that the table lacks, the player starts here. At
    // the top, where NextGrade is 0, they keep their grade.
    if (!grade) return int(LeagueGrade::NewBronze);
    const bool goesUp = league->score1 > 1 && grade->NextGrade != 0;
    return goesUp ? grade->NextGrade : grade->Grade;
}

Entries current;

void FeedAgain(int64_t remaining) {
    // The timer also ticks while time remains; only a negative rest means that the new day has
    // begun.
    if (remaining < 0) Feed(current);
}
}

void ConfirmBlocks() {
    for (const SyncDataDB& row : UserData::GetUnsyncedRows()) UserData::SetServerSeq(row.Key, row.ClientSeq);
}

void Feed(const Entries& schedule) {
    // FeedAgain passes this very object, and assigning it to itself leaves it unchanged.
    current = schedule;
    TimerManager::SetTimer(TimerManager::KeySchedule, TimeStamp::GetTomorrowStart()).RegisterTickCallback(FeedAgain);
    for (const Entry& entry : schedule.titles)
        if (const auto event = FindRun(entry))
            LocalPrefs::SaveTitleEvent(event->group(), event->starttime(), event->endtime());
    UserData::Transaction([&] {
        // Must be read before the loop: a new league run takes over the block that still holds the
        // last score and grade.
        const int leagueGrade = ChooseNextLeagueGrade();
        for (const Entry& entry : schedule.events) {
            const auto event = FindRun(entry);
            if (!event) continue;
            ServerEvents::Apply(*event);
            JoinRanking(*event, leagueGrade);
        }
        // Stands last so that the rows changed by the events above are confirmed as well.
        ConfirmBlocks();
    });
}

void Feed() {
    const auto text = Content::Load<TextAsset>("Table/ServerEvents");
    // If the text is missing or cannot be parsed, nothing is announced and no timer is set.
    if (const auto schedule = text ? TryFromJson<Entries>(text->Text()) : std::nullopt) Feed(*schedule);
}
}
