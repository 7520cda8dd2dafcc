// A stage on the lobby's map: how far the player is with it, its stars, and what the animal beside it says.
#pragma once
#include "engine/scene/Component.h"

class Label;
class TweenScale;
class UICharacterSpeechBubble;
enum class CharacterAniState;
namespace Table {
struct tb_IngameStage;
}

class StageButtonInfo : public Component {
public:
    enum ProcessType { Old, Cur, Next }; // Cur: the highest stage reached.

    int stageId = -1;
    const Table::tb_IngameStage* stageRow = nullptr;
    int starCount = 0;   // The stars shown by day.
    Vector2 placeBeside; // Another animal can stand there.

    void Setup(int stageId);
    void ShowState();
    void AddStars(int count);         // New ones light up one after the other.
    void ShowNightGlow(bool isShown); // Marks the next stage by night.

    void ShowSpeechForState(int characterId, CharacterAniState state, float seconds);
    void ShowHelloSpeech(int characterId, float seconds);
    void HideSpeech();

    void OnClicked_Stage();
    void OnHidden() override;

private:
    void SetupNormalMode();
    void SetupNightMode();
    void ShowProcess(ProcessType process, int icon);
    void RefreshStars();
    Sequence EndLighting();

    std::vector<Ref<SceneObject>> processObj;
    // By difficulty; the last one for the night.
    std::vector<Ref<SceneObject>> oldDifficulties, curDifficulties, nextDifficulties;
    Ref<Label> labelOldStage, labelStage;
    Ref<SceneObject> objStarClear;
    std::vector<Ref<TweenScale>> twsStars;
    Ref<SceneObject> objStarAllClear;                          // Replaces the stars once there are three.
    Ref<SceneObject> objNormalModeStarClear, objNightModeStar; // Stars of the day, and of the night.
    Ref<TweenScale> twsNightModeStar;
    Ref<SceneObject> objNightModeStarClear, objNightGlow;
    Ref<UICharacterSpeechBubble> speechBubble;
    bool isLighting_ = false; // True while new stars are still to light up.

    DESCRIBE(StageButtonInfo, Component, placeBeside, processObj, oldDifficulties, curDifficulties, nextDifficulties,
             labelOldStage, labelStage, objStarClear, twsStars, objStarAllClear, objNormalModeStarClear,
             objNightModeStar, twsNightModeStar, objNightModeStarClear, objNightGlow, speechBubble, OnClicked_Stage)
};
