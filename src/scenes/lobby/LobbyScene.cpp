#include "scenes/lobby/LobbyScene.h"
#include "core/GameManager.h"
#include "core/Lessons.h"
#include "core/SceneLoadingManager.h"
#include "core/SoundManager.h"
#include "engine/base/Curve.h"
#include "engine/base/Log.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Scrolling.h"
#include "engine/widgets/WidgetInput.h"
#include "engine/widgets/WidgetRoot.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/TutorialTriggers.h"
#include "scenes/lobby/LobbySceneUI.h"
#include "scenes/lobby/StageButtonInfo.h"
#include "scenes/lobby/ZoneInfo.h"
#include "scenes/stage/PopupStageStart.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Tutorial.h"
#include "tables/Zone.h"
#include "ui/FigureObject.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/PoolManager.h"

DESCRIBED(LobbyScene)

namespace {
constexpr float CoverFadeSeconds = 0.2f, ChangeUnderCover = 1; // Seconds; the cover is opaque when the zone changes.
constexpr float LeastZoom = 0.6f, WheelSeconds = 0.3f;
constexpr float ShortFlight = 2, LongFlight = 4, ZoomSeconds = 1;

bool IsLoading() {
    if (SceneLoadingManager::HasNoInstance()) return false;
    const SceneLoadingManager& manager = SceneLoadingManager::GetInstance();
    return !manager.IsLoadingDone() || manager.IsSceneTemplateLoading();
}
}

void LobbyScene::Init() {
    SceneSingleton::Init();
    isZoomEnabled = false;
}

// ---- Steps of the flow between the screens ----

Sequence LobbyScene::Preload() {
    IngameState::ReselectCurrentStage(SceneLoadingManager::GetInstance().IsFromTitle());
    if (!Table::Zone.TryGetZoneById(GetStoredZoneId())) {
        PlayState::SetNightZoneId(PlayState::FirstZoneId);
        PlayState::CurrentZoneId = PlayState::FirstZoneId;
    }
    if (IngameState::IsGuildType(IngameState::CurrentType)) IngameState::Outcome.result = StageResult::None;
    LoadZone(GetStoredZoneId());
    if (auto* hud = LobbySceneUI::GetInstance()) hud->RefreshTexts();
    isZoomEnabled = true;
    co_return;
}

Sequence LobbyScene::EnterFromTitle() {
    if (auto* hud = LobbySceneUI::GetInstance()) hud->RefreshOnTitleEntry();
    RunIntroTutorialCheck();
    PlayFigureReaction(CharacterAniState::Side_Hello);
    co_return;
}

