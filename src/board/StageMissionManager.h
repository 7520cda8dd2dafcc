// The missions of the stage. Whatever clears, opens or paints something reports it here; curtains and bottles that wait
// for the same take it first.
#pragma once
#include "board/MissionCollectEffect.h"
#include "rules/stages/IngameState.h"

class AreaInfo;
class Chip;

class StageMissionManager {
public:
    StageMissionManager() { GetMissions().clear(); }

    void AddMission(int index, ChipElement element, int count) { GetMissions().emplace_back(index, element, count); }
    static std::deque<MissionInfo>& GetMissions() { return IngameState::Missions; }
    static bool AreAllMissionsComplete(); // also without any

    // From the chip or, without one, from the cell, an icon flies to where it is counted. False: nothing counts it.
    bool ReportMissionEvent(MissionType kind, ChipElement element, Chip* chip, AreaInfo* cell, int count = 1);
    // A cover flies to its mission itself. Calls back when it is there, or at once if it stays.
    void CollectMissionCover(MissionType kind, ChipElement element, CoverContainer* cover, const Action& arrived);
    void CountBrushPaint(); // one more slot lies under the rug
    void SetMissionCount(ChipElement element, int count);

    static MissionInfo* FindOpenMission(MissionType kind, ChipElement element); // the first that would count it
    static MissionInfo* FindMission(MissionType kind, ChipElement element);     // with exactly this target

    // ---- What is still to be done ----
    static bool HasMissionFor(ChipElement element); // also one that is complete
    static bool IsMissionForComplete(ChipElement element);
    static bool HasOpenMissionFor(ChipElement element);
    static bool HasOpenTargetMission(ChipElement element); // with exactly this target
    static bool HasOpenBrushPaintMission();
    static bool IsOnlyOpenMissionBrush();
    static std::vector<ChipElement> GetOpenMissionElements(); // one for each open mission

private:
    struct Collected { // what is counted, and from where it flies
        MissionType kind;
        ChipElement element;
        Chip* chip;
        std::optional<Vector3> place;
        std::string TakeIcon() const; // of the next one; none: it is counted unseen
    };
    bool OfferToGimmicks(const Collected& collected);
    MissionInfo* CountMission(MissionType kind, ChipElement element, int count);
    static void OnMissionCompleted(const MissionInfo& mission);

    MissionCollectEffect collectEffect_;
};
