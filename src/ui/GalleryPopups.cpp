/*
 * Opens the popups, notices and tooltips of the gallery with made-up content, one handler for each
 * button. The first frame loads the player data, after which MakePlayer gives a new player a
 * character, parts and money. Handlers that fill a popup open it first and set it up only if that
 * gave one. The notice list is different: its content goes through the shared
 * ServerMessages::Notifications, which has to be set before the popup shows it.
 */
#include "ui/GalleryPopups.h"
#include "core/GameManager.h"
#include "core/SceneLoadingManager.h"
#include "engine/render/Camera.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/ServerMessages.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/StartChecks.h"
#include "tables/Character.h"
#include "ui/Dialogs.h"
#include "ui/Names.h"
#include "ui/Notices.h"
#include "ui/PopupNotification.h"
#include "ui/PopupNotify.h"
#include "ui/Tooltips.h"
#include "ui/UIBaseTooltip.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"

DESCRIBED(GalleryPopups)

namespace {
constexpr int Package = 303;

// The time runs from a day before to a day after the server's present time, so a notice is current
// whenever it is made. It has a single text, in the language in use now.
NotificationInfo MakeNotice(const char* title) {
    constexpr int day = 24 * 60 * 60;
    NotificationInfo notice;
    notice.startTime = TimeStamp::GetServerNow() - day;
    notice.endTime = TimeStamp::GetServerNow() + day;
    notice.showMoveButton = true;
    notice.texts.push_back({.languageCode = LocalPrefs::GetLanguageCode(), .title = title});
    // Relies on the text added just above; the empty strings are blank lines.
    notice.texts[0].lines = {"Dear friends,", "",
                             "bring a blanket, a cup and something that tastes of summer. Whoever comes by boat may "
                             "moor it at the willow.",
                             "", "Maple"};
    return notice;
}
std::string MakeRules() {
    std::string rules = "Every garden has its rules. These are ours:\n";
    // Each rule brings a line break before and after it, which leaves a blank line between any
    // two, and one after the introduction.
    for (const char* rule : {"Whoever waters the tomatoes may taste one.", "Frogs sing until nine, crickets all night.",
                             "The last one to leave the party blows out the lanterns, and makes a wish.",
                             "Boats are tied to the willow and not to the heron.",
                             "A borrowed watering can comes home full, and a borrowed umbrella comes home dry.",
                             "There is always room for one more at the long table. Bring a cup and a story.",
                             "Puddles belong to everybody."})
        rules += fmt::format("\n{}\n", rule);
    return rules;
}

std::vector<NotificationInfo> MakeNotices() {
    return {MakeNotice("A picnic by the lake this Sunday"), MakeNotice("The garden rests tonight from two to four"),
            MakeNotice("New clothes have come in, and there is a pair of tiny boots for everybody who asks")};
}
}

void GalleryPopups::OnFirstFrame() {
    // MakePlayer is handed over as a callback because it reads and changes player data, which must
    // be loaded by then.
    if (GameManager::OpenPlayerData()) GameManager::StartDataLoading({this, &GalleryPopups::MakePlayer}, {});
}

