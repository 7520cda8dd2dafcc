/*
 * Turns plays into lines of the client log: the start, the end, changes of gravity and bought
 * turns. WriteStageEnd closes a play, also for WriteUnfinishedStageClose; it has MakeStageResult
 * join the caller's facts with counters and the state of the play, then passes the record to
 * WriteStageEndLog. The start note in the user data tells whether a stage is running: the end
 * needs it and clears it. Day and night stages get start and end lines, other modes get none.
 */
#include "rules/plays/StageLog.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/LogColumns.h"
#include "rules/log/LogKeys.h"
#include "rules/plays/PlayNote.h"
#include "rules/quests/QuestRules.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "tables/Zone.h"
#include "userdata/UserData.h"
#include "util/BuildPatchInfo.h"
#include "util/GameIds.h"

namespace ClientLogManager {
using namespace Columns;

namespace {
constexpr const char *ClearedText = "True", *NotClearedText = "False";
}

void WriteStageStartLog(IngameType mode, const StageStartLogRecord& start) {
    // Holds the columns that both modes share; the calls below add those of their mode. Column
    // names are general, so what a column means is settled by the field it is paired with here.
    const auto write = [&](LogId kind, const auto&... columns) {
        Write(kind, columns..., entity_code = Entity::Stage, entity_id = start.stageId, entity_dbid = start.playKey,
              entity_grade = start.difficulty, entity_lv = start.zoneId, log_detail_code = start.clearedBefore,
              new_num1 = start.ticketCount, data_num1 = start.tryCount, data_str2 = start.startItems,
              target_account_id = start.modeCharacterId, target_num1 = start.modeCharacterLevel);
    };
    // A version code that isn't a number is logged as 0.
    if (mode == IngameType::Normal)
        write(LogId::StageStart, old_num2 = start.starCount,
              target_num2 = Text::ParseLong(BuildPatchInfo::GetAppVersionCode()).value_or(0),
              target_str1 = BuildPatchInfo::GetVersionWithBuildType());
    if (mode == IngameType::Night) write(LogId::NightStageStart);
}

namespace {
StageResultLogRecord MakeStageResult(IngameType mode, const StageEnd& end) {
    StageResultLogRecord result;
    result.stageId = end.stageId;
    result.playKey = IngameState::PlayKey;
    result.difficulty = int(IngameState::GetDifficulty());
    // The zone is looked up by the base id, so a night stage finds the zone of its day stage.
    result.zoneId = Table::Zone.GetZoneIdByStage(Stages::ToBaseId(end.stageId));
    result.remainingTurns = end.course.remainingTurns;
    result.turnsUsed = end.course.usedTurns;
    result.clearGold = end.clearGold;
    result.ticketCount = Stages::GetPlayTicketCount(mode);
    result.turnPurchaseCount = GetCounter(StageLogKeys::BuyTurn);
    result.gravityCount = GetCounter(StageLogKeys::GravityCount);
    result.playSeconds = GetCounter(StageLogKeys::PlayTime);
    result.missionPercent = GetMissionProgress(end.isCleared);
    result.specialChipText = IngamePlayStats::GetSpecialChipsLogText();
    result.itemUseText = IngamePlayStats::GetUsedItemsLogText();
    result.colourBlockText = end.course.brokenChips;
    result.zoneFlag = end.zoneFlag;
    result.resultCode = Stages::GetEndLogCode(end.isCleared, end.failure);
    result.clearStreak = end.clearStreak;
    // StageClear grants the character bonus before it ends the stage, so the flag covers that too.
    result.skillUsed = IngameState::Outcome.abilityApplied;
    // Night results leave here: score, stars, shuffles and combo keep their 0 and are still
    // written as columns.
    if (mode == IngameType::Night) {
        result.firstClearCode = ToLogFlag(end.isFirstClear);
        return result;
    }
    result.score = end.course.score;
    result.newStars = end.newStars;
    result.prevStarCount = end.prevStarCount;
    result.availableStars = PlayState::GetAvailableStarCount();
    result.shuffleCount = end.course.shuffleCount;
    result.maxCombo = end.course.maxCombo;
    return result;
}
}

bool WriteStageEnd(const StageEnd& end) {
    // The note works as a latch: the first call clears it, so a second end of the same play
    // returns false and adds no line.
    if (!UserData::HasIngameStartNote()) {
        Log::Debug("stage {} ends, but none had begun", end.stageId);
        return false;
    }
    AnalyticsEvents::SetCount(StageLogKeys::StageID, end.stageId);
    UserData::ClearIngameStartNote();
    AnalyticsEvents::SetCount(StageLogKeys::RemainTurn, end.course.remainingTurns);
    AnalyticsEvents::SetValue(StageLogKeys::StageClear, end.isCleared ? ClearedText : NotClearedText);
    AnalyticsEvents::SetCount(StageLogKeys::PlayTime, end.course.playSeconds);
    AnalyticsEvents::SetCount(StageLogKeys::ComboMin, end.course.minCombo);
    AnalyticsEvents::SetCount(StageLogKeys::ComboMax, end.course.maxCombo);
    AnalyticsEvents::SetCount(StageLogKeys::P_Score_Base, end.course.scoreBeforeBonus);
    AnalyticsEvents::SetCount(StageLogKeys::P_Score_Burst, end.course.bonusScore);
    WriteStageEndLog(IngameState::CurrentType, MakeStageResult(IngameState::CurrentType, end));
    UserData::WhenStored(&Clear);
    return true;
}

void WriteStageEndLog(IngameType mode, const StageResultLogRecord& result) {
    const auto write = [&](LogId kind, const auto&... columns) {
        Write(kind, columns..., log_detail_code = result.resultCode, entity_grade = result.difficulty,
              entity_lv = result.zoneId, old_str3 = result.score, use_num1 = result.clearGold,
              use_num2 = result.newStars, new_num1 = result.ticketCount, new_num2 = result.availableStars,
              data_num2 = result.gravityCount, data_num4 = result.shuffleCount, data_str1 = result.specialChipText,
              target_code = result.maxCombo, target_num1 = result.zoneFlag,
              target_num2 = Text::ParseLong(BuildPatchInfo::GetAppVersionCode()).value_or(0),
              target_name = result.clearStreak, data_num6 = ToLogFlag(result.skillUsed), entity_code = Entity::Stage,
              entity_id = result.stageId, entity_dbid = result.playKey, entity_num1 = result.remainingTurns,
              old_num1 = result.turnsUsed, data_num1 = result.turnPurchaseCount, data_num3 = result.playSeconds,
              data_num7 = result.missionPercent, data_str2 = result.itemUseText, data_str3 = result.colourBlockText);
    };
    // The column old_num2 differs by mode: the earlier star count by day, the first-clear code by
    // night.
    if (mode == IngameType::Normal)
        write(LogId::StageEnd, old_num2 = result.prevStarCount,
              target_str1 = BuildPatchInfo::GetVersionWithBuildType());
    if (mode == IngameType::Night) write(LogId::NightStageEnd, old_num2 = result.firstClearCode);
}

void WriteUnfinishedStageClose() {
    const auto note = UserData::GetIngameStartNote();
    // Nothing is written without a note, for a note without a stage, or for one that holds a win.
    // Closing a won stage here would clear its note, and the next start would find no win to
    // record.
    if (!note || note->stage == 0 || UserData::GetIngameWinNote()) return; // The next start records a win.
    // The course stays at its zeros, as the note holds nothing of it. Not cleared and with Close,
    // the stage gets result code 3 from GetEndLogCode. The mode comes from IngameState, not from
    // the note.
    StageEnd end;
    end.stageId = note->stage;
    end.failure = IngameFailureType::Close;
    WriteStageEnd(end);
}

int GetMissionProgress(bool isCleared) {
    // A win is 100 whatever IngameState says.
    return isCleared ? 100 : IngameState::GetMissionDonePercent();
}

void WriteGravityChangeLog(int gravity) {
    Write(LogId::StageGravityChange, entity_code = Entity::Stage, entity_id = Stages::GetPlayingId(),
          entity_dbid = Stages::GetPlayKey(), entity_grade = IngameState::GetDifficulty(), new_num2 = gravity);
}

// The currency count and the BuyTurn counter are read at the call, so the caller's order decides
// whether they include this purchase. Unlike the start and the end, this line doesn't depend on
// the mode.
void WriteIngameTurnLog(int turns, int price, int currencyId, const std::string& items) {
    Write(LogId::IngameTurn, entity_code = Entity::Stage, entity_id = Stages::GetPlayingId(),
          entity_dbid = Stages::GetPlayKey(), entity_grade = IngameState::GetDifficulty(), use_num1 = turns,
          use_num2 = price, new_num2 = RewardManager::GetCount(currencyId), data_num1 = currencyId,
          data_num2 = GetCounter(StageLogKeys::BuyTurn), data_num5 = Quests::GetGuildKeepGoingPoint(),
          data_num7 = IngameState::GetMissionDonePercent(), data_str2 = items);
}
}
