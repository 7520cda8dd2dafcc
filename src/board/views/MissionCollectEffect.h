// Collected objects fly from the board to their counter: a goal on the HUD, or a gimmick. The board doesn't rest until
// they arrive. Without a HUD they arrive at once.
#pragma once
#include "engine/scene/Component.h"
#include <string_view>

class CoverContainer;
struct MissionInfo;

class MissionCollectEffect {
public:
    // The HUD shows the new count when the icon arrives. Places are in the world.
    void FlyMissionTarget(const MissionInfo& mission, Vector3 from, std::string_view icon);
    void FlyCoverToMission(const MissionInfo& mission, CoverContainer* cover, const Action& arrived);
    void PlayTick(const MissionInfo& mission);
    void FlyToPoint(Vector3 from, Vector3 to, std::string_view icon, const std::string& arrivalSound,
                    const Action& arrived);

private:
    void FlyIcon(Vector3 from, Vector3 to, std::string_view icon, float seconds, const Action& arrived);
    static void StartFlight(SceneObject& object, Vector3 to, float seconds, const Action& arrived);
    int TakeSortingOrder(); // Each new flight passes over those before it.

    int flightCount_ = 0;
    double lastTick_ = 0;
};
