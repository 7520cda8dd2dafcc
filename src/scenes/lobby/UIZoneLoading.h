// Covers the lobby's map while its zone changes: with the card of the new zone or, if the same zone changes its mode,
// with the day that turns into night.
#pragma once
#include "engine/scene/Component.h"

class ClipPlayer;
class Label;
class Panel;
class SpriteWidget;

class UIZoneLoading : public Component {
public:
    bool isPlaying = false;

    void ResetForLobby(); // The next cover depends on the zone that is shown now.
    void Play(int zoneId, float fadeSeconds, const Action& onFinished);

    void OnHidden() override { HideCovers(); }

private:
    void ShowZone(int zoneId);
    void HideCovers();
    Sequence Cover(Ref<Panel> panel, float seconds, float fadeSeconds, Action onFinished);

    Ref<Panel> panelZoneMove, panelZoneSwap;
    Ref<ClipPlayer> aniZoneMove, aniZoneSwap; // Clips by day and by night; clips into the night and into the day.
    Ref<SpriteWidget> spriteZoneMove;
    Ref<Label> labelZoneName, labelZoneMove;
    int zoneId_ = 0; // The zone that was shown last.
    DESCRIBE(UIZoneLoading, Component, panelZoneMove, panelZoneSwap, aniZoneMove, aniZoneSwap, spriteZoneMove,
             labelZoneName, labelZoneMove)
};