// Players who have played before never see the intro.
void LobbyScene::RunIntroTutorialCheck() {
    Lessons::Get(); // From now on lessons may begin.
    const auto* intro = Table::Tutorial.GetIntroTutorial();
    if (!intro || Tutorials::IsTutorialCompleted(intro->Id)) return;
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

bool LobbyScene::OnBackKey() {
    if (!Lessons::isPlaying)
        if (auto* hud = LobbySceneUI::GetInstance()) hud->OnBackKey();
    return true;
}

void LobbyScene::OnShown() {
    if (isMoving_) FinishMove(); // Another screen had cut the move short.
}

void LobbyScene::OnHidden() {
    if (flight_) EndCameraFlight();
    if (isWalking_) OnFigureArrived();
}

void LobbyScene::OnFixedStep() {
    SetCameraEventSystemsEnabled(true);
    if (currentZoneInfo && ViewSize() != seenView_) {
        FitView();
        if (LobbySceneUI::isLobbyReady && !Lessons::isPlaying)
            SetMapPlace(Within(dragObject->GetObject()->LocalPosition(), MapScale())); // The player's view stays.
        else if (!flight_)
            FocusMap(figureStageId_); // Lessons point at this stage.
    }
    Zoom();
}

// ---- Whether the player may do anything ----

void LobbyScene::SetCameraEventSystemsEnabled(bool) {
    SceneSingleton::SetCameraEventSystemsEnabled(LobbySceneUI::isLobbyReady && IsUndisturbed());
}

bool LobbyScene::IsUndisturbed() {
    const LobbyScene* lobby = GetInstance();
    const LobbySceneUI* hud = LobbySceneUI::GetInstance();
    if (!lobby || lobby->flight_ || lobby->isMoving_ || (hud && hud->IsZoneTransitionPlaying())) return false;
    return !Lessons::IsBusy() && !IsLoading();
}

bool LobbyScene::IsFree() {
    const LobbyScene* lobby = GetInstance();
    return lobby && lobby->GetObject()->IsActive() && IsUndisturbed() && !PopupScene::IsActive(PopupId::Notify);
}

// ---- Zones ----

int LobbyScene::GetStoredZoneId() {
    return UserData::IsNightMode() ? PlayState::GetNightZoneId() : PlayState::CurrentZoneId;
}

int LobbyScene::GetPlayerStageId() const {
    return UserData::IsNightMode() ? FindOpenNight() : UserData::GetMaxStageId();
}

void LobbyScene::LoadZone(int zoneId) {
    LobbySceneUI* hud = LobbySceneUI::GetInstance();
    if (hud) hud->RefreshStarFindButton(zoneId), hud->RefreshModeChange(PlayState::IsNightModeUnlocked());
    const auto* row = Table::Zone.TryGetZoneById(zoneId);
    if (!row) return Log::Error("the lobby can't show zone {}: there is no such row", zoneId);
    zoneRow_ = row;
    const auto* intro = Table::Tutorial.GetIntroTutorial();
    const bool isIntroToCome = SceneLoadingManager::GetInstance().IsFromTitle() && intro &&
                               UserData::GetMaxStageId() <= 1 && !Tutorials::IsTutorialCompleted(intro->Id);
    if (!isIntroToCome) PlayZoneSound(); // The intro has music of its own.

    SceneObject* made = PoolManager::SpawnAsset(AssetCategory::Zone, row->PrefabName, dragObject->GetObject());
    ZoneInfo* zone = made ? made->Get<ZoneInfo>() : nullptr;
    if (!zone) return Log::Error("the lobby can't show zone {}: {} is no zone", zoneId, row->PrefabName);
    RemoveFigure();
    RemoveStageCharacters();
    if (ZoneInfo* before = std::exchange(currentZoneInfo, zone)) PoolManager::Despawn(before->GetObject());
    PlayState::LobbyNightMode = UserData::IsNightMode();
    zone->Setup(zoneId);
    ForwardDrags();
    widgetDragObject->SetSize(zone->width, zone->height);
    FitView();
    if (hud) hud->SetZoneName(zoneId);

    figureStageId_ = FindFigureStage();
    RefreshMainCharacter();
    FocusMap(FindFocusStage());
}

int LobbyScene::FindFigureStage() const {
    if (UserData::IsNightMode()) {
        const int played = UserData::GetCurrentStageId() - Stages::NightIdOffset; // Below 1 after a stage of the day.
        return IngameState::Outcome.result != StageResult::None && ButtonOf(played) ? played : FindOpenNight();
    }
    const int reached = UserData::GetMaxStageId();
    if (PlayState::IsPastLastOpenStage()) return Table::Zone.GetLastOpenStage();
    if (!IngameState::Outcome.clearedMaxStage || reached == zoneRow_->StartStage) return reached;
    return std::min(reached - 1, zoneRow_->LastStage); // The walk to the reached stage is still to come.
}

int LobbyScene::FindOpenNight() const {
    const int last = std::min(zoneRow_->LastStage, UserData::GetLastClearedStageId());
    int stage = zoneRow_->StartStage;
    while (stage < last && UserData::SavedStage::IsNightCleared(stage)) ++stage;
    return stage;
}

int LobbyScene::FindFocusStage() const {
    if (UserData::IsNightMode()) return figureStageId_;
    const int reached = UserData::GetMaxStageId(), played = UserData::GetCurrentStageId();
    const bool isWon = IngameState::Outcome.result == StageResult::Success;
    // Once all is played, the animal stays in the last zone. In the others the player looks for stars.
    if (PlayState::IsPastLastOpenStage())
        return isWon && ButtonOf(played) && !ButtonOf(figureStageId_) ? played : reached;
    // The animal is about to walk there.
    if (IngameState::Outcome.clearedMaxStage) return std::min(reached, zoneRow_->LastStage);
    return isWon ? played : reached;
}

void LobbyScene::PlayZoneSound() const {
    if (!zoneRow_) return;
    const bool isNight = UserData::IsNightMode() && !zoneRow_->NightSfx.empty();
    SoundManager::PlayMusicResuming(isNight ? zoneRow_->NightSfx : zoneRow_->Bgm);
}

void LobbyScene::MoveToZone(int zoneId, const Action& onLoaded, const Action& onFinished) {
    const bool isNight = UserData::IsNightMode();
    if (isNight)
        PlayState::SetNightZoneId(zoneId);
    else
        PlayState::CurrentZoneId = zoneId;
    PopupScene::CloseAllPopups();
    const bool isThere = currentZoneInfo && currentZoneInfo->zoneId == zoneId && PlayState::LobbyNightMode == isNight;
    if (isThere && !isMoving_) return onFinished();
    onLoaded_.Add(onLoaded);
    onMoved_.Add(onFinished);
    isMoving_ = true;
    StopSequence(move_);
    if (GetObject()->IsActive()) StartSequence(move_, MoveUnderCover(zoneId));
}

Sequence LobbyScene::MoveUnderCover(int zoneId) {
    LobbySceneUI::GetInstance()->PlayZoneTransition(CoverFadeSeconds, zoneId, {this, [this] {
                                                                                   isMoving_ = false;
                                                                                   std::exchange(onMoved_, {})();
                                                                               }});
    co_await Seconds(ChangeUnderCover);
    ShowStoredZone();
}

void LobbyScene::ShowStoredZone() {
    if (auto* hud = LobbySceneUI::GetInstance()) hud->RefreshStageInfo();
    LoadZone(GetStoredZoneId());
    std::exchange(onLoaded_, {})();
}

void LobbyScene::FinishMove() {
    ShowStoredZone();
    isMoving_ = false;
    std::exchange(onMoved_, {})();
}

// ---- The map. Its position is that of its centre, so a change of scale must change it as well ----

Vector2 LobbyScene::ViewSize() const {
    return panelDragPanel->ViewSize();
}
float LobbyScene::MapScale() const {
    return dragObject->GetObject()->LocalScale().x;
}

void LobbyScene::SetMapPlace(const Place& place) {
    SceneObject& map = *dragObject->GetObject();
    map.SetLocalScale({place.scale, place.scale, 1});
    map.SetLocalPosition(place.position);
    dragObject->UpdateBounds();
    dragObject->StopMomentum();
}

// The map covers the whole view, whatever its shape.
void LobbyScene::FitView() {
    seenView_ = ViewSize();
    const ZoneInfo& zone = *currentZoneInfo;
    minZoom_ = std::max({seenView_.x / float(zone.width), seenView_.y / float(zone.height), LeastZoom});
    SetMapScale(Maths::Clamp(MapScale(), minZoom_, MostZoom()));
}

float LobbyScene::MostZoom() const {
    return std::max(minZoom_, zoneRow_->ZoomInMax);
}

void LobbyScene::SetMapScale(float scale) {
    SetMapPlace({dragObject->GetObject()->LocalPosition() * (scale / MapScale()), scale});
}

void LobbyScene::FocusMap(int stageId) {
    const ZoneInfo::Focus focus = currentZoneInfo->GetFocusPosition(stageId);
    const float wanted = focus.isDefault ? currentZoneInfo->defaultScale.x : 1;
    const float scale = Maths::Clamp(wanted, minZoom_, MostZoom());
    SetMapPlace({-focus.position * scale, scale});
}

// Everything that is pressed on the map drags it: the stages too.
void LobbyScene::ForwardDrags() const {
    for (DragObject* drag : dragObject->GetObject()->GetAllBelow<DragObject>(true)) {
        drag->target = dragObject->GetObject();
        drag->contentRect = widgetDragObject;
        drag->panelRegion = panelDragPanel;
        drag->dragEffect = DragEffect::Momentum;
    }
}

// ---- Zoom ----

void LobbyScene::Zoom() {
    const float most = zoneRow_ ? zoneRow_->ZoomInMax : 0;
    if (!isZoomEnabled || flight_ || most < minZoom_ || Lessons::isPlaying || PopupScene::GetOpenPopupCount() > 0)
        return;
    if (const float wheel = Input::Wheel(); wheel != 0) {
        wheelSpeed_ = wheel / WheelSeconds;
        wheelTime_ = WheelSeconds;
    }
    float change = ReadPinch();
    if (wheelTime_ > Time::Tolerance) {
        change += wheelSpeed_ * Time::UnscaledDelta();
        wheelTime_ -= Time::UnscaledDelta();
    }
    const float scale = Maths::Clamp(MapScale() + change, minZoom_, most);
    if (change != 0 && scale != MapScale()) SetMapScale(scale);
}

// By how much two fingers change the scale in this frame.
float LobbyScene::ReadPinch() const {
    const auto touches = Input::Touches();
    if (touches.size() != 2) return 0;
    if (touches[1].phase == TouchPhase::Began) WidgetInput::ReleasePress(); // A pinch presses nothing.
    const float before =
        ((touches[0].position - touches[0].movement) - (touches[1].position - touches[1].movement)).Length();
    const float now = (touches[0].position - touches[1].position).Length();
    const float units = float(WidgetRoot::ActiveHeight()) / float(std::max(Screen::Height(), 1));
    const float speed = float(TableManager::GetConstInt(ConstKey::PinchSpeed)) * 0.001f;
    return (now - before) * units * Time::UnscaledDelta() * speed;
}

// ---- The first look at a new zone ----

LobbyScene::Place LobbyScene::PlaceOf(int stageId, float scale) const {
    const StageButtonInfo* button = ButtonOf(stageId);
    const Vector3 middle = button ? -button->GetObject()->LocalPosition() * scale : Vector3();
    return Within(middle, scale);
}

LobbyScene::Place LobbyScene::Within(Vector3 middle, float scale) const {
    const ZoneInfo& zone = *currentZoneInfo;
    const Vector2 range = (Vector2(float(zone.width), float(zone.height)) * scale - ViewSize()) / 2;
    return {{Maths::Clamp(middle.x, -range.x, range.x), Maths::Clamp(middle.y, -range.y, range.y), 0}, scale};
}

LobbyScene::Place LobbyScene::FlightEnd() const {
    return PlaceOf(currentZoneInfo->startStage, MostZoom());
}

void LobbyScene::PlayZoneEnterCamera(const Action& onEnd) {
    if (flight_) return;
    flight_ = onEnd;
    SetMapPlace(PlaceOf(currentZoneInfo->lastStage, minZoom_));
    LobbySceneUI::GetInstance()->SetHUDAlpha(0);
    StartSequence(FlyOverZone());
}

// The view may change its size on the way, so the places are asked in each frame.
Sequence LobbyScene::FlyOverZone() {
    const auto fly = [this](Place from, Place to, float part) {
        SetMapPlace({Maths::Lerp(from.position, to.position, part), Maths::Lerp(from.scale, to.scale, part)});
    };
    const auto first = [this] { return PlaceOf(currentZoneInfo->startStage, minZoom_); };
    LobbySceneUI& hud = *LobbySceneUI::GetInstance();
    while (hud.IsZoneTransitionPlaying()) co_await NextFrame();
    const bool isShort = ViewSize().x > currentZoneInfo->GetStageButtonBounds().Size().x * minZoom_;
    const float seconds = isShort ? ShortFlight : LongFlight;
    for (float time = 0; time < seconds; time += Time::UnscaledDelta()) {
        fly(PlaceOf(currentZoneInfo->lastStage, minZoom_), first(), Ease(Easing::EaseIn, time / seconds));
        co_await NextFrame();
    }
    hud.SetHUDAlpha(1);
    hud.PlayHUDEnterTween();
    for (float time = 0; time < ZoomSeconds; time += Time::UnscaledDelta()) {
        fly(first(), FlightEnd(), time / ZoomSeconds);
        co_await NextFrame();
    }
    EndCameraFlight();
}

void LobbyScene::EndCameraFlight() {
    const Action onEnd = *std::exchange(flight_, {});
    SetMapPlace(FlightEnd());
    if (auto* hud = LobbySceneUI::GetInstance()) hud->SetHUDAlpha(1);
    onEnd();
}

// ---- Play ----

void LobbyScene::OpenStageStart(IngameType type, int stageId) {
    IngameState::SelectStage(stageId);
    PopupStageStart::OpenFor(type);
}

void LobbyScene::EnterStage() {
    SceneLoadingManager::ChangeScene(SceneType::Ingame);
}
