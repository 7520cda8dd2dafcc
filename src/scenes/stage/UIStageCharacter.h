// The friend who plays a stage, and how it helps: on the popup before it, and again beside the list of friends.
#pragma once
#include "engine/render/SortingLayer.h"
#include "engine/scene/Component.h"

class FigureObject;
class Label;
enum class IngameType : int;

// The friend's ability in such a stage. Where it is stronger there, its value is coloured.
constexpr std::string_view StrongerOnPaper = "#3f8f4e", StrongerOnColor = "#ffe58a";
std::string GetPlayAbilityText(int characterId, IngameType mode, std::string_view stronger = StrongerOnPaper);

class UIStageCharacter : public Component {
public:
    // 0 shows that no friend has been chosen. A lively one moves a little more at first.
    void Show(int characterId, IngameType mode, bool isLively);
    void ReleaseFigure();             // Before its popup goes.
    void ShowLocked(int unlockStage); // The player may choose from that stage on.
    void ShowLockTooltip() const;
    void ShowAbilityTooltip() const;
    void OnClicked_AbilityInfo();

private:
    void ShowSign(SceneObject* sign, const std::string& text);

    SortingLayer figureLayer = SortingLayer::UIFigure;
    Ref<SceneObject> objEmptySlot, objCharacterPos, objCharacterLock, tfAbilityDesc;
    Ref<Label> labelCharName, labelCharGrade, labelCharAbility;
    std::vector<Ref<SceneObject>> objGrade; // One flower for each grade.

    int characterId_ = 0;
    IngameType mode_ = {};
    UseRef<FigureObject> figure_;
    DESCRIBE(UIStageCharacter, Component, figureLayer, objEmptySlot, objCharacterPos, objCharacterLock, tfAbilityDesc,
             labelCharName, labelCharGrade, labelCharAbility, objGrade, OnClicked_AbilityInfo)
};
