// The menu of the lobby: its buttons, their locks and red dots, and the clock of the wish lamp.
#include "scenes/lobby/LobbySceneUI.h"
#include "core/SceneLoadingManager.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/Collections.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestRules.h"
#include "rules/shop/ShopManager.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/Names.h"
#include "scenes/lobby/WorldMapPopups.h"
#include "scenes/passes/WishLampPopups.h"
#include "scenes/passes/WishLampScene.h"
#include "scenes/shop/ShopWays.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "ui/UIBaseTooltip.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"

namespace {
int ReadStage(std::string_view key) {
    return TableManager::GetConstInt(key);
}

// The lock is looked up by name among the children of the tooltip's parent, so the two must stay
// siblings in the scene. A button without a tooltip place is skipped.
void ShowLock(const SceneObject* tooltipPlace, bool isOpen) { // A locked menu button says when it opens.
    if (tooltipPlace) SetShown(tooltipPlace->Parent()->FindChild("lock"), !isOpen);
}
}

// ---- Red dots and locks ----

void LobbySceneUI::SetRedDot(LobbyMenuType menu, bool isShown) {
    // Goes through the whole list, so several dots may share a type, and a type without an entry
    // changes nothing.
    for (const RedDotInfo& dot : objRedDot)
        if (dot.type == menu) SetShown(dot.obj, isShown);
}

void LobbySceneUI::RefreshRedDots() {
    SetRedDot(LobbyMenuType::Character, Collections::HasCharacterRedDot());
    // The stage is checked first, so a menu that is still locked shows no dot even when something
    // waits behind it.
    SetRedDot(LobbyMenuType::StartAdventure,
              IsMenuOpen(ConstKey::StarAdventureOpenStage) && Quests::HasStarAdventureRedDot());
    SetRedDot(LobbyMenuType::Shop, ShopManager::HasNewProducts());
    SetRedDot(LobbyMenuType::Achievement,
              IsMenuOpen(ConstKey::AchievementOpenStage) && UserData::HasQuestRewardToReceive(QuestTitleType::None));
    ShowLock(transWishLampTooltip, IsMenuOpen(ConstKey::WishLampOpenStage));
    ShowLock(transAchievementLevelTooltip, IsMenuOpen(ConstKey::AchievementOpenStage));
    ShowLock(transStarAdventureTooltip, IsMenuOpen(ConstKey::StarAdventureOpenStage));
    // The shop's lock asks ShopManager, as OnClicked_Shop does, and not the stage kept in
    // reachedWhenMade_.
    ShowLock(transShopTooltip, ShopManager::IsShopUnlocked());
}

// ---- The menu: locked buttons say when they open ----

bool LobbySceneUI::IsMenuOpen(std::string_view openStageKey) const {
    // Compares with the stage stored in OnCreated, so locks, dots and taps agree while this HUD
    // lives. With an opening stage of 20, a HUD made at 19 stays locked even if 20 is reached
    // meanwhile; one made at 20 is open.
    return reachedWhenMade_ >= ReadStage(openStageKey);
}

void LobbySceneUI::ShowLockedMenu(SceneObject* anchor, int openStage) {
    UIBaseTooltip::ShowText(anchor, LobbyScene::GetInstance()->MainCamera, TooltipArrow::DownLeft,
                            Say(LobbyText::MenuOpens, openStage));
}

// Not through the history: the pass is settled on return only while that is empty.
void LobbySceneUI::OpenScreen(SceneType screen, const Action& onOpened) {
    // The lobby is switched off last. After a failed load, or without a controller, the callback
    // returns early: the lobby stays active and onOpened is not called. StartWith comes before
    // onOpened, so the action finds a screen that has been started.
    SceneLoadingManager::LoadSceneTemplate(screen, [screen, onOpened](SceneLoadResult result) {
        SceneController* controller = SceneLoadingManager::GetController(screen);
        if (result == SceneLoadResult::Failed || !controller) return;
        controller->StartWith(nullptr);
        onOpened();
        if (auto* lobby = LobbyScene::GetInstance()) lobby->SetSceneActive(false);
    });
}

void LobbySceneUI::OnClicked_Character() {
    SoundManager::PlayButtonSound();
    OpenScreen(SceneType::Character);
}

