// The goals of the stage. Whatever clears, opens or paints something reports it here; curtains and bottles that wait
// for the same take it first.
#pragma once
#include "board/views/MissionCollectEffect.h"
#include "rules/stages/IngameState.h"

class AreaInfo;
class Chip;

class StageMissionManager {
public:
    StageMissionManager() { GetMissions().clear(); }

    void AddMission(int index, ChipElement element, int count) { GetMissions().emplace_back(index, element, count); }
    static std::deque<MissionInfo>& GetMissions() { return IngameState::Missions; }
    static bool AreAllMissionsComplete(); // Also true without any goal.
    // True once nothing opens a goal again, as the last stone can: it may leave new beds.
    static bool IsWinFinal();

    // An icon flies from the chip or, without one, from the cell to its counter. False if nothing counts it.
    bool ReportMissionEvent(MissionType kind, ChipElement element, Chip* chip, AreaInfo* cell, int count = 1);
    // A cover flies to its goal itself. Calls back when it has arrived, or at once if it doesn't fly.
    void CollectMissionCover(MissionType kind, ChipElement element, CoverContainer* cover, const Action& arrived);
    void CountBrushPaint(); // The lawn has grown by one cell.
    void SetMissionCount(ChipElement element, int count);

    static MissionInfo* FindOpenMission(MissionType kind, ChipElement element); // The first that would count it.
    static MissionInfo* FindMission(MissionType kind, ChipElement element);     // Its target must be exactly this one.

    // ---- What is still to be done ----
    static bool HasMissionFor(ChipElement element); // True for a complete one, too.
    static bool IsMissionForComplete(ChipElement element);
    static bool HasOpenMissionFor(ChipElement element);
    static bool HasOpenTargetMission(ChipElement element); // Its target must be exactly this one.
    static bool HasOpenBrushPaintMission();
    static bool IsOnlyOpenMissionBrush();
    static std::vector<ChipElement> GetOpenMissionElements(); // One for each open goal.

private:
    struct Collected { // The counted object, and the place where it was.
        MissionType kind;
        ChipElement element;
        Chip* chip;
        std::optional<Vector3> place;
        std::string TakeIcon(bool isForGoal) const; // Empty if nothing is seen to fly.
    };
    bool OfferToGimmicks(const Collected& collected);
    MissionInfo* CountMission(MissionType kind, ChipElement element, int count);
    static void OnMissionCompleted(const MissionInfo& mission);

    MissionCollectEffect collectEffect_;
};
