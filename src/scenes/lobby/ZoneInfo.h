// A zone of the garden on the lobby's map: its stages, and the ways to its neighbours. Its template is made of the same
// data that its art is painted by, so that no place is written twice.
#pragma once
#include "engine/scene/Component.h"
#include <map>

class Label;
class StageButtonInfo;
namespace Table {
struct tb_Zone;
}

class ZoneInfo : public Component {
public:
    int zoneId = -1, startStage = -1, lastStage = -1;
    int width = 0, height = 0;                         // Size of the zone's picture, always even.
    Vector3 defaultPosition, defaultScale = {1, 1, 1}; // Shown when there is no stage to look at.

    void Setup(int zoneId);
    void ShowState();
    StageButtonInfo* GetStageButton(int stageId) const;
    StageButtonInfo* GetFirstStageButton() const { return GetStageButton(startStage); }

    struct Focus {
        Vector3 position;
        bool isDefault = false;
    };
    Focus GetFocusPosition(int stageId) const; // A negative value means the stage that the player has reached.
    Bounds GetStageButtonBounds() const;       // Includes the origin.

    // The places along the road from one stage to the next, without the first.
    std::vector<Vector2> GetRoad(int fromStage, int toStage) const;

    void OnClicked_Prev();
    void OnClicked_Next();

    void OnCreated() override;

private:
    void MeasureZone();
    void RefreshZoneArrows();
    void RefreshTexts();
    static void MoveTo(int zoneId);

    Ref<Label> labelPrevMsg, labelNextMsg;
    Ref<SceneObject> objNightModeEff;
    std::vector<Vector2> road; // Leads from edge to edge.

    std::map<int, Ref<StageButtonInfo>> buttons_;
    const Table::tb_Zone* row_ = nullptr;
    DESCRIBE(ZoneInfo, Component, labelPrevMsg, labelNextMsg, objNightModeEff, road, OnClicked_Prev, OnClicked_Next)
};
