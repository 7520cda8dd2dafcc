// The gallery's examples of the lobby's popups.
#include "protocol/PCommon.pb.h"
#include "rules/characters/PlayerCards.h"
#include "rules/goods/SavedChoice.h"
#include "scenes/lobby/HeartPockets.h"
#include "scenes/lobby/NightGuides.h"
#include "scenes/lobby/PopupProfile.h"
#include "scenes/lobby/StoryPopups.h"
#include "scenes/lobby/WorldMapPopups.h"
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"

namespace {
void ShowFriendsCard() {
    PMUserProfileDetail card = PlayerCards::BuildOwn();
    card.set_accountid("friend");
    card.set_nickname("Bramble");
    card.set_maxstage(37);
    card.set_starcount(96);
    card.set_charactercount(8);
    card.set_achievecount(21);
    card.set_maincharacterlevel(4);
    card.set_accountno("2048163264");
    if (auto* popup = PopupScene::Open<PopupProfile>(PopupId::Profile)) popup->ShowProfile(card);
}

template <class Story> void Tell(PopupId kind) {
    if (auto* popup = PopupScene::Open<Story>(kind)) popup->StartStory();
}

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

const GalleryExample examples[] = {
    {"Lobby: options", [] { PopupScene::Show(PopupId::Option); }},
    {"Lobby: accessibility", [] { PopupScene::Show(PopupId::OptionAccessibility); }},
    {"Lobby: languages", [] { PopupScene::Show(PopupId::OptionLanguage); }},
    {"Lobby: credits", [] { PopupScene::Show(PopupId::OptionCredit); }},
    {"Lobby: goods", [] { PopupScene::Show(PopupId::GoodsInfo); }},
    {"Lobby: my card", [] { PopupScene::Show(PopupId::Profile); }},
    {"Lobby: a friend's card", ShowFriendsCard},
    {"Lobby: my name", [] { PopupScene::Show(PopupId::NicknameChange); }},
    {"Lobby: my picture", [] { PopupScene::Show(PopupId::ProfileEquipment); }},
    {"Lobby: epilogue", [] { Tell<PopupEpilogue>(PopupId::Epilogue); }},
    {"Lobby: end of the nights", [] { Tell<PopupNightCookie>(PopupId::NightCookie); }},
    {"Lobby: hearts", [] { ShowHearts<PopupHeartPocket>(PopupId::HeartPocket); }},
    {"Lobby: hearts by night", [] { ShowHearts<PopupNightHeartPocket>(PopupId::NightHeartPocket); }},
    {"Lobby: map", ShowMap},
    {"Lobby: night goes on", ShowWayOfNight},
    {"Lobby: all is cleared", [] { PopupScene::Show(PopupId::ZoneUpdateReady); }},
    {"Lobby: workshop", [] { PopupScene::Show(PopupId::BlockEventInfo); }}};
}
