// The stage being played, or played last: selected in the lobby, read by the board, and read back by the lobby after
// the return.
#pragma once
#include "protocol/Enums.h"
#include "rules/stages/MissionInfo.h"
#include "userdata/RewardInfo.h"
#include "util/Parsing.h"
#include <deque>

struct StageMapData;
namespace Table {
struct tb_GuildOccupy;
struct tb_IngameStage;
}

enum class StageResult { None, Success, Fail };
enum class StageMapVersion { None, Version1, Max }; // The rules that a map was made for.

// News that a play leaves for the lobby, which resets what it has shown.
struct PlayOutcome {
    StageResult result = StageResult::Fail;
    bool clearedMaxStage = false; // The lobby walks on to the next stage.
    int addedStars = 0;           // New stars, beyond the best result so far.
    int albumPieceId = 0;
    int nightClearedStageId = 0; // Won by night for the first time.
    bool abilityApplied = false;
    RewardLines abilityRewards;
};

namespace IngameState {
inline std::deque<MissionInfo> Missions; // StageMissionManager keeps them.
inline IngameType CurrentType = IngameType::None;
inline PlayOutcome Outcome{.result = StageResult::None}; // None until a stage was played.
inline bool IsStageShown = false;                        // A stage is the main screen, or about to be.
inline bool IsLessonPlaying = false;                     // Abilities rest during a lesson.
inline bool IsFree = false;                              // It began while hearts were endless.
inline int NightStageId = 0;                             // The lobby's start button plays it.
inline const Table::tb_GuildOccupy* OccupyRecord = nullptr;
inline FootholdType Foothold = FootholdType::None;
inline std::string PlayKey; // Connects everything that is stored about one play.

void SelectStage(int stageId);
void EnterStage(IngameType type, int stageId);
void ReselectCurrentStage(bool isFromTitle); // The lobby calls it when it opens.
bool CanEnterStageScene();
// Takes what SelectStage has found. Tests bring maps of their own.
void SetStage(const Table::tb_IngameStage* record, StageMapVersion version, std::shared_ptr<const StageMapData> map);

int GetStageId(); // 0 without a record.
const Table::tb_IngameStage* GetStageRecord();
StageMapVersion GetMapVersion();
const StageMapData* GetStageMap(); // Null if the stage can't be played.
bool IsReplay();                   // The stage was won before.
void SetReplay(bool isReplay);

void ResetResult();
void SetClearResult(StageResult result, bool clearedMax);
void SetAddedStars(int stars);

int GetModeSkinId(IngameType mode); // The friend who was chosen for the mode, or 0.
int GetModeSkinId();                // The one who plays.
int GetTurnCount();
StageDifficulty GetDifficulty();
int GetMissionDonePercent();
bool HasClearBonus();
bool IsNormalType();
bool IsGuildType(IngameType type);

int GetStarCount(int score);
std::string GetFixedChips();
std::string GetRandomChips();
int GetRandomChipCount();
Direction GetStartGravityType();
std::string GetGravityKind();
}

// The stage while it is the main screen. In the lobby the id is 0, and the key empty.
namespace Stages {
bool IsInIngameScene();
int GetPlayingId();
std::string GetPlayKey();
std::string MakePlayKey(); // For the next play.
}