void GalleryPopups::MakePlayer() {
    // Gold marks a player who has been set up already, as the last step below gives some. Without
    // this check each start would hand out the parts again and reset the amounts. A player whose
    // gold is down to 0 is set up anew.
    if (RewardManager::GetGold() > 0) return;
    constexpr int maple = 101'100;
    constexpr MorvLogType cause = MorvLogType::Cheat;
    StartChecks::Run();
    RewardManager::GiveCharacter(maple, cause);
    UserData::SetMainCharacter(maple);
    for (int count = 0; const int id : Table::Character.BaseCharacterIds)
        RewardManager::GiveReward(DataGroupType::Characterpart, id, 1 + count++ % 5, cause,
                                  ClientLogManager::NewKey(cause));
    // Set and not added, so the amounts come out the same whatever the player had before.
    for (const auto& [item, amount] : {std::pair(FixedItemId::Gold, 12'450), {FixedItemId::Diamond, 320}})
        RewardManager::ApplyItem(ItemApplyMode::Set, item, amount, cause, ClientLogManager::NewKey(cause));
}

void GalleryPopups::OnHidden() {
    // Popups opened from here don't outlast the gallery's page. The call is skipped while the
    // popup scene isn't loaded.
    if (SceneLoadingManager::isPopupSceneLoaded) PopupScene::CloseAllPopups();
}

// ---- Messages ----

void GalleryPopups::OnClicked_Message() {
    PopupScene::OpenNotify("The kettle is on. Bring biscuits.", PopupText::Notice);
}
void GalleryPopups::OnClicked_Question() {
    PopupScene::OpenQuestion("Shall the frogs sing another song?", PopupText::Notice);
}
void GalleryPopups::OnClicked_Cost() {
    // Open may give null, and then there is nothing to set up.
    if (auto* popup = PopupScene::Open<PopupNotifyCost>(PopupId::NotifyCost))
        popup->Setup(80, "Lanterns for the whole garden?", FixedItemId::Diamond, PopupText::Notice, {});
}
void GalleryPopups::OnClicked_Reward() {
    if (auto* popup = PopupScene::Open<PopupNotifyReward>(PopupId::NotifyReward))
        popup->Setup({DataGroupType::Item, FixedItemId::Diamond, 25}, "From Maple, for watering the tomatoes.",
                     PopupText::Notice, {});
}
void GalleryPopups::OnClicked_Exit() {
    PopupScene::Open(PopupId::GameExit);
}
void GalleryPopups::OnClicked_Authority() {
    if (auto* popup = PopupScene::Open<PopupAuthority>(PopupId::Authority)) popup->Setup();
}
void GalleryPopups::OnClicked_LongText() {
    if (auto* popup = PopupScene::Open<PopupNotification>(PopupId::Notification))
        popup->SetupLocale("Garden rules", MakeRules());
}

void GalleryPopups::OnClicked_Connecting() {
    StartSequence(Connect());
}
Sequence GalleryPopups::Connect() {
    PopupScene::ShowConnecting(true); // The player can't close it.
    co_await Seconds(3);
    // The sequence itself has to take the display away again, three seconds after showing it.
    PopupScene::ShowConnecting(false);
}

// ---- Notices ----

void GalleryPopups::OnClicked_Notices() {
    // Replaces whatever the list held, and stays there after the popup has closed.
    ServerMessages::Notifications = MakeNotices();
    if (auto* popup = PopupScene::Open<PopupNoticeList>(PopupId::NoticeList)) popup->ShowNotices();
}
void GalleryPopups::OnClicked_NoNotices() {
    // Shows how the popup looks with an empty list. The button for the full list fills it again.
    ServerMessages::Notifications.clear();
    if (auto* popup = PopupScene::Open<PopupNoticeList>(PopupId::NoticeList)) popup->ShowNotices();
}
void GalleryPopups::OnClicked_Notice() {
    // Passes a notice directly and leaves the shared list as it is. The temporary vector lasts
    // only until ShowNotice returns, so whatever the popup needs later must be copied.
    if (auto* popup = PopupScene::Open<PopupNotifyNotice>(PopupId::NotifyNotice)) popup->ShowNotice(MakeNotices()[0]);
}

// ---- What goes by itself ----

void GalleryPopups::OnClicked_Toast() {
    PopupScene::ShowToast("The number has been copied");
}
void GalleryPopups::OnClicked_Tooltip() {
    ShowTooltip(buttonTooltip, FixedItemId::Gold);
}
void GalleryPopups::OnClicked_Package() {
    ShowTooltip(buttonPackage, Package);
}
void GalleryPopups::ShowTooltip(SceneObject* target, int itemId) {
    // Shared by both tooltip buttons, which differ only in target and item. The item is named as
    // rewards are, by group and id.
    Tooltips::ShowReward(TooltipArrow::DownLeft, DataGroupType::Item, itemId, target, camera);
}
