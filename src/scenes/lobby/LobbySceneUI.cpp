/*
 * Runs the lobby's HUD from its creation to its end: it sets up the widgets, fills them from the
 * player's data and answers the start button, the mode switch and the back key. ShowState
 * refreshes everything that depends on the profile first, and then what needs a settled zone. The
 * arrival sequence clears isLobbyReady and FinishOpenSequence sets it; the start button, the
 * greeting and the pass settlement wait for that flag. By night, refreshing the stage label also
 * stores the stage that the start button will open, so the refresh has to come before the tap.
 */
#include "scenes/lobby/LobbySceneUI.h"
#include "core/Lessons.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "protocol/PCommon.pb.h"
#include "rules/characters/PlayerCards.h"
#include "rules/events/PassState.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedZone.h"
#include "rules/tutorial/TutorialTriggers.h"
#include "scenes/lobby/LobbyArrival.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/Names.h"
#include "scenes/lobby/NightGuides.h"
#include "scenes/lobby/UIHUDGrid.h"
#include "scenes/lobby/UIModeChange.h"
#include "scenes/lobby/UIZoneLoading.h"
#include "scenes/lobby/ZoneInfo.h"
#include "tables/IngameStage.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "tables/Zone.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/UIMoney.h"
#include "ui/UIProfile.h"
#include "userdata/Reddots.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"

DESCRIBED(LobbySceneUI)

namespace {
// Place of the night entry in spriteStagePlayDifficult and colorDifficult, after the three
// difficulties of the day.
constexpr int NightIcon = 3;
}

// ---- Life ----

void LobbySceneUI::OnCreated() {
    SceneSingleton::OnCreated();
    // The flag is static and outlives the HUD, so a value left by an earlier one must be cleared
    // here.
    isLobbyReady = false;
    // Kept for the life of this HUD; IsMenuOpen compares with it instead of the live value.
    reachedWhenMade_ = UserData::GetMaxStageId();
    RefreshTexts();
    // RefreshRedDots and RefreshWishLamp set only some of the menu types. Dots of the other types
    // would keep the state they have in the scene if they were not hidden here.
    for (const RedDotInfo& dot : objRedDot) SetShown(dot.obj, false);
    // Both rows may hold event buttons. The right one is then limited to passes, and
    // ClickEventButton relies on that split.
    gridLeftContents->Init(false, {HUDBtnType::Hub, HUDBtnType::Event});
    gridRightContents->Init(true, {HUDBtnType::Event, HUDBtnType::Package});
    gridRightContents->SetEventKinds({ServerEventKind::Pass});
    SetShown(aniAddAlbumPiece, false);
    // Each Add needs its Remove with the same object and method in OnDestroyed, or the event would
    // call a HUD that is gone.
    WishLamps::Changed.Add({this, &LobbySceneUI::OnWishLampChanged});
    WishLamps::ResultOpened.Add({this, &LobbySceneUI::ShowWishLampResult});
}

void LobbySceneUI::OnDestroyed() {
    WishLamps::Changed.Remove({this, &LobbySceneUI::OnWishLampChanged});
    WishLamps::ResultOpened.Remove({this, &LobbySceneUI::ShowWishLampResult});
    // The arrival runs with a token of this source and with callbacks into this object, so its
    // waits have to stop before the HUD goes.
    waits_.Cancel();
    SceneSingleton::OnDestroyed();
}

void LobbySceneUI::OnShown() {
    stUIMoney->ResetForScene(SceneType::Lobby);
    for (const GoodsType goods : {GoodsType::Heart, GoodsType::Diamond, GoodsType::Gold, GoodsType::Star})
        stUIMoney->ShowCurrency(goods, true);
    zoneLoading->ResetForLobby();
    modeChange->Setup({this, &LobbySceneUI::OnModeChangeClicked});
}

// ---- What it shows ----

void LobbySceneUI::ShowState() {
    RefreshProfile();
    RefreshRedDots();
    RefreshWishLamp();
    const auto* lobby = LobbyScene::GetInstance();
    // Null without a lobby or while no zone is settled. Profile, dots and lamp are already up to
    // date then, and the zone's parts keep what they showed.
    const ZoneInfo* zone = lobby ? lobby->GetSettledZone() : nullptr;
    if (!zone) return;
    SetZoneName(zone->zoneId);
    RefreshStarFindButton(zone->zoneId);
    RefreshStageInfo();
    RefreshModeChange(PlayState::IsNightModeUnlocked());
}

void LobbySceneUI::RefreshTexts() {
    for (const auto& label : labelMenu) Texts::LocalizeLabel(label);
    Texts::LocalizeLabel(labelStarFind);
}

void LobbySceneUI::RefreshProfile() {
    profile->SetUserProfile(PlayerCards::BuildOwn());
    profile->SetReddot(UserData::HasReddotOfType(ReddotType::Profile));
    labelNickname->SetText(UserData::GetNickname());
    // Back to one line before the measurement, since an earlier, longer name may have left the
    // label at two. If the layout then gives a font size of 14, the name gets two lines; at 16 it
    // keeps one.
    labelNickname->SetMaxLines(1);
    if (labelNickname->Layout().FontSize() < 16) labelNickname->SetMaxLines(2); // In one line it would be too small.
}

