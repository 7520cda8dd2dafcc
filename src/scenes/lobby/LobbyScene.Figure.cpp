// The player's animal on the lobby's map: its place, its walk to the next stage, and what it says about the last play.
#include "scenes/lobby/LobbyScene.h"
#include "core/StateWatch.h"
#include "engine/scene/Frame.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/stages/IngameState.h"
#include "rules/tutorial/TutorialTriggers.h"
#include "scenes/lobby/Names.h"
#include "scenes/lobby/StageButtonInfo.h"
#include "scenes/lobby/ZoneInfo.h"
#include "tables/Character.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"
#include "ui/FigureObject.h"
#include "ui/FxComponents.h"
#include "ui/FxManager.h"
#include "ui/Parts.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"
#include "util/PoolManager.h"

using State = CharacterAniState;

namespace {
constexpr Vector3 OnStage{0, 10, 0}; // The animal's place above its stage.
constexpr float FriendScale = 0.8f;  // Of the player's own animal.
constexpr size_t FriendsOnTheRoad = 3;

// Whoever stands higher on the map is drawn behind, but before the back of all effects, whose order is below 0.
void SortFigure(FigureObject& figure, const ZoneInfo& zone) {
    // The order falls as the animal climbs: in a zone 2000 high it is 500 at y = 1500 and 1900 at
    // y = 100. It depends on the current position, so it has to be set again after each move.
    figure.SetSortingOrder(zone.height - int(figure.GetObject()->LocalPosition().y));
}
}

// Null before a zone is loaded and for a stage that the zone on the map doesn't have, so callers
// have to check.
StageButtonInfo* LobbyScene::ButtonOf(int stageId) const {
    return currentZoneInfo ? currentZoneInfo->GetStageButton(stageId) : nullptr;
}

bool LobbyScene::FacesLeft(const SceneObject& from, int stageId) const { // The animal looks towards the next stage.
    const StageButtonInfo* next = ButtonOf(stageId + 1);
    // With no next stage in this zone, or one straight above, the animal looks right.
    return next && from.LocalPosition().x > next->GetObject()->LocalPosition().x;
}

void LobbyScene::RemoveFigure() {
    // WalkAlong keeps a reference to the animal's object from frame to frame, so it has to stop
    // before that object goes back.
    StopSequence(walk_);
    isWalking_ = false;
    // The effect hangs below the animal. It leaves first, so that the animal isn't handed back
    // with it.
    PoolManager::Despawn(std::exchange(mainFigureEffect_, {}));
    Figures::Return(mainFigure_);
}

// Needs zoneRow_ and a zone on the map, both of which LoadZone provides. It ends a walk and puts
// the animal back on figureStageId_, which stays the stage of departure until OnFigureArrived.
void LobbyScene::RefreshMainCharacter() {
    RemoveFigure();
    RemoveStageCharacters();
    animals_ = FindAnimals();
    mainFigure_ = SpawnCharacter(animals_.front(), figureStageId_, true);
    // In a zone that starts at stage 21 the friends wait at 24, 30 and 38. FindAnimals returns at
    // most FriendsOnTheRoad friends after the player's own animal, so the index stays within this
    // array.
    constexpr int waitingAt[FriendsOnTheRoad] = {3, 9, 17}; // Stages, counted from the zone's first.
    for (size_t i = 1; i < animals_.size(); ++i)
        SpawnStageCharacter(animals_[i], zoneRow_->StartStage + waitingAt[i - 1]);
    // There is no animal when its stage lies in another zone. The friends are placed all the same.
    if (!mainFigure_) return;
    mainFigureEffect_ = PoolManager::SpawnAsset(AssetCategory::Fx, LobbyFx::Figure, mainFigure_->GetObject());
    if (mainFigureEffect_) FxInLayout::Fit(*mainFigureEffect_);
}

