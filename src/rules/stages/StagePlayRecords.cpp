#include "rules/stages/StagePlayRecords.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/StageRules.h"
#include "userdata/UserData.h"

namespace ServerData {
void EnqueueStagePlayRecord(ingamePlayStateType state) {
    if (state == ingamePlayStateType::Init) StagePlayRecords.clear();
    StagePlayRecords.push_back({state, Stages::GetPlayingId(), IngameState::PlayKey});
}

void ClosePlayRecord() {
    StagePlayRecords.clear();
    PlayDB& play = UserData::GetPlayDB();
    play.StageResult = int(IngameState::Result);
    UserData::SaveRecord(play);
}
}