// ---- Arrival ----

void LobbySceneUI::ProcessOpenPopupSequence() {
    // A running arrival goes on undisturbed; one that is over is replaced by a new run. Clearing
    // the flag hides the start button at the next frame.
    if (arrival_ && !arrival_->IsOver()) return;
    isLobbyReady = false;
    arrival_ = LobbyArrival::Run({this, waits_.Token()});
}

void LobbySceneUI::FinishOpenSequence() {
    isLobbyReady = true;
    if (auto* lobby = LobbyScene::GetInstance()) lobby->SetCameraEventSystemsEnabled(true);
}

void LobbySceneUI::OnEachFrame() {
    // Checked each frame because lessons begin and end without telling this HUD.
    RefreshStartButton();
    if (isLobbyReady && PlayState::MainCharacterChanged) GreetWithNewCharacter();
}

// Players who chose it on their card come back to the card first, which would hide its words.
void LobbySceneUI::GreetWithNewCharacter() {
    // The flag stays set when it returns here, so OnEachFrame tries again until the lobby is free
    // and no popup is open. It is cleared just before the greeting, which therefore plays once for
    // each change.
    if (!LobbyScene::IsFree() || PopupScene::GetOpenPopupCount() > 0) return;
    PlayState::MainCharacterChanged = false;
    LobbyScene::GetInstance()->ShowMainCharacterGreeting();
}

void LobbySceneUI::CheckPassSettlement() {
    // Settles only after the arrival, outside lessons, with no screen left to go back to, and when
    // an ended pass still has its reward open.
    if (!isLobbyReady || Lessons::isPlaying || SceneEscapeEventManager::HasHistory() || !Passes::IsEndedUnrewarded())
        return;
    SoundManager::isGoingBack = false; // The way back is silent, but not what the season still brings.
    LobbyArrival::SettleEndedPass();
}

// ---- The stage to play ----

void LobbySceneUI::RefreshStageInfo() {
    // The reached stage can lie beyond the last open one: reached 101 with 100 open shows 100.
    const int shown = std::min(UserData::GetMaxStageId(), Table::Zone.GetLastOpenStage());
    const auto* row = Table::IngameStage.TryGetIngameStageById(shown);
    const bool isNight = UserData::IsNightMode();
    isNight ? RefreshNightStageLabel() : labelStageNum->SetText(Say(LobbyText::Stage, shown));
    // Difficulties count from 1 and icons from 0, so a Difficult of 2 gives icon 1. A missing row,
    // or a player past the last open stage, gets icon 0.
    const int icon = isNight ? NightIcon : row && !PlayState::IsPastLastOpenStage() ? int(row->Difficult) - 1 : 0;
    for (int i = 0; i < int(spriteStagePlayDifficult.size()); ++i) SetShown(spriteStagePlayDifficult[i], i == icon);
    if (icon >= 0 && icon < int(colorDifficult.size())) labelStageNum->SetColor(colorDifficult[size_t(icon)]);
    RefreshStartButtonTitle();
}

void LobbySceneUI::RefreshNightStageLabel() {
    const auto* zone = Table::Zone.TryGetZoneById(PlayState::GetNightZoneId());
    const auto stage = zone ? Stages::FindOpenNight(*zone) : std::nullopt;
    // OnClicked_Start reads this value. An open night stage 12 is stored as 12 plus the offset
    // while the label shows the plain 12; 0 means that this zone has none, and the tap then opens
    // the guide to other zones.
    IngameState::NightStageId = stage ? *stage + Stages::NightIdOffset : 0;
    labelStageNum->SetText(stage                                  ? Say(LobbyText::Stage, *stage)
                           : PlayState::IsAllNightStagesCleared() ? Say(LobbyText::AllPlayed)
                                                                  : Say(LobbyText::NightChoose));
}

void LobbySceneUI::RefreshStartButtonTitle() {
    // Only the day swaps the two labels. By night labelStageNum stays and carries the words for
    // "all played" itself.
    const bool isAllPlayed = !UserData::IsNightMode() && PlayState::IsPastLastOpenStage();
    SetShown(labelStartButtonTitle, isAllPlayed);
    SetShown(labelStageNum, !isAllPlayed);
    if (isAllPlayed) Texts::SetLocaleText(labelStartButtonTitle, LobbyText::AllPlayed);
}

void LobbySceneUI::RefreshStartButton() {
    // Uses the live stage, unlike the menu's locks, so the button can appear during a visit.
    SetShown(activatorStartBtn, isLobbyReady && !Lessons::IsBusy() &&
                                    UserData::GetMaxStageId() >= TableManager::GetConstInt(ConstKey::StartButtonStage));
}

