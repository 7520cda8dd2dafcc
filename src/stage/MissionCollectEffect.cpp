/*
 * Passes what was collected straight on, to the HUD's mission count or to the caller's callback.
 * The callback runs inside the call, so callers must be ready for it before they call.
 */
#include "stage/MissionCollectEffect.h"
#include "scenes/stage/StageSceneUI.h"

void MissionCollectEffect::FlyMissionTarget(const MissionInfo& mission, Vector3 /*from*/, std::string_view /*icon*/) {
    // Without a stage HUD nothing is counted here.
    if (auto* hud = StageSceneUI::GetInstance()) hud->UpdateMissionCount(mission, true, 0);
}
void MissionCollectEffect::FlyCoverToMission(const MissionInfo& /*mission*/, CoverContainer* /*cover*/,
                                             const Action& arrived) {
    arrived();
}
void MissionCollectEffect::FlyToPoint(Vector3 /*from*/, Vector3 /*to*/, std::string_view /*icon*/,
                                      std::string_view /*arrivalSound*/, const Action& arrived) {
    arrived();
}
