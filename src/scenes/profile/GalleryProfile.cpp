// The gallery's examples of the player's card, and of what changes it.
#include "protocol/PCommon.pb.h"
#include "rules/characters/PlayerCards.h"
#include "scenes/profile/PopupProfile.h"
#include "ui/GalleryExamples.h"
#include "ui/PopupScene.h"

namespace {
// Starts from the player's own card, so fields not set here, such as the picture, keep the
// player's values. The account id has to differ from the player's: ShowProfile goes by it alone to
// tell a friend's card from the own one.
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

// The friend's card needs a function of its own, as its data must be handed over after opening.
const GalleryExample examples[] = {{"Lobby: my card", [] { PopupScene::Show(PopupId::Profile); }},
                                   {"Lobby: a friend's card", ShowFriendsCard},
                                   {"Lobby: my name", [] { PopupScene::Show(PopupId::NicknameChange); }},
                                   {"Lobby: my picture", [] { PopupScene::Show(PopupId::ProfileEquipment); }}};
}