FigureObject* LobbyScene::SpawnCharacter(int characterId, int stageId, bool isMain) {
    const StageButtonInfo* button = ButtonOf(stageId);
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    // A character without an active row is shown as the default one.
    if (!row) row = Table::Character.TryGetActiveCharacterById(Characters::DefaultId);
    if (!button || !row) return nullptr;

    const SceneObject& stage = *button->GetObject();
    const Vector3 place = isMain ? stage.LocalPosition() + OnStage : Vector3(button->placeBeside);
    // A friend turns towards the stage it stands beside: at x = 120 next to a stage at x = 80 it
    // looks left.
    const bool facesLeft = isMain ? FacesLeft(stage, stageId) : place.x > stage.LocalPosition().x;
    FigureObject* figure = Figures::Spawn(
        row->ChrPrefabs, currentZoneInfo->GetObject(),
        {.scale = TableManager::GetConstFloat(ConstKey::LobbyFigureScale, 1) * (isMain ? 1 : FriendScale),
         .facesLeft = facesLeft,
         .facesFront = false,
         .hasSounds = isMain});
    if (!figure) return nullptr;
    figure->SetOutline(isMain);
    figure->GetObject()->SetLocalPosition(place);
    // The order is taken from the position, so this has to follow SetLocalPosition.
    SortFigure(*figure, *currentZoneInfo);
    figure->SetTrailActive(false);
    return figure;
}

// ---- Others beside their stages ----

// In every zone it is other friends who wait along the road.
std::vector<int> LobbyScene::FindAnimals() const {
    // The same player data and zone have to give the same list, since ShowState compares it with
    // animals_ to see whether anything has changed.
    std::vector<int> animals{UserData::GetMainCharacterId()};
    // A copy, because the next step removes entries from it.
    auto friends = Table::Character.BaseCharacterIds;
    std::erase_if(friends, [&](int id) {
        return !UserData::SavedCharacter::IsOwned(id) || Characters::IsSameBase(id, animals.front());
    });
    const size_t count = std::min(friends.size(), FriendsOnTheRoad);
    // Each zone takes the next group from the list and wraps around at its end. With 7 friends and
    // 3 places, zone 2 gets the entries 6, 0 and 1. As count is no larger than the list, nobody
    // appears twice, and with no friends the loop never reaches the modulo.
    for (size_t i = 0; i < count; ++i)
        animals.push_back(Characters::GetShownId(friends[(size_t(zoneRow_->Id) * count + i) % friends.size()]));
    return animals;
}

void LobbyScene::SpawnStageCharacter(int characterId, int stageId) {
    // Whoever already stands at this stage stays.
    if (GetStageCharacter(stageId)) return;
    if (FigureObject* figure = SpawnCharacter(characterId, stageId, false)) stageCharacters_[stageId] = figure;
}

FigureObject* LobbyScene::GetStageCharacter(int stageId) const {
    const auto found = stageCharacters_.find(stageId);
    return found == stageCharacters_.end() ? nullptr : found->second.Get();
}

void LobbyScene::RemoveStageCharacters() {
    for (const auto& [stageId, figure] : std::exchange(stageCharacters_, {}))
        if (figure) PoolManager::Despawn(figure->GetObject());
}

// ---- The way to the next stage ----

void LobbyScene::WalkFigureToNextStage() {
    const StageButtonInfo* button = ButtonOf(UserData::GetMaxStageId());
    // Used up even if no walk can start. From then on FindFigureStage puts the animal on the
    // reached stage itself.
    IngameState::Outcome.clearedMaxStage = false;
    if (!mainFigure_ || !button || button->stageId == figureStageId_) return;
    SetShown(mainFigureEffect_, false);
    // Set before the start: a walk that ended at once would otherwise leave it true.
    isWalking_ = true;
    StopSequence(walk_);
    StartSequence(walk_, WalkAlong(currentZoneInfo->GetRoad(figureStageId_, button->stageId)));
}

