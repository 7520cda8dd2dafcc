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
    enum ProcessType { Old, Cur, Next }; // below the highest stage reached, that one, and above it

    int stageId = -1;
    const Table::tb_IngameStage* stageRow = nullptr;
    int starCount = 0; // as shown by day

    void Setup(int stageId);
    void AddStars(int count);         // new ones light up one after the other
    void ShowNightGlow(bool isShown); // the night goes on here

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
    Sequence ShowAllClear();

    std::vector<Ref<SceneObject>> processObj;
    std::vector<Ref<SceneObject>> oldDifficulties, curDifficulties,
        nextDifficulties; // by difficulty, then that of the night
    Ref<Label> labelOldStage, labelStage, labelNextStage;
    Ref<SceneObject> objStarClear; // the three stars
    std::vector<Ref<TweenScale>> twsStars;
    Ref<SceneObject> objStarAllClear;                          // in their place
    Ref<SceneObject> objNormalModeStarClear, objNightModeStar; // what shows by day, and by night
    Ref<TweenScale> twsNightModeStar;
    Ref<SceneObject> objNightModeStarClear, objNightGlow;
    Ref<UICharacterSpeechBubble> speechBubble;
    bool isLighting_ = false; // new stars are still to come

    DESCRIBE(StageButtonInfo, Component, processObj, oldDifficulties, curDifficulties, nextDifficulties, labelOldStage,
             labelStage, labelNextStage, objStarClear, twsStars, objStarAllClear, objNormalModeStarClear,
             objNightModeStar, twsNightModeStar, objNightModeStarClear, objNightGlow, speechBubble, OnClicked_Stage)
};
