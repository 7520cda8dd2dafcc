// The zone in the lobby, as the player sees it: it covers the whole view, whatever its shape, and is dragged and zoomed
// by fingers and wheel. A new one is flown over.
#pragma once
#include "engine/scene/Component.h"

class DragObject;
class ZoneInfo;

class LobbyMap : public Component {
public:
    SceneObject* GetHolder() const; // Zones are made below it.
    void Show(ZoneInfo& zone, float largestScale);
    void Focus(int stageId);
    bool HasNewView() const; // The window has changed since the last Fit.
    void Fit();
    bool Shows(int stageId) const; // As of the last Fit.
    void Zoom();                   // By what fingers and wheel have done since the last frame.

    void FlyOver(const Action& onEnd); // From the zone's last stage to its first. Does nothing during another flight.
    void EndFlight();
    bool IsFlying() const { return flight_.has_value(); }

private:
    struct Place {
        Vector3 position;
        float scale = 1;
    };
    Vector2 ViewSize() const;
    float GetScale() const;
    float LargestScale() const { return std::max(leastScale_, largestScale_); }
    float Fitting(float scale) const { return Maths::Clamp(scale, leastScale_, LargestScale()); }
    void SetScale(float scale);
    void SetPlace(const Place& place);             // As far as the map reaches.
    Place PlaceOf(int stageId, float scale) const; // The stage is in the middle, as far as the map reaches.
    void ForwardDrags() const;
    float ReadPinch() const;
    Place FlightEnd() const;
    Sequence Fly();

    Ref<DragObject> dragObject; // Holds the zone.

    Ref<ZoneInfo> zone_;
    float leastScale_ = 1, largestScale_ = 0; // The zone's own largest may be too small for the view.
    float chosenScale_ = 1; // By the player or the zone. A view that is too large for it enlarges the map.
    Vector2 seenView_;
    float wheelSpeed_ = 0, wheelTime_ = 0; // The zoom that the wheel has begun: scale per second, and seconds left.
    std::optional<Action> flight_;         // Follows the flight over a new zone. Empty when there is no flight.

    DESCRIBE(LobbyMap, Component, dragObject)
};
