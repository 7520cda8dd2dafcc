/*
 * Puts a zone on the lobby's map, decides where the animal and the view belong, and changes zones
 * under a cover. LoadZone does the central work, for Preload as well as for a move: it replaces
 * the zone, then places the animals, then focuses the map. MoveToZone first stores the wanted id
 * for the current mode, and whatever loads later reads that id. Callbacks gather in onLoaded_ and
 * onMoved_ while isMoving_ is set, and OnShown completes a move that was interrupted. Input is
 * switched on and off by a state computed anew at each fixed step.
 */
#include "scenes/lobby/LobbyScene.h"
#include "core/Lessons.h"
#include "core/SceneLoadingManager.h"
#include "core/SoundManager.h"
#include "engine/base/Log.h"
#include "engine/device/AudioClip.h"
#include "engine/render/Atlas.h"
#include "engine/scene/Template.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedZone.h"
#include "rules/tutorial/TutorialTriggers.h"
#include "scenes/lobby/LobbyMap.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "scenes/lobby/ZoneInfo.h"
#include "scenes/shop/Names.h"
#include "scenes/stage/PopupStageStart.h"
#include "tables/Tutorial.h"
#include "tables/Zone.h"
#include "ui/FigureObject.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/AssetManager.h"
#include "util/GameIds.h"
#include "util/PoolManager.h"

DESCRIBED(LobbyScene)

namespace {
// ChangeUnderCover has to stay longer than CoverFadeSeconds, or the player would see one zone
// replaced by the other.
constexpr float CoverFadeSeconds = 0.2f, ChangeUnderCover = 1; // Seconds; the cover is opaque when the zone changes.

bool IsLoading() {
    if (SceneLoadingManager::HasNoInstance()) return false;
    const SceneLoadingManager& manager = SceneLoadingManager::GetInstance();
    return !manager.IsLoadingDone() || manager.IsSceneTemplateLoading();
}

// Reading them would hold up the taps that open shop, friends and the start of a stage.
void ReadWhatTapsOpen() {
    using namespace AssetManager;
    for (const SceneType screen : {SceneType::Shop, SceneType::Character})
        LoadAssetAsync<Template>(AssetCategory::Scenes, SceneNameUtil::GetSceneName(screen, false));
    LoadAssetAsync<AudioClip>(AssetCategory::SoundBgm, ShopSound::Music);
    for (const char* pictures : {"Portraits", "Chips"}) LoadAssetAsync<Atlas>(AssetCategory::Atlas, pictures);
}

// At night a zone without night music keeps its music of the day. The result is a view into the
// row, not a copy.
std::string_view MusicOf(const Table::tb_Zone& zone) {
    return UserData::IsNightMode() && !zone.NightSfx.empty() ? zone.NightSfx : zone.Bgm;
}
}

// ---- Steps of the flow between the screens ----

Sequence LobbyScene::Preload() {
    IngameState::ReselectCurrentStage(SceneLoadingManager::GetInstance().IsFromTitle());
    // A stored id without a row would leave the lobby without a zone, so both modes go back to the
    // first one.
    if (!Table::Zone.TryGetZoneById(GetStoredZoneId())) {
        PlayState::SetNightZoneId(PlayState::FirstZoneId);
        PlayState::CurrentZoneId = PlayState::FirstZoneId;
    }
    // Has to come before LoadZone, where the choice of the animal's stage and of the focus depends
    // on this result.
    if (IngameState::IsGuildType(IngameState::CurrentType)) IngameState::Outcome.result = StageResult::None;
    LoadZone(GetStoredZoneId());
    ReadWhatTapsOpen();
    co_return;
}

Sequence LobbyScene::EnterFromTitle() {
    RunIntroTutorialCheck();
    PlayFigureReaction(CharacterAniState::Side_Hello);
    co_return;
}

// Players who have played before never see the intro.
void LobbyScene::RunIntroTutorialCheck() {
    Lessons::Get(); // From now on lessons may begin.
    const auto* intro = Table::Tutorial.GetIntroTutorial();
    if (!intro || Tutorials::IsTutorialCompleted(intro->Id)) return;
    // A reached stage above 1 means that the player has played before, so the intro is only marked
    // as finished. LoadZone uses the same limit to decide whether to leave the music to the intro.
    UserData::GetMaxStageId() > 1 ? Lessons::Get().FinishTutorial(intro->Id, true) : Lessons::Get().PlayIntro();
}

void LobbyScene::StartScene() {
    if (auto* hud = LobbySceneUI::GetInstance()) hud->ProcessOpenPopupSequence();
}

void LobbyScene::StartWith(const SceneParam*) {
    SetSceneActive(true);
    RefreshMainCharacter();
}

void LobbyScene::SetSceneActive(bool active) {
    SceneSingleton::SetSceneActive(active);
    if (!active) return;
    SetBlur(false);
    if (auto* hud = LobbySceneUI::GetInstance()) hud->CheckPassSettlement();
}

