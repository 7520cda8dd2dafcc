/*
 * Holds the questions about tickets, stage progress and play keys, and the codes for the log. Each
 * function runs NOT_BUILT() and returns the empty value of its type: 0, false or an empty string.
 * No parameter is read, so modes, stages and items all get the same answer.
 */
#include "util/StageRules.h"
#include "engine/base/Log.h"

namespace GameUtil {
int GetPlayTicketCount(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
// The 0 is the same for an item the player owns and for one he doesn't, so it tells nothing about
// the stock.
int GetItemCountOrUnlimited(int /*itemId*/) {
    NOT_BUILT();
    return {};
}
int GetUnlimitedBuffRemainSec(int /*buffKind*/) {
    NOT_BUILT();
    return {};
}
int GetModeTicketItemId(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetFreeModeTickets(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetPaidModeTickets(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
// Agrees with the free and the paid count, which are 0 as well, but isn't computed from them.
int GetTotalModeTickets(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetModeTicketsForLog(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetModeTryCount(IngameType /*mode*/, int /*stageId*/) {
    NOT_BUILT();
    return {};
}
bool IsStageClearedInMode(IngameType /*mode*/, int /*stageId*/) {
    NOT_BUILT();
    return {};
}
int GetStageStarCount(IngameType /*mode*/, int /*stageId*/) {
    NOT_BUILT();
    return {};
}
int GetZoneStarTier(int /*zoneId*/, int /*stars*/) {
    NOT_BUILT();
    return {};
}
int GetMaxStageZoneId() {
    NOT_BUILT();
    return {};
}
bool IsZoneNightCleared(int /*stageId*/) {
    NOT_BUILT();
    return {};
}
int GetCurrentNightZoneId() {
    NOT_BUILT();
    return {};
}
bool IsNeitherNightNorLeague(IngameType /*mode*/) {
    NOT_BUILT();
    return {};
}
int GetLeagueMinusTurns(int /*turns*/, int /*leagueLevel*/) {
    NOT_BUILT();
    return {};
}
// False, as from HasStageProgressTutorial, so the two give callers the same answer.
bool RaiseStageProgressTutorialTriggers() {
    NOT_BUILT();
    return {};
}
bool HasStageProgressTutorial() {
    NOT_BUILT();
    return {};
}
bool IsInIngameScene() {
    NOT_BUILT();
    return {};
}
// Returns 0 whether or not a stage is being played.
int GetPlayingStageId() {
    NOT_BUILT();
    return {};
}
std::string GetPlayKey() {
    NOT_BUILT();
    return {};
}
// Gives the same empty string at each call, as GetPlayKey does, so two plays can't be told apart
// by it.
std::string MakePlayKey() {
    NOT_BUILT();
    return {};
}
bool IsDifficultyDefined(std::string_view /*difficulty*/) {
    NOT_BUILT();
    return {};
}
std::string GetTurnPurchaseStarterText(const Table::tb_IngameTurnPurchase& /*row*/) {
    NOT_BUILT();
    return {};
}
std::string GetActiveBoosterText() {
    NOT_BUILT();
    return {};
}
// Success and every kind of failure share the code 0.
int GetStageEndLogCode(bool /*isCleared*/, IngameFailureType /*failure*/) {
    NOT_BUILT();
    return {};
}
int GetOccupyResultLogCode(occupyResultType /*result*/, IngameFailureType /*failure*/) {
    NOT_BUILT();
    return {};
}
int GetFootholdType(int /*footholdId*/) {
    NOT_BUILT();
    return {};
}
}
