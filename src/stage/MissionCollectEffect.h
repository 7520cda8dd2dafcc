// What was collected flies from the board to where it is counted: to a mission on the HUD, or to a gimmick's counter.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include <string_view>

class CoverContainer;
struct MissionInfo;

class MissionCollectEffect {
public:
    // The HUD shows the new count when the icon arrives.
    void FlyMissionTarget(const MissionInfo& mission, Vector3 from, std::string_view icon);
    void FlyCoverToMission(const MissionInfo& mission, CoverContainer* cover, const Action& arrived);
    void FlyToPoint(Vector3 from, Vector3 to, std::string_view icon, std::string_view arrivalSound,
                    const Action& arrived);
};
