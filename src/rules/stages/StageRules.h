// What the play modes differ in: tickets, tries, stars, stage ids, and the codes that the logs use for them.
#pragma once
#include "protocol/Enums.h"
#include "util/GameIds.h"
#include <string>
#include <string_view>

enum class IngameFailureType { None, Turn, Out, Close, Crash };
namespace Table {
struct tb_IngameTurnPurchase;
}

namespace Stages {
int GetShownStageNumber(IngameType mode, int stageId); // each kind of stages counts from 1

// ---- Tickets: UnlimitedCount while a buff makes them free ----

int GetPlayTicketCount(IngameType mode);
int GetItemCountOrUnlimited(int itemId);
int GetUnlimitedBuffRemainSec(int buffKind);
int GetModeTicketItemId(IngameType mode);
int GetFreeModeTickets(IngameType mode);
int GetPaidModeTickets(IngameType mode);
int GetTotalModeTickets(IngameType mode);
int GetModeTicketsForLog(IngameType mode);

// ---- Progress ----

int GetModeTryCount(IngameType mode, int stageId);
bool IsStageClearedInMode(IngameType mode, int stageId);
int GetStageStarCount(IngameType mode, int stageId);
int GetZoneStarTier(int zoneId, int stars);
int GetMaxStageZoneId();
bool IsZoneNightCleared(int stageId);
int GetCurrentNightZoneId();
bool IsNeitherNightNorLeague(IngameType mode);
int GetLeagueMinusTurns(int turns, int leagueLevel);

// ---- The stage being played ----

bool IsInIngameScene();
int GetPlayingStageId();
std::string GetPlayKey();
std::string MakePlayKey();

// ---- Codes and texts ----

bool IsDifficultyDefined(std::string_view difficulty);
std::string GetTurnPurchaseStarterText(const Table::tb_IngameTurnPurchase& row);
std::string GetActiveBoosterText();
int GetStageEndLogCode(bool isCleared, IngameFailureType failure);
int GetOccupyResultLogCode(occupyResultType result, IngameFailureType failure);
constexpr int ToLogFlag(bool flag) {
    return flag ? 1 : 2;
}
int GetFootholdType(int footholdId);
}
