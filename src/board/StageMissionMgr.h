// The missions of the stage. Whatever clears, opens or paints something reports it here; curtains and bottles that wait
// for the same take it first.
#pragma once
#include "engine/base/Delegate.h"
#include "rules/stages/IngameState.h"

class AreaInfo;
class ChipAbstract;
class CoverContainer;

class StageMissionMgr {
public:
    StageMissionMgr();

    void AddMission(int index, ChipElement element, int count);
    static std::deque<MissionInfo>& GetMissions() { return IngameState::Missions; }
    static bool AreAllMissionsComplete(); // also without any

    // From the chip or, without one, from the cell its icon flies to where it is counted. False: nothing counts it.
    bool ReportMissionEvent(MissionType kind, ChipElement element, ChipAbstract* chip, AreaInfo* cell, int count = 1);
    // A cover flies to its mission itself, and calls back when it is there, or at once if nothing counts it.
    void CollectMissionCover(MissionType kind, ChipElement element, CoverContainer* cover, const Action& arrived);
    void CountBrushPaint(); // one more slot under the rug

    static MissionInfo* FindOpenMission(MissionType kind, ChipElement element);
    MissionInfo* CountMission(MissionType kind, ChipElement element, int count); // the open one that counted it
    static MissionInfo* FindMission(MissionType kind, ChipElement element);
    void SetMissionCount(ChipElement element, int count);

    // ---- What is still to be done ----
    static bool HasMissionFor(ChipElement element); // also one that is complete
    static bool IsMissionForComplete(ChipElement element);
    static bool HasOpenMissionFor(ChipElement element);
    static bool HasOpenTargetMission(ChipElement element); // with exactly this target
    static bool HasOpenBrushPaintMission();
    static bool IsOnlyOpenMissionBrush();
    static void CollectOpenMissionElements(std::vector<ChipElement>& elements);

private:
    void OnMissionCompleted(const MissionInfo& mission);
};