void LobbySceneUI::OnClicked_WishLamp() {
    SoundManager::PlayButtonSound();
    if (!IsMenuOpen(ConstKey::WishLampOpenStage))
        return ShowLockedMenu(transWishLampTooltip, ReadStage(ConstKey::WishLampOpenStage));
    // The order of the checks matters: a rewarded lamp may also be past its end, and must lead to
    // the lamp's screen, not to its result again. With endTime 1000, an unrewarded lamp opens the
    // popup at 999 and the result from 1000 on.
    const auto* lamp = WishLamps::TryGetByTeamId(WishLamps::PlayersTeam);
    if (!lamp || lamp->rewarded) return OpenScreen(SceneType::WishLamp);
    if (TimeStamp::GetServerNow() >= lamp->endTime) return WishLamps::OpenResult(lamp->zoneId);
    PopupScene::Open(PopupId::WishLampProceeding, {}, true);
}

void LobbySceneUI::OnClicked_Worldmap() {
    SoundManager::PlayButtonSound();
    if (auto* popup = PopupScene::Open<PopupWorldmap>(PopupId::Worldmap)) popup->Setup(false);
}

void LobbySceneUI::OnClicked_Shop() {
    SoundManager::PlayButtonSound();
    if (!ShopManager::IsShopUnlocked()) return ShowLockedMenu(transShopTooltip, ShopManager::GetOpenStage());
    ShopWays::OpenShop(ShopManager::GetFirstTab(), ShopEntryType::Lobby, 0);
}

void LobbySceneUI::OnClicked_Profile() {
    SoundManager::PlayButtonSound();
    PopupScene::Show(PopupId::Profile);
}

void LobbySceneUI::OnClicked_Achievement() {
    SoundManager::PlayButtonSound();
    if (!IsMenuOpen(ConstKey::AchievementOpenStage))
        return ShowLockedMenu(transAchievementLevelTooltip, ReadStage(ConstKey::AchievementOpenStage));
    OpenScreen(SceneType::Achieve);
}

void LobbySceneUI::OnClicked_StarAdventure() {
    SoundManager::PlayButtonSound();
    if (!IsMenuOpen(ConstKey::StarAdventureOpenStage))
        return ShowLockedMenu(transStarAdventureTooltip, ReadStage(ConstKey::StarAdventureOpenStage));
    OpenScreen(SceneType::StarAdventure);
}

void LobbySceneUI::OnClicked_Option() {
    SoundManager::PlayButtonSound();
    PopupScene::Show(PopupId::Option);
}

// ---- The wish lamp ----

// Its time that is left, or a dot while it waits for the player.
void LobbySceneUI::RefreshWishLamp() {
    const auto* lamp = WishLamps::TryGetByTeamId(WishLamps::PlayersTeam);
    // Without a lamp the time left is 0, as for one that has just ended, so both lead to the dot.
    // With endTime 1000, a server time of 940 leaves 60 and shows the clock; at 1000 the clock
    // goes and the dot comes, if the menu is open.
    const int64_t remaining = lamp ? lamp->endTime - TimeStamp::GetServerNow() : 0;
    SetRedDot(LobbyMenuType::WishLamp, remaining < 1 && IsMenuOpen(ConstKey::WishLampOpenStage));
    SetShown(labelWishLampTime, remaining > 0);
    using enum RemainTimeFormat;
    if (remaining > 0) labelWishLampTime->SetText(Texts::FormatRemainTimeClock(remaining, {DH, HM, MS, S}));
}

void LobbySceneUI::OnWishLampChanged(WishLamps::News news) {
    // Null while that popup is not open; two of the cases below depend on it.
    auto* running = PopupScene::GetOpenPopup<PopupWishLampProceeding>(PopupId::WishLampProceeding);
    switch (news) {
    case WishLamps::News::Started:
        if (auto* screen = WishLampScene::GetInstance()) screen->CloseScene();
        SoundManager::PlayButtonSound(); // As if the player had tapped on the lamp.
        PopupScene::Open(PopupId::WishLampProceeding, {}, true);
        SoundManager::PlaySound(LobbySound::WishStarts);
        // Opened after the popup of the running wish, and left out for players who have reduced
        // light effects.
        if (!LocalPrefs::IsLightEffectReduced()) PopupScene::Open(PopupId::WishLampStart, {}, true);
        break;
    case WishLamps::News::Completed:
        if (running) running->ApplyWishCleared();
        break;
    case WishLamps::News::Cancelled:
        // Without its popup open, a cancelled wish changes nothing here. Otherwise the popup
        // closes before the lamp's screen is loaded.
        if (!running) break;
        running->OnClose();
        OpenScreen(SceneType::WishLamp);
    }
}

void LobbySceneUI::ShowWishLampResult(const RewardLines& rewards, const RewardLines& bonusRewards) {
    // The rewards are copied into the action, because the references may be gone by the time the
    // screen has loaded. After a failed load OpenScreen skips the action, so they are not shown.
    OpenScreen(SceneType::WishLamp,
               {this, [rewards, bonusRewards] { RewardResults::ShowWishLampRewards(rewards, bonusRewards); }});
}
