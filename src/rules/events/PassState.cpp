/*
 * Answers questions about the season pass by joining three sources: the running event from
 * ServerEvents, the player's saved block, and the run id of the last purchase in UserData. The
 * block can still hold an earlier run while the next one is on, so the two are compared by run id
 * before the block is taken for the current pass. Without a running event the current id and group
 * read as 0. SetCurrentJoined is the one function here that changes the player's data.
 */
#include "rules/events/PassState.h"
#include "rules/events/EventRules.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"
#include "tables/Character.h"
#include "tables/EventFormType.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/TimeStamp.h"

namespace Passes {
bool IsOpen() {
    return UserData::GetMaxStageId() >= TableManager::GetConstInt(ConstKey::PassOpenStage);
}
const ServerEventDB* GetCurrentEvent() {
    return ServerEvents::GetRunning(int(ServerEventKind::Pass));
}
int GetCurrentUniqueId() {
    const auto* event = GetCurrentEvent();
    return event ? event->UniqueId : 0;
}
int GetCurrentGroup() {
    const auto* event = GetCurrentEvent();
    return event ? event->Group : 0;
}

UserData::SavedPassEvent* GetSaved() {
    return UserData::SavedPassEvent::GetSavedPassEvent(int(ServerEventKind::Pass));
}
int GetSavedGroup() {
    const auto* pass = GetSaved();
    return pass ? pass->eventGroup : 0;
}
const Table::tb_Pass* GetSavedRow() {
    return Table::Pass.TryGetPassByGroup(GetSavedGroup());
}
UserData::SavedPassEvent* GetRunningSaved() {
    return GetCurrentEvent() ? GetSaved() : nullptr;
}
int GetRunningSavedGroup() {
    const auto* pass = GetRunningSaved();
    return pass ? pass->eventGroup : 0;
}

bool IsRunningUniqueId(int uniqueId) {
    const auto* event = GetCurrentEvent();
    return event && event->UniqueId == uniqueId;
}
bool IsCurrentPurchased() {
    return IsRunningUniqueId(UserData::GetPassUniqueId());
}
bool IsHeldPurchased() {
    const auto* pass = GetSaved();
    return pass && pass->id == UserData::GetPassUniqueId();
}
bool IsBoughtUntil(int time) {
    // Without a purchase the stored time is 0, which would otherwise pass for a time of 0.
    return UserData::GetPassTime() != 0 && UserData::GetPassTime() >= time;
}
bool IsCurrentJoined() {
    const auto* pass = GetRunningSaved();
    return pass && IsRunningUniqueId(pass->id) && pass->CheckJoin();
}
void SetCurrentJoined() {
    auto* pass = GetRunningSaved();
    // The ids must match, or the join would be marked on the block of an earlier run.
    if (pass && IsRunningUniqueId(pass->id)) pass->SetJoin();
}

bool IsEndedUnrewarded() {
    const auto* pass = GetSaved();
    const int64_t now = TimeStamp::GetServerNow();
    // The test of the start keeps out a run that lies in the future, as after the clock was set
    // back.
    return pass && pass->id != 0 && now >= pass->startTime && now >= pass->endTime && !pass->CheckRewarded();
}
bool HasCoinsFromOther() {
    const auto* pass = GetSaved();
    // With no pass running the current id is 0, so coins of a held run with another id count here
    // too.
    return pass && UserData::GetPassCoin() > 0 && pass->id != GetCurrentUniqueId();
}
bool IsQel() {
    // The held block decides before the running event, so the look stays that of the player's own
    // pass.
    return IsQelGroup(GetSaved() ? GetSavedGroup() : GetCurrentGroup());
}
std::string GetAtlasName(EventFormType form) {
    return fmt::format("Pass{}{}", IsQel() ? "Qel" : "Battle", EnumText(form));
}
bool IsStaleBlock() {
    // Run id and group must both differ. A block of group 7 is stale while a run of group 8 is on,
    // or when none is; a block of group 120 isn't, being above 99.
    const auto* pass = GetSaved();
    return pass && pass->id != GetCurrentUniqueId() && pass->eventGroup != GetCurrentGroup() &&
           !IsQelGroup(pass->eventGroup);
}

// ---- What a bought pass gives ----

int GetMaxHeart(int passUniqueId) {
    // The purchase raises the limit just while its run is on; afterwards the same id gives the
    // ordinary one.
    return TableManager::GetConstInt(IsRunningUniqueId(passUniqueId) ? ConstKey::MaxHeartWithPass : ConstKey::MaxHeart);
}
int GetCurrentMaxHeart() {
    return GetMaxHeart(UserData::GetPassUniqueId());
}

int GetTrialCharacterId() {
    const auto* pass = IsCurrentPurchased() ? GetSavedRow() : nullptr;
    return pass ? pass->TrialCharacterId : 0;
}
bool IsTrialCharacter(int characterId) {
    const auto* row = Table::Character.TryGetCharacterById(characterId);
    return row && IsCurrentPurchased() && row->ReferenceId == GetTrialCharacterId();
}

// ---- As the logs tell it ----

int GetPurchaseLogState() {
    return IsCurrentPurchased() ? 1 : 2;
}
int GetPassBlockOwnState(const UserData::SavedPassEvent& pass) {
    return pass.id == UserData::GetPassUniqueId() ? 1 : 2;
}
std::string GetEndDateText() {
    const auto* event = GetCurrentEvent();
    return event ? ServerEvents::FormatDate(event->EndTime) : Texts::DefaultText;
}
}
