// The differences between the play modes: tickets, tries, stars, stage ids, and the codes that the logs use for them.
#pragma once
#include "protocol/Enums.h"
#include <optional>
#include <string>
#include <string_view>

enum class IngameFailureType { None, Turn, Out, Close, Crash };
namespace Table {
struct tb_IngameTurnPurchase;
struct tb_Zone;
}

namespace Stages {
int GetShownNumber(IngameType mode, int stageId); // Each kind of stages counts from 1.

// ---- Tickets: UnlimitedCount while a buff makes them free ----

int GetPlayTicketCount(IngameType mode);
bool CostsNoHeart(IngameType mode);
int GetItemCountOrUnlimited(int itemId);
int GetUnlimitedBuffRemainSec(int buffKind);
int GetModeTicketItemId(IngameType mode);
int GetFreeModeTickets(IngameType mode);
int GetPaidModeTickets(IngameType mode);
int GetTotalModeTickets(IngameType mode);
int GetModeTicketsForLog(IngameType mode);

// ---- Progress ----

int GetModeTryCount(IngameType mode, int stageId);
bool IsClearedInMode(IngameType mode, int stageId);
int GetStarCount(IngameType mode, int stageId);
int GetEarnedStars(int stageId, int stars); // The first stages teach the game, and give all their stars.
int GetZoneStarTier(int zoneId, int stars);
int GetMaxStageZoneId();
bool IsZoneNightCleared(int stageId);
std::optional<int> FindOpenNight(const Table::tb_Zone& zone); // The zone's next stage by night, if there is one.
bool HasNightToClear();                                       // In the zone that the lobby shows by night.
int GetCurrentNightZoneId();
bool IsNeitherNightNorLeague(IngameType mode);
int GetLeagueMinusTurns(int turns, int leagueLevel);

// ---- Codes and texts ----

bool IsDifficultyDefined(std::string_view difficulty);
std::string GetTurnPurchaseStarterText(const Table::tb_IngameTurnPurchase& row);
std::string GetActiveBoosterText();
int GetEndLogCode(bool isCleared, IngameFailureType failure);
int GetOccupyResultLogCode(OccupyResultType result, IngameFailureType failure);
constexpr int GetModeLogValue(IngameType /*mode*/) { // No mode has a value of its own for the logs.
    return 0;
}
int GetFootholdType(int footholdId);
}