void LobbySceneUI::OnClicked_Start() {
    SoundManager::PlayButtonSound();
    const bool isNight = UserData::IsNightMode();
    // The end of the content is checked first, for the current mode. Otherwise the day would try
    // to open a stage past the last open one, and the night would offer a guide with no night left
    // in it.
    if (isNight ? PlayState::IsAllNightStagesCleared() : PlayState::IsPastLastOpenStage())
        return PopupScene::Show(PopupId::ZoneUpdateReady);
    if (!isNight) return LobbyScene::OpenStageStart(IngameType::Normal, UserData::GetMaxStageId());
    if (IngameState::NightStageId != 0) return LobbyScene::OpenStageStart(IngameType::Night, IngameState::NightStageId);
    if (auto* popup = PopupScene::Open<PopupNightModeMoveGuide>(PopupId::NightModeMoveGuide, {}, true)) popup->Setup();
}

// ---- Zones ----

void LobbySceneUI::SetZoneName(int zoneId) {
    if (const auto* zone = Table::Zone.TryGetZoneById(zoneId))
        labelZoneName->SetText(Say(MapText::ZoneName, zone->OrderId, Say(zone->Locale)));
}

void LobbySceneUI::RefreshStarFindButton(int zoneId) {
    const auto* zone = Table::Zone.TryGetZoneById(zoneId);
    if (!zone) return;
    // The zone's last stage must lie behind the player: with a last stage of 20, reaching 21
    // counts as passed and 20 does not. The button also needs stars still to be found, and it
    // stays away by night.
    const bool isPassed = !UserData::IsNightMode() && zone->LastStage < UserData::GetMaxStageId();
    SetShown(objStarFindBtn, isPassed && UserData::SavedZone::GetZoneStarCount(zoneId) < zone->GetMaxStarCount());
}

void LobbySceneUI::PlayZoneTransition(float fadeSeconds, int zoneId, const Action& onFinished) {
    zoneLoading->Play(zoneId, fadeSeconds, onFinished);
}
bool LobbySceneUI::IsZoneTransitionPlaying() const {
    return zoneLoading && zoneLoading->isPlaying;
}

void LobbySceneUI::RefreshModeChange(bool isOpen) {
    modeChange->RefreshMode();
    modeChange->SetOpen(isOpen);
}

void LobbySceneUI::OnModeChangeClicked() {
    if (modeChange->IsOpen()) {
        // The target follows the mode held at the tap: the current night zone by night, the zone
        // of the highest stage by day. Tutorial triggers are raised only through the callback of
        // the move.
        const int zoneId = UserData::IsNightMode() ? Stages::GetCurrentNightZoneId() : Stages::GetMaxStageZoneId();
        return LobbyScene::GetInstance()->MoveToZone(zoneId, {this, &LobbySceneUI::OnModeSwitched});
    }
    // The toast names the stage after the constant: a value of 30 gives 31.
    PopupScene::ShowToast(Say(LobbyText::NightOpens, TableManager::GetConstInt(ConstKey::NightPlayStage) + 1), 1);
}
void LobbySceneUI::OnModeSwitched() {
    Tutorials::RaiseStageProgressTriggers();
}

void LobbySceneUI::SetHUDAlpha(float alpha) {
    widgetHUDRoot->SetAlpha(alpha);
}

void LobbySceneUI::PlayHUDEnterTween() {
    constexpr float way = 200, seconds = 0.5f;
    constexpr Vector3 above{0, way, 0}, right{way, 0, 0};
    for (size_t i = 0; i < arrayTransformAnchor.size(); ++i) {
        SceneObject& part = *arrayTransformAnchor[i];
        // The present place is taken as the goal, so the parts must be at rest when this is
        // called. Part 0 at y 500 starts from 700, part 4 at y 300 from 100. The delay equals the
        // duration, so the slide begins after 0.5 seconds and ends after 1.
        const Vector3 place = part.LocalPosition(), from = i < 3 ? above : i < 6 ? -above : i == 6 ? -right : right;
        TweenPosition* tween = TweenPosition::Begin(&part, seconds, place + from, place);
        tween->method = Easing::EaseInOut;
        tween->delay = seconds;
        if (Pin* pin = part.Get<Pin>()) tween->onFinished.Set({pin, &Pin::UpdateNow}); // The view may have changed.
    }
}

// ---- Ways in for others ----

void LobbySceneUI::ClickEventButton(ServerEventKind kind) {
    // Exactly one row gets the tap: the right one if it takes this kind, else the left one.
    UIHUDGrid& row = gridRightContents->IsEventKindAllowed(kind) ? *gridRightContents : *gridLeftContents;
    row.ClickEventButton(kind);
}

UIMoney* LobbySceneUI::GetMoneyBar() const {
    return stUIMoney;
}
UIHUDGrid* LobbySceneUI::GetRightGrid() const {
    return gridRightContents;
}

bool LobbySceneUI::OnBackKey() {
    // While a zone transition plays, the key does nothing, yet it still counts as handled.
    if (!IsZoneTransitionPlaying()) PopupScene::Open(PopupId::GameExit);
    return true;
}
