/*
 * Keeps the steps of the running play in one list in memory and, at its end, drops them and saves
 * just the result in the player's record.
 */
#include "server/StagePlayRecords.h"
#include "stage/IngameState.h"
#include "userdata/UserData.h"
#include "util/StageRules.h"

namespace ServerData {
void EnqueueStagePlayRecord(ingamePlayStateType state) {
    // Cleared before the push, so the Init entry is the first of the new play and nothing of the
    // last one remains.
    if (state == ingamePlayStateType::Init) StagePlayRecords.clear();
    // The stage id and play key are read at this moment, so both must be set before the call.
    StagePlayRecords.push_back({state, GameUtil::GetPlayingStageId(), IngameState::PlayKey});
}

void ClosePlayRecord() {
    StagePlayRecords.clear();
    PlayDB& play = UserData::GetPlayDB();
    // Reads the result as it is now, so it must be final before the record is closed. The
    // reference makes this change the player's own record, which is then saved.
    play.StageResult = int(IngameState::Result);
    UserData::SaveRecord(play);
}
}
