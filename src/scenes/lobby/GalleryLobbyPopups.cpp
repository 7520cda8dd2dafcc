/*
 * Opens the lobby's popups from a page of buttons, one handler for each. Popups that need no data
 * are opened by id alone. The others are opened by their class, and the handler then passes them a
 * profile, a tab or a start call, skipping this if opening gave null. The heart popup also gets
 * sample data in the save if it has none.
 */
#include "scenes/lobby/GalleryLobbyPopups.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/PlayerCards.h"
#include "rules/goods/SavedChoice.h"
#include "scenes/lobby/HeartPockets.h"
#include "scenes/lobby/NightGuides.h"
#include "scenes/lobby/PopupProfile.h"
#include "scenes/lobby/PopupProfileEquipment.h"
#include "scenes/lobby/StoryPopups.h"
#include "scenes/lobby/WorldMapPopups.h"
#include "ui/PopupScene.h"

DESCRIBED(GalleryLobbyPopups)

// ---- Options ----

void GalleryLobbyPopups::OnClicked_Option() {
    PopupScene::Open(PopupId::Option);
}
void GalleryLobbyPopups::OnClicked_Accessibility() {
    PopupScene::Open(PopupId::OptionAccessibility);
}
void GalleryLobbyPopups::OnClicked_Language() {
    PopupScene::Open(PopupId::OptionLanguage);
}
void GalleryLobbyPopups::OnClicked_Credit() {
    PopupScene::Open(PopupId::OptionCredit);
}
void GalleryLobbyPopups::OnClicked_Goods() {
    PopupScene::Open(PopupId::GoodsInfo);
}

// ---- Players ----

void GalleryLobbyPopups::OnClicked_Profile() {
    if (auto* popup = PopupScene::Open<PopupProfile>(PopupId::Profile)) popup->ShowProfile(PlayerCards::BuildOwn());
}
void GalleryLobbyPopups::OnClicked_Friend() {
    // Starts from the player's own card, so whatever isn't overwritten below, such as further
    // profile fields, still shows the player's values. The changed id and names make it another
    // player's card.
    PMUserProfileDetail friendly = PlayerCards::BuildOwn();
    friendly.set_accountid("friend");
    friendly.set_nickname("Bramble");
    friendly.set_maxstage(37);
    friendly.set_starcount(96);
    friendly.set_charactercount(8);
    friendly.set_accountno("2048163264");
    if (auto* popup = PopupScene::Open<PopupProfile>(PopupId::Profile)) popup->ShowProfile(friendly);
}
void GalleryLobbyPopups::OnClicked_Name() {
    PopupScene::Open(PopupId::NicknameChange);
}
void GalleryLobbyPopups::OnClicked_Wardrobe() {
    // The tab is chosen after opening, since ShowTab needs the popup itself.
    if (auto* popup = PopupScene::Open<PopupProfileEquipment>(PopupId::ProfileEquipment))
        popup->ShowTab(PopupProfileEquipment::ProfileEquipmentTab::Image);
}

// ---- Stories ----

void GalleryLobbyPopups::OnClicked_Epilogue() {
    if (auto* popup = PopupScene::Open<PopupEpilogue>(PopupId::Epilogue)) popup->StartStory();
}
void GalleryLobbyPopups::OnClicked_NightCookie() {
    if (auto* popup = PopupScene::Open<PopupNightCookie>(PopupId::NightCookie)) popup->StartStory();
}

// ---- Hearts and ways ----

void GalleryLobbyPopups::OnClicked_Hearts() {
    // The samples go into the player's saved data and stay there, so a second click finds them and
    // adds none. A single existing pocket is enough to keep them out.
    if (UserData::SavedHeartPocket::GetAllHeartPocket().empty())
        for (const char* name : {"Maple", "Bee", "Early Robin"})
            UserData::Create<UserData::SavedHeartPocket>(name, name);
    if (auto* popup = PopupScene::Open<PopupHeartPocket>(PopupId::HeartPocket)) popup->Setup(false);
}
void GalleryLobbyPopups::OnClicked_NightHearts() {
    // Adds no samples of its own: it opens with whatever pockets are stored, among them those that
    // OnClicked_Hearts may have created.
    if (auto* popup = PopupScene::Open<PopupNightHeartPocket>(PopupId::NightHeartPocket)) popup->Setup(false);
}
void GalleryLobbyPopups::OnClicked_Map() {
    if (auto* popup = PopupScene::Open<PopupWorldmap>(PopupId::Worldmap)) popup->Setup(false);
}
void GalleryLobbyPopups::OnClicked_NightGuide() {
    if (auto* popup = PopupScene::Open<PopupNightModeMoveGuide>(PopupId::NightModeMoveGuide)) popup->Setup();
}
void GalleryLobbyPopups::OnClicked_AllNights() {
    PopupScene::Open(PopupId::ZoneUpdateReady);
}
void GalleryLobbyPopups::OnClicked_Workshop() {
    PopupScene::Open(PopupId::BlockEventInfo);
}
