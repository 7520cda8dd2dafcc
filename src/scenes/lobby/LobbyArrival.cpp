/*
 * Plays what is due after the lobby opens, as a chain of coroutines. Run goes through tables of
 * steps, and Take waits for a free lobby, asks the step's condition and then awaits its process,
 * so each condition sees what the steps before it have changed. After a play the steps about its
 * outcome come first, because they read IngameState::Outcome, which Run then partly resets. The
 * general steps follow in a fixed order. A failing step is logged and the next one goes on, while
 * a cancelled token ends the whole chain.
 */
#include "scenes/lobby/LobbyArrival.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Log.h"
#include "rules/events/NoticeSeenTracker.h"
#include "rules/events/PassState.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEventManager.h"
#include "rules/events/ServerMessages.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedChoice.h"
#include "rules/passes/PassSettlement.h"
#include "rules/plays/StageClear.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedZone.h"
#include "rules/tutorial/TutorialTriggers.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "scenes/lobby/Names.h"
#include "scenes/lobby/StoryPopups.h"
#include "scenes/passes/PassPopups.h"
#include "scenes/rewards/PopupBaseReward.h"
#include "tables/Zone.h"
#include "ui/FigureObject.h"
#include "ui/Notices.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "userdata/UserData.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"

namespace LobbyArrival {
namespace {
constexpr int StepMs = 150;  // Milliseconds between two looks.
constexpr int EachFrame = 0; // For what follows a popup, or the map would flash between two that cover it.
constexpr float StarSeconds = 0.3f, Margin = 0.1f;

bool IsFromTitle() {
    return SceneLoadingManager::GetInstance().IsFromTitle();
}

// ---- Waits: each ends with the lobby free ----

Async UntilFree(Visit visit) {
    // With the hud gone this stays false, so the wait can then end through the token alone.
    // Whatever follows it may count on a hud.
    const auto isFree = [hud = visit.hud] { return hud && LobbyScene::IsFree(); };
    return WaitUntilAsync(isFree, StepMs, visit.token);
}
Async Pause(float seconds, Visit visit) {
    co_await DelayAsync(Maths::Round(seconds * 1000), visit.token);
    co_await UntilFree(visit);
}
// A popup that is not open passes the first wait at once, so callers may name one that perhaps did
// not open.
Async UntilClosed(PopupId popup, Visit visit) {
    co_await WaitUntilAsync([popup] { return !PopupScene::IsActive(popup); }, EachFrame, visit.token);
    co_await UntilFree(visit);
}
using Flag = std::shared_ptr<bool>; // A callback sets it, whatever happens.
// The flag is shared by the callback and the waiter, so a callback that comes after a cancelled
// wait still writes to living memory.
Async UntilSet(Flag flag, Visit visit) {
    const auto isSet = [flag] { return *flag; };
    co_await WaitUntilAsync(isSet, EachFrame, visit.token);
    co_await UntilFree(visit);
}

// ---- What the last play has brought ----

bool HasEventRewards() {
    return ServerEventManager::HasEventRewards() || IngameState::Outcome.albumPieceId != 0;
}
Async ShowEventRewards(Visit visit) {
    visit.hud->PlayEventRewards();
    // A missing hud counts as over here, and the wait for a free lobby below then deals with it.
    const auto isOver = [hud = visit.hud] { return !hud || !hud->IsEventRewardPlaying(); };
    co_await WaitUntilAsync(isOver, StepMs, visit.token);
    // Cleared once the playing is over. A visit cancelled before this leaves the rewards standing.
    ServerEventManager::ClearEventRewards();
    co_await UntilFree(visit);
}

bool IsOnDayMap() {
    return IngameState::CurrentType != IngameType::League && !UserData::IsNightMode();
}
Async AddStars(Visit visit) {
    LobbyScene& lobby = *LobbyScene::GetInstance();
    // A failure saddens the animal at the furthest stage only; losing a replay of an older one
    // brings no reaction.
    const bool isReached = UserData::GetCurrentStageId() == UserData::GetMaxStageId();
    if (IngameState::Outcome.clearedMaxStage)
        lobby.PlayFigureReaction(CharacterAniState::Side_Happy);
    else if (IngameState::Outcome.result == StageResult::Fail && isReached)
        lobby.PlayFigureReaction(CharacterAniState::Side_Sad);
    const int stars = visit.hud->PlayStarGain();
    // Without a newly cleared furthest stage there is no walk, so there is nothing to wait for.
    if (!IngameState::Outcome.clearedMaxStage) co_return;
    // The animal walks on once it has rejoiced, and all new stars have flown. Its words may stay a little longer.
    const float joy = lobby.GetFigureAnimationDuration(CharacterAniState::Side_Happy);
    // Three stars take 0.9 seconds. With a joy of 0.5 the pause is 1.0 seconds, with a joy of 1.5
    // it is 1.6.
    co_await Pause(std::max(float(stars) * StarSeconds, joy) + Margin, visit);
    // Fetched anew, since the reference from before the pause may be stale.
    LobbyScene::GetInstance()->WalkFigureToNextStage();
}

// League plays count here too, as IsOnDayMap is false for them. A result of None means that
// nothing was played.
bool IsBackFromNight() {
    return IngameState::Outcome.result != StageResult::None && !IsOnDayMap();
}
Async ReactToNight(Visit visit) {
    co_await NextFrameAsync(visit.token);
    co_await UntilFree(visit);
    const bool isCleared = IngameState::Outcome.result == StageResult::Success;
    // None was ruled out by the step's condition, so all that is not a success gets the sad
    // reaction.
    const auto reaction = isCleared ? CharacterAniState::Side_Happy : CharacterAniState::Side_Sad;
    LobbyScene::GetInstance()->PlayFigureReaction(reaction);
}

// ---- A finished zone ----

int FindZoneWithGift() {
    // After a play the id was noted on the way; after a start the saved zones are searched. The
    // first match wins, so one visit hands out one zone's gift, and 0 stands for none.
    if (!IsFromTitle()) return PlayState::PendingZoneRewardId;
    for (const auto* zone : UserData::SavedZone::GetAllZoneInfo())
        if (zone->HasUnclaimedReward()) return zone->id;
    return 0;
}

bool areChoicesRefused = false; // Players who leave them for later are asked at the next visit.
bool HasChoices() {
    return !areChoicesRefused && !UserData::GetPendingChoices().empty();
}

// Friends among the gifts introduce themselves, and the player makes the choices that are left.
void ShowFriends(RewardLines lines) {
    // The list is a copy, so the caller's lines stay whole. It is opened even when nothing is left
    // in it, which AskForChoices relies on.
    std::erase_if(lines, [](const RewardInfo& line) { return line.type != DataGroupType::Character; });
    RewardResults::Open(RewardResultFormType::Default, "", "", DataGroupType::None, 0, lines, false, {});
}
Async UntilFriendsShown(Visit visit) {
    const auto isOver = [] { return !RewardResults::IsRunning(); };
    co_await WaitUntilAsync(isOver, EachFrame, visit.token);
    co_await UntilFree(visit);
    // Choices still open after the results count as refused. If this ran after a zone's gift, the
    // later SelectPiece step therefore does not ask a second time.
    areChoicesRefused = HasChoices();
}
Async AskForChoices(Visit visit) {
    ShowFriends({});
    return UntilFriendsShown(visit);
}

// ---- The first look at a new zone ----

const Table::tb_Zone* FindNewZone() {
    // New is the zone of the furthest stage whose saved record has not been entered. Without a
    // table row or a record there is none.
    const auto* zone = Table::Zone.TryGetZoneByStage(UserData::GetMaxStageId());
    const auto* block = zone ? UserData::SavedZone::GetSavedZone(zone->Id) : nullptr;
    return block && !block->enter ? zone : nullptr;
}
void LookAtNewZone() {
    const auto* zone = FindNewZone();
    if (!zone) return;
    // Marked before the camera starts, so the ZoneEnter step finds nothing new when LeaveZone has
    // already shown the zone.
    UserData::SavedZone::GetSavedZone(zone->Id)->UpdateEnterState();
    const bool isAfterPlay = !IsFromTitle() && IngameState::Outcome.result != StageResult::None; // It has been seen.
    // The flight is for players who stand exactly at the zone's first stage. With StartStage 41
    // and a furthest stage of 42, the zone is marked as entered without one.
    if (!isAfterPlay && zone->PlayZoneEnter && UserData::GetMaxStageId() == zone->StartStage)
        LobbyScene::GetInstance()->PlayZoneEnterCamera({});
}

bool HasFinishedZone() {
    return FindZoneWithGift() > 0;
}
Async LeaveZone(Visit visit) {
    // Must be read before the claim, because after a start the search goes by unclaimed rewards
    // and would no longer find this zone.
    const auto* zone = Table::Zone.TryGetZoneById(FindZoneWithGift());
    const bool isGiven = IsFromTitle() || !UserData::IsNightMode(); // After a night the gift waits for the next start.
    if (zone && isGiven) {
        const auto lines = Rewards::ClaimReward(
            Rewards::ClaimOf(*zone), {zone->DataGroupTypeClear, zone->RewardIdClear, zone->RewardCountClear});
        // A claim that yields nothing opens no popup, but the move to the next zone still takes
        // place.
        if (lines && !lines->empty()) {
            // The friends follow at once, or the map's music would begin for a moment.
            const Action showFriends = [lines = *lines] { ShowFriends(lines); };
            if (auto* popup = PopupScene::OpenOrGoOn<PopupBaseReward>(PopupId::BaseReward, showFriends, true))
                popup->SetupWithRewards(PopupBaseReward::RewardKind::ZoneClear, zone->RewardIdClear, *lines,
                                        zone->Locale);
            co_await UntilClosed(PopupId::BaseReward, visit);
            co_await UntilFriendsShown(visit);
        }
    }
    // Reset even if the table has no such zone, or the stale id would bring this step back after
    // the next play.
    PlayState::PendingZoneRewardId = 0;
    if (!zone) co_return;
    // One stage on, but not past the furthest: 40 of 41 becomes 41, and 41 of 41 stays.
    UserData::SetCurrentStageId(std::min(UserData::GetCurrentStageId() + 1, UserData::GetMaxStageId()));
    // The flight begins while the cover still hides the map.
    const Action onLoaded = isGiven ? Action(&LookAtNewZone) : Action();
    // With the gift held back, the lobby reloads the current zone and skips the first look at a
    // new one.
    LobbyScene::GetInstance()->MoveToZone(isGiven ? PlayState::GetReachedZoneId() : PlayState::CurrentZoneId, onLoaded);
    co_await UntilFree(visit);
}

// ---- News ----

bool HasLesson() {
    return Tutorials::HasStageProgressTutorial();
}
Async StartLesson(Visit visit) {
    // The animal may still be on its walk from AddStars. At night, or without a lobby, there is no
    // walk to wait for.
    const auto hasArrived = [] {
        const auto* lobby = LobbyScene::GetInstance();
        return !lobby || UserData::IsNightMode() || !lobby->IsFigureWalking();
    };
    co_await WaitUntilAsync(hasArrived, StepMs, visit.token);
    co_await UntilFree(visit);
    LobbyScene::GetInstance()->HideStageSpeechBubble();
    Tutorials::RaiseStageProgressTriggers();
}

bool HasMessages() {
    return !ServerMessages::Messages.empty();
}
RewardLines RewardsOf(const MessageInfo& message) {
    RewardLines lines;
    for (const MessageChange& change : message.changes) {
        // A value that is no number loses its own line; the other rewards of the message are kept.
        if (const auto id = Text::ParseInt(change.value))
            lines.push_back({.type = change.type, .id = *id, .count = change.count});
        else
            Log::Error("message {}: '{}' is no reward", message.id, change.value);
    }
    return lines;
}
Async ShowMessages(Visit visit) {
    const LanguageType language = Language::GetLanguageType(LocalPrefs::GetLanguageCode());
    while (const MessageInfo* message = ServerMessages::TakeNextUnshownMessage()) {
        // Copied now, because the message may not outlive the wait, and the confirmation needs the
        // id after it.
        const int id = message->id;
        const MessageText* text = message->GetTextByLanguage(language);
        // Korean stands in for a missing translation. If that is missing too, the message is
        // logged and not shown.
        if (!text) text = message->GetTextByLanguage(LanguageType::Korean);
        if (text) {
            const auto isOver = std::make_shared<bool>(false);
            RewardResults::Open(RewardResultFormType::Event_ServerReward, text->title, text->text, DataGroupType::None,
                                0, RewardsOf(*message), false, [isOver] { *isOver = true; });
            co_await UntilSet(isOver, visit);
        } else
            Log::Error("message {} has no text in {}", id, EnumText(language));
        // Reached after the popup or after the missing text. A visit cancelled during the popup
        // leaves the message unconfirmed.
        ServerMessages::ConfirmMessage(id);
    }
}

// The game's own news, shown once, when the service has none.
void AddBuiltInNotice() {
    // Any entry in the list stops this, including the notice added by an earlier call, so it is
    // not added twice.
    if (!ServerMessages::Notifications.empty()) return;
    constexpr int64_t published = 1'704'067'200; // 2024-01-01.
    NotificationInfo notice;
    notice.id = -1;
    notice.startTime = published;
    notice.endTime = std::numeric_limits<int64_t>::max();
    notice.popUp = notice.comesOnce = true;
    // Covers the languages from 0 up to and including Hindi. One placed after it in the enum would
    // get no text and so no notice.
    for (int i = 0; i <= int(LanguageType::Hindi); ++i)
        notice.texts.push_back({.noticeId = notice.id,
                                .languageCode = std::string(Language::GetLanguageCode(LanguageType(i))),
                                .text = std::string(LobbyText::Welcome),
                                .updateTime = published,
                                .title = std::string(LobbyText::WelcomeTitle),
                                .isLocale = true});
    ServerMessages::Notifications.push_back(std::move(notice));
    ServerMessages::BuiltInNoticesAdded = true;
}
bool IsNoticeDue(const NotificationInfo& notice, LanguageType language) {
    const int64_t now = TimeStamp::GetServerNow();
    const NoticeText* text = notice.GetNoticeTextByLanguage(language);
    if (notice.comesOnce && NoticeSeenTracker::IsNoticeKnown(notice.id)) return false;
    // The start belongs to the period and the end does not. A text must also be newer than the
    // last showing: after one at 1000, a text of 900 stays away and one of 1100 comes.
    return text && notice.popUp && notice.startTime <= now && now < notice.endTime &&
           !NoticeSeenTracker::IsNoticeCheckedToday(text->noticeId, text->updateTime) &&
           text->updateTime > ServerMessages::NoticeShownTime;
}
Async ShowNotices(Visit visit) {
    AddBuiltInNotice();
    if (!ServerMessages::HasRunningNotice()) co_return;
    const LanguageType language = Language::GetLanguageType(LocalPrefs::GetLanguageCode());
    // A copy, because the list may change while a popup is open and the loop is waiting.
    const auto notices = ServerMessages::Notifications;
    for (const NotificationInfo& notice : notices) {
        if (!IsNoticeDue(notice, language)) continue;
        auto* popup = PopupScene::Open<PopupNotifyNotice>(PopupId::NotifyNotice, {}, true);
        // Leaves before the time of showing is noted, so the notices that are left remain due.
        if (!popup) co_return;
        // Noted before the wait, so a visit that is cut off does not bring the notice back.
        if (notice.comesOnce) NoticeSeenTracker::SetNoticeChecked(notice.id, 0, 0);
        popup->ShowNotice(notice);
        co_await UntilClosed(PopupId::NotifyNotice, visit);
    }
    ServerMessages::NoticeShownTime = TimeStamp::GetServerNow();
}

bool HasEndedPass() {
    return Passes::IsEndedUnrewarded();
}
Async ShowEndedPass(Visit visit) {
    // This may open either of two popups or none. Waiting for both covers each case, since a
    // closed one does not hold the wait up.
    SettleEndedPass();
    co_await UntilClosed(PopupId::BattlePassUnavailable, visit);
    co_await UntilClosed(PopupId::QelPassUnavailable, visit);
}

// ---- Stories ----

bool HasNewZone() {
    return FindNewZone();
}
Async ShowNewZone(Visit visit) {
    LookAtNewZone();
    co_await UntilFree(visit);
}

bool HasNightStory() {
    return PlayState::IsNightModeUnlocked() && !LocalPrefs::IsNightCookieShown() &&
           PlayState::IsAllNightStagesCleared();
}
Async ShowNightStory(Visit visit) {
    if (auto* popup = PopupScene::Open<PopupNightCookie>(PopupId::NightCookie, {}, true)) {
        // Set once the popup is open, so a failed opening is tried again at a later visit, and
        // before the story, so one that is cut off is not repeated.
        LocalPrefs::SetNightCookieShown(true);
        popup->StartStory();
        co_await UntilClosed(PopupId::NightCookie, visit);
    }
}
bool HasEpilogue() {
    return !LocalPrefs::IsEpilogueShown() && PlayState::IsPastLastOpenStage();
}
Async ShowEpilogue(Visit visit) {
    if (auto* popup = PopupScene::Open<PopupEpilogue>(PopupId::Epilogue, {}, true)) {
        // The same order as for the night's story: noted after the opening and before the start.
        LocalPrefs::SetEpilogueShown(true);
        popup->StartStory();
        co_await UntilClosed(PopupId::Epilogue, visit);
    }
}

// ---- The loop ----

struct Step {
    std::string_view name;
    bool (*canOpen)();
    Async (*process)(Visit);
};
// These need the stage that was just played, which is gone after a move.
constexpr Step FromStage[] = {{"EventHUD", HasEventRewards, ShowEventRewards},
                              {"AddStar", IsOnDayMap, AddStars},
                              {"ExitStage", IsBackFromNight, ReactToNight}};
// The contests of guilds bring no stars, and the animal stays where it is.
constexpr Step FromGuild[] = {{"EventHUD", HasEventRewards, ShowEventRewards}};
// Lessons refuse the popups of others, so they come first.
constexpr Step Always[] = {
    {"ZoneClear", HasFinishedZone, LeaveZone},  {"TutorialCheck", HasLesson, StartLesson},
    {"SelectPiece", HasChoices, AskForChoices}, {"ServerMessageCheck", HasMessages, ShowMessages},
    {"NoticeCheck", IsFromTitle, ShowNotices},  {"BattlePass", HasEndedPass, ShowEndedPass},
    {"ZoneEnter", HasNewZone, ShowNewZone},     {"NightCookie", HasNightStory, ShowNightStory},
    {"Epilogue", HasEpilogue, ShowEpilogue}};

Async Take(Step step, Visit visit) {
    // Waits before asking canOpen, since the answer may change while something else still holds
    // the lobby.
    co_await UntilFree(visit);
    try {
        if (step.canOpen()) co_await step.process(visit);
    } catch (const CancelledError&) {
        // Must pass through: a cancelled visit ends all steps, while the handler below gives up
        // just one.
        throw;
    } catch (const std::exception& error) {
        Log::Error("arrival in the lobby, {}: {}", step.name, error.what());
    }
}
}

Async Run(Visit visit) {
    // Reset for each visit, so choices refused last time are offered again.
    areChoicesRefused = false;
    const bool isFromGuild = IngameState::IsGuildType(IngameState::CurrentType);
    if (IsFromTitle())
        PlayState::PendingZoneRewardId = 0; // The zones themselves know whose present is still to come.
    else
        for (const Step& step : isFromGuild ? std::span<const Step>(FromGuild) : FromStage) co_await Take(step, visit);
    // Once all have reacted to it.
    IngameState::Outcome.clearedMaxStage = false;
    // A win has been dealt with, and LookAtNewZone would take it for a play and skip the flight. A
    // failure stays, and so does a win once the last open stage is passed.
    if (!PlayState::IsPastLastOpenStage() && IngameState::Outcome.result == StageResult::Success)
        IngameState::Outcome.result = StageResult::None;
    for (const Step& step : Always) co_await Take(step, visit);
    // Besides a free lobby, this makes sure that the hud used below still exists.
    co_await UntilFree(visit);
    visit.hud->FinishOpenSequence();
}

void SettleEndedPass() {
    const auto* pass = Passes::GetSaved();
    // A pass that is no longer open is settled. One that is still open gets its popup if it is
    // saved, and without a saved one nothing happens.
    if (!Passes::IsOpen())
        Passes::SettleEnded();
    else if (pass)
        PassPopups::OpenUnavailable(pass->eventGroup);
}
}
