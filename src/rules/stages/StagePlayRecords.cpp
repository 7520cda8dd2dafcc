/*
 * Collects the states of the running play in memory, each with its stage and play key. Init drops
 * what an earlier play left behind; closing empties the list and saves only the outcome, as a
 * number, in the play record.
 */
#include "rules/stages/StagePlayRecords.h"
#include "rules/stages/IngameState.h"
#include "userdata/UserData.h"

namespace Stages {
void EnqueuePlayRecord(IngamePlayStateType state) {
    if (state == IngamePlayStateType::Init) PlayRecords.clear();
    PlayRecords.push_back({state, GetPlayingId(), IngameState::PlayKey});
}

void ClosePlayRecord() {
    PlayRecords.clear();
    PlayDB& play = UserData::GetPlayDB();
    play.StageResult = int(IngameState::Outcome.result);
    UserData::SaveRecord(play);
}
}
