// The lobby, to which every play returns: a zone of the garden with the player's own animal on its way. LobbyMap moves
// and zooms the zone, LobbySceneUI is the interface over it, and LobbyArrival.h handles everything between the return
// and the next play.
#pragma once
#include "core/SceneSingleton.h"
#include "protocol/Enums.h"
#include <map>

class FigureObject;
class LobbyMap;
class StageButtonInfo;
class ZoneInfo;
enum class CharacterAniState;
namespace Table {
struct tb_Zone;
}

class LobbyScene : public SceneSingleton<LobbyScene> {
public:
    Ref<ZoneInfo> currentZoneInfo;

    // ---- Steps of the flow between the screens ----
    SceneType GetSceneType() const override { return SceneType::Lobby; }
    Sequence Preload() override;
    Sequence EnterFromTitle() override;
    void StartScene() override;
    void StartWith(const SceneParam* param) override; // Runs when a screen that lay over the lobby closes.
    void SetSceneActive(bool active) override;
    void ShowState() override;
    bool OnBackKey() override;

    // ---- Whether the player may do anything, and whether the arrival may continue: both are computed, never set ----
    void SetCameraEventSystemsEnabled(bool on) override;
    static bool IsUndisturbed(); // No lesson, loading, cover or camera flight is going on.
    static bool IsFree();        // Undisturbed, visible, and no message waits for an answer.

    // ---- Zones: each mode remembers its own ----
    // The one on the map. Null while another zone or the other mode is on its way, or is looked at on the garden map.
    ZoneInfo* GetSettledZone() const;
    // Shows another zone, under a cover. Both callbacks always run; if the zone is shown already, only onFinished does.
    void MoveToZone(int zoneId, const Action& onLoaded = {}, const Action& onFinished = {});
    void PlayZoneSound() const;
    void PlayZoneEnterCamera(const Action& onEnd); // Flies from the zone's last stage to its first.

    // ---- The player's animal ----
    void RefreshMainCharacter();
    // Other animals can stand beside stages until the player's own is refreshed.
    void SpawnStageCharacter(int characterId, int stageId);
    FigureObject* GetStageCharacter(int stageId) const;
    void WalkFigureToNextStage();
    bool IsFigureWalking() const { return walk_ != nullptr; }
    void PlayFigureReaction(CharacterAniState state);
    float GetFigureAnimationDuration(CharacterAniState state) const;
    void ShowMainCharacterGreeting();
    void HideStageSpeechBubble();

    static void OpenStageStart(IngameType type, int stageId);
    static void EnterStage();

    void OnShown() override;
    void OnHidden() override;
    void OnFixedStep() override;

private:
    static void RunIntroTutorialCheck();

    // ---- Zones ----
    void LoadZone(int zoneId);
    Sequence MoveUnderCover(int zoneId);
    void ShowStoredZone();
    void FinishMove();
    static int GetStoredZoneId();
    int FindFigureStage() const; // The stage where the animal is.
    int FindFocusStage() const;  // The stage in the middle of the view.

    // ---- The animal ----
    FigureObject* SpawnCharacter(int characterId, int stageId, bool isMain);
    void RemoveFigure();
    std::vector<int> FindAnimals() const; // The player's own, then the friends along the road.
    void RemoveStageCharacters();
    StageButtonInfo* ButtonOf(int stageId) const;
    bool FacesLeft(const SceneObject& from, int stageId) const;
    Sequence WalkAlong(std::vector<Vector2> way);
    void OnFigureArrived();
    float GetBubbleTime(CharacterAniState state) const;

    Ref<LobbyMap> map;

    const Table::tb_Zone* zoneRow_ = nullptr;
    SequenceRef move_;
    bool isMoving_ = false;
    CallbackList<> onLoaded_, onMoved_;

    int figureStageId_ = 0;
    std::vector<int> animals_; // As they were placed.
    UseRef<FigureObject> mainFigure_;
    UseRef<SceneObject> mainFigureEffect_;
    std::map<int, UseRef<FigureObject>> stageCharacters_;
    SequenceRef walk_;
    bool isWalking_ = false;

    DESCRIBE(LobbyScene, SceneSingleton<LobbyScene>, map)
};
