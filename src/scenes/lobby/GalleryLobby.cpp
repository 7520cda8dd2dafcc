// The gallery's examples of the lobby's popups.
#include "rules/goods/SavedChoice.h"
#include "scenes/lobby/HeartPockets.h"
#include "scenes/lobby/NightGuides.h"
#include "scenes/lobby/StoryPopups.h"
#include "scenes/lobby/WorldMapPopups.h"
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"

namespace {
// Story has to be the class of the popup that kind names. Opening alone doesn't start the story,
// and a null result skips it.
template <class Story> void Tell(PopupId kind) {
    if (auto* popup = PopupScene::Open<Story>(kind)) popup->StartStory();
}

// Adds three sample pockets when there are none, before the popup opens. Once they exist, showing
// either of the two heart examples again adds no more.
template <class Pocket> void ShowHearts(PopupId kind) {
    if (UserData::SavedHeartPocket::GetAllHeartPocket().empty())
        for (const char* name : {"Maple", "Bee", "Early Robin"})
            UserData::Create<UserData::SavedHeartPocket>(name, name);
    if (auto* popup = PopupScene::Open<Pocket>(kind)) popup->Setup(false);
}

void ShowMap() {
    if (auto* popup = PopupScene::Open<PopupWorldmap>(PopupId::Worldmap)) popup->Setup(false);
}
void ShowWayOfNight() {
    if (auto* popup = PopupScene::Open<PopupNightModeMoveGuide>(PopupId::NightModeMoveGuide)) popup->Setup();
}

// Popups that need a call after opening go through the helpers above; the last two are complete
// once shown and need just their id.
const GalleryExample examples[] = {
    {"Lobby: epilogue", [] { Tell<PopupEpilogue>(PopupId::Epilogue); }},
    {"Lobby: end of the nights", [] { Tell<PopupNightCookie>(PopupId::NightCookie); }},
    {"Lobby: hearts", [] { ShowHearts<PopupHeartPocket>(PopupId::HeartPocket); }},
    {"Lobby: hearts by night", [] { ShowHearts<PopupNightHeartPocket>(PopupId::NightHeartPocket); }},
    {"Lobby: map", ShowMap},
    {"Lobby: night goes on", ShowWayOfNight},
    {"Lobby: all is cleared", [] { PopupScene::Show(PopupId::ZoneUpdateReady); }},
    {"Lobby: workshop", [] { PopupScene::Show(PopupId::BlockEventInfo); }}};
}
