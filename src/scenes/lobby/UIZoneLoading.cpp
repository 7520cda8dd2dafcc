/*
 * Covers the map while it changes, with one panel for a move to another zone and one for a swap
 * within the same zone. Play tells them apart by zoneId_, which ResetForLobby sets to the current
 * zone beforehand. Cover then waits, fades the panel, hides it and only after that calls
 * onFinished.
 */
#include "scenes/lobby/UIZoneLoading.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/PlayState.h"
#include "scenes/lobby/Names.h"
#include "tables/Say.h"
#include "tables/Texts.h"
#include "tables/Zone.h"
#include "ui/Icons.h"
#include "ui/Parts.h"
#include "userdata/UserData.h"

DESCRIBED(UIZoneLoading)

void UIZoneLoading::HideCovers() {
    isPlaying = false;
    SetShown(panelZoneMove, false);
    SetShown(panelZoneSwap, false);
}

void UIZoneLoading::ResetForLobby() {
    HideCovers();
    zoneId_ = UserData::IsNightMode() ? PlayState::GetNightZoneId() : PlayState::CurrentZoneId;
}

void UIZoneLoading::Play(int zoneId, float fadeSeconds, const Action& onFinished) {
    // Stopping a cover that still runs also drops its onFinished.
    StopAllSequences();
    HideCovers();
    // With zone 3 stored, Play(3) is a swap and Play(4) a move; either way the new id is kept.
    const bool isSwap = std::exchange(zoneId_, zoneId) == zoneId, isNight = UserData::IsNightMode();
    if (!isSwap) ShowZone(zoneId);
    SoundManager::PlaySound(LobbySound::Cover);
    isPlaying = true;
    Panel* panel = isSwap ? panelZoneSwap : panelZoneMove;
    panel->SetAlpha(1);
    SetShown(panel, true);
    ClipPlayer& cover = isSwap ? *aniZoneSwap : *aniZoneMove;
    const auto clips = cover.Clips();
    // A move plays clip 0 by day and 1 by night, a swap the other way round.
    const size_t clip = isSwap ? !isNight : isNight;
    if (clip < clips.size()) cover.Play(clips[clip]->name);
    const float seconds = clips.empty() ? 0 : clips.front()->Length();
    StartSequence(Cover(panel, seconds, fadeSeconds, onFinished));
}

void UIZoneLoading::ShowZone(int zoneId) {
    const auto* zone = Table::Zone.TryGetZoneById(zoneId);
    if (!zone) return;
    Icons::Show(spriteZoneMove, zone->ImageAtlas, zone->Image + (UserData::IsNightMode() ? "_Night" : ""));
    labelZoneName->SetText(Say(MapText::ZoneName, zone->OrderId, Say(zone->Locale)));
    Texts::LocalizeLabel(labelZoneMove);
}

Sequence UIZoneLoading::Cover(Ref<Panel> panel, float seconds, float fadeSeconds, Action onFinished) {
    co_await Seconds(seconds);
    // A fade of 0 seconds skips the loop, so nothing is divided by zero.
    for (float time = 0; time < fadeSeconds; time += Time::UnscaledDelta()) {
        panel->SetAlpha(1 - time / fadeSeconds);
        co_await NextFrame();
    }
    HideCovers();
    onFinished();
}