// Straight on, it would walk on the water beside the bridges, and over walls.
Sequence LobbyScene::WalkAlong(std::vector<Vector2> way) {
    // The way comes by value because the sequence runs on long after its caller has returned.
    SceneObject& walker = *mainFigure_->GetObject();
    Vector2 place = walker.LocalPosition().XY(), before = place;
    float length = 0;
    for (Vector2& corner : way) {
        corner += OnStage.XY();
        // The exchange returns the corner before and remembers this one, so the sum is the length
        // of the whole way.
        length += (corner - std::exchange(before, corner)).Length();
    }
    // A walk takes about WalkSeconds however long the way is: 300 units in 1.5 seconds make 200
    // per second. The lower bound prevents a division by zero.
    const float speed = length / std::max(TableManager::GetConstFloat(ConstKey::WalkSeconds), 0.01f);
    for (const Vector2 corner : way) {
        mainFigure_->PlayImmediately(corner.x < place.x ? State::Side_Walk_L : State::Side_Walk);
        for (;;) {
            const Vector2 rest = corner - place;
            const float step = speed * Time::Delta();
            // This also catches a corner that is already reached, before rest.Length() would
            // divide by zero. The next leg begins in the same frame.
            if (rest.Length() <= step) break;
            place += rest * (step / rest.Length());
            walker.SetLocalPosition(place);
            SortFigure(*mainFigure_, *currentZoneInfo);
            co_await NextFrame();
        }
        place = corner;
    }
    OnFigureArrived();
}

// Ends a walk, either after the last corner or early from OnHidden. The animal is put exactly on
// its stage, so it doesn't matter how far it had come.
void LobbyScene::OnFigureArrived() {
    // ShowState leaves the animals alone while this is set, so it has to be cleared before
    // ShowAgain below.
    isWalking_ = false;
    figureStageId_ = UserData::GetMaxStageId();
    const StageButtonInfo* button = ButtonOf(figureStageId_);
    if (!mainFigure_ || !button) return;
    SceneObject& figure = *mainFigure_->GetObject();
    figure.SetLocalPosition(button->GetObject()->LocalPosition() + OnStage);
    mainFigure_->facesLeft = FacesLeft(figure, figureStageId_);
    SortFigure(*mainFigure_, *currentZoneInfo);
    mainFigure_->PlayRandomIdle();
    SetShown(mainFigureEffect_, true);
    StateWatch::ShowAgain(); // It may have got a new costume on its way.
}

// ---- What it thinks ----

float LobbyScene::GetFigureAnimationDuration(State state) const {
    return mainFigure_ ? mainFigure_->GetAnimationDuration(state) : 0;
}
float LobbyScene::GetBubbleTime(State state) const {
    // A bubble stays for SpeechSeconds at least: with 3 there, an animation of 2.4 seconds still
    // gives 3, and so does a missing animal.
    return std::max(GetFigureAnimationDuration(state), float(TableManager::GetConstInt(ConstKey::SpeechSeconds)));
}

void LobbyScene::PlayFigureReaction(State state) {
    if (!mainFigure_) return;
    // The distance from a state to its left-facing twin. It is measured on the greeting but added
    // to whatever state comes in, so each of them needs its twin at the same distance.
    constexpr int left = int(State::Side_Hello_L) - int(State::Side_Hello);
    const bool isLeft = FacesLeft(*mainFigure_->GetObject(), UserData::GetMaxStageId());
    mainFigure_->PlayLooping(isLeft ? State(int(state) + left) : state);
    // Compares the state as it was passed in, so the effect appears whichever way the animal
    // looks.
    if (state == State::Side_Happy)
        FxManager::PlayFx(LobbyFx::Happy, {.parent = mainFigure_->GetObject(), .layer = SortingLayer::UIFx});
    StageButtonInfo* button = ButtonOf(figureStageId_);
    if (button && !Tutorials::HasStageProgressTutorial())
        button->ShowSpeechForState(UserData::GetMainCharacterId(), state, GetBubbleTime(state));
}

void LobbyScene::ShowMainCharacterGreeting() {
    if (auto* button = ButtonOf(figureStageId_))
        button->ShowHelloSpeech(UserData::GetMainCharacterId(), GetBubbleTime(State::Side_Happy));
}
void LobbyScene::HideStageSpeechBubble() {
    if (auto* button = ButtonOf(figureStageId_)) button->HideSpeech();
}