void LobbyScene::ShowState() {
    // While another zone or mode is on its way, the zone still on the map isn't refreshed.
    if (ZoneInfo* zone = GetSettledZone()) zone->ShowState();
    // Refreshing during a walk would put the animal back on the stage it has left. OnFigureArrived
    // asks for this check again.
    if (currentZoneInfo && !isWalking_ && FindAnimals() != animals_) RefreshMainCharacter();
}

bool LobbyScene::OnBackKey() {
    // During a lesson the key does nothing, but it still counts as handled.
    if (!Lessons::isPlaying)
        if (auto* hud = LobbySceneUI::GetInstance()) hud->OnBackKey();
    return true;
}

void LobbyScene::OnShown() {
    // This also covers a move requested while the lobby was inactive, for which MoveToZone starts
    // no sequence.
    if (isMoving_) FinishMove(); // Another screen had cut the move short.
}

void LobbyScene::OnHidden() {
    if (map->IsFlying()) map->EndFlight();
    // The animal jumps to the end of its way.
    if (isWalking_) OnFigureArrived();
}

void LobbyScene::OnFixedStep() {
    // The argument has no effect; the override below computes the value.
    SetCameraEventSystemsEnabled(true);
    if (map->HasNewView()) {
        const bool isPlayersView = LobbySceneUI::isLobbyReady && !Lessons::isPlaying;
        // Asked before Fit, since Shows answers as of the last Fit. A player who had moved the
        // animal's stage out of view keeps that view; only a stage that the new window pushes out
        // is brought back.
        const bool wasShown = map->Shows(figureStageId_);
        map->Fit();
        const bool isLost = wasShown && !map->Shows(figureStageId_);
        if ((!isPlayersView || isLost) && !map->IsFlying()) map->Focus(figureStageId_); // Lessons point at this stage.
    }
    map->Zoom();
}

// ---- Whether the player may do anything ----

void LobbyScene::SetCameraEventSystemsEnabled(bool) {
    SceneSingleton::SetCameraEventSystemsEnabled(LobbySceneUI::isLobbyReady && IsUndisturbed());
}

bool LobbyScene::IsUndisturbed() {
    const LobbyScene* lobby = GetInstance();
    const LobbySceneUI* hud = LobbySceneUI::GetInstance();
    if (!lobby || lobby->map->IsFlying() || lobby->isMoving_ || (hud && hud->IsZoneTransitionPlaying())) return false;
    return !Lessons::IsBusy() && !IsLoading();
}

bool LobbyScene::IsFree() {
    const LobbyScene* lobby = GetInstance();
    return lobby && lobby->GetObject()->IsActive() && IsUndisturbed() && !PopupScene::IsActive(PopupId::Notify) &&
           !PopupScene::IsActive(PopupId::GameExit);
}

// ---- Zones ----

int LobbyScene::GetStoredZoneId() {
    return UserData::IsNightMode() ? PlayState::GetNightZoneId() : PlayState::CurrentZoneId;
}

ZoneInfo* LobbyScene::GetSettledZone() const {
    // Both modes can store the same zone id, so the id alone doesn't tell whether the zone was set
    // up for the current mode.
    const bool isOfMode = PlayState::LobbyNightMode == UserData::IsNightMode();
    return currentZoneInfo && currentZoneInfo->zoneId == GetStoredZoneId() && isOfMode ? currentZoneInfo : nullptr;
}

void LobbyScene::LoadZone(int zoneId) {
    const auto* row = Table::Zone.TryGetZoneById(zoneId);
    if (!row) return Log::Error("the lobby can't show zone {}: there is no such row", zoneId);
    zoneRow_ = row;
    const auto* intro = Table::Tutorial.GetIntroTutorial();
    const bool isIntroToCome = SceneLoadingManager::GetInstance().IsFromTitle() && intro &&
                               UserData::GetMaxStageId() <= 1 && !Tutorials::IsTutorialCompleted(intro->Id);
    if (!isIntroToCome) PlayZoneSound(); // The intro has music of its own.

    SceneObject* made = PoolManager::SpawnAsset(AssetCategory::Zone, row->PrefabName, map->GetHolder());
    ZoneInfo* zone = made ? made->Get<ZoneInfo>() : nullptr;
    if (!zone) return Log::Error("the lobby can't show zone {}: {} is no zone", zoneId, row->PrefabName);
    // The animals are children of the old zone and have to leave it before it goes back to the
    // pool.
    RemoveFigure();
    RemoveStageCharacters();
    if (ZoneInfo* before = std::exchange(currentZoneInfo, zone)) PoolManager::Despawn(before->GetObject());
    // GetSettledZone compares this with the current mode, so it records the mode in which the zone
    // was set up.
    PlayState::LobbyNightMode = UserData::IsNightMode();
    if (!UserData::SavedZone::GetSavedZone(zoneId)) UserData::Create<UserData::SavedZone>(zoneId);
    zone->Setup(zoneId);
    map->Show(*zone, row->ZoomInMax);
    StateWatch::ShowAgain();

    // Needs the new zoneRow_ and currentZoneInfo. FindFocusStage in turn reads figureStageId_, so
    // the focus comes last.
    figureStageId_ = FindFigureStage();
    RefreshMainCharacter();
    map->Focus(FindFocusStage());
}

