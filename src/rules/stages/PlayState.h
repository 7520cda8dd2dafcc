// The state that lobby, world map and stages share between scenes, and the counters that a stage result moves.
#pragma once

namespace PlayState {
constexpr int FirstZoneId = 10'001;
inline int PendingZoneRewardId = 0;            // The zone whose clear reward the lobby presents next.
inline int CurrentZoneId = 0;                  // The zone that the lobby shows by day.
inline bool LobbyNightMode = false;            // The setting that the lobby's shown zone belongs to.
inline bool MainCharacterChanged = false;      // True until the lobby has looked.
inline int LeagueNumber = 0, OccupyNumber = 0; // The number of the play that the HUD shows.

void Init();
void Reset(); // For another player.
void SetMaxStage(int stageId);
void AdvanceMaxStage();
void SetReachedZoneId(int zoneId);
void SetNightZoneId(int zoneId);

bool IsPastLastOpenStage(); // The player has cleared all there is.
int GetReachedZoneId();     // The zone of the highest stage reached.
int GetLastClearedZoneId(); // The zone of the stage below the highest reached.
int GetNightZoneId();       // The zone that the lobby shows by night.
bool IsNightModeUnlocked();

void RecountStars(); // From those of all stages.
int GetAvailableStarCount();
bool IsAllNightStagesCleared();
bool NeedsMoreNormalPlay(); // The night of a zone opens when one of its stages is cleared by day.
void KeepUnderThreeStars(int stageId, int stars);

// ---- After a play ----

void AddContinueClear();
void ResetContinueClear();
void AddContinueFailure();
void ResetContinueFailure();
void AddNightContinueClear();
void ResetNightContinueClear();
void AddContinueFailureNight();
void ResetContinueFailureNight();
void AddContinueFailureTower();
void AddContinueFailureOccupy();
void AddLeagueClear();
void ResetLeagueContinueClear();
void AddContinueFailureLeague();
void ResetContinueFailureLeague();
void AddPlayCountLeague();
}