int LobbyScene::FindFigureStage() const {
    if (UserData::IsNightMode()) {
        const int played = UserData::GetCurrentStageId() - Stages::NightIdOffset; // Below 1 after a stage of the day.
        // After a play at night, won or lost, the animal stays at the stage just played if this
        // zone has it.
        if (IngameState::Outcome.result != StageResult::None && ButtonOf(played)) return played;
        // Without an open night stage it is the last cleared one, kept within the zone: in a zone
        // from 21 to 40, stage 55 becomes 40.
        return Stages::FindOpenNight(*zoneRow_).value_or(
            std::clamp(UserData::GetLastClearedStageId(), zoneRow_->StartStage, zoneRow_->LastStage));
    }
    const int reached = UserData::GetMaxStageId();
    if (PlayState::IsPastLastOpenStage()) return Table::Zone.GetLastOpenStage();
    // In a zone that starts at 21, a player who has just reached 21 finds the animal there at
    // once, since stage 20 belongs to another zone.
    if (!IngameState::Outcome.clearedMaxStage || reached == zoneRow_->StartStage) return reached;
    // With 35 just reached, the animal waits at 34. In a zone that ends at 20 it stands at 20.
    return std::min(reached - 1, zoneRow_->LastStage); // The walk to the reached stage is still to come.
}

int LobbyScene::FindFocusStage() const {
    if (UserData::IsNightMode()) return figureStageId_;
    const int reached = UserData::GetMaxStageId(), played = UserData::GetCurrentStageId();
    const bool isWon = IngameState::Outcome.result == StageResult::Success;
    // Once all is played, the animal stays in the last zone. In the others the player looks for stars.
    if (PlayState::IsPastLastOpenStage())
        return isWon && ButtonOf(played) && !ButtonOf(figureStageId_) ? played : reached;
    // The animal is about to walk there. Seen from the stage before, it would end below the HUD.
    if (IngameState::Outcome.clearedMaxStage) return std::min(reached, zoneRow_->LastStage);
    // After winning stage 12 again with 35 reached, 12 is in the middle. After a loss, or without
    // a play, it is 35.
    return isWon ? played : reached;
}

void LobbyScene::PlayZoneSound() const {
    if (zoneRow_) SoundManager::PlayMusicResuming(MusicOf(*zoneRow_));
}

void LobbyScene::MoveToZone(int zoneId, const Action& onLoaded, const Action& onFinished) {
    // Stored before the check below, because GetSettledZone compares the map with the stored id.
    if (UserData::IsNightMode())
        PlayState::SetNightZoneId(zoneId);
    else
        PlayState::CurrentZoneId = zoneId;
    PopupScene::CloseAllPopups();
    // During a move even the zone already on the map goes the long way, so that the callbacks
    // still waiting get their turn.
    if (GetSettledZone() && !isMoving_) return onFinished();
    // Added, not replaced: a second request stops the first sequence, and the callbacks of both
    // run when the second one is done.
    onLoaded_.Add(onLoaded);
    onMoved_.Add(onFinished);
    isMoving_ = true;
    StopSequence(move_);
    if (GetObject()->IsActive()) StartSequence(move_, MoveUnderCover(zoneId));
}

Sequence LobbyScene::MoveUnderCover(int zoneId) {
    LobbySceneUI::GetInstance()->PlayZoneTransition(CoverFadeSeconds, zoneId, {this, [this] {
                                                                                   // Cleared before the callbacks, so that one of them
                                                                                   // may ask for another move or find the lobby
                                                                                   // undisturbed. The list is emptied before it runs,
                                                                                   // so what a callback adds is kept for the next move.
                                                                                   isMoving_ = false;
                                                                                   std::exchange(onMoved_, {})();
                                                                               }});
    if (const auto* zone = Table::Zone.TryGetZoneById(zoneId)) { // It is read while the cover closes.
        AssetManager::LoadAssetAsync<Template>(AssetCategory::Zone, zone->PrefabName);
        AssetManager::LoadAssetAsync<AudioClip>(AssetCategory::SoundBgm, MusicOf(*zone));
    }
    co_await Seconds(ChangeUnderCover);
    ShowStoredZone();
}

void LobbyScene::ShowStoredZone() {
    // Reads the id again instead of taking it from the move, so the latest request counts.
    LoadZone(GetStoredZoneId());
    std::exchange(onLoaded_, {})();
}

void LobbyScene::FinishMove() {
    // Keeps the order of a covered move: the zone, onLoaded_, the flag, then onMoved_.
    ShowStoredZone();
    isMoving_ = false;
    std::exchange(onMoved_, {})();
}

void LobbyScene::PlayZoneEnterCamera(const Action& onEnd) {
    map->FlyOver(onEnd);
}

// ---- Play ----

void LobbyScene::OpenStageStart(IngameType type, int stageId) {
    IngameState::SelectStage(stageId);
    Boosters::ResetSlots(); // What was chosen stays so only on the way to missing hearts or gold, and back.
    PopupStageStart::OpenFor(type);
}

void LobbyScene::EnterStage() {
    SceneLoadingManager::ChangeScene(SceneType::Ingame);
}
